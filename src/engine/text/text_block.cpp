#include "engine/text/text_block.h"
#include <algorithm>
#include <cmath>
#include <unordered_map>
#include <unicode/uchar.h>
#include <unicode/uscript.h>
#include "base/text.h"
#include "engine/text/breaks.h"
#include "engine/text/font_inside.h"

namespace {

// A text shaped once, in shares of the size: letters grow evenly, so one shaping serves every size.
struct Shaped {
  struct Sign { uint32_t id; uint32_t byte; uint16_t face; float advance, x, y; };
  std::vector<Sign> signs;
};

// Keeps what was asked for lately: when it is full, what nobody asked for since the last time goes.
template <class T> class Memory {
 public:
  explicit Memory(size_t most) : most_(most) {}
  const T* find(const std::string& key) {
    if (auto it = now_.find(key); it != now_.end()) return &it->second;
    auto it = before_.find(key);
    if (it == before_.end()) return nullptr;
    T kept = std::move(it->second);
    before_.erase(it);
    return &put(key, std::move(kept));
  }
  const T& put(const std::string& key, T value) {
    if (now_.size() >= most_) before_ = std::exchange(now_, {});
    return now_[key] = std::move(value);
  }

 private:
  size_t most_;
  std::unordered_map<std::string, T> now_, before_;
};
Memory<std::shared_ptr<const Shaped>> shapings(4000);
Memory<TextBlockPtr> blocks(4000);

// Writes it where the last question of that kind stood: asking for what is known needs no memory.
template <class... Plain> const std::string& key_of(std::string& key, std::string_view text, const Plain&... parts) {
  key.clear();
  (key.append(reinterpret_cast<const char*>(&parts), sizeof parts), ...);
  return key.append(text);
}

// ---- shaping: stretches of one face and one script ----

struct Stretch { size_t from, to; uint16_t face; };

std::vector<Stretch> stretches(std::string_view text, const std::vector<uint32_t>& faces) {
  std::vector<Stretch> all;
  UScriptCode script = USCRIPT_COMMON;
  for (size_t at = 0; at < text.size();) {
    size_t from = at;
    uint32_t character = text::next(text, at);
    UErrorCode error = U_ZERO_ERROR;
    UScriptCode own = uscript_getScript(UChar32(character), &error);
    bool joins = own == USCRIPT_COMMON || own == USCRIPT_INHERITED || script == USCRIPT_COMMON || own == script;
    uint16_t face = 0;
    if (!all.empty() && own == USCRIPT_INHERITED) face = all.back().face;  // marks stay with their letter
    else while (face + 1u < faces.size() && !faces::of(faces[face]).has(character)) face++;
    if (!faces::of(faces[face]).has(character)) face = 0;
    if (own != USCRIPT_COMMON && own != USCRIPT_INHERITED) script = own;
    if (all.empty() || !joins || all.back().face != face) all.push_back({from, at, face});
    all.back().to = at;
  }
  return all;
}

std::shared_ptr<const Shaped> shape(std::string_view text, const Font& font) {
  const FontFaces& faces = font.inside().faces;
  static std::string question;
  const std::string& key = key_of(question, text, faces.version);
  if (auto* known = shapings.find(key)) return *known;
  auto shaped = std::make_shared<Shaped>();
  static hb_buffer_t* buffer = hb_buffer_create();
  for (const Stretch& part : stretches(text, faces.numbers)) {
    const Face& face = faces::of(faces.numbers[part.face]);
    if (!face.shaper) continue;
    hb_buffer_clear_contents(buffer);
    hb_buffer_add_utf8(buffer, text.data(), int(text.size()), unsigned(part.from), int(part.to - part.from));
    hb_buffer_guess_segment_properties(buffer);
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_shape(face.shaper, buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* info = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* place = hb_buffer_get_glyph_positions(buffer, &count);
    for (unsigned i = 0; i < count; i++) {
      auto share = [&](hb_position_t units) { return float(units * face.unit); };
      shaped->signs.push_back({info[i].codepoint, info[i].cluster, part.face, share(place[i].x_advance), share(place[i].x_offset), -share(place[i].y_offset)});
    }
  }
  return shapings.put(key, shaped);
}

uint32_t sign_at(std::string_view text, size_t byte) { return text::next(text, byte); }

// ---- setting ----

class Setter {
 public:
  Setter(std::string_view text, const Font& font, int size, const TextSetting& how) : font_(font), size_(size), how_(how), block_(std::make_shared<TextBlock>()) {
    block_->text = text;
    block_->font = &font;
    block_->size = size;
  }

  TextBlockPtr set() {
    std::string_view all = block_->text;
    for (size_t from = 0; from <= all.size() && !full();) {
      size_t end = std::min(all.find('\n', from), all.size());
      paragraph(all, from, end);
      from = end + 1;
    }
    finish();
    return block_;
  }

 private:
  using Sign = Shaped::Sign;
  bool full() const { return how_.most_lines > 0 && int(block_->lines.size()) >= how_.most_lines; }

  void paragraph(std::string_view all, size_t from, size_t end) {
    std::string_view text = all.substr(from, end - from);
    auto shaped = shape(text, font_);
    const auto& signs = shaped->signs;
    if (!how_.wrap || how_.width <= 0 || width(signs, 0, signs.size()) <= how_.width) return line(text, signs, 0, signs.size(), from);
    std::vector<size_t> breaks = breaks::lines(text);
    for (size_t first = 0; first < signs.size();) {
      if (full()) { block_->cut = true; return; }
      size_t last = line_end(text, signs, first, breaks);
      line(text, signs, first, last, from);
      first = last;
      while (first < signs.size() && text[signs[first].byte] == ' ') first++;
    }
  }

  float width(const std::vector<Sign>& signs, size_t first, size_t last) const {
    float all = 0;
    for (size_t i = first; i < last; i++) all += signs[i].advance;
    return all * float(size_);
  }

  // The sign behind the last one that still fits: at a word's end, or inside a word that alone is too wide. A letter
  // stays whole with its marks, however narrow the room. A blank that is near the end wins: a phrase reads better whole.
  size_t line_end(std::string_view text, const std::vector<Sign>& signs, size_t first, const std::vector<size_t>& breaks) const {
    float x = 0;
    size_t word = 0, letter = 0, after_blank = 0;
    bool full = false;
    for (size_t i = first; i < signs.size(); i++) {
      if (i > first && signs[i].byte != signs[i - 1].byte && !breaks::leads(sign_at(text, signs[i - 1].byte))) {
        if (full) return i;
        letter = i;
        if (text[signs[i - 1].byte] == ' ') after_blank = i;
        if (std::binary_search(breaks.begin(), breaks.end(), size_t(signs[i].byte))) word = i;
      }
      bool blank = text[signs[i].byte] == ' ';  // blanks may hang over the edge
      x += signs[i].advance * float(size_);
      full = x > how_.width + 0.01f && !blank;
      if (!full || !letter) continue;
      if (after_blank && text::length(text.substr(signs[after_blank].byte, signs[letter].byte - signs[after_blank].byte)) < breaks::NEAR_THE_END) return after_blank;
      return word ? word : letter;
    }
    return signs.size();
  }

  void line(std::string_view text, const std::vector<Sign>& signs, size_t first, size_t last, size_t offset) {
    TextBlock::Line line{};
    line.first = block_->glyphs.size();
    float x = 0, baseline = line_top() + font_.ascent(size_);
    size_t solid = last;  // blanks at the end take no room when it is aligned
    while (solid > first && last < signs.size() && text[signs[solid - 1].byte] == ' ') solid--;
    for (size_t i = first; i < solid; i++) put(signs[i], offset, x, baseline);
    size_t begin = first < signs.size() ? signs[first].byte : text.size(), end = solid < signs.size() ? signs[solid].byte : text.size();
    line.text = std::string_view(block_->text).substr(offset + begin, end - begin);
    line.baseline = baseline;
    line.width = x;
    line.last = block_->glyphs.size();
    block_->lines.push_back(line);
  }

  void put(const Sign& sign, size_t offset, float& x, float baseline) {
    float size = float(size_);
    block_->glyphs.push_back({sign.id, sign.face, uint32_t(offset + sign.byte), {x + sign.x * size, baseline + sign.y * size}, sign.advance * size});
    x += sign.advance * size;
  }

  float line_top() const { return float(block_->lines.size()) * (font_.line_height(size_) + how_.line_gap); }

  // The last line shows that something is missing, or a line that was never wrapped is too wide.
  void shorten(TextBlock::Line& line) {
    auto dots = shape("…", font_);
    float room = how_.width - width(dots->signs, 0, dots->signs.size());
    auto& glyphs = block_->glyphs;
    size_t keep = line.first;
    float x = 0;
    while (keep < line.last && x + glyphs[keep].advance <= room) x += glyphs[keep++].advance;
    while (keep > line.first && keep < line.last && glyphs[keep].byte == glyphs[keep - 1].byte) x -= glyphs[--keep].advance;  // never half a letter
    while (keep > line.first && block_->text[glyphs[keep - 1].byte] == ' ') x -= glyphs[--keep].advance;
    size_t byte = keep < line.last ? glyphs[keep].byte : block_->text.size();
    std::vector<TextBlock::Glyph> behind(glyphs.begin() + std::ptrdiff_t(line.last), glyphs.end());
    glyphs.resize(keep);
    for (const Sign& sign : dots->signs) put({sign.id, 0, sign.face, sign.advance, sign.x, sign.y}, byte, x, line.baseline);
    std::ptrdiff_t moved = std::ptrdiff_t(glyphs.size()) - std::ptrdiff_t(line.last);
    for (auto& other : block_->lines)
      if (other.first >= line.last && &other != &line)
        other.first = size_t(std::ptrdiff_t(other.first) + moved), other.last = size_t(std::ptrdiff_t(other.last) + moved);
    line.last = glyphs.size();
    line.width = x;
    glyphs.insert(glyphs.end(), behind.begin(), behind.end());
    block_->cut = true;
  }

  void finish() {
    if (how_.ellipsis && how_.width > 0 && !block_->lines.empty()) {
      bool missing = block_->cut;
      for (auto& line : block_->lines) if (line.width > how_.width + 0.5f) shorten(line);
      if (missing) shorten(block_->lines.back());
    }
    for (const auto& line : block_->lines) block_->extent.x = std::max(block_->extent.x, line.width);
    block_->extent.y = line_top() - (block_->lines.empty() ? 0 : how_.line_gap);
    float room = how_.width > 0 ? how_.width : block_->extent.x;
    for (auto& line : block_->lines) {
      line.x = how_.align == Across::LEFT ? 0 : (room - line.width) * (how_.align == Across::CENTRE ? 0.5f : 1);
      for (size_t i = line.first; i < line.last; i++) block_->glyphs[i].at.x += line.x;
    }
    if (how_.width > 0 && how_.align != Across::LEFT) block_->extent.x = std::max(block_->extent.x, room);
  }

  const Font& font_;
  int size_;
  TextSetting how_;
  std::shared_ptr<TextBlock> block_;
};

size_t character_of(std::string_view text, size_t byte) { return text::length(text.substr(0, byte)); }

// Up to where somebody might read it. More than a screen can hold would only hold up the game: such texts come from the network.
size_t readable(std::string_view text) {
  constexpr size_t MOST_BYTES = 24'000;
  size_t end = std::min(text.size(), MOST_BYTES);
  while (end < text.size() && end > 0 && (text[end] & 0xc0) == 0x80) end--;  // whole characters
  return end;
}

}  // namespace

TextBlockPtr set_text(std::string_view shown, const Font& font, int size, const TextSetting& how) {
  shown = shown.substr(0, readable(shown));
  size = std::clamp(size, 1, 2000);
  static std::string question;
  const std::string& key = key_of(question, shown, font.inside().faces.version, size, how.width, how.wrap, how.most_lines, how.ellipsis, how.align, how.line_gap);
  if (auto* known = blocks.find(key)) return *known;
  return blocks.put(key, Setter(shown, font, size, how).set());
}

bool cuts_words(const TextBlock& block) {
  std::vector<size_t> breaks = breaks::lines(block.text);
  for (size_t i = 1; i < block.lines.size(); i++) {
    size_t begin = size_t(block.lines[i].text.data() - block.text.data());
    if (!std::binary_search(breaks.begin(), breaks.end(), begin)) return true;
  }
  return false;
}

size_t TextBlock::character_at(Vec2 point) const {
  if (lines.empty()) return 0;
  size_t chosen = 0;
  while (chosen + 1 < lines.size() && point.y > lines[chosen].baseline + font->descent(size)) chosen++;
  const Line& line = lines[chosen];
  for (size_t i = line.first; i < line.last; i++) {
    if (glyphs[i].advance > 0 && point.x < glyphs[i].at.x + glyphs[i].advance / 2) return character_of(text, glyphs[i].byte);
  }
  return character_of(text, size_t(line.text.data() - text.data()) + line.text.size());
}

Vec2 TextBlock::caret(size_t character) const {
  size_t byte = text::left(text, character).size();
  for (size_t n = 0; n < lines.size(); n++) {
    const Line& line = lines[n];
    size_t begin = size_t(line.text.data() - text.data()), end = begin + line.text.size();
    bool last = n + 1 == lines.size() || byte < size_t(lines[n + 1].text.data() - text.data());
    if (byte > end && !last) continue;
    float top = line.baseline - font->ascent(size);
    for (size_t i = line.first; i < line.last; i++) if (glyphs[i].byte >= byte) return {glyphs[i].at.x, top};
    return {line.x + line.width, top};
  }
  return {};
}
