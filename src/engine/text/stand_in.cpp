// Plain letters on single lines, so that pages can be seen before texts are set properly.
// This file goes as soon as font.cpp, text_block.cpp and glyphs.cpp are there.
#if !__has_include("font.cpp")
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H
#include "base/files.h"
#include "engine/text/glyphs.h"
#include "engine/text/markup.h"
#include "engine/text/text_block.h"

namespace {

FT_Library library;

FT_Face letters(float size) {
  static const std::string bytes = files::read("node_modules/@expo-google-fonts/itim/400Regular/Itim_400Regular.ttf").value_or("");
  static FT_Face face = nullptr;
  if (!face && !bytes.empty() && FT_Init_FreeType(&library) == 0) FT_New_Memory_Face(library, reinterpret_cast<const FT_Byte*>(bytes.data()), FT_Long(bytes.size()), 0, &face);
  if (face) FT_Set_Char_Size(face, 0, FT_F26Dot6(size * 64), 72, 72);
  return face;
}

uint32_t next_character(std::string_view text, size_t& at) {
  uint8_t first = uint8_t(text[at++]);
  int more = first >= 0xf0 ? 3 : first >= 0xe0 ? 2 : first >= 0xc0 ? 1 : 0;
  uint32_t character = more ? first & (0x3f >> more) : first;
  while (more-- > 0 && at < text.size()) character = character << 6 | (uint8_t(text[at++]) & 0x3f);
  return character;
}

}  // namespace

uint32_t glyphs::face(const Font&, uint16_t) { return 1; }

GlyphImage glyphs::image(uint32_t, uint32_t id, float size, float outline, float shift) {
  FT_Face face = letters(size);
  FT_Glyph glyph;
  if (!face || FT_Load_Glyph(face, id, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) || FT_Get_Glyph(face->glyph, &glyph)) return {};
  if (outline > 0) {
    FT_Stroker stroker;
    FT_Stroker_New(library, &stroker);
    FT_Stroker_Set(stroker, FT_Fixed(outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Glyph_StrokeBorder(&glyph, stroker, 0, 1);
    FT_Stroker_Done(stroker);
  }
  FT_Vector origin{FT_Pos(shift * 64), 0};
  FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &origin, 1);
  auto drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
  const FT_Bitmap& bitmap = drawn->bitmap;
  GlyphImage image{int(bitmap.width), int(bitmap.rows), drawn->left, -drawn->top, {}};
  for (unsigned y = 0; y < bitmap.rows; y++) image.cover.insert(image.cover.end(), bitmap.buffer + int(y) * bitmap.pitch, bitmap.buffer + int(y) * bitmap.pitch + bitmap.width);
  FT_Done_Glyph(glyph);
  return image;
}

struct Font::Inside { std::vector<std::string> faces; };
Font::Font(std::vector<std::string> faces, double) : inside_(new Inside{std::move(faces)}) {}
Font::~Font() = default;
void Font::set_faces(std::vector<std::string> faces, double) { inside_->faces = std::move(faces), changed.emit(); }
const std::vector<std::string>& Font::faces() const { return inside_->faces; }
float Font::ascent(int size) const { return float(size) * 0.95f; }
float Font::descent(int size) const { return float(size) * 0.3f; }
bool Font::has(uint32_t) const { return true; }
Font& default_font() {
  static Font font;
  return font;
}

TextBlockPtr set_text(std::string_view shown, const Font& font, int size, const TextSetting& setting) {
  auto block = std::make_shared<TextBlock>();
  block->text = shown;
  block->font = &font, block->size = size;
  FT_Face face = letters(float(size));
  float x = 0, baseline = font.ascent(size);
  for (size_t at = 0; face && at < shown.size();) {
    uint32_t byte = uint32_t(at), id = FT_Get_Char_Index(face, next_character(shown, at));
    FT_Load_Glyph(face, id, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP);
    float advance = float(face->glyph->linearHoriAdvance) / 65536;
    block->glyphs.push_back({id, 0, byte, {x, baseline}, advance});
    x += advance;
  }
  float room = setting.width > 0 ? setting.width - x : 0;
  float shift = setting.align == Across::CENTRE ? room / 2 : setting.align == Across::RIGHT ? room : 0;
  for (auto& glyph : block->glyphs) glyph.at.x += shift;
  block->lines.push_back({block->text, shift, baseline, x, 0, block->glyphs.size()});
  block->extent = {x, font.line_height(size)};
  return block;
}

size_t TextBlock::character_at(Vec2) const { return 0; }
Vec2 TextBlock::caret(size_t) const { return {}; }
float text_width(const Text& text, const Font& font, int size) { return set_text(text.shown(), font, size)->extent.x; }
std::vector<size_t> word_breaks(std::string_view) { return {}; }

std::vector<markup::Run> markup::read(std::string_view text) {
  Run run;
  run.text = text;
  return {run};
}
std::string markup::escape(std::string_view typed) { return std::string(typed); }
#endif
