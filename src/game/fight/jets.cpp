#include "game/fight/jets.h"
#include "engine/canvas/canvas.h"
#include "game/look/light.h"

namespace jets {
namespace {

constexpr float FROM = -180, TO = 1400;
constexpr Color HAZE = rgb(0xffffff, 0.5), FLAME = rgb(0xffb45a);

const EffectClip PLANE{.files = "assets/vfx/heroes736/plane.png", .columns = 1, .rows = 1};

void draw_one(Canvas& canvas, Vec2 at, float side) {
  const Vec2 tail = at - Vec2(side * 0.42f, -side * 0.06f);
  const Vec2 trail[] = {tail, tail - Vec2(side * 2.4f, 0)};
  const Color fades[] = {HAZE, HAZE.alpha(0)};
  canvas.lines(trail, side * 0.07f, fades);
  soft_dot(canvas, tail, Vec2(1, 0.6) * (side * 0.2f), FLAME.alpha(0.8));
  const Picture& picture = JET.at(0);
  canvas.picture(picture, {at - Vec2(side, side) / 2, Vec2(side, side)}, WHITE, Canvas::CONTAIN);
}

}  // namespace

const EffectClip JET{.files = "assets/heroes/john/v1010/fx/jet.png", .columns = 1, .rows = 1, .instead = &PLANE};

void draw(Canvas& canvas, double way) {
  if (way < 0 || way > 1) return;
  const float x = FROM + (TO - FROM) * float(way);
  draw_one(canvas, {x - 150, 56}, 132);
  draw_one(canvas, {x, 95}, 188);
}

}  // namespace jets
