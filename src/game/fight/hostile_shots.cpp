#include "game/fight/hostile_shots.h"
#include "game/fight/battle.h"
#include "game/fight/bunker.h"
#include "game/fight/fight.h"
#include "game/fight/marks.h"
#include "game/hub/game.h"

namespace hostile_shots {
namespace {

constexpr float ARRIVED = 2;    // pixels
const ShotStyle PLAIN{.speed = 380, .alpha = 1};  // of a shooter without a style

void leave(HostileShot& shot, const Enemy& shooter) {
  shot.at = aim(shooter, true);
  shot.damage = shooter.attack;
  shot.magical = shooter.magical;
}

// Still being drawn back.
bool waits(Game& game, HostileShot& shot, double seconds) {
  if (shot.wait <= 0) return false;
  shot.wait -= seconds;
  const Enemy* shooter = shot.shooter.get();
  if (!shooter) game.fight.hostile_shots.remove(shot);
  else if (shot.wait <= 0) leave(shot, *shooter);
  return true;
}

bool arrives(HostileShot& shot, double seconds) {
  shot.age += seconds;
  const Vec2 way = shot.to - shot.at;
  const float step = float(shot.style->speed * seconds);
  shot.at = way.length() <= step ? shot.to : shot.at + way.unit() * step;
  return shot.at.distance(shot.to) < ARRIVED;
}

}  // namespace

void launch(Game& game, Enemy& shooter) {
  HostileShot& shot = game.fight.hostile_shots.add();
  shot.shooter = shooter;
  shot.to = game.fight.ground.hit_point;
  shot.style = shooter.shot ? shooter.shot : &PLAIN;
  shot.wait = shot.style->release;
  leave(shot, shooter);
}

void advance(Game& game, double seconds) {
  for (HostileShot& shot : game.fight.hostile_shots) {
    if (waits(game, shot, seconds) || !arrives(shot, seconds)) continue;
    marks::ripple(game);
    game.fight.hostile_shots.remove(shot);
    bunker::strike(game, shot.damage, shot.magical);
    if (!battle::on(game)) return;
  }
}

}  // namespace hostile_shots
