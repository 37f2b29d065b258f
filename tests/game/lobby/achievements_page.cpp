// The achievements of somebody who has played for a while.
#include "game/lobby/achievements_page.h"
#include "game/rules/player_profile.h"
#include "stage/clearing.h"
#include "stage/snap.h"

namespace {

Game& veteran(Item& page, std::string_view theme = ui_theme::DEFAULT) {
  Game& game = over_clearing(page, theme);
  Value& state = game.profile->state;
  state.set("cleared", dict_of("stage_01", 5, "stage_02", 2));
  state.set("stage_clears", dict_of("stage_01:1", 31, "stage_01:2", 16, "stage_01:3", 9, "stage_01:4", 4, "stage_01:5", 2, "stage_02:1", 6, "stage_02:2", 1));
  state.set("achievement_claims", list_of("stage_01:1:5", "stage_01:1:10", "stage_01:2:5"));
  state.set("owned_heroes", list_of("jane", "john", "rose", "joy"));
  state.set("account", "level", 14);
  return game;
}

}  // namespace

SNAP_PAGE("achievements") { achievements_page::open(veteran(page), {.chosen = "stage_01:2"}); }
SNAP_PAGE("achievements_dark") { achievements_page::open(veteran(page, "honey_dark"), {.chosen = "stage_01:2"}); }
SNAP_PAGE("achievements_heroes") { achievements_page::open(veteran(page), {.tab = "Heroes"}); }
SNAP_PAGE("achievements_account") { achievements_page::open(veteran(page), {.tab = "Account", .chosen = "power_0"}); }
