#include "game/fight/kills.h"
#include "base/clocks.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"
#include "game/rules/combat_rules.h"

namespace kills {
namespace {

constexpr double XP_SHARE = 0.5;
constexpr uint8_t BOSS_CRYSTALS = 5, BOSS_IRON = 2;
constexpr double IRON_CHANCE = 0.01;

// The next boss with an aura takes over from the one who fell.
void move_shelter(Fight& fight) {
  for (Enemy& enemy : fight.enemies) {
    if (enemy.aura <= 0) continue;
    fight.shelter = enemy;
    return;
  }
}

// What the kill adds to the player's record once the run is settled.
void earn(Game& game, const Enemy& enemy, bool wave_boss) {
  if (!game.kind.reward_eligible || game.run.run_id.empty()) return;
  Earned earned{game.run.kills, clocks::unix_time(), enemy.boss, wave_boss, 0, 0};
  if (!game.kind.boss_mode) {
    if (wave_boss) {
      earned.crystals = BOSS_CRYSTALS;
      earned.iron = BOSS_IRON;
    } else if (enemy.summoner != Summoner::WOOD && game.rng.chance(IRON_CHANCE)) {
      earned.iron = 1;
    }
  }
  game.run.pending_progress.push_back(earned);
}

void gain_xp(Game& game, int64_t amount) {
  RunState& run = game.run;
  if (run.endless || run.level >= game.fight.max_level) return;
  run.xp_remainder += XP_SHARE * double(amount) * (1 + game.stats[Stat::XP_INCOME]);
  run.last_xp_gain = int64_t(run.xp_remainder);
  run.xp_remainder -= double(run.last_xp_gain);
  run.xp += run.last_xp_gain;
  for (int64_t need; run.level < game.fight.max_level && run.xp >= (need = combat_rules::xp_required(run.level, game.data));) {
    run.xp -= need;
    run.level++;
    show::sound(game, "levelup_run");
  }
}

}  // namespace

void settle(Game& game, Enemy& enemy) {
  if (!enemy.here() || enemy.hp > 0) return;
  afflictions::pass_on(game, enemy);
  game.fight.enemies.remove(enemy);
  if (enemy.aura > 0) move_shelter(game.fight);
  show::sound(game, "death");
  game.run.kills++;
  const bool summoned = enemy.summoner != Summoner::NOBODY;
  if (enemy.boss && !summoned) {
    game.run.boss_kills++;
    game.run.boss_times.push_back(game.run.elapsed - enemy.spawned_at);
  }
  if (!enemy.gate_boss && !game.run.endless) earn(game, enemy, enemy.boss && !summoned);
  if (!summoned) gain_xp(game, enemy.xp);
  if (!summoned && !enemy.boss) game.fight.population.returning.push_back(game.fight.population.respawn_seconds);
  show::fall(game, enemy);
}

}  // namespace kills
