// Charlotte throws kunai, and a great blade that cuts its way through the crowd and goes on turning where it stops.
#include "base/maths.h"
#include "game/fight/bullet_looks.h"
#include "game/fight/charges.h"
#include "game/fight/crafts.h"
#include "game/fight/flights.h"
#include "game/fight/hits.h"

namespace heroes {
namespace {

constexpr double CUTS_EVERY = 0.25;            // where it has stopped
const EffectClip SHURIKEN{.files = "assets/vfx/heroes734/shuriken.png", .columns = 1, .rows = 1, .scale = 0.66f};
const EffectClip WHIRL{.files = "assets/vfx/charlotte_v1008/whirl_%02d.png", .last = 15, .per_second = 30, .loop = true, .scale = 250 / 350.0f, .instead = &SHURIKEN};

bool flies(const Deployed& blade) { return blade.at != blade.to; }

void cut(Game& game, Deployed& blade, Enemy& enemy, double share) {
  show::sound(game, "charlotte_shuriken_slice");
  hits::deal(game, enemy, blade.blow, share);
}

void spin(Game& game, Deployed& blade, double seconds) {
  if (flies(blade)) {
    const Vec2 way = blade.to - blade.at;
    const double step = blade.effect["speed"].real() * seconds;
    const Vec2 next = step >= way.length() ? blade.to : blade.at + way.unit() * step;
    flights::sweep(game, blade, next, blade.radius, [&](Enemy& enemy) { cut(game, blade, enemy, blade.effect["travel_multiplier"].real()); });
    return;
  }
  const double time = std::min(seconds, blade.left);
  blade.left -= time;
  blade.clock += time;
  if (blade.clock < CUTS_EVERY && blade.left > 0) return;
  for (Enemy& enemy : game.fight.enemies) if (enemy.exposed() && aim(enemy).distance(blade.at) <= blade.radius) cut(game, blade, enemy, blade.share * blade.clock);
  blade.clock = 0;
  if (blade.left <= 0) game.fight.deployed.remove(blade);
}

void draw(Canvas& canvas, const Deployed& blade) {
  const double seen = maths::clamp(blade.left * 4, 0.0, 1.0);
  const Vec2 way = (blade.to - blade.from).unit();
  const double turned = &WHIRL.there() == &WHIRL ? 0 : 15 * blade.age;  // a still picture of it has to be turned
  if (flies(blade)) for (int ghost = 3; ghost > 0; ghost--) WHIRL.draw(canvas, blade.at - way * (26 * ghost), blade.age - ghost * 0.04, 0.32 - 0.08 * ghost, turned);
  WHIRL.draw(canvas, blade.at, blade.age, seen, turned);
}

const DeployedKind BLADE{.advance = spin, .draw = draw, .depth = Depth::AIR, .after_enemies = true, .hums = "charlotte_shuriken_spin_loop"};

void throw_blade(Game& game, const Casting& casting) {
  show::sound(game, "charlotte_skill_shuriken");
  deployed::add(game, BLADE, casting, casting.from, casting.at);
}

constexpr const EffectClip* CLIPS[] = {&WHIRL};

}  // namespace

const SkillCraft WHIRLING_BLADE{.type = "spinning_blade", .cast = throw_blade, .needs_target = true};

extern const HeroCraft CHARLOTTE{
    .id = "charlotte",
    .skills = {&WHIRLING_BLADE, &charges::FLOW},
    .shot = "charlotte_shot", .headshot = "charlotte_headshot", .critical = "charlotte_critical", .combo = "charlotte_combo",
    .look = &bullet_looks::KUNAI,
    .clips = CLIPS,
};

}  // namespace heroes
