#include "game/fight/kills.h"
#include "game/fight/endless_run.h"
#include "game/fight/fight.h"
#include "game/fight/gains/levels.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/gate_crowd.h"
#include "game/hub/game.h"

namespace kills {
namespace {

// The next boss with an aura takes over from the one who fell.
void move_shelter(Fight& fight) {
  for (Enemy& enemy : fight.enemies) {
    if (enemy.aura <= 0) continue;
    fight.shelter = enemy;
    return;
  }
}

// What the kill adds to the player's record once the run is settled.
void earn(Game& game, const Enemy& enemy) {
  if (!game.kind.reward_eligible || game.run.run_id.empty()) return;
  using run_report::From;
  const From from = enemy.summoner == Summoner::NOBODY ? From::WAVE : enemy.summoner == Summoner::WOOD ? From::WOOD_CHALLENGE : From::CHALLENGE;
  const run_report::Kill kill = run_report::note(game.run.kills, enemy.boss, from, game.kind.boss_mode, game.rng);
  game.run.crystals += kill.crystals;
  game.run.iron += kill.iron;
  game.run.pending_progress.push_back(kill);
}

}  // namespace

// Who hears of a kill, and in which order.
void settle(Game& game, Enemy& enemy) {
  if (!enemy.here() || enemy.hp > 0) return;
  RunState& run = game.run;
  afflictions::pass_on(game, enemy);
  game.fight.enemies.remove(enemy);
  if (enemy.aura > 0) move_shelter(game.fight);
  show::sound(game, "death");
  run.kills++;
  perks::killed(game, enemy);
  talents::killed(game);
  field_cards::killed(game, enemy.boss);
  endless_run::killed(game, enemy);

  const bool summoned = enemy.summoner != Summoner::NOBODY, wave_boss = enemy.boss && !summoned;
  const bool counts = !run.endless && !enemy.test_boss;  // what comes after the mission gives other things
  if (wave_boss && counts) {
    run.boss_kills++;
    run.boss_times.push_back(run.elapsed - enemy.spawned_at);
  }
  if (counts) earn(game, enemy);
  if (!summoned && !run.endless) {
    run_economy::reward_kill(game);
    levels::gain_xp(game, enemy.xp);
  }
  challenges::reward(game, enemy);
  gate_crowd::on_defeated(game, enemy);
  show::fall(game, enemy);
}

}  // namespace kills
