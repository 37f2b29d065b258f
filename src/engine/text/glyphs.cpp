#include "engine/text/glyphs.h"
#include <algorithm>
#include <cmath>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include "engine/text/faces.h"
#include "engine/text/font.h"
#include "engine/text/font_inside.h"

namespace {

FT_Pos fixed(double pixels) { return FT_Pos(std::lround(pixels * 64)); }

// The letter's shape, thickened by the font's boldness, with the pen at `shift`.
FT_Glyph shape(const Face& face, uint32_t glyph, double size, double shift) {
  if (!face.shapes || FT_Set_Char_Size(face.shapes, 0, fixed(size), 72, 72) != 0) return nullptr;
  if (FT_Load_Glyph(face.shapes, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return nullptr;
  FT_Outline& outline = face.shapes->glyph->outline;
  if (face.shapes->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return nullptr;
  if (face.bolder > 0) {
    FT_Pos strength = fixed(face.bolder * size);
    FT_Outline_Embolden(&outline, strength);
    FT_Outline_Translate(&outline, -strength / 2, -strength / 2);
  }
  FT_Outline_Translate(&outline, fixed(shift), 0);
  FT_Glyph copy = nullptr;
  return FT_Get_Glyph(face.shapes->glyph, &copy) == 0 ? copy : nullptr;
}

void grow(FT_Glyph& glyph, FT_Library library, double by) {
  static FT_Stroker stroker = nullptr;
  if (!stroker && FT_Stroker_New(library, &stroker) != 0) return;
  FT_Stroker_Set(stroker, fixed(by), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
  FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
}

}  // namespace

uint32_t glyphs::face(const Font& font, uint16_t face) {
  const auto& numbers = font.inside().faces.numbers;
  return numbers[std::min<size_t>(face, numbers.size() - 1)];
}

GlyphImage glyphs::image(uint32_t number, uint32_t id, float size, float outline, float shift) {
  GlyphImage image;
  const Face& face = faces::of(number);
  FT_Glyph glyph = shape(face, id, size, shift);
  if (!glyph) return image;
  if (outline > 0) grow(glyph, face.shapes->glyph->library, outline);
  if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
    auto bitmap = reinterpret_cast<FT_BitmapGlyph>(glyph);
    image.width = int(bitmap->bitmap.width), image.height = int(bitmap->bitmap.rows);
    image.left = bitmap->left, image.top = -bitmap->top;
    image.cover.resize(size_t(image.width) * size_t(image.height));
    for (int y = 0; y < image.height; y++) {
      std::copy_n(bitmap->bitmap.buffer + std::ptrdiff_t(y) * bitmap->bitmap.pitch, image.width, image.cover.begin() + std::ptrdiff_t(y) * image.width);
    }
  }
  FT_Done_Glyph(glyph);
  return image;
}
