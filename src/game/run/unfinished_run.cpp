#include "game/run/unfinished_run.h"
#include "base/files.h"
#include "base/format.h"
#include "base/json.h"
#include "base/maths.h"
#include "base/text.h"
#include "game/goods/reward_popup.h"
#include "game/hub/game.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_progression.h"
#include "game/run/player_file.h"
#include "game/social/social_client.h"

namespace unfinished_run {
namespace {

// How it ended stands first, and takes the same room in every note: a new one can be written over it.
constexpr const char *WON = "yes", *NOT_WON = "no ", *REST = "\"run_id\"";
constexpr double MOST_DAMAGE = 1e18;

std::string damage(const RunState& run) { return format::fill("%019d", int64_t(maths::clamp(run.hunt_damage, 0.0, MOST_DAMAGE))); }

std::string file(const Game& game) { return player_file(game, "unfinished_run"); }

bool of_interest(const Game& game) {
  return game.profile->persistent && !game.profile->online && game.kind.reward_eligible && !game.run.run_id.empty();
}

constexpr const char* NO_RUN = "{}";
constexpr size_t ROOM = 1000;  // bytes that the file keeps between the runs, for a disk that is full when the next one ends

void put(const std::string& path, std::string text) {
  text.resize(std::max(text.size(), ROOM), ' ');
  if (files::jot(path, text) == 0) return;
  const size_t room = files::read(path).value_or("").size();
  text.resize(std::max(text.find_last_not_of(' ') + 1, room), ' ');
  if (text.size() == room) files::write_over(path, 0, text);
}

Value finish(Game& game, const Value& run, bool won) {
  const std::string &stage = run["stage"].text(), &id = run["run_id"].text();
  if (run["hunt"].flag()) return expedition_rules::finish_boss(*game.profile, stage, id, game.rng, won, double(text::first_number(run["damage"].text())), run["events"]);
  return profile_progression::finish(*game.profile, game.content, stage, int(run["floor"].whole()), id, game.rng, won, run["events"]);
}

}  // namespace

// A disk that has no room for a new note still has the old one, which says the same of the waves before; or the one of the last run,
// whose place it takes without them.
void note(const Game& game, bool won) {
  if (!of_interest(game)) return;
  const RunState& run = game.run;
  Value about = dict_of("won", won ? WON : NOT_WON, "damage", damage(run), "run_id", run.run_id, "hunt", game.kind.boss_mode, "stage", game.kind.stage_id,
                        "floor", game.kind.difficulty_floor, "events", run_report::events(run.run_id, run.pending_progress));
  std::string now = json::write(about);
  now.resize(std::max(now.size(), ROOM), ' ');
  if (files::jot(file(game), now) == 0) return;
  const std::string old = files::read(file(game)).value_or("");
  const size_t rest = now.find(REST);
  if (json::read_object(old)["run_id"].text() == run.run_id && old.find(REST) == rest) {
    files::write_over(file(game), 0, now.substr(0, rest));
    return;
  }
  about.set("events", Value::list());
  put(file(game), json::write(about));
}

void forget(const Game& game) {
  if (of_interest(game)) put(file(game), NO_RUN);
}

bool settle(Game& game) {
  spare_unread(file(game));
  const Value run = json::read_object(files::read_patiently(file(game)).value_or(""));
  PlayerProfile& profile = *game.profile;
  if (!profile.persistent) return true;  // it belongs to a save that may be readable again
  if (run.empty()) {
    if (!files::exists(file(game))) put(file(game), NO_RUN);  // room for the very first, while there is some
    return true;
  }
  if (!profile_progression::settled(profile.state, run["run_id"].text())) {
    const bool won = run["won"].text() == WON;
    const Value before = reward_popup::snapshot(game);
    if (finish(game, run, won).has("error")) return false;
    int64_t kills = 0;
    for (const Value& event : run["events"].items()) kills += event["kills"].whole();
    if (!run["hunt"].flag()) SocialClient::of(game).tell_of_run(run["run_id"].text(), won, kills);
    const auto gained = reward_receipt::delta(before, profile.state);
    if (!gained.empty()) reward_popup::show(game, gained);
  }
  put(file(game), NO_RUN);
  return true;
}

}  // namespace unfinished_run
