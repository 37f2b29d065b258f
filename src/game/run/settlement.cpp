#include "game/run/settlement.h"
#include "game/hub/game.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_progression.h"

namespace settlement {
namespace {

bool owed(const Game& game) {
  const RunState& run = game.run;
  return game.kind.reward_eligible && !run.run_id.empty() && !profile_progression::settled(game.profile->state, run.run_id);
}

Value claim_match(Game& game, bool won) {
  const RunKind& kind = game.kind;
  const RunState& run = game.run;
  const Value events = run_report::events(run.run_id, run.pending_progress);
  if (kind.boss_mode) return expedition_rules::finish_boss(*game.profile, kind.stage_id, run.run_id, game.rng, won, run.hunt_damage, events);
  return profile_progression::finish(*game.profile, game.content, kind.stage_id, kind.difficulty_floor, run.run_id, game.rng, won, events);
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
