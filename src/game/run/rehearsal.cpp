#include "game/run/rehearsal.h"
#include <numeric>
#include "game/fight/battle.h"
#include "game/fight/battle_setup.h"
#include "game/fight/fight.h"
#include "game/fight/hero_stats.h"
#include "game/fight/waves.h"
#include "game/hub/game.h"
#include "game/rules/expedition_rules.h"

namespace rehearsal {
namespace {

constexpr double THINKS_EVERY = 2;  // seconds

void prepare(Game& game, const Run& run) {
  game.phase = Phase::SELECT;
  game.kind = {run.stage, run.floor, run.hunt, false};
  game.content.set("active_hero_id", run.hero);
  game.rng.seed(run.seed);
  game.art_rng.seed(run.seed);
  battle_setup::prepare(game);
  game.stat_ledger.set_source("rehearsal", run.more);
  hero_stats::rebuild(game);
  game.run.hp = game.stats[Stat::MAX_HP];
  game.fight.growth.hp_scale *= run.monster_hp;
  game.fight.casts_itself.fill(true);
}

}  // namespace

Outcome play(Game& game, const Run& run, double step) {
  prepare(game, run);
  waves::begin(game);
  Outcome outcome;
  Random dice(run.seed);
  for (double next = 0; battle::on(game) && !game.run.mission_cleared && game.run.elapsed < TOO_LONG;) {
    battle::step(game, step);
    if (game.run.elapsed >= next) {
      next = game.run.elapsed + THINKS_EVERY;
      run_choices::make(game, run.taste, dice);
    }
    outcome.least_health = std::min(outcome.least_health, game.run.hp / game.stats[Stat::MAX_HP]);
  }
  const RunState& end = game.run;
  outcome.won = game.phase == Phase::WON || end.mission_cleared;
  outcome.wave = end.wave_index + 1;
  outcome.seconds = end.elapsed;
  outcome.level = end.level;
  outcome.kills = end.kills;
  if (!end.boss_times.empty()) outcome.boss_seconds = std::accumulate(end.boss_times.begin(), end.boss_times.end(), 0.0) / double(end.boss_times.size());
  if (run.hunt) outcome.hunted = expedition_rules::hunt_share(run.stage, end.hunt_damage, outcome.won);
  return outcome;
}

}  // namespace rehearsal
