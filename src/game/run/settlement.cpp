#include "game/run/settlement.h"
#include "game/hub/game.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_progression.h"
#include "game/rules/progression_rules.h"

namespace settlement {
namespace {

bool owed(const Game& game) {
  const RunState& run = game.run;
  return game.kind.reward_eligible && !run.run_id.empty() && !profile_progression::settled(game.profile->state, run.run_id);
}

// The kills as the rules count them: each under an id of its own.
Value events(const RunState& run) {
  Value all = Value::list();
  for (const Earned& one : run.pending_progress) {
    Value event = dict_of("id", run.run_id + "_kill_" + std::to_string(one.kill), "day", progression_rules::day(one.at));
    event.set("kills", one.boss ? 0 : 1);
    event.set("bosses", one.wave_boss ? 1 : 0);
    event.set("crystals", one.crystals);
    event.set("iron", one.iron);
    all.push(std::move(event));
  }
  return all;
}

Value claim_match(Game& game, bool won) {
  const RunKind& kind = game.kind;
  const RunState& run = game.run;
  if (kind.boss_mode) return expedition_rules::finish_boss(*game.profile, kind.stage_id, run.run_id, game.rng, won, run.hunt_damage, events(run));
  return profile_progression::finish(*game.profile, game.content, kind.stage_id, kind.difficulty_floor, run.run_id, game.rng, won, events(run));
}

// The result, or {error} while it could not be saved. What was earned is forgotten only when it is on the disk.
bool claim(Game& game, bool won) {
  game.run.reward_result = claim_match(game, won);
  if (game.run.reward_result.has("error")) return false;
  game.run.pending_progress.clear();
  return true;
}

}  // namespace

bool settle_progress(Game& game) {
  const bool ended = game.phase == Phase::WON || game.phase == Phase::LOST;
  if (!ended || game.profile->online || !owed(game)) return true;
  return claim(game, game.phase == Phase::WON);
}

void settle_mission_win(Game& game) {
  game.run.mission_cleared = true;
  if (!game.profile->online && owed(game)) claim(game, true);
}

}  // namespace settlement
