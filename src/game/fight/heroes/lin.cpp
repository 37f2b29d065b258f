// Lyn sends the wind: a tornado that throws monsters into the air and dances on where it stops, and a burning gust that drives them
// back and leaves fires behind. Now and then a shot lets her cast again sooner.
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/fight/aiming.h"
#include "game/fight/bullet_looks.h"
#include "game/fight/crafts.h"
#include "game/fight/fires.h"
#include "game/fight/flights.h"
#include "game/fight/hits.h"
#include "game/fight/magic_circle.h"
#include "game/fight/sparks.h"
#include "game/look/light.h"

namespace heroes {
namespace {

constexpr double SPEED = 570, LONGEST = 1.6;                  // pixels a second; seconds
constexpr double REACH = 95, NEAREST = 80, FARTHEST = 912;    // pixels
constexpr double PUSH = 300;
constexpr int MOST_FIRES = 40;
constexpr Vec2 HEIGHT{0, 70};                                 // of the wind's middle over the ground on which it is drawn
constexpr Color MINT = rgb(0x9ff0e4), SAND = rgb(0xe8e0d0), FLAME = rgb(0xff8a2a);

const EffectClip STILL_FUNNEL{.files = "assets/vfx/heroes748/tornado.png", .columns = 1, .rows = 1, .scale = 1.36f, .foot = {94, 206}};
const EffectClip STILL_WHEEL{.files = "assets/vfx/heroes748/wind.png", .columns = 1, .rows = 1, .scale = 0.8f};
const EffectClip PLAIN_FUNNEL{.files = "assets/vfx/heroes751/tornado.png", .last = 15, .columns = 4, .rows = 4, .per_second = 12, .loop = true, .scale = 1.36f, .foot = {94, 206}, .instead = &STILL_FUNNEL};
const EffectClip PLAIN_WHEEL{.files = "assets/vfx/heroes751/wind.png", .last = 15, .columns = 4, .rows = 4, .per_second = 12, .loop = true, .scale = 0.8f, .instead = &STILL_WHEEL};
const EffectClip FUNNEL{.files = "assets/heroes/lin/v1010/tornado_%02d.png", .last = 38, .loop = true, .gaps = true, .scale = 0.88, .foot = {180, 350}, .instead = &PLAIN_FUNNEL};
const EffectClip WHEEL{.files = "assets/heroes/lin/v1010/firecutter_%02d.png", .last = 38, .loop = true, .gaps = true, .scale = 0.83, .instead = &PLAIN_WHEEL};

// Cast by hand it flies straight ahead, with a shot straight at its target.
struct Course { Vec2 from, way; double length; };
Course course_of(const Casting& casting) {
  const Vec2 from = casting.from + HEIGHT, way = casting.at - casting.from;
  if (casting.with_shot) return {from, way.unit(), std::min(double(way.length()), FARTHEST)};
  return {from, {1, 0}, maths::clamp(double(way.x), NEAREST, FARTHEST)};
}

// Whom it meets on its way is hurt, and then `meet` goes on with them.
template <class Meet> void fly(Game& game, Deployed& wind, double seconds, const char* heard, Meet meet) {
  const Vec2 way = wind.to - wind.at;
  const double step = SPEED * seconds;
  flights::sweep(game, wind, way.length() <= step ? wind.to : wind.at + way.unit() * step, REACH, [&](Enemy& enemy) {
    show::sound(game, heard);
    hits::deal(game, enemy, wind.blow, wind.share);
    meet(enemy);
  }, -HEIGHT);
}

// ---- the tornado ----

void draw_tornado(Canvas& canvas, const Deployed& wind, double seen) {
  const double grown = std::min(1.0, 0.35 + 3.1 * wind.age);
  soft_dot(canvas, wind.at, Vec2(150, 46) * grown, MINT.alpha(0.35 * seen));
  for (int i = 0; i < 9; i++) {
    const Vec2 round = Vec2::at_angle(-7 * wind.age + i * maths::TURN / 9) * Vec2(86, 22) * grown;
    soft_dot(canvas, wind.at + round, Vec2(30, 19) * grown, SAND.alpha(0.5 * seen));
  }
  FUNNEL.draw(canvas, wind.at + Vec2(0, 6), wind.age + 0.8, 0.4 * seen, 0, Vec2(-1.45, 1.16) * grown);  // the air around it
  FUNNEL.draw(canvas, wind.at, wind.age, seen, 0, Vec2(1, 1) * grown);
}

// Who was thrown up comes down again.
const DeployedKind FALL{.advance = [](Game& game, Deployed& fall, double seconds) {
  fall.left -= seconds;
  if (fall.left > 0) return;
  game.fight.deployed.remove(fall);
  Enemy* enemy = fall.target.get();
  if (!enemy) return;
  sparks::dust(game, enemy->seen_at(), enemy->breed->size.x);
  hits::deal(game, *enemy, fall.blow, fall.share);
}};

const DeployedKind DANCE{
    .advance = [](Game& game, Deployed& wind, double seconds) {
      const double time = std::min(seconds, wind.left);
      wind.left -= time;
      for (int hits = deployed::strokes(wind.clock, time); hits > 0; hits--) {
        const Enemy* nearest = aiming::nearest(game, wind.at - HEIGHT);
        if (nearest && aim(*nearest).distance(wind.at - HEIGHT) <= wind.radius) show::sound(game, "lin_tornado_hit");
        hits::area(game, wind.at - HEIGHT, wind.radius, wind.blow, wind.share);
      }
      if (wind.left <= 0) game.fight.deployed.remove(wind);
    },
    .draw = [](Canvas& canvas, const Deployed& wind) { draw_tornado(canvas, wind, std::min(1.0, wind.left / 0.3)); },
    .depth = Depth::STANDING,
};

void throw_up(Game& game, const Deployed& wind, Enemy& enemy) {
  enemies::lift(enemy);
  Deployed& fall = game.fight.deployed.add();
  fall.kind = &FALL;
  fall.target = enemy;
  fall.blow = wind.blow;
  fall.share = wind.share;
  fall.left = enemies::AIRBORNE;
}

const DeployedKind TWISTER{
    .advance = [](Game& game, Deployed& wind, double seconds) {
      fly(game, wind, seconds, "lin_tornado_hit", [&](Enemy& enemy) { if (enemy.alive() && !enemy.boss) throw_up(game, wind, enemy); });
      if (wind.at != wind.to && wind.age < LONGEST) return;
      wind.kind = &DANCE;
      wind.left = wind.effect["linger_seconds"].real(3);
      wind.radius = wind.effect["linger_radius"].real(130);
      wind.blow.cast = 0;       // from now on each hit shows its own number
    },
    .draw = [](Canvas& canvas, const Deployed& wind) { draw_tornado(canvas, wind, 1); },
    .depth = Depth::STANDING,
};

void call_tornado(Game& game, const Casting& casting) {
  const Course course = course_of(casting);
  show::sound(game, "lin_tornado", casting.release - 0.1);
  deployed::add(game, TWISTER, casting, course.from, course.from + course.way * course.length);
}

// ---- the burning gust ----

void leave_fire(Game& game, const Deployed& gust, const Enemy& enemy) {
  int burning = 0;
  Deployed* oldest = nullptr;
  for (Deployed& one : game.fight.deployed) {
    if (one.kind != &fires::SECONDLY) continue;
    if (!oldest) oldest = &one;
    burning++;
  }
  if (burning >= MOST_FIRES) game.fight.deployed.remove(*oldest);
  Deployed& fire = game.fight.deployed.add();
  fire.blow = gust.blow;
  fire.share = gust.share;
  fire.to = aim(enemy);
  fire.at = enemy.at;
  fire.radius = gust.effect["fire_radius"].real(80);
  fire.left = gust.effect["fire_seconds"].real(5);
  fires::spread(game, fire, fires::SECONDLY);
}

const DeployedKind GUST{
    .advance = [](Game& game, Deployed& gust, double seconds) {
      fly(game, gust, seconds, "lin_gust_hit", [&](Enemy& enemy) {
        if (gust.struck.size() == 1) show::sound(game, "marry_fire_ground");
        leave_fire(game, gust, enemy);
        if (enemy.alive()) enemies::push(enemy, PUSH);
      });
      if (gust.age >= LONGEST) game.fight.deployed.remove(gust);
    },
    // A wheel of flames that spins flat over the ground, and what it leaves in the air.
    .draw = [](Canvas& canvas, const Deployed& gust) {
      const Vec2 way = (gust.to - gust.from).unit(), middle = gust.at - HEIGHT;
      const double seen = maths::clamp((LONGEST - gust.age) / 0.25, 0.0, 1.0) * std::min(1.0, 8 * gust.age), flown = gust.at.distance(gust.from);
      soft_dot(canvas, gust.at, {170, 44}, FLAME.alpha(0.45 * seen));
      soft_dot(canvas, middle, {150, 90}, FLAME.alpha(0.55 * seen));
      for (int i = 7; i > 0; i--) {
        if (flown < 34 * i) continue;
        const Vec2 at = middle - way * (34 * i) + Vec2(0, 16 * std::sin(i * 1.9 + 14 * gust.age));
        fires::FLAMES.draw(canvas, at, gust.age + 0.13 * i, seen * (1 - 0.11 * i), way.angle() - maths::PI / 2, Vec2(0.9, 1.1) * (1.1 - 0.1 * i));
      }
      for (int i = 2; i >= 0; i--) {
        canvas.push(Transform::of(middle - way * (30 * i), way.angle(), {1, 0.42}));
        WHEEL.draw(canvas, {}, gust.age, seen * (1 - 0.35 * i), -2.5 * maths::TURN * gust.age + i, Vec2(1, 1) * (1.12 - 0.12 * i));
        canvas.pop();
      }
    },
    .depth = Depth::STANDING,
};

void send_gust(Game& game, const Casting& casting) {
  const Course course = course_of(casting);
  show::sound(game, "lin_gust", casting.release - 0.1);
  deployed::add(game, GUST, casting, course.from, course.from + course.way * FARTHEST);
}

// ---- her shots ----

const SightKind BREEZE{Depth::AIR, 0.6, [](Canvas& canvas, const Sight& breeze) {
  const double t = breeze.progress(), seen = std::sin(maths::PI * t);
  canvas.push(Transform::of(breeze.at - Vec2(0, 60 + 60 * t), 0, {1, 0.34}));
  for (int i = 0; i < 3; i++) {
    const double from = 9 * t + i * maths::TURN / 3;
    canvas.arc({}, float(66 + 12 * i), from, from + 1.3, 7, MINT.alpha(0.8 * seen));
    canvas.arc({}, float(66 + 12 * i), from + 0.3, from + 1.2, 3, WHITE.alpha(0.9 * seen));
  }
  canvas.pop();
}, true};

void turn_the_wind(Game& game, Bullet&) {
  const Value& passive = game.fight.hero.skills[0].effect;
  if (!game.rng.chance(passive["chance"].real(0.1))) return;
  std::array<double, 3>& cooldowns = game.fight.weapon.cooldowns;
  for (size_t i = 1; i < cooldowns.size(); i++) cooldowns[i] = std::max(0.0, cooldowns[i] - passive["cooldown_reduction_seconds"].real(1));
  show::sight(game, BREEZE, game.fight.hero.seat);
}

constexpr const EffectClip* CLIPS[] = {&FUNNEL, &WHEEL, &bullet_looks::WIND_BOLT, &fires::FLAMES, &magic_circle::FLAMES, &magic_circle::BOLTS};

}  // namespace

const SkillCraft TORNADO{.type = "lin_tornado", .cast = call_tornado, .wants_target = true, .circle = &magic_circle::LIGHTNING, .circle_for_shots = true};
const SkillCraft FIRE_GUST{.type = "lin_gust", .cast = send_gust, .wants_target = true, .circle = &magic_circle::FIRE, .circle_for_shots = true};

extern const HeroCraft LIN{
    .id = "lin",
    .skills = {&TORNADO, &FIRE_GUST},
    .shot = "wind",
    .spell = "lin_autospell",
    .look = &bullet_looks::WIND,
    .clips = CLIPS,
    .skills_crit = true,
    .fired = turn_the_wind,
};

}  // namespace heroes
