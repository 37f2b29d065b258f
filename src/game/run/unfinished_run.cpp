#include "game/run/unfinished_run.h"
#include "base/files.h"
#include "base/json.h"
#include "game/goods/reward_popup.h"
#include "game/hub/game.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_progression.h"
#include "game/run/player_file.h"
#include "game/social/social_client.h"

namespace unfinished_run {
namespace {

std::string file(const Game& game) { return player_file(game, "unfinished_run"); }

bool of_interest(const Game& game) {
  return game.profile->persistent && !game.profile->online && game.kind.reward_eligible && !game.kind.boss_mode && !game.run.run_id.empty();
}

}  // namespace

void note(const Game& game) {
  if (!of_interest(game)) return;
  const RunState& run = game.run;
  files::jot(file(game), json::write(dict_of("run_id", run.run_id, "stage", game.kind.stage_id, "floor", game.kind.difficulty_floor,
                                            "events", run_report::events(run.run_id, run.pending_progress))));
}

void forget(const Game& game) {
  if (of_interest(game)) files::remove(file(game));
}

// Until it could be saved it stays for the next start.
void settle(Game& game) {
  spare_unread(file(game));
  const Value run = json::read_object(files::read(file(game)).value_or(""));
  PlayerProfile& profile = *game.profile;
  if (run.empty() || !profile.persistent) return;        // it belongs to a save that may be readable again
  if (!profile_progression::settled(profile.state, run["run_id"].text())) {
    const Value before = reward_popup::snapshot(game);
    const Value result = profile_progression::finish(profile, game.content, run["stage"].text(), int(run["floor"].whole()), run["run_id"].text(), game.rng, false, run["events"]);
    if (result.has("error")) return;
    int64_t kills = 0;
    for (const Value& event : run["events"].items()) kills += event["kills"].whole();
    SocialClient::of(game).tell_of_run(run["run_id"].text(), false, kills);
    const auto gained = reward_receipt::delta(before, profile.state);
    if (!gained.empty()) reward_popup::show(game, gained);
  }
  files::remove(file(game));
}

}  // namespace unfinished_run
