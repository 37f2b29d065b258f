#include "game/fight/afflictions.h"
#include "game/fight/fight.h"
#include "game/fight/hits.h"
#include "game/hub/game.h"

namespace afflictions {
namespace {

constexpr double INFECTION = 150;  // pixels

void end(Game& game, Affliction& one) {
  Enemy* enemy = one.on.get();
  if (enemy && one.kind == Affliction::POISON) enemy->poisons--;
  game.fight.afflictions.remove(one);
}

}  // namespace

Affliction& add(Game& game, Enemy& enemy, Affliction::Kind kind, const Blow& blow, double seconds) {
  Affliction& one = game.fight.afflictions.add();
  one.kind = kind;
  one.on = enemy;
  one.blow = blow;
  one.blow.cast = 0;
  one.blow.poison = kind == Affliction::POISON;
  one.left = one.seconds = seconds;
  enemy.poisons += kind == Affliction::POISON;
  return one;
}

void end_oldest(Game& game, Enemy& enemy, Affliction::Kind kind) {
  for (Affliction& one : game.fight.afflictions) if (one.kind == kind && one.on.get() == &enemy) return end(game, one);
}

void pass_on(Game& game, Enemy& fallen) {
  if (!fallen.poisons) return;
  const Affliction* spreading = nullptr;
  for (Affliction& one : game.fight.afflictions) {
    if (one.on.get() != &fallen) continue;
    if (one.spreads && !spreading) spreading = &one;
    end(game, one);
  }
  if (!spreading) return;
  for (Enemy& enemy : game.fight.enemies) {
    if (&enemy == &fallen || enemy.hp <= 0 || aim(enemy).distance(aim(fallen)) > INFECTION) continue;
    add(game, enemy, spreading->kind, spreading->blow, spreading->seconds).spreads = true;
  }
}

void advance(Game& game, double seconds) {
  for (Affliction& one : game.fight.afflictions) {
    const double time = std::min(seconds, one.left);
    one.left -= time;
    for (int hits = deployed::full_seconds(one.clock, time); hits > 0 && one.on; hits--) hits::deal(game, *one.on.get(), one.blow);
    if (one.left <= 0 || !one.on) end(game, one);
  }
}

}  // namespace afflictions
