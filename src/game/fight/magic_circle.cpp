#include "game/fight/magic_circle.h"
#include "base/maths.h"
#include "game/fight/bare_shapes.h"
#include "game/fight/effect_clip.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"

namespace magic_circle {
namespace {

void draw(Canvas& canvas, const Sight& circle, const EffectClip& clip) {
  const double came = std::min(1.0, circle.age / 0.18), goes = std::min(1.0, (circle.seconds - circle.age) / 0.3);
  const double size = 2 * circle.size * (0.85 + 0.15 * came) / 256;
  if (clip.missing()) return bare_shapes::circle(canvas, circle, &clip == &FLAMES);
  clip.draw(canvas, circle.at, circle.age, std::min(came, goes), 0, Vec2(0.6, 1) * size);  // it stands upright, seen from the side
}

}  // namespace

const EffectClip FLAMES{.files = "assets/vfx/saki_magic/circle_fire_%02d.png", .first = 1, .last = 20, .per_second = 12, .loop = true};
const EffectClip BOLTS{.files = "assets/vfx/saki_magic/circle_lightning_%02d.png", .first = 1, .last = 20, .per_second = 12, .loop = true};

const SightKind FIRE{Depth::TOP, 0.8, [](Canvas& canvas, const Sight& circle) { draw(canvas, circle, FLAMES); }, true};
const SightKind LIGHTNING{Depth::TOP, 0.8, [](Canvas& canvas, const Sight& circle) { draw(canvas, circle, BOLTS); }, true};

// Which place it is follows from the cast's number and not from the dice: an unseen fight goes the same way.
Vec2 open(Game& game, const SightKind& kind) {
  Fighter& hero = game.fight.hero;
  const size_t places = hero.circles.size();
  if (!places) return hero.muzzle;
  if (places > 1) hero.circle = (hero.circle + 1 + game.fight.last_cast % (places - 1)) % places;
  const Vec2 at = hero.circles[std::min(hero.circle, places - 1)];
  show::sight(game, kind, at, {}, hero.circle_size);
  return at;
}

}  // namespace magic_circle
