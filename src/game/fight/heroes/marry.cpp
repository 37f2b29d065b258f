// Marry puts up turrets that shoot for her.
#include "engine/canvas/canvas.h"
#include "game/fight/aiming.h"
#include "game/fight/bullet_looks.h"
#include "game/fight/fight.h"
#include "game/fight/heroes/all.h"
#include "game/fight/hits.h"
#include "game/hub/game.h"

namespace heroes {
namespace {

constexpr double FLIGHT = 0.55;
constexpr Vec2 SPOTS[] = {{85, 55}, {185, 0}, {185, 110}};  // from the muzzle

void stand(Game& game, Deployed& turret, double seconds) {
  if (turret.age < FLIGHT) return;
  turret.at = turret.to;
  const double time = std::min(seconds, turret.left);
  turret.left -= time;
  const double every = 1 / turret.effect["attack_speed"].real(1);
  for (turret.clock += time; turret.clock >= every; turret.clock -= every) {
    Enemy* enemy = aiming::nearest(game, turret.at);
    if (!enemy || aim(*enemy).distance(turret.at) > turret.radius) continue;
    show::sound(game, "marry_turret_gun");
    hits::deal(game, *enemy, turret.blow, turret.share);
  }
  if (turret.left <= 0) game.fight.deployed.remove(turret);
}

void draw(Canvas& canvas, const Deployed& turret) {
  const Vec2 at = turret.from.mix(turret.to, std::min(1.0, turret.age / FLIGHT));
  canvas.glow(at, 26, rgb(0x3a1236, 0.4), rgb(0x3a1236, 0));
  canvas.disc(at - Vec2(0, 14), 14, rgb(0x8fb7c9));
}

const DeployedKind GUN{stand, draw, Depth::GROUND, true};

// On the first spot that is free; with all taken, the oldest goes.
void put_up(Game& game, const Casting& casting) {
  const int most = std::clamp(int(casting.effect["max_turrets"].whole(3)), 1, 3);
  bool taken[3] = {};
  int standing = 0;
  Deployed* oldest = nullptr;
  for (Deployed& one : game.fight.deployed) {
    if (one.kind != &GUN) continue;
    if (!oldest) oldest = &one;
    taken[one.place] = true;
    standing++;
  }
  if (standing >= most) {
    taken[oldest->place] = false;
    game.fight.deployed.remove(*oldest);
  }
  const int place = int(std::find(taken, taken + most - 1, false) - taken);
  const Vec2 muzzle = game.fight.hero.muzzle;
  deployed::add(game, GUN, casting, muzzle, muzzle + SPOTS[place]).place = place;
}

}  // namespace

const HeroCraft MARRY{
    .id = "marry",
    .shot = "marry_shot",
    .look = &bullet_looks::SLUG,
};
const SkillCraft TURRET{"turret", put_up};

}  // namespace heroes
