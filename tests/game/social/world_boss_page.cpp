// An evening at the gate: two of three fights fought, the server on its way to the last step.
#include "base/json.h"
#include "game/rules/player_profile.h"
#include "game/social/world_boss_page.h"
#include "stage/clearing.h"
#include "stage/snap.h"

namespace {

constexpr const char* EVENING = R"({"day": "2026-09-21", "world_open": true, "world_damage": 6.84e9, "remaining": {"world": 1},
  "milestones": [{"damage": 1e8}, {"damage": 5e8}, {"damage": 1e9}, {"damage": 1e10}],
  "rewards": [{"day": "2026-09-21", "threshold": 1e8, "crystals": 50, "items": {"tickets": 1, "iron": 20}, "unlocked": true, "claimed": true},
    {"day": "2026-09-21", "threshold": 5e8, "crystals": 100, "items": {"tickets": 2, "iron": 40}, "unlocked": true},
    {"day": "2026-09-21", "threshold": 1e9, "crystals": 200, "items": {"tickets": 3, "pick_axes": 1}, "unlocked": true},
    {"day": "2026-09-21", "threshold": 1e10, "crystals": 500, "items": {"tickets": 10, "pick_axes": 3}}]})";

void show(Game& game, const Value& status) {
  Panel& body = game.open_modal("WORLD BOSS", 650, 1080);
  Control& area = named("SocialPage", body.add<Control>());
  area.place({Vec2(), body.size});
  world_boss_page::draw(game, area, status);
}

void evening(Game& game) {
  game.profile->state.set("world_attempt_rewards", dict_of("day", "2026-09-21", "claimed", 1));
  show(game, json::read_object(EVENING));
}

// The gate is closed, and something is left of yesterday.
void morning(Game& game) {
  Value status = json::read_object(EVENING);
  status.set("day", "2026-09-22");
  status.set("world_open", false);
  status.set("world_damage", 0);
  status.set("remaining", "world", 3);
  show(game, status);
}

}  // namespace

SNAP_PAGE("world_boss") { evening(over_clearing(page)); }
SNAP_PAGE("world_boss_morning") { morning(over_clearing(page)); }
SNAP_PAGE("world_boss_dark") { evening(over_clearing(page, "honey_dark")); }
