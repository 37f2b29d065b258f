#include "game/fight/aiming.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"

namespace aiming {
namespace {

// What the bullets on their way to each will do, added up once for all who are asked about.
void foresee(Fight& fight) {
  for (Enemy& enemy : fight.enemies) enemy.foreseen = 0;
  for (const Bullet& bullet : fight.bullets)
    if (Enemy* target = bullet.straight ? nullptr : bullet.target.get()) target->foreseen += bullet.damage;
}

}  // namespace

bool reaches(const Game& game, const Enemy& enemy) {
  return game.fight.hero.muzzle.distance(aim(enemy)) <= game.stats[Stat::ATTACK_RANGE];
}

Enemy* next_target(Game& game, bool skip_doomed) {
  skip_doomed = skip_doomed && game.fight.smart_targeting;
  if (skip_doomed) foresee(game.fight);
  Enemy* best = nullptr;
  for (Enemy& enemy : game.fight.enemies) {
    if (!enemy.exposed() || (skip_doomed && enemy.foreseen >= enemy.hp) || !reaches(game, enemy)) continue;
    if (!best || enemy.at.x - enemy.stop_x < best->at.x - best->stop_x) best = &enemy;
  }
  return best;
}

Enemy* nearest(Game& game, Vec2 to, std::span<const uint32_t> except) {
  Enemy* best = nullptr;
  float distance = 0;
  for (Enemy& enemy : game.fight.enemies) {
    if (!enemy.exposed() || is_among(except, enemy)) continue;
    const float own = to.distance(aim(enemy));
    if (best && own >= distance) continue;
    best = &enemy;
    distance = own;
  }
  return best;
}

}  // namespace aiming
