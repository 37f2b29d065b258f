// Boss hunts: open, still closed, and while a beaten boss rests.
#include "base/package.h"
#include "game/hub/places.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "stage/stash.h"
#include "stage/clearing.h"
#include "stage/snap.h"

namespace {

// They have come as far as the third sector.
Game& hunter(Item& page, std::string_view theme = ui_theme::DEFAULT) {
  Game& game = over_clearing(page, theme);
  for (const char* stage : {"stage_01", "stage_02", "stage_03"}) game.profile->state.set("cleared", stage, std::string_view(stage) == "stage_03" ? 3 : 5);
  game.profile->state.set("boss_wins", "stage_01", progression_rules::day());
  return game;
}

}  // namespace

SNAP_PAGE("boss_hunt") { places::open(hunter(page), "bosses", dict_of("stage", "stage_02")); }
SNAP_PAGE("boss_hunt_dark") { places::open(hunter(page, "honey_dark"), "bosses"); }
SNAP_PAGE("boss_hunt_closed") { places::open(hunter(page), "bosses", dict_of("stage", "stage_03")); }
SNAP_PAGE("boss_hunt_full") {                          // there is no room for what she gives
  Game& game = hunter(page);
  fill_stash(game, 63);
  places::open(game, "bosses", dict_of("stage", "stage_02"));
}
SNAP_PAGE("boss_hunt_rests") {
  package::pretend("data/build.json", dict_of("boss_daily_reset", true));
  places::open(hunter(page), "bosses");
}
