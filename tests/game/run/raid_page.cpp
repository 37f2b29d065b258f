// Sixty seconds against the boss, from the countdown to what they brought.
#include <cstdlib>
#include "base/json.h"
#include "stage/bout.h"
#include "game/fight/active_hero.h"
#include "game/items/items_page.h"
#include "game/look/ui_theme.h"
#include "game/run/journey.h"
#include "game/run/raid_hero_page.h"
#include "game/run/raid_result_page.h"
#include "game/run/run_life.h"
#include "stage/clearing.h"
#include "stage/snap.h"

namespace {

constexpr const char* EVENING = R"({"day": "2026-09-21", "player_id": "p7", "world_open": true, "world_damage": 6.84e9, "remaining": {"world": 1, "guild": 1},
  "milestones": [{"damage": 1e8}, {"damage": 5e8}, {"damage": 1e9}, {"damage": 1e10}], "world_me": {"rank": 7, "damage": 48210000}, "world_players": 248,
  "guild": {"ranking": [{"id": "p2", "name": "Nok", "damage": 151000000}, {"id": "p7", "name": "Mali", "damage": 94200000}, {"id": "p3", "name": "Tan", "damage": 5870000}]}})";

// As raid::start leaves it once the service has answered.
Game& raider(Item& page, const char* kind, const char* hero, double seconds) {
  page.scale = {1, 1}, page.position = {};
  if (const char* theme = std::getenv("THEME")) ui_theme::apply(theme);
  Game& game = page.add<Game>();
  game.profile->state.push("owned_heroes", hero);
  game.profile->state.set("cards", hero, dict_of("ssr", 1));
  game.hero_id = hero;
  game.kind.boss_mode = true;
  game.fight.raid.kind = kind;
  run_life::take_wall(game, dict_of("run_id", "picture"));
  game.map_profile.set("background_file", "assets/maps/worldboss/worldboss_arena.png");
  game.fight.raid = {.kind = kind, .stage = Raid::INTRO, .run_id = "picture", .sheet = "assets/monsters/worldboss/gatequeen.png", .left = raid::INTRO_SECONDS};
  journey::open_field(game);
  for (double until = game.run.elapsed + seconds; battle::on(game) && game.run.elapsed < until;) battle::step(game, Bout::STEP);
  return game;
}

Value evening() {
  Value status = json::read_object(EVENING);
  const char* names[] = {"Nok", "ปลายฝน ยามเย็น", "Wolfgang", "A very long name indeed", "Beam", "Ploy", "Mali", "Fern", "Tan", "Arm", "Mint", "Somchai"};
  Value ranking = Value::list();
  for (int i = 0; i < 100; i++) ranking.push(dict_of("rank", i + 1, "name", names[i % 12], "damage", 190e6 / (1 + i * 0.5)));
  status.set("world_ranking", ranking);
  return status;
}

void result(Item& page, const char* kind, const char* trouble = "") {
  Game& game = raider(page, kind, "saki", 66);
  if (game.modal) game.close_modal();
  game.fight.raid.score = 48210000;
  raid_result_page::draw(game, evening(), trouble);
}

}  // namespace

SNAP_PAGE("raid_countdown") { raider(page, "world", "jane", 1.2); }
SNAP_PAGE("raid") { raider(page, "world", "saki", 25); }
SNAP_PAGE("raid_guild") { raider(page, "guild", "jane", 40); }
SNAP_PAGE("raid_end") { raider(page, "world", "jane", 64.8); }
SNAP_PAGE("raid_result") { result(page, "world"); }
SNAP_PAGE("raid_result_guild") { result(page, "guild"); }
SNAP_PAGE("raid_result_trouble") { result(page, "world", "Cannot connect to the server."); }
SNAP_PAGE("raid_heroes") {
  Game& game = over_clearing(page);
  for (const char* hero : {"saki", "rose"}) game.profile->state.push("owned_heroes", hero);
  raid_hero_page::open(game, "world");
}
SNAP_PAGE("raid_loadout") {
  Game& game = over_clearing(page);
  raid::choose(game, "world");
  items_page::open(game, {.before_run = true});
}
SNAP_PAGE("raid_heroes_own") {
  Game& game = over_clearing(page);
  for (const char* hero : {"saki", "rose"}) game.profile->state.push("owned_heroes", hero);
  raid_hero_page::open(game, "guild", "saki");
}
