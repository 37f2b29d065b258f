// A text set in lines: shaped, broken at words (Thai by dictionary), cut or aligned. Needs no window.
// The same question gives the same block, from memory.
#pragma once
#include <memory>
#include <string_view>
#include <vector>
#include "base/geometry.h"
#include "engine/text/font.h"

enum class Across { LEFT, CENTRE, RIGHT };
enum class Down { TOP, MIDDLE, BOTTOM };

struct TextSetting {
  float width = 0;            // 0: as wide as it is
  bool wrap = false;          // at words; inside one only when it alone is too wide
  int most_lines = 0;         // 0: any number
  bool ellipsis = false;      // what does not fit ends with "…"
  Across align = Across::LEFT;
  float line_gap = 0;         // added between lines, may be negative
  bool operator==(const TextSetting&) const = default;
};

struct TextBlock {
  struct Glyph { uint32_t id; uint16_t face; uint32_t byte; Vec2 at; float advance; };  // `byte`: its place in the text
  struct Line { std::string_view text; float x, baseline, width; size_t first, last; };  // glyphs from first up to last
  std::string text;
  const Font* font;
  int size;
  std::vector<Glyph> glyphs;
  std::vector<Line> lines;
  Vec2 extent;
  bool cut = false;           // something is missing

  size_t character_at(Vec2 point) const;   // the character before which a caret stands
  Vec2 caret(size_t character) const;      // the top of that caret
};

using TextBlockPtr = std::shared_ptr<const TextBlock>;
TextBlockPtr set_text(std::string_view shown, const Font& font, int size, const TextSetting& setting = {});

// Does a line end inside a word, because that word alone is too wide?
bool cuts_words(const TextBlock& block);
