// A small sign for each stat of a hero, drawn in its own colour.
#pragma once
#include <string_view>
#include "base/geometry.h"
#include "base/color.h"

class Canvas;

namespace stat_glyph {

// For a stat's name; also "hp_now" and "info". `ground` shows through its holes.
void draw(Canvas& canvas, std::string_view stat, Rect at, Color ink, Color ground);
void badge(Canvas& canvas, std::string_view stat, Vec2 middle, float radius);  // white on a disc in the stat's own colour

}  // namespace stat_glyph
