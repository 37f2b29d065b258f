#include "game/events/coupon.h"
#include <vector>
#include "base/maths.h"
#include "engine/controls/button.h"
#include "game/look/by_day.h"
#include "game/look/menu_icons.h"

namespace coupon {
namespace {

constexpr float ROUND = 16, NOTCH = 9, SIDE = 24;

// Clockwise from the upper left corner.
std::vector<Vec2> outline(Vec2 size) {
  constexpr int STEPS = 10;
  constexpr double QUARTER = maths::TURN / 4;
  const float w = size.x, h = size.y;
  std::vector<Vec2> points;
  auto arc = [&points](Vec2 middle, float radius, double from, double to) {
    for (int i = 0; i <= STEPS; i++) points.push_back(middle + Vec2::at_angle((from + (to - from) * i / STEPS) * QUARTER, radius));
  };
  arc({ROUND, ROUND}, ROUND, 2, 3);
  arc({w - ROUND, ROUND}, ROUND, 3, 4);
  arc({w, h / 2}, NOTCH, 3, 1);
  arc({w - ROUND, h - ROUND}, ROUND, 0, 1);
  arc({ROUND, h - ROUND}, ROUND, 1, 2);
  arc({0, h / 2}, NOTCH, 1, -1);
  return points;
}

void draw(Canvas& canvas, Vec2 size, bool open, double strength) {
  constexpr Color GOLD = rgb(0xf2b94a), STITCH = rgb(0xd9a54a);
  constexpr float EDGE = 7;
  const std::vector<Vec2> points = outline(size);
  if (open) for (float reach : {7.0f, 4.5f, 2.0f}) canvas.lines(points, reach * 2, GOLD.alpha(0.16), true);
  const Color above = dyed(open ? rgb(0xfff0c4) : rgb(0xfffefa)), below = open && !warm_glass::DARK ? rgb(0xffd170) : above.darker(0.05);
  std::vector<Color> inks;
  for (Vec2 point : points) inks.push_back(above.mix(below, point.y / size.y).faded(strength));
  canvas.polygon(points, inks);
  canvas.lines(points, 2, warm_glass::BORDER.faded(strength), true);
  for (float y : {EDGE, size.y - EDGE}) canvas.dashes({SIDE, y}, {size.x - SIDE, y}, 1.6f, 5, STITCH.alpha((open ? 1 : 0.5) * strength));
}

}  // namespace

void dress(Button& tab, bool open) {
  warm_glass::color_button(tab, BoxStyle::flat(CLEAR));
  tab.set_style(Look::HOVER, BoxStyle::flat(WHITE.alpha(0.16), ROUND));
  menu_icons::in_column(tab, SIDE);
  const double strength = tab.disabled ? 0.5 : 1;
  tab.add<Drawing>([size = tab.size, open, strength](Canvas& canvas) { draw(canvas, size, open, strength); }).behind_parent = true;
}

}  // namespace coupon
