#include "game/hud/cooldown_pie.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"

namespace {

constexpr double TOP = -maths::TURN / 4, STEPS = 180;
constexpr Color SHADE = rgb(0x1d1230, 0.66);

}  // namespace

void CooldownPie::show(double left) {
  left = maths::snap(maths::clamp(left, 0.0, 1.0), 1 / STEPS);
  if (std::exchange(left_, left) != left) redraw();
}

void CooldownPie::draw(Canvas& canvas) {
  if (left_ <= 0) return;
  const float radius = std::min(size.x, size.y) / 2 - rim_;
  const double hand = TOP + maths::TURN * (1 - left_);
  canvas.pie(size / 2, radius, hand, TOP + maths::TURN, SHADE);
  canvas.line(size / 2, size / 2 + Vec2::at_angle(hand, radius), 2, WHITE.alpha(0.75));
}
