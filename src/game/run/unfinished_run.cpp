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

constexpr const char *WON = "yes", *NOT_WON = "no ";  // of one length: one can take the other's place

std::string file(const Game& game) { return player_file(game, "unfinished_run"); }

bool of_interest(const Game& game) {
  return game.profile->persistent && !game.profile->online && game.kind.reward_eligible && !game.kind.boss_mode && !game.run.run_id.empty();
}

}  // namespace

// A disk that has no room for a new note still has the old one, which says the same of the waves before.
void note(const Game& game, bool won) {
  if (!of_interest(game)) return;
  const RunState& run = game.run;
  const Value about = dict_of("won", won ? WON : NOT_WON, "run_id", run.run_id, "stage", game.kind.stage_id, "floor", game.kind.difficulty_floor,
                              "events", run_report::events(run.run_id, run.pending_progress));
  if (files::jot(file(game), json::write(about)) == 0 || !won) return;
  const std::string old = files::read(file(game)).value_or("");
  const size_t place = old.find(NOT_WON);
  if (json::read_object(old)["run_id"].text() == run.run_id && place != std::string::npos) files::write_over(file(game), place, WON);
}

void forget(const Game& game) {
  if (of_interest(game)) files::remove(file(game));
}

// Until it could be saved it stays for the next start.
void settle(Game& game) {
  spare_unread(file(game));
  const Value run = json::read_object(files::read_patiently(file(game)).value_or(""));
  PlayerProfile& profile = *game.profile;
  if (run.empty() || !profile.persistent) return;        // it belongs to a save that may be readable again
  if (!profile_progression::settled(profile.state, run["run_id"].text())) {
    const bool won = run["won"].text() == WON;
    const Value before = reward_popup::snapshot(game);
    const Value result = profile_progression::finish(profile, game.content, run["stage"].text(), int(run["floor"].whole()), run["run_id"].text(), game.rng, won, run["events"]);
    if (result.has("error")) return;
    int64_t kills = 0;
    for (const Value& event : run["events"].items()) kills += event["kills"].whole();
    SocialClient::of(game).tell_of_run(run["run_id"].text(), won, kills);
    const auto gained = reward_receipt::delta(before, profile.state);
    if (!gained.empty()) reward_popup::show(game, gained);
  }
  files::remove(file(game));
}

}  // namespace unfinished_run
