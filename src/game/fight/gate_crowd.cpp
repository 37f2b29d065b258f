#include "game/fight/gate_crowd.h"
#include "base/maths.h"
#include "game/fight/fight.h"
#include "game/fight/waves.h"
#include "game/hub/game.h"

namespace gate_crowd {
namespace {

bool belongs(const Enemy& enemy) { return !enemy.boss && enemy.summoner == Summoner::NOBODY; }

}  // namespace

void advance(Game& game, double seconds) {
  if (!challenges::enabled(game)) return;
  Population& population = game.fight.population;
  for (double& left : population.returning) left -= seconds;
  std::erase_if(population.returning, [](double left) { return left <= 1e-6; });
  int missing = population.wanted + game.run.wave_index * population.for_each_wave - int(population.returning.size());
  for (const Enemy& enemy : game.fight.enemies) missing -= belongs(enemy);
  for (; missing > 0; missing--) waves::spawn(game, {.of_crowd = true});
}

void on_defeated(Game& game, const Enemy& fallen) {
  if (!belongs(fallen) || !challenges::enabled(game)) return;
  Population& population = game.fight.population;
  population.returning.push_back(population.respawn_seconds[game.run.wave_index]);
}

Vec2 place(Game& game) {
  const Ground& ground = game.fight.ground;
  const Vec2 direction = Vec2::at_angle(game.rng.unit() * maths::TURN);
  return ground.gate + direction * std::sqrt(game.rng.unit()) * ground.gate_radius;
}

}  // namespace gate_crowd
