// Lucas shoots arrows that leap from one to the next. He lets them rain on everybody on the field, and for a while draws his bow
// faster.
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/fight/aiming.h"
#include "game/fight/bare_shapes.h"
#include "game/fight/bullet_looks.h"
#include "game/fight/crafts.h"
#include "game/fight/effect_clip.h"
#include "game/fight/fight.h"
#include "game/fight/hits.h"
#include "game/hub/game.h"

namespace heroes {
namespace {

// ---- the rain ----

constexpr double FALL = 0.45, SEEN = 0.3;            // of an arrow: seconds, and the last of them in which it is to be seen
constexpr double SOONEST = 0.8, SPREAD = 0.35;       // until they begin to fall
constexpr int FEWEST = 10;                           // however few there are to hit
constexpr float HIGH = 560;
constexpr Vec2 DOWN{0.4472, 0.8944};
constexpr Color TEAL = rgb(0x35e0c8);

const EffectClip VOLLEY{.files = "assets/vfx/lucas_rain/rain_%02d.png", .first = 2, .last = 34, .scale = 0.62f, .foot = {289, 246}};

const SightKind VOLLEY_SEEN{Depth::GROUND, 33 / 24.0, [](Canvas& canvas, const Sight& volley) {
  if (VOLLEY.missing()) return bare_shapes::arrow(canvas, volley.at, 1 - volley.progress());
  VOLLEY.draw(canvas, volley.at, volley.age);
}, true};

void draw_falling(Canvas& canvas, Vec2 feet, double age) {
  const double left = (FALL - age) / SEEN;
  if (left > 1 || left < 0) return;
  const Vec2 tip = feet - DOWN * (HIGH * left), ends[] = {tip - DOWN * 190, tip - DOWN * 20};
  const Color glow[] = {TEAL.alpha(0), TEAL.alpha(0.75)}, core[] = {WHITE.alpha(0), WHITE.alpha(0.9)};
  canvas.lines(ends, 12, glow);
  canvas.lines(ends, 3.5f, core);
  bullet_looks::draw_arrow(canvas, tip, DOWN);
}
const SightKind FALLING{Depth::AIR, FALL, [](Canvas& canvas, const Sight& arrow) { draw_falling(canvas, arrow.at, arrow.age); }, true};

// They rise from the bow, one after the other.
constexpr int RISING = 7;
const SightKind RISE{Depth::AIR, 0.8, [](Canvas& canvas, const Sight& rise) {
  for (int i = 0; i < RISING; i++) {
    const double age = rise.age - 0.035 * i;
    if (age < 0 || age > 0.5) continue;
    const Vec2 way = Vec2::at_angle(-1.25 + 0.07 * (i % 3) + 0.05 * rise.chance(i)), tip = rise.at + way * (1500 * age + 20);
    const Vec2 ends[] = {tip - way * std::min(150.0, 1500 * age), tip - way * 20};
    const Color glow[] = {TEAL.alpha(0), TEAL.alpha(0.7)};
    canvas.lines(ends, 9, glow);
    bullet_looks::draw_arrow(canvas, tip, way);
  }
}, true};

void fall(Game& game, Deployed& arrow, double) {
  Enemy* enemy = arrow.target.get();
  if (enemy) arrow.to = enemy->seen_at();
  if (arrow.age < FALL) return;
  game.fight.deployed.remove(arrow);
  show::sight(game, VOLLEY_SEEN, arrow.to);
  if (!enemy) return;
  show::sound(game, "lucas_rain_hit");
  show::skill_gleam(game, enemy->seen_at(), TEAL, 110, 0.3);
  hits::deal(game, *enemy, arrow.blow, arrow.share);
}
const DeployedKind ARROWS{fall, [](Canvas& canvas, const Deployed& arrow) { draw_falling(canvas, arrow.to, arrow.age); }, Depth::AIR};

Enemy* anybody(Game& game) { return aiming::nearest(game, game.fight.hero.muzzle); }  // it falls on all

void let_rain(Game& game, const Casting& casting) {
  show::sound(game, "arrow_rain");
  show::dim(game, 2);
  show::sight(game, RISE, casting.from, {}, 1, casting.release);
  int arrows = 0;
  for (Enemy& enemy : game.fight.enemies) {
    if (!enemy.exposed()) continue;
    Deployed& arrow = deployed::add(game, ARROWS, casting, {}, enemy.seen_at());
    arrow.target = enemy;
    arrow.wait = SOONEST + SPREAD * game.rng.unit();
    arrows++;
  }
  // Where few are hit, others fall around them and hurt nobody.
  for (int i = arrows; arrows && i < FEWEST; i++) {
    auto chance = [&](int which) { return maths::sine_hash(casting.blow.cast * 0.731 + i * 12.9898 + which * 78.233); };
    const Vec2 feet = casting.at + Vec2(280 * chance(0) - 140, 30 + 60 * chance(1));
    const double wait = SOONEST + 0.5 * chance(2);
    show::sight(game, FALLING, feet, {}, 1, wait);
    show::sight(game, VOLLEY_SEEN, feet, {}, 1, wait + FALL);
  }
}

// ---- the quick hand ----

const DeployedKind QUICK{
    .advance = deployed::last,
    .modifiers = [](const Deployed& quick, Modifiers& add) { add.push_back({Stat::ATTACK_SPEED, Modifier::PERCENT, quick.effect["attack_speed_bonus"].real()}); },
    .aura = "rage_aura",
};

void draw_faster(Game& game, const Casting& casting) {
  show::sound(game, "arrow_skill");
  deployed::renew(game, QUICK, casting);
}

void loose(Game& game, Bullet& bullet) {
  const double strength = game.fight.hero.skills[0].effect["chain_multiplier"].real(1);
  bullet.blow.raw *= strength;
  bullet.damage *= strength;
  if (deployed::running(game, QUICK)) bullet.look = &bullet_looks::SWIFT_ARROW;
}

constexpr const EffectClip* CLIPS[] = {&VOLLEY};

}  // namespace

const SkillCraft ARROW_RAIN{.type = "lucas_rain", .cast = let_rain, .wants_target = true, .target = anybody}, QUICK_DRAW{.type = "lucas_pierce", .cast = draw_faster, .loads = true};

extern const HeroCraft LUCAS{
    .id = "lucas",
    .skills = {&ARROW_RAIN, &QUICK_DRAW},
    .shot = "arrow", .headshot = "lucas_headshot", .critical = "lucas_critical", .combo = "lucas_combo",
    .look = &bullet_looks::ARROW,
    .clips = CLIPS,
    .fired = loose,
};

}  // namespace heroes
