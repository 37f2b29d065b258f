// Marry puts up turrets that shoot for her, and sets the ground on fire. Some of her shots strike once more.
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/fight/aiming.h"
#include "game/fight/bullet_looks.h"
#include "game/fight/crafts.h"
#include "game/fight/fight.h"
#include "game/fight/fires.h"
#include "game/fight/hits.h"
#include "game/fight/sparks.h"
#include "game/hub/game.h"
#include "game/look/light.h"

namespace heroes {
namespace {

constexpr double FLIGHT = 0.55;

// ---- turrets ----
constexpr Vec2 SPOTS[] = {{85, 55}, {185, 0}, {185, 110}};  // their middles, from the muzzle
constexpr Vec2 FOOT{0, 46}, BARREL{48, -18};                // from there
constexpr double UNFOLDS = 0.25, KICK = 0.12, PACKS = 0.3;  // seconds

const EffectClip STILL_GUNNER{.files = "assets/vfx/heroes735/turret.png", .columns = 1, .rows = 1, .scale = 0.64f, .foot = {86, 168}};
const EffectClip GUNNER{.files = "assets/vfx/heroes751/turret.png", .last = 15, .columns = 4, .rows = 4, .per_second = 12, .loop = true, .scale = 0.64, .foot = {86, 168}, .instead = &STILL_GUNNER};

// Lightning of its own: it finds its way anew in every picture.
const SightKind BOLT{Depth::AIR, 0.2, [](Canvas& canvas, const Sight& bolt) {
  constexpr int KNEES = 7;
  const double left = 1 - bolt.progress();
  const Vec2 side = (bolt.to - bolt.at).unit().side();
  Vec2 way[KNEES];
  for (int i = 0; i < KNEES; i++) {
    const double off = i % (KNEES - 1) ? bolt.chance(i + 10 * int(bolt.age * 60)) - 0.5 : 0;
    way[i] = bolt.at.mix(bolt.to, i / (KNEES - 1.0)) + side * (18 * off);
  }
  canvas.lines(way, 18, rgb(0x3f9cff, 0.4 * left));
  canvas.lines(way, 8, rgb(0x8fd8ff, 0.95 * left));
  canvas.lines(way, 3.2f, WHITE.alpha(left));
  soft_dot(canvas, bolt.at, {34, 34}, rgb(0xbfe8ff, left));
  soft_dot(canvas, bolt.to, {48, 48}, rgb(0x7fc8ff, 0.9 * left));
  star(canvas, bolt.to, 28 * left + 6, WHITE.alpha(left));
}, true};

void shoot(Game& game, Deployed& turret) {
  Enemy* enemy = aiming::nearest(game, turret.to);
  if (enemy && aim(*enemy).distance(turret.to) > turret.radius) enemy = nullptr;
  turret.target = enemy;
  if (!enemy) return;
  turret.from = seen_aim(*enemy);  // it looks there
  const bool left = turret.from.x < turret.to.x;
  show::sound(game, "marry_turret_gun");
  show::sight(game, BOLT, turret.to + BARREL * Vec2(left ? -1 : 1, 1), turret.from);
  hits::deal(game, *enemy, turret.blow, turret.share);
}

const DeployedKind TURRET_UP{
    .advance = [](Game& game, Deployed& turret, double seconds) {
      const double time = std::min(seconds, turret.left), every = 1 / turret.effect["attack_speed"].real(1);
      turret.left -= time;
      for (int shots = deployed::strokes(turret.clock, time, every); shots > 0; shots--) shoot(game, turret);
      if (turret.left > 0) return;
      game.fight.deployed.remove(turret);
      sparks::dust(game, turret.at, 70);
    },
    // It unfolds with a hop, kicks with every shot, and folds up in the end. Those who crowd around it don't hide it.
    .draw = [](Canvas& canvas, const Deployed& turret) {
      const double up = std::min(1.0, turret.age / UNFOLDS), hop = std::sin(maths::PI * up) * 0.3, packed = std::min(1.0, turret.left / PACKS);
      const double kick = turret.target.serial() ? std::max(0.0, 1 - turret.clock / KICK) : 0;
      const bool left = turret.from.x < turret.to.x && turret.target.serial();
      soft_dot(canvas, turret.at, {46, 13}, BLACK.alpha(0.35 * packed));
      GUNNER.draw(canvas, turret.at - Vec2((left ? -6 : 6) * kick, 0), turret.age, packed, 0,
          Vec2((left ? -1 : 1) * (1 - 0.5 * hop + 0.08 * kick), (0.5 + 0.5 * up + hop) * (1 - 0.1 * kick) * (0.4 + 0.6 * packed)));
    },
    .depth = Depth::AIR,
    .solid = true,
    .after_enemies = true,
};

const DeployedKind TURRET_THROWN{
    .advance = [](Game& game, Deployed& turret, double) {
      if (turret.age < FLIGHT) return;
      turret.kind = &TURRET_UP;
      turret.age = 0;
      show::sound(game, "marry_turret_land");
      sparks::dust(game, turret.at, 90);
    },
    .draw = [](Canvas& canvas, const Deployed& turret) {
      const double way = turret.age / FLIGHT;
      canvas.push(Transform::of(sparks::on_arc(turret.from, turret.at, way) - Vec2(0, 20), maths::TURN * way));
      GUNNER.draw(canvas, {0, 26}, 0, 1, 0, {0.5, 0.42});
      canvas.pop();
    },
    .depth = Depth::AIR,
    .after_enemies = true,
};

bool is_turret(const Deployed& one) { return one.kind == &TURRET_UP || one.kind == &TURRET_THROWN; }

// On the first spot that is free; with all taken, the oldest goes.
void put_up(Game& game, const Casting& casting) {
  const int most = std::clamp(int(casting.effect["max_turrets"].whole(3)), 1, 3);
  bool taken[3] = {};
  int standing = 0;
  Deployed* oldest = nullptr;
  for (Deployed& one : game.fight.deployed) {
    if (!is_turret(one)) continue;
    if (!oldest) oldest = &one;
    taken[one.place] = true;
    standing++;
  }
  if (standing >= most) {
    taken[oldest->place] = false;
    game.fight.deployed.remove(*oldest);
  }
  const int place = int(std::find(taken, taken + most - 1, false) - taken);
  Deployed& turret = deployed::add(game, TURRET_THROWN, casting, casting.from, game.fight.hero.muzzle + SPOTS[place]);
  turret.at = turret.to + FOOT;
  turret.place = place;
  turret.target = {};
  show::sound(game, "throw", casting.release);
}

// ---- burning ground ----
const DeployedKind BOTTLE{
    .advance = [](Game& game, Deployed& bottle, double) {
      if (bottle.age < FLIGHT) return;
      show::sound(game, "marry_fire_ground");
      show::shake(game, 0.3, 5);
      fires::spread(game, bottle, fires::STEADY);
    },
    .draw = [](Canvas& canvas, const Deployed& bottle) { fires::draw_bottle(canvas, bottle, bottle.age / FLIGHT); },
    .depth = Depth::AIR,
    .after_enemies = true,
};

void set_on_fire(Game& game, const Casting& casting) {
  show::sound(game, "throw", casting.release);
  deployed::throw_out(game, BOTTLE, casting);
}

constexpr const EffectClip* CLIPS[] = {&GUNNER, &fires::BLAZE, &fires::FLAMES, &fires::BOTTLE};

}  // namespace

const SkillCraft TURRET{"turret", put_up}, FIRE_ZONE{"fire_zone", set_on_fire, true};

extern const HeroCraft MARRY{
    .id = "marry",
    .skills = {&TURRET, &FIRE_ZONE},
    .shot = "marry_shot",
    .look = &bullet_looks::SLUG,
    .clips = CLIPS,
};

}  // namespace heroes
