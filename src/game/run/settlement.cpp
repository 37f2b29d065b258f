#include "game/run/settlement.h"
#include "game/hub/game.h"
#include "game/online/online_client.h"
#include "game/online/server_run.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_progression.h"
#include "game/run/unfinished_run.h"
#include "game/social/social_client.h"

namespace settlement {
namespace {

Value claim_match(Game& game, bool won) {
  const RunKind& kind = game.kind;
  const RunState& run = game.run;
  const Value events = run_report::events(run.run_id, run.pending_progress);
  if (kind.boss_mode) return expedition_rules::finish_boss(*game.profile, kind.stage_id, run.run_id, game.rng, won, run.hunt_damage, events);
  return profile_progression::finish(*game.profile, game.content, kind.stage_id, kind.difficulty_floor, run.run_id, game.rng, won, events);
}

// The result, or {error} while it could not be saved. What was earned is forgotten only when it is on the disk.
bool claim(Game& game, bool won) {
  unfinished_run::note(game, won);  // should the game end before it is saved
  game.run.reward_result = claim_match(game, won);
  if (game.run.reward_result.has("error")) return false;
  unfinished_run::forget(game);
  game.run.pending_progress.clear();
  if (!game.kind.boss_mode) SocialClient::of(game).tell_of_run(game.run.run_id, won, game.run.kills);
  return true;
}

// The server's answer is the result, also when it never takes the report: then the run is given up.
Task ask_server(Game& game, bool won) {
  if (game.run.reporting) co_return;
  game.run.reporting = true;
  Guard done([&game] { game.run.reporting = false; });
  Value result = co_await server_run::report(game, won);
  game.run.reward_result = result;
  game.run.reported = !result.has("error") || result["final"].flag();
  if (!game.run.reported) co_return;
  game.run.pending_progress.clear();
  if (!result.has("error")) co_return;
  game.kind.reward_eligible = false;
  game.profile->loadout_locked = false;
}

}  // namespace

// A server's record may say that the run was paid while the answer that tells what it gave is still missing.
bool owes(const Game& game) {
  const RunState& run = game.run;
  if (!game.kind.reward_eligible || run.run_id.empty()) return false;
  return game.profile->online ? !run.reported : !profile_progression::settled(game.profile->state, run.run_id);
}

bool settle_progress(Game& game) {
  if (!is_over(game.phase) || !owes(game)) return true;
  if (!game.profile->online) return claim(game, game.phase == Phase::WON);
  ask_server(game, game.phase == Phase::WON);
  return false;
}

TaskOf<bool> settle(Game& game, Wait wait) {
  const bool settled = settle_progress(game);
  if (!game.run.reporting) co_return settled;
  const auto turn = wait == Wait::SEEN ? std::make_unique<OnlineClient::Turn>(*game.online_client) : nullptr;
  while (game.run.reporting) co_await next_frame();
  co_return !owes(game);
}

void settle_mission_win(Game& game) {
  game.run.mission_cleared = true;
  if (!owes(game)) return;
  if (game.profile->online) ask_server(game, true);
  else claim(game, true);
}

}  // namespace settlement
