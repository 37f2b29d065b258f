// Kenny's shots go through everybody on their line. His grenade opens a black hole that drags them all onto one.
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/fight/bare_shapes.h"
#include "game/fight/bullet_looks.h"
#include "game/fight/charges.h"
#include "game/fight/crafts.h"
#include "game/fight/effect_clip.h"
#include "game/fight/fight.h"
#include "game/fight/firing.h"
#include "game/fight/sparks.h"
#include "game/hub/game.h"
#include "game/look/light.h"

namespace heroes {
namespace {

constexpr Color VIOLET = rgb(0x8a5cff), PALE = rgb(0xd8c0ff), SHADE = rgb(0x1a0b33);

void load_tracer(Game&, Bullet& bullet) {
  if (bullet.keeps >= 1) bullet.look = &bullet_looks::TRACER;  // it loses nothing on its way
}

// ---- where it is thrown ----

constexpr float IN_SIGHT = 1240;

// The boss who has come farthest; without one, whoever has.
Enemy* foremost(Game& game) {
  Enemy *boss = nullptr, *other = nullptr;
  for (Enemy& enemy : game.fight.enemies) {
    const float x = aim(enemy).x;
    if (!enemy.exposed() || (enemy.boss && (x < 0 || x > IN_SIGHT))) continue;
    Enemy*& first = enemy.boss ? boss : other;
    if (!first || enemy.at.x < first->at.x) first = &enemy;
  }
  return boss ? boss : other;
}

// Onto the boss, or into the middle of the others.
Vec2 goal(Game& game, const Enemy& first) {
  if (first.boss) return aim(first);
  Vec2 sum;
  int count = 0;
  for (const Enemy& enemy : game.fight.enemies) {
    if (enemy.boss || !enemy.exposed()) continue;
    sum += aim(enemy);
    count++;
  }
  return sum / count;
}

// ---- the black hole ----

// It rises from where it opened, and hangs over those whom it has gathered: so both are seen.
constexpr float OVER_CROWD = 120, OVER_BOSS = 50;    // over its head

const EffectClip TURNS{.files = "assets/vfx/kenny_fx/bh_loop_%02d.png", .last = 37, .loop = true, .scale = 1.7f};
const EffectClip CLOSES{.files = "assets/vfx/kenny_fx/bh_collapse_%02d.png", .last = 26, .scale = 1.7f};

double opened(const Sight& hole) { return 1 - std::pow(1 - std::min(1.0, hole.age / 0.35), 3); }

const SightKind HOLE{Depth::GROUND, 4, [](Canvas& canvas, const Sight& hole) {
  const double closing = std::min(CLOSES.seconds(), hole.seconds * 0.6), left = hole.seconds - hole.age, open = opened(hole);
  const Vec2 middle = hole.at - Vec2(0, hole.size * open);
  soft_dot(canvas, hole.at + Vec2(0, 40), Vec2(300, 80) * open, SHADE.alpha(0.6 * std::min(1.0, left)));
  soft_dot(canvas, middle, Vec2(300, 200) * open, VIOLET.alpha(0.6 * std::min(1.0, left)));
  if (TURNS.missing()) bare_shapes::hole(canvas, middle, hole.age, std::min(1.0, 2 * left));
  else if (left > closing) TURNS.draw(canvas, middle, hole.age, 1, 0, Vec2(1, 1) * open);
  else CLOSES.draw(canvas, middle, (closing - left) / closing * CLOSES.seconds());
}, true};

// Light that is drawn up into it, around those who stand there.
const SightKind SWIRL{Depth::AIR, 4, [](Canvas& canvas, const Sight& hole) {
  const double seen = std::min({1.0, hole.age / 0.2, (hole.seconds - hole.age) / 0.6});
  for (int i = 0; i < 18; i++) {
    const double in = maths::fract(hole.age * 0.9 + hole.chance(i));
    auto at = [&](double way) { return hole.at + Vec2::at_angle(i * 2.4 + 3.6 * way, 230 - 190 * way) * Vec2(1, 0.35) - Vec2(0, hole.size * way * way); };
    const Vec2 ends[] = {at(std::max(0.0, in - 0.1)), at(in)};
    const Color colors[] = {PALE.alpha(0), PALE.alpha(seen * std::sin(maths::PI * in))};
    canvas.lines(ends, 3.5f, colors);
  }
}, true};

const SightKind DRAGGED{Depth::AIR, 0.5, [](Canvas& canvas, const Sight& pull) {
  const double t = pull.progress(), head = 1 - (1 - t) * (1 - t);
  const Vec2 ends[] = {pull.at.mix(pull.to, std::max(0.0, head - 0.35)), pull.at.mix(pull.to, head)};
  const Color colors[] = {VIOLET.alpha(0), PALE.alpha(0.8 * (1 - t))};
  canvas.lines(ends, 5, colors);
}, true};

// Bosses are too heavy for it. The weapon strikes them instead, some times in a row.
void strike(Game& game, Deployed& blows, double) {
  const int most = int(blows.effect["boss_hits"].whole(3));
  for (; blows.place < most && blows.age >= blows.place * blows.effect["boss_hit_gap"].real(0.15); blows.place++) {
    Enemy* boss = blows.target.get();
    if (!boss) return game.fight.deployed.remove(blows);
    firing::strike(game, *boss, blows.effect["boss_hit_multiplier"].real(1), Source::GRAVITY);
  }
  if (blows.place >= most) game.fight.deployed.remove(blows);
}
const DeployedKind BLOWS{.advance = strike, .after_enemies = true};

// All bodies end up on one point, and so on the way of his next shot; also of those who had not come into the picture yet.
void drag(Game& game, Enemy& enemy, Vec2 to, const Deployed& orb) {
  const Vec2 feet = to - enemy.body;
  enemy.stop_x = game.fight.ground.stop_x(feet.y);
  show::sight(game, DRAGGED, seen_aim(enemy), to);
  enemies::pull(enemy, feet, orb.effect["pull_seconds"].real(), orb.left, orb.effect["slow"].real());
}

// Where it opened, but nobody is drawn into the wall.
Vec2 before_wall(const Fight& fight, Vec2 to) {
  for (const Enemy& enemy : fight.enemies) if (!enemy.boss) to.x = std::max(to.x, float(fight.ground.stop_x(to.y - enemy.body.y)) + enemy.body.x);
  return to;
}

void open(Game& game, const Deployed& orb) {
  show::sound(game, "kenny_blackhole");
  float over = OVER_CROWD;
  const Vec2 to = before_wall(game.fight, orb.to);
  for (Enemy& enemy : game.fight.enemies) {
    if (enemy.hp <= 0) continue;
    if (!enemy.boss) {
      drag(game, enemy, to, orb);
    } else if (enemy.exposed() && aim(enemy).distance(orb.to) <= orb.effect["boss_radius"].real(160)) {
      Deployed& blows = game.fight.deployed.add();
      blows.kind = &BLOWS;
      blows.effect = orb.effect;
      blows.target = enemy;
      over = std::max(over, enemy.breed->size.y / 2 + OVER_BOSS);
    }
  }
  show::sight(game, HOLE, orb.to, {}, over, 0, orb.left);
  show::sight(game, SWIRL, orb.to, {}, over, 0, orb.left);
  show::skill_gleam(game, orb.to + Vec2(0, 40), VIOLET, 320, 1.5);
  show::dim(game, orb.left);
}

// ---- the grenade ----

constexpr double FLIGHT = 0.65;

// It is aimed when it leaves the hand, and not thrown when nobody is left by then.
void fly(Game& game, Deployed& orb, double) {
  if (!orb.place) {
    const Enemy* first = foremost(game);
    if (!first) return game.fight.deployed.remove(orb);
    orb.to = goal(game, *first);
    orb.place = 1;
  }
  if (orb.age < FLIGHT) return;
  game.fight.deployed.remove(orb);
  open(game, orb);
}

const DeployedKind ORB{
    .advance = fly,
    .draw = [](Canvas& canvas, const Deployed& orb) { sparks::draw_thrown(canvas, orb.from, orb.to, orb.age / FLIGHT, rgb(0xb07cff)); },
    .depth = Depth::AIR, .after_enemies = true,
};

void throw_orb(Game& game, const Casting& casting) {
  show::sound(game, "throw", casting.release);
  deployed::add(game, ORB, casting, casting.from, casting.at);
}

constexpr const EffectClip* CLIPS[] = {&TURNS, &CLOSES, &bullet_looks::RETICLE};

}  // namespace

const SkillCraft GRAVITY_GRENADE{.type = "gravity_line", .cast = throw_orb, .needs_target = true, .target = foremost};

extern const HeroCraft KENNY{
    .id = "kenny",
    .skills = {&GRAVITY_GRENADE, &charges::TRACERS},
    .shot = "kenny_shot", .headshot = "kenny_headshot", .critical = "kenny_critical", .combo = "kenny_combo",
    .look = &bullet_looks::LONG_SHOT,
    .clips = CLIPS,
    .fired = load_tracer,
};

}  // namespace heroes
