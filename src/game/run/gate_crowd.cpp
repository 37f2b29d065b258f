#include "game/run/gate_crowd.h"
#include "base/maths.h"
#include "game/fight/fight.h"
#include "game/fight/waves.h"
#include "game/hub/game.h"

namespace gate_crowd {
namespace {

constexpr int GROUP = 3;
constexpr double BETWEEN_GROUPS = 3.4, ALL_WITHIN = 11;  // seconds

bool belongs(const Enemy& enemy) { return !enemy.boss && enemy.summoner == Summoner::NOBODY; }

// A few at a time, so that the field breathes. Who is on the way counts as there, like those who come back.
void call(Game& game, int missing) {
  const double between = std::min(BETWEEN_GROUPS, ALL_WITHIN * GROUP / missing);
  waves::spawn(game, {.of_crowd = true});
  for (int i = 1; i < missing; i++) game.fight.population.returning.push_back(between * (i / GROUP + 0.2 * (i % GROUP)));
}

}  // namespace

void advance(Game& game, double seconds) {
  if (!challenges::enabled(game)) return;
  Population& population = game.fight.population;
  for (double& left : population.returning) left -= seconds;
  std::erase_if(population.returning, [](double left) { return left <= 1e-6; });
  int missing = population.wanted + game.run.wave_index * population.for_each_wave - int(population.returning.size());
  for (const Enemy& enemy : game.fight.enemies) missing -= belongs(enemy);
  if (missing > 0) call(game, missing);
}

void on_defeated(Game& game, const Enemy& fallen) {
  if (belongs(fallen) && challenges::enabled(game)) game.fight.population.returning.push_back(game.fight.population.respawn_seconds);
}

Vec2 place(Game& game) {
  const Ground& ground = game.fight.ground;
  const Vec2 direction = Vec2::at_angle(game.rng.unit() * maths::TURN);
  return ground.gate + direction * std::sqrt(game.rng.unit()) * ground.gate_radius;
}

}  // namespace gate_crowd
