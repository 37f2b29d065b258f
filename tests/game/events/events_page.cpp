// What today brings, for a player in the middle of the day and of the week.
#include "game/hub/places.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/rules/weekly_rules.h"
#include "stage/clearing.h"
#include "stage/snap.h"

namespace {

Game& busy_player(Item& page, std::string_view theme = ui_theme::DEFAULT) {
  Game& game = over_clearing(page, theme);
  Value& state = game.profile->state;
  progression_rules::daily(state);
  weekly_rules::initialize(state);
  for (const auto& [counter, count] : {std::pair("mission_runs", 3), std::pair("world", 1), std::pair("kills", 640), std::pair("hunts", 1)}) state.set("daily", counter, count);
  state.set("daily", "claimed", list_of("win_1", "world_1"));
  state.set("daily", "point_claims", list_of(20));
  for (const auto& [counter, count] : {std::pair("wins", 23), std::pair("kills", 7'200), std::pair("draws", 50), std::pair("daily_claims", 17)}) state.set("weekly", counter, count);
  state.set("weekly", "claimed", list_of("win_10"));
  state.set("weekly", "progress_claimed", list_of(5, 10));
  return game;
}

}  // namespace

SNAP_PAGE("quests") { places::open(busy_player(page), "daily"); }
SNAP_PAGE("quests_dark") { places::open(busy_player(page, "honey_dark"), "daily"); }
SNAP_PAGE("quests_morning") { places::open(over_clearing(page), "daily"); }  // nothing is done yet
SNAP_PAGE("weekly_quests") { places::open(busy_player(page), "weekly"); }
SNAP_PAGE("weekly_quests_dark") { places::open(busy_player(page, "lavender_dark"), "weekly"); }
SNAP_PAGE("weekly_progress") { places::open(busy_player(page), "weekly_progress"); }
SNAP_PAGE("weekly_progress_dark") { places::open(busy_player(page, "honey_dark"), "weekly_progress"); }
