// What a skill sends across the field, and whom it meets there: a blade, a wave, a tornado. Each enemy is met once.
#pragma once
#include <algorithm>
#include <utility>
#include "game/fight/fight.h"
#include "game/hub/game.h"

namespace flights {

// Moves it; whoever stands within `reach` of its way and was not met yet is handed to `meet`, which may hurt and kill.
template <class Meet> void sweep(Game& game, Deployed& flight, Vec2 to, double reach, Meet meet) {
  const Vec2 from = std::exchange(flight.at, to);
  for (Enemy& enemy : game.fight.enemies) {
    if (enemy.hp <= 0 || geometry::distance_to_segment(aim(enemy), from, to) > reach) continue;
    if (std::find(flight.struck.begin(), flight.struck.end(), enemy.serial) != flight.struck.end()) continue;
    flight.struck.push_back(enemy.serial);
    meet(enemy);
  }
}

// Back to where it came from. Bosses stand.
inline void push(Enemy& enemy, double pixels) {
  if (enemy.alive() && !enemy.boss) enemy.at.x = std::min(1240.0f, enemy.at.x + float(pixels));
}

}  // namespace flights
