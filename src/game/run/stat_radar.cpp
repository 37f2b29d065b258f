#include "game/run/stat_radar.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/look/by_day.h"
#include "game/look/ui_fonts.h"

namespace {

constexpr std::array<const char*, 6> NAMES = {"HP", "DEF", "CRIT", "INT", "DEX", "STR"};
constexpr double LEAST = 0.1;                        // so that the weakest stat can still be seen

}  // namespace

// The names have the room around the hexagon.
float StatRadar::radius() const { return std::min(size.x, size.y) / 2 - float(print_) - 6; }

Vec2 StatRadar::corner(size_t axis, double share) const {
  return size / 2 + Vec2::at_angle(maths::TURN * (double(axis) / 6 - 0.25), radius() * share);
}

std::array<Vec2, 6> StatRadar::ring(double share) const {
  std::array<Vec2, 6> points;
  for (size_t axis = 0; axis < points.size(); axis++) points[axis] = corner(axis, share);
  return points;
}

void StatRadar::draw(Canvas& canvas) {
  const Color rim = warm_glass::DARK ? WHITE.alpha(0.3) : rgb(0xc9d2d8), inner = warm_glass::DARK ? WHITE.alpha(0.14) : rgb(0xdde3e7);
  canvas.polygon(ring(1), warm_glass::DARK ? WHITE.alpha(0.05) : WHITE.alpha(0.75));
  canvas.lines(ring(1), 1.5f, rim, true);
  for (double share : {0.66, 0.33}) canvas.lines(ring(share), 1, inner, true);

  std::array<Vec2, 6> shape;
  for (size_t axis = 0; axis < shape.size(); axis++) shape[axis] = corner(axis, maths::clamp(shares_[axis], LEAST, 1.0));
  canvas.polygon(shape, tint_.alpha(0.35));
  canvas.lines(shape, 2.5f, tint_, true);

  TextLook look;
  look.ink = inked(rgb(0x69737a));
  for (size_t axis = 0; axis < NAMES.size(); axis++) {
    const Vec2 at = corner(axis, 1 + float(print_ - 1) / radius()) + Vec2(0, float(print_) / 3);
    const float width = text_width(exact(NAMES[axis]), ui_fonts::regular(), print_);
    canvas.text(NAMES[axis], ui_fonts::regular(), print_, at - Vec2(width / 2, 0), look);
  }
}
