#include "game/fight/marks.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"

namespace marks {
namespace {

constexpr double SHIELD_SHARE = 0.9;  // the ripple lies a little nearer than the claws

void draw_claws(Canvas& canvas, const Sight& mark) {
  const float fade = float(1 - mark.progress()), size = mark.size * float(0.75 + 0.5 * mark.progress());
  const Vec2 facing = (mark.to - mark.at).unit(), across = facing.side(), slant = across.turned(0.9);
  for (int i = -1; i <= 1; i++) {
    const Vec2 middle = mark.at + across * (9 * i) * size, half = slant * 15 * size;
    canvas.line(middle - half, middle + half, 5 * size, Color(0.24, 0.17, 0.13, 0.5 * fade));
    canvas.line(middle - half, middle + half, 2.2f * size, Color(1.0, 0.96, 0.86, 0.95 * fade));
  }
  canvas.ring(mark.at, float(12 + 22 * mark.progress()) * size, 2, Color(1.0, 0.93, 0.78, 0.5 * fade));
}

void draw_ripple(Canvas& canvas, const Sight& mark) {
  const double out = 1 - std::pow(1 - std::min(1.0, mark.age / 0.3), 3);
  canvas.push(Transform::of(mark.at, 0, Vec2(0.62, 1) * mark.size));
  canvas.ring({}, float(50 * out), 2.5f, Color(0.88, 0.97, 1.0, 0.8 * (1 - mark.progress())));
  canvas.glow({}, float(50 * out), Color(0.55, 0.86, 1.0, 0.1), Color(0.55, 0.86, 1.0, 0.4 * (1 - mark.progress())));
  canvas.pop();
}

const SightKind CLAWS{Depth::TOP, 0.3, draw_claws}, RIPPLE{Depth::TOP, 0.62, draw_ripple};

}  // namespace

void claws(Game& game, const Enemy& attacker) {
  const Vec2 hit = game.fight.ground.hit_point, toward = aim(attacker) - hit;
  if (toward.length() >= 1) show::sight(game, CLAWS, hit + toward.unit() * game.fight.ground.impact_radius, hit, attacker.boss ? 1.7 : 1);
}

void ripple(Game& game) {
  show::sight(game, RIPPLE, game.fight.ground.hit_point + Vec2(game.fight.ground.impact_radius * SHIELD_SHARE, 0));
}

}  // namespace marks
