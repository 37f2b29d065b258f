/*
 * Draws notched tickets onto a canvas. outline() gives the polygon of a rounded box with a bite
 * out of each side; draw() and draw_card() fill that polygon with a shade that runs from top to
 * bottom, then run the border along the same points, so paper and edge match. dress() and lay()
 * hang such a drawing on a control. They copy its size at the time of the call, and dress() its
 * disabled state too, so both have to be settled before.
 */
#include "game/events/coupon.h"
#include <vector>
#include "base/maths.h"
#include "engine/controls/button.h"
#include "game/look/by_day.h"
#include "game/look/menu_icons.h"

namespace coupon {
namespace {

constexpr float ROUND = 16, NOTCH = 9, SIDE = 24;

// Clockwise from the upper left corner; the notches lie at `tear`.
std::vector<Vec2> outline(Vec2 size, float tear, float round = ROUND, float notch = NOTCH) {
  constexpr int STEPS = 10;
  constexpr double QUARTER = maths::TURN / 4;
  const float w = size.x, h = size.y;
  std::vector<Vec2> points;
  // Angles are counted in quarters of a turn, 0 to the right and 1 downwards, so rising numbers
  // run clockwise: 2 to 3 leads from (0, round) to (round, 0). The notches run backwards, 3 to 1
  // and 1 to -1, and so bend into the paper. `tear` has to stay at least round + notch from the
  // upper and lower edge, or the arcs cross.
  auto arc = [&points](Vec2 middle, float radius, double from, double to) {
    for (int i = 0; i <= STEPS; i++) points.push_back(middle + Vec2::at_angle((from + (to - from) * i / STEPS) * QUARTER, radius));
  };
  arc({round, round}, round, 2, 3);
  arc({w - round, round}, round, 3, 4);
  arc({w, tear}, notch, 3, 1);
  arc({w - round, h - round}, round, 0, 1);
  arc({round, h - round}, round, 1, 2);
  arc({0, tear}, notch, 1, -1);
  return points;
}

void draw(Canvas& canvas, Vec2 size, bool open, double strength) {
  constexpr Color GOLD = rgb(0xf2b94a), STITCH = rgb(0xd9a54a);
  constexpr float EDGE = 7;
  const std::vector<Vec2> points = outline(size, size.y / 2);
  // The three widths overlap, so the glow is strongest at the edge. It comes before the paper,
  // which then lies over its inner half.
  if (open) for (float reach : {7.0f, 4.5f, 2.0f}) canvas.lines(points, reach * 2, GOLD.alpha(0.16), true);
  const Color paper = dyed(rgb(0xfffefa));
  const bool night = warm_glass::DARK;
  const Color above = night ? open ? paper.mix(GOLD, 0.28) : paper.darker(0.3) : open ? rgb(0xfff0c4) : paper;
  const Color below = !open ? above.darker(0.05) : night ? paper.mix(GOLD, 0.45) : rgb(0xffd170);
  std::vector<Color> inks;
  for (Vec2 point : points) inks.push_back(above.mix(below, point.y / size.y).faded(strength));
  canvas.polygon(points, inks);
  canvas.lines(points, 2, warm_glass::BORDER.faded(strength), true);
  for (float y : {EDGE, size.y - EDGE}) canvas.dashes({SIDE, y}, {size.x - SIDE, y}, 1.6f, 5, STITCH.alpha((open ? 1 : 0.5) * strength));
}

constexpr float CARD_ROUND = 30, CARD_NOTCH = 22;

// Light falls from the middle of the upper edge, as far as the perforation.
void draw_rays(Canvas& canvas, Vec2 size, float tear) {
  constexpr int RAYS = 14;
  // 14 steps of a 28th of a turn fill the half circle below `heart`; each ray is a 72nd of a turn
  // wide, which leaves dark gaps between them.
  constexpr double STEP = maths::TURN / 28, HALF = maths::TURN / 144;
  const Vec2 heart{size.x / 2, -24};
  canvas.push_clip({CARD_ROUND, 2, size.x - 2 * CARD_ROUND, tear});
  for (int i = 0; i < RAYS; i++) {
    const double angle = STEP * (i + 0.5);
    const Vec2 ray[] = {heart, heart + Vec2::at_angle(angle - HALF, tear), heart + Vec2::at_angle(angle + HALF, tear)};
    const Color light = warm_glass::palette.PRIMARY, inks[] = {light.alpha(0.5), light.alpha(0), light.alpha(0)};
    canvas.polygon(ray, inks);
  }
  canvas.pop_clip();
}

void draw_card(Canvas& canvas, Vec2 size, float tear) {
  const std::vector<Vec2> points = outline(size, tear, CARD_ROUND, CARD_NOTCH);
  BoxStyle shade = BoxStyle::flat(CLEAR, CARD_ROUND);
  warm_glass::cast_shadow(shade, warm_glass::Height::CARD);
  canvas.box(shade, {Vec2(), size});
  const Color paper = dyed(warm_glass::CREAM), above = warm_glass::DARK ? paper.darker(0.4).alpha(1) : paper, below = above.mix(warm_glass::palette.PRIMARY, warm_glass::DARK ? 0.08 : 0.28);
  std::vector<Color> inks;
  for (Vec2 point : points) inks.push_back(above.mix(below, point.y / size.y));
  canvas.polygon(points, inks);
  draw_rays(canvas, size, tear);
  canvas.lines(points, 2.5f, warm_glass::BORDER, true);
  canvas.dashes({34, tear}, {size.x - 34, tear}, 3, 9, warm_glass::palette.PRIMARY_PRESSED);
}

}  // namespace

void lay(Control& card, float tear) {
  card.add<Drawing>([size = card.size, tear](Canvas& canvas) { draw_card(canvas, size, tear); });
}

void dress(Button& tab, bool open) {
  warm_glass::color_button(tab, BoxStyle::flat(CLEAR));
  tab.set_style(Look::HOVER, BoxStyle::flat(WHITE.alpha(0.16), ROUND));
  menu_icons::in_column(tab, SIDE);
  const double strength = tab.disabled ? 0.5 : 1;
  // Behind the button, or the paper would cover its caption and icon.
  tab.add<Drawing>([size = tab.size, open, strength](Canvas& canvas) { draw(canvas, size, open, strength); }).behind_parent = true;
}

}  // namespace coupon
