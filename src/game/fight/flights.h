// What a skill sends across the field, and whom it meets there: a blade, a wave, a tornado. Each enemy is met once.
#pragma once
#include <utility>
#include "game/fight/fight.h"
#include "game/hub/game.h"

namespace flights {

// Moves it; whoever stands within `reach` of its way and was not met yet is handed to `meet`, which may hurt and kill. The way can
// lie over the ground that the flight is at.
template <class Meet> void sweep(Game& game, Deployed& flight, Vec2 to, double reach, Meet meet, Vec2 over = {}) {
  const Vec2 from = std::exchange(flight.at, to);
  for (Enemy& enemy : game.fight.enemies) {
    if (!enemy.exposed() || geometry::distance_to_segment(aim(enemy) - over, from, to) > reach) continue;
    if (is_among(flight.struck, enemy)) continue;
    flight.struck.push_back(enemy.serial);
    meet(enemy);
  }
}

}  // namespace flights
