// Letters as small grey pictures, for the renderer: it asks for each sign at the very size at which it stands on the
// screen and keeps what it got in its atlas.
#pragma once
#include <cstdint>
#include <vector>

class Font;

struct GlyphImage {
  int width = 0, height = 0;   // in pixels; 0 for blanks
  int left = 0, top = 0;       // its upper left corner, seen from the pen on the baseline: `top` is negative above it
  std::vector<uint8_t> cover;  // row after row from the top, one byte a pixel
};

namespace glyphs {

// A number for that face of the font (TextBlock::Glyph::face) with the font's boldness. Never used for another file or
// boldness, so it stays good after the font has changed its faces or is gone.
uint32_t face(const Font& font, uint16_t face);

// `size` is the height of the letter's square in pixels, unhinted. `outline`: the shape grown by so many pixels on
// every side with round corners, its inside filled. `shift`, 0 to 1: how far right of a whole pixel the pen stands.
GlyphImage image(uint32_t face, uint32_t glyph, float size, float outline = 0, float shift = 0);

}  // namespace glyphs
