// Saki holds a beam of light on whoever comes nearest. Her meteors hunt those who are farthest, and her lightning leaps from one
// to the next. Her spells can be critical, and some of her shots cast one.
#include <utility>
#include "base/maths.h"
#include "game/fight/aiming.h"
#include "game/fight/bare_shapes.h"
#include "game/fight/crafts.h"
#include "game/fight/effect_clip.h"
#include "game/fight/fight.h"
#include "game/fight/beam_of_light.h"
#include "game/fight/hits.h"
#include "game/fight/magic_circle.h"
#include "game/fight/sparks.h"
#include "game/hub/game.h"
#include "game/look/light.h"

namespace heroes {
namespace {

constexpr Color VIOLET = rgb(0x9b5cff), FIRE = rgb(0xff9a3a), SPARK = rgb(0x7fc4ff);

// When her hands cast, the circle opens before them, larger than those over her head.
constexpr double CIRCLE = 62;
constexpr Vec2 BEFORE_HER{16, 0};

void open_circle(Game& game, const SightKind& kind, const Casting& casting, double dim_seconds) {
  if (casting.overhead || casting.with_shot) return;
  show::sight(game, kind, casting.from + BEFORE_HER, {}, CIRCLE);
  show::dim(game, dim_seconds);
}

// ---- the beam ----
// It stays on its target from shot to shot. Others whom a shot reaches, too, see a thread of it for a moment.

constexpr double LINGERS = 0.08, FADES = 0.12;

const DeployedKind BEAM{
    .advance = [](Game& game, Deployed& beam, double seconds) {
      const Enemy* target = beam.target.get();
      if (target) beam.to = seen_aim(*target);
      if (!target || game.fight.weapon.reload_left > 0) beam.left = std::min(beam.left, FADES);
      deployed::last(game, beam, seconds);
    },
    .draw = [](Canvas& canvas, const Deployed& beam) { beam_of_light::draw(canvas, beam.from, beam.to, beam.age, beam.left / FADES); },
    .depth = Depth::AIR, .after_enemies = true,
};

const SightKind THREAD{Depth::AIR, 0.18, [](Canvas& canvas, const Sight& thread) { beam_of_light::draw_thread(canvas, thread.at, thread.to, 1 - thread.progress()); }, true};

Deployed& held_beam(Game& game) {
  for (Deployed& one : game.fight.deployed) if (one.kind == &BEAM) return one;
  Deployed& beam = game.fight.deployed.add();
  beam.kind = &BEAM;
  return beam;
}

void shine(Game& game, const Bullet& bullet, Vec2 to) {
  show::skill_gleam(game, to + Vec2(0, 40), VIOLET.alpha(0.6), 120, 0.2);
  if (!bullet.procs) return show::sight(game, THREAD, bullet.at + bullet.beside, to);
  Deployed& beam = held_beam(game);
  beam.target = bullet.target;
  beam.from = bullet.at + bullet.beside;
  beam.to = to;
  beam.left = 1 / std::max(0.1, game.stats[Stat::ATTACK_SPEED]) + LINGERS;
}

const BulletLook LIGHT{.draw = [](Canvas&, const Bullet&) {}, .flashes = false, .beam = shine};

// ---- meteors ----
// Each flies in a bow to a target of its own and follows it. When that one falls, it turns to another, straight.

constexpr double ONE_BY_ONE = 0.08, SPEED = 560, STRAIGHT_SPEED = 700, LONGEST_FLIGHT = 6;
constexpr float IN_SIGHT = 1240, FAR = 700;
constexpr float BURST = 0.0062f;  // of its picture, for each pixel of the monster before it

const EffectClip METEOR{.files = "assets/vfx/saki_meteor/meteor_fly_%02d.png", .first = 1, .last = 39, .loop = true, .scale = 0.34f, .foot = {280, 80}};
const EffectClip BLAST{.files = "assets/vfx/heroes736/explosion_%d.png", .last = 3, .per_second = 6, .foot = {118, 180}};
const EffectClip IMPACT{.files = "assets/vfx/saki_meteor/meteor_hit_%02d.png", .first = 1, .last = 24, .foot = {352, 368}, .instead = &BLAST};

const SightKind IMPACT_SEEN{Depth::GROUND, 1, [](Canvas& canvas, const Sight& hit) { IMPACT.draw(canvas, hit.at, hit.age, 1, 0, Vec2(1, 1) * hit.size); }, true};

double flown(const Deployed& meteor) { return meteor.age / std::max(1e-6, meteor.age + meteor.left); }
// The later it left, the wider is its bow, always toward the sky.
Vec2 bow(const Deployed& meteor) {
  if (!meteor.place) return {};
  const Vec2 side = (meteor.to - meteor.from).unit().side();
  return (side.y > 0 ? -side : side) * (72 + 18 * meteor.place);
}
Vec2 heading(const Deployed& meteor) { return (meteor.to - meteor.from + bow(meteor) * (maths::PI * std::cos(maths::PI * flown(meteor)))).unit(); }

std::vector<uint32_t> taken;  // whom other meteors hunt; its room is kept

void turn(Game& game, Deployed& meteor, double seconds) {
  const Vec2 way = heading(meteor);
  taken.clear();
  for (const Deployed& other : game.fight.deployed) if (other.kind == meteor.kind && other.target) taken.push_back(other.target.serial());
  Enemy* next = aiming::nearest(game, meteor.at, taken);
  if (!next) next = aiming::nearest(game, meteor.at);
  meteor.target = next;
  meteor.to = next ? aim(*next) : meteor.at + way * FAR;
  meteor.from = meteor.at;
  meteor.place = 0;
  meteor.age = seconds;
  meteor.left = std::max(0.02, meteor.from.distance(meteor.to) / STRAIGHT_SPEED);
}

// On a boss there is one fire, the strongest and longest; on others each meteor lights its own.
void ignite(Game& game, Enemy& enemy, const Deployed& meteor) {
  Blow blow = meteor.blow;
  blow.raw *= meteor.effect[enemy.boss ? "boss_burn_multiplier" : "burn_multiplier"].real();
  const double seconds = meteor.effect["duration_seconds"].real();
  Affliction* fire = enemy.boss ? enemy.fire.get() : nullptr;
  if (!fire) {
    enemy.fire = afflictions::add(game, enemy, Affliction::BURN, blow, seconds);
    return;
  }
  fire->left = std::max(fire->left, seconds);
  if (blow.raw < fire->blow.raw) return;
  fire->blow = blow;
  fire->blow.cast = 0;
}

void crash(Game& game, Deployed& meteor, Enemy& enemy) {
  game.fight.deployed.remove(meteor);
  const float wide = enemy.breed->size.x;
  show::sound(game, "saki_hit");
  show::sight(game, IMPACT_SEEN, enemy.seen_at() + Vec2(0, 4), {}, BURST * wide);
  sparks::embers(game, seen_aim(enemy), 0.7 * wide);
  hits::deal(game, enemy, meteor.blow, meteor.effect["impact_multiplier"].real(0.5));
  if (!enemy.alive()) return;
  enemies::stun(enemy, meteor.effect["stun_seconds"].real());
  ignite(game, enemy, meteor);
}

void fly(Game& game, Deployed& meteor, double seconds) {
  meteor.clock += seconds;
  if (meteor.clock >= LONGEST_FLIGHT) return game.fight.deployed.remove(meteor);
  if (!meteor.target) turn(game, meteor, seconds);
  Enemy* target = meteor.target.get();
  if (target) meteor.to = aim(*target);
  meteor.left = std::max(0.0, meteor.left - seconds);
  meteor.at = meteor.from.mix(meteor.to, flown(meteor)) + bow(meteor) * std::sin(maths::PI * flown(meteor));
  if (target && meteor.left <= 0) crash(game, meteor, *target);
}

void draw_meteor(Canvas& canvas, const Deployed& meteor) {
  const Enemy* target = meteor.target.get();
  const Vec2 at = meteor.at + (target ? target->aside * flown(meteor) : Vec2());
  soft_dot(canvas, at, {58, 58}, FIRE.alpha(0.55));
  if (METEOR.missing()) return bare_shapes::fireball(canvas, at, heading(meteor));
  METEOR.draw(canvas, at, meteor.age + 0.3 * meteor.place, 1, heading(meteor).angle());
}

const DeployedKind METEORS{fly, draw_meteor, Depth::AIR};

Enemy* farthest(Game& game, Vec2 from) {
  Enemy* best = nullptr;
  float distance = 0;
  for (Enemy& enemy : game.fight.enemies) {
    const Vec2 body = aim(enemy);
    const bool there = enemy.exposed() && body.x >= 0 && body.x <= IN_SIGHT;
    if (!there || (best && from.distance(body) <= distance) || is_among(taken, enemy)) continue;
    best = &enemy;
    distance = from.distance(body);
  }
  return best ? best : aiming::nearest(game, from, taken);
}

void call_meteors(Game& game, const Casting& casting) {
  show::sound(game, "magic_fire");
  open_circle(game, magic_circle::FIRE, casting, 1.6);
  taken.clear();
  for (int i = 0; i < int(casting.effect["targets"].whole(5)); i++) {
    Enemy* target = farthest(game, casting.from);
    if (!target) return;
    taken.push_back(target->serial);
    Deployed& meteor = deployed::add(game, METEORS, casting, casting.from, aim(*target));
    meteor.target = target;
    meteor.place = i + 1;
    meteor.wait += i * ONE_BY_ONE;
    meteor.left = std::max(0.3, meteor.from.distance(meteor.to) / SPEED);
  }
}

// ---- lightning ----
// It leaps from whoever it strikes to the nearest whom it has not struck yet, however far.

constexpr double LEAP = 0.06;     // seconds
constexpr double BOLT_LENGTH = 534;

const EffectClip BOLT{.files = "assets/vfx/saki_magic/chain_bolt_%02d.png", .first = 1, .last = 20, .loop = true, .foot = {272, 145}};
const EffectClip SHOCK{.files = "assets/vfx/saki_magic/chain_hit_%02d.png", .first = 1, .last = 15, .per_second = 20, .foot = {231, 190}};

const SightKind BOLT_SEEN{Depth::AIR, 0.34, [](Canvas& canvas, const Sight& bolt) {
  const Vec2 way = bolt.to - bolt.at, middle = bolt.at.mix(bolt.to, 0.5);
  const double seen = std::min(1.0, 2.5 * (1 - bolt.progress())), along = way.length() / BOLT_LENGTH, high = maths::clamp(along * 0.8, 0.2, 0.42);
  if (BOLT.missing()) return bare_shapes::lightning(canvas, bolt.at, bolt.to, bolt.age, 1 - bolt.progress());
  canvas.line(bolt.at, bolt.to, 16, SPARK.alpha(0.22 * seen));
  for (int i = 0; i < 2; i++)   // two of them, the second upside down
    BOLT.draw(canvas, middle, bolt.age + bolt.chance(i), i ? 0.6 * seen : seen, way.angle(), Vec2(along, i ? -1.5 * high : high));
}, true};
const SightKind SHOCK_BEHIND{Depth::GROUND, 0.75, [](Canvas& canvas, const Sight& shock) { SHOCK.draw(canvas, shock.at, shock.age, 1, 0, Vec2(1, 1) * shock.size); }, true};
const SightKind SHOCK_BEFORE{Depth::AIR, 0.45, [](Canvas& canvas, const Sight& shock) {  // only its fine branches
  SHOCK.draw(canvas, shock.at, 0.3 + shock.age, 1 - shock.progress(), 0.5, Vec2(1, 1) * shock.size);
}, true};

// All are struck in the same moment; the eye follows it from one to the next.
void leap(Game& game, Deployed& chain, double) {
  game.fight.deployed.remove(chain);
  show::shake(game, 0.3, 5);
  Enemy* next = chain.target.get();
  Vec2 from = chain.at;
  for (int i = 0; i < int(chain.effect["targets"].whole()); i++) {
    if (!next) next = aiming::nearest(game, chain.at, chain.struck);
    if (!next) return;
    const Vec2 to = seen_aim(*next);
    const float wide = next->breed->size.x / 100;
    const double wait = i * LEAP;
    show::sight(game, BOLT_SEEN, std::exchange(from, to), to, 1, wait);
    show::sight(game, SHOCK_BEHIND, to, {}, 0.52 * wide, wait);
    show::sight(game, SHOCK_BEFORE, to, {}, 0.3 * wide, wait);
    show::skill_gleam(game, next->seen_at(), SPARK, 170, 0.4, wait);
    chain.struck.push_back(next->serial);
    chain.at = aim(*next);
    hits::deal(game, *std::exchange(next, nullptr), chain.blow, chain.share);
  }
}

const DeployedKind CHAIN{leap};

void cast_chain(Game& game, const Casting& casting) {
  show::sound(game, "magic_chain", casting.release);
  open_circle(game, magic_circle::LIGHTNING, casting, 0.7);
  deployed::add(game, CHAIN, casting, casting.from);
}

constexpr const EffectClip* CLIPS[] = {&METEOR, &IMPACT, &BOLT, &SHOCK, &afflictions::FLAMES, &magic_circle::FLAMES, &magic_circle::BOLTS};

}  // namespace

const SkillCraft METEOR_CALL{.type = "saki_fire", .cast = call_meteors, .needs_target = true, .circle = &magic_circle::FIRE};
const SkillCraft CHAIN_LIGHTNING{.type = "saki_chain", .cast = cast_chain, .needs_target = true, .circle = &magic_circle::LIGHTNING};

extern const HeroCraft SAKI{
    .id = "saki",
    .skills = {&METEOR_CALL, &CHAIN_LIGHTNING},
    .shot = "laser",
    .look = &LIGHT,
    .clips = CLIPS,
    .aims_at_heads = false,
};

}  // namespace heroes
