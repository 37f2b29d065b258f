#include "base/edition.h"
#include "base/files.h"
#include "base/package.h"
#include "base/written.h"
#include "engine/system/machine.h"
#include "engine/system/window.h"
#include "game/fight/battle.h"
#include "game/fight/battle_setup.h"
#include "game/fight/maps/map_store.h"
#include "game/fight/waves.h"
#include "game/hub/game.h"
#include "game/hub/pause_menu.h"
#include "game/hub/places.h"
#include "game/lobby/currency_view.h"
#include "game/look/hero_assets.h"
#include "game/rules/game_files.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_progression.h"
#include "game/run/run_life.h"
#include "game/settings/user_settings.h"
#include "game/sound/game_audio.h"
#include "game/start/preview.h"
#include "stage/fixture.h"
#include "stage/content_folder.h"
#include "stage/scratch.h"
#include "stage/stage.h"

namespace {

constexpr double LOADING = 2.2;

// The main scene, with the loading screen gone.
struct Scene {
  Stage stage;
  explicit Scene(Value state = {}) {
    fixture::pretend_pictures();
    if (!state.is_none()) {
      auto profile = fixture::player();
      profile->path = files::user("player_profile_v1.json");
      profile->persistent = true;
      for (const auto& [name, value] : state.entries()) profile->state.set(name, value);
      EXPECT_TRUE(profile->save_profile());
    }
    stage.tree().change_scene([]() -> Own<Item> { return make<Game>(); });
    stage.run(LOADING);
  }
  Game& game() { return static_cast<Game&>(*stage.tree().scene()); }
};

}  // namespace

TEST(MainScene, shows_what_the_last_run_gave_once_nothing_lies_over_the_camp) {
  files::save(files::user("unfinished_run.json"), R"({"won":"yes","run_id":"last","stage":"stage_01","floor":1,"events":[]})");
  Scene scene;
  scene.stage.run(1.2);
  EXPECT_TRUE(scene.stage.shows("Rewards Received"));
}

TEST(MainScene, begins_with_the_players_own_hero_save_and_settings) {
  package::pretend("assets/heroes/kenny/manifest.json", dict_of("schema_version", 1, "status", "Kenny's"));
  Scene t(dict_of("owned_heroes", list_of("jane", "kenny"), "cards", dict_of("jane", dict_of("common", 1), "kenny", dict_of("common", 1)), "active_hero_id", "kenny", "coins", 321));
  EXPECT_EQ(t.game().hero_id, "kenny");
  EXPECT_EQ(t.game().profile->state["coins"].whole(), 321);
  EXPECT_TRUE(t.game().profile->persistent && t.game().settings->persistent);
  EXPECT_TRUE(t.game().base_menu);
  EXPECT_EQ(t.game().hero_assets->manifest["status"].text(), "Kenny's");
}

TEST(MainScene, enter_leads_from_the_camp_to_the_wall) {
  Scene t;
  t.stage.run(1);
  ASSERT_TRUE(t.game().base_menu);
  for (const char* next : {"PlayStart", "MissionDeploy", "DefenderNext"}) {
    t.stage.key(Key::ENTER);
    ASSERT_TRUE(t.stage.wait_for([&] { return t.stage.tree().focus() && t.stage.tree().focus()->name == next; })) << next;
    t.stage.run(0.5);
  }
}

TEST(MainScene, the_cards_of_a_run_can_be_looked_at_before_the_first) {
  Scene t(dict_of("coins", 321));
  ASSERT_TRUE(t.game().base_menu);
  places::open(t.game(), "run_cards");
  EXPECT_TRUE(t.stage.shows("No completed set yet."));
}

// Each of them cut in its middle, as a broken disk leaves it.
TEST(MainScene, a_damaged_game_says_so_and_leaves_the_save_alone) {
  EXPECT_EQ(game_files::faults(), std::vector<std::string>());
  for (const char* path : {"data/combat.json", "data/gear.json", "data/pictures.json"}) {
    const ContentFolder content;
    const std::string whole = package::read(path).value_or("{}");
    ASSERT_EQ(files::save(content.file(path), whole.substr(0, whole.size() / 2)), 0);
    package::read_again();
    Scene t(dict_of("coins", 321));
    const auto save = files::read(files::user("player_profile_v1.json"));
    edition().display = true;                          // so that somebody can read it
    t.stage.tree().change_scene([]() -> Own<Item> { return make<Game>(); });
    t.stage.run(LOADING);
    EXPECT_TRUE(t.stage.shows("THE GAME IS DAMAGED")) << path;
    EXPECT_FALSE(t.game().base_menu) << path;
    t.stage.press("Quit game");
    EXPECT_EQ(machine::asked_to_quit(), 1);
    EXPECT_EQ(files::read(files::user("player_profile_v1.json")), save);
  }
}

TEST(MainScene, who_skips_the_camp_stands_at_a_free_wall_and_a_developer_on_their_own_map) {
  Value map = package::document("data/published_maps/desert_bunker.json")["profile"];
  map.set("hero_socket", list_of(250, 400));
  struct Case { bool developer; std::vector<std::string> arguments; const char* map; };
  for (const Case& c : {Case{true, {"--skip-base"}, "dune"}, Case{true, {"--skip-base", "--ignore-custom-map"}, "desert_bunker"}, Case{false, {"--skip-base"}, "desert_bunker"}}) {
    ASSERT_TRUE(map_store::save("dune", map));
    ASSERT_EQ(files::save(battle_map::own_maps() + "active.json", R"({"id": "dune"})"), 0);
    edition().developer = c.developer;
    edition().arguments = c.arguments;
    Scene t;
    EXPECT_EQ(t.game().map_id, c.map);
    EXPECT_FALSE(t.game().base_menu);
    EXPECT_EQ(t.game().scene.hero_socket->position, written::point(t.game().maps[c.map]["hero_socket"]));
    for (const char* button : {"HudInventory", "DeployPlus"}) {
      t.stage.press(button);
      EXPECT_TRUE(t.game().modal) << button;
      t.game().close_modal();
      t.stage.run(0.5);
    }
    run_life::deploy(t.game());
    ASSERT_TRUE(t.stage.wait_for([&] { return battle::on(t.game()); }));
    EXPECT_EQ(t.game().map_profile["hero_socket"], t.game().maps[c.map]["hero_socket"]);
  }
}

TEST(MainScene, the_purse_opens_over_a_fight_that_goes_on) {
  Scene t(dict_of("coins", 1321));
  pause_menu::menu(t.game());
  currency_view::show_currency(t.game());
  t.stage.run();
  EXPECT_TRUE(t.stage.shows("1,321"));
  EXPECT_FALSE(t.game().modal_pauses_combat);
  t.stage.key(Key::ESCAPE);
  EXPECT_TRUE(t.stage.has("MenuResume"));
}

// Three things can be wrong, and they mean different things to the player.
TEST(MainScene, the_player_is_told_what_became_of_the_save) {
  const std::string save = files::user("player_profile_v1.json"), broken = "{\"coins\": 5";
  struct Case { const char* name; const char* told; void (*harm)(const std::string& save); };
  const Case CASES[] = {
    {"the backup is loaded", "SAVE RESTORED", [](const std::string& save) { files::copy(save, save + ".bak"), files::save(save, "{\"coins\": 5"); }},
    {"nothing can be read", "SAVE NOT READABLE", [](const std::string& save) { files::remove(save + ".bak"), files::save(save, "{\"coins\": 5"); }},
    {"nothing can be written", "SAVING IS NOT POSSIBLE", [](const std::string& save) { files::make_folder(save + ".tmp"); }},
  };
  for (const auto& c : CASES) {
    SCOPED_TRACE(c.name);
    { Scene before(dict_of("coins", 500)); }
    c.harm(save);
    Scene t;
    EXPECT_TRUE(t.stage.shows(c.told));
    t.stage.press("Resume");
    t.stage.run(0.3);
    EXPECT_FALSE(t.game().modal);
  }
}

// Else a broken disk would have ended their game for ever.
TEST(MainScene, whoever_has_no_readable_save_left_may_start_anew) {
  const std::string save = files::user("player_profile_v1.json");
  { Scene before(dict_of("coins", 500)); }
  for (const char* file : {"", ".bak"}) files::save(save + file, "{\"coins\": 5");
  Scene t;
  t.stage.press("SaveStartAnew");
  t.stage.press("Start anew");
  ASSERT_TRUE(t.stage.wait_for([&] { return PlayerProfile::valid(PlayerProfile::parse_file(save).value_or(Value())); }));
  int kept = 0;
  for (const std::string& name : files::list(files::user())) kept += files::read(files::user(name)) == "{\"coins\": 5";
  EXPECT_EQ(kept, 2);
}

// The disk with the real save came when the game had begun already.
TEST(MainScene, a_save_that_came_late_is_offered_and_none_is_lost) {
  const std::string save = files::user("player_profile_v1.json");
  for (const char* choice : {"SaveTakeOther", "SaveKeepThis"}) {
    SCOPED_TRACE(choice);
    for (const std::string& name : files::list(files::user())) files::remove(files::user(name));
    { Scene real(dict_of("coins", 500)); }
    const std::string theirs = *files::read(save);
    for (const char* file : {"", ".bak"}) files::remove(save + file);
    {
      Scene late;
      files::save(save, theirs);
      const Value before = late.game().profile->state;
      late.game().profile->state.set("coins", 7);
      EXPECT_TRUE(late.game().profile->commit(before));
    }
    Scene t;
    t.stage.press(choice);
    t.stage.run(LOADING);
    const bool taken = choice == std::string("SaveTakeOther");
    EXPECT_EQ(t.game().profile->state["coins"].whole(), taken ? 500 : 7);
    EXPECT_FALSE(t.game().modal);
    { Scene again; EXPECT_FALSE(again.game().modal); }
    int kept = 0;
    for (const std::string& name : files::list(files::user())) kept += PlayerProfile::parse_file(files::user(name)).value_or(Value())["coins"].whole() == (taken ? 7 : 500);
    EXPECT_GE(kept, 1);
  }
}

TEST(MainScene, a_hero_that_is_not_owned_does_not_lead) {
  edition().developer = false;
  Scene t(dict_of("owned_heroes", list_of("jane"), "active_hero_id", "kenny"));
  EXPECT_EQ(t.game().hero_id, "jane");
}

TEST(MainScene, whoever_leads_stands_in_the_camp) {
  for (const char* hero : {"jane", "lin", "evelyn"}) {
    package::pretend("assets/heroes/" + std::string(hero) + "/full.png", Value::dict());
    Scene t(dict_of("owned_heroes", list_of("jane", hero), "active_hero_id", hero));
    EXPECT_TRUE(t.game().base_menu->find("ClearingHero")) << hero;
  }
}

TEST(MainScene, developers_get_their_heroes_once) {
  edition().developer = true;
  {
    Scene t;
    EXPECT_TRUE(t.game().profile->state["owned_heroes"].lists("marry"));
    Value state = t.game().profile->state;
    state.set("owned_heroes", list_of("jane"));
    t.game().profile->state = state;
    EXPECT_TRUE(t.game().profile->save_profile());
  }
  Scene again;
  EXPECT_FALSE(again.game().profile->state["owned_heroes"].lists("marry"));
}

TEST(MainScene, with_test_in_its_arguments_it_touches_no_file) {
  edition().test_mode = true;
  Scene t;
  EXPECT_TRUE(files::list(files::user()).empty());
  EXPECT_TRUE(t.game().sfx->muted);
}

TEST(MainScene, broken_content_ends_the_game_with_a_message) {
  package::pretend("data/core/heroes.json", Value::dict());
  Stage stage;
  edition().display = true;
  stage.tree().change_scene([]() -> Own<Item> { return make<Game>(); });
  stage.run(LOADING);
  EXPECT_TRUE(scratch::said("Data Core validation failed"));
  EXPECT_TRUE(files::list(files::user()).empty() || !files::exists(files::user("player_profile_v1.json")));
  stage.press("Quit game");
  EXPECT_EQ(machine::asked_to_quit(), 1);
}

TEST(MainScene, escape_opens_the_menu_and_leads_back_page_by_page) {
  Scene t;
  t.stage.key(Key::ESCAPE);
  EXPECT_TRUE(t.stage.shows("MENU"));
  t.stage.press("Settings");
  EXPECT_TRUE(t.stage.shows("SETTINGS"));
  t.stage.key(Key::ESCAPE);
  EXPECT_TRUE(t.stage.shows("MENU"));
  t.stage.key(Key::ESCAPE);
  EXPECT_FALSE(t.game().modal);
  t.game().stage_loading = true;
  t.stage.key(Key::ESCAPE);
  EXPECT_FALSE(t.game().modal);
}

TEST(MainScene, closing_the_window_asks_first) {
  Scene t;
  EXPECT_FALSE(Window::current().close_asked());
  t.stage.run();
  t.stage.press("Cancel");
  EXPECT_TRUE(t.stage.shows("MENU"));
  EXPECT_FALSE(machine::asked_to_quit());
  t.stage.press("Quit game");
  t.stage.press("Confirm");
  EXPECT_EQ(machine::asked_to_quit(), 0);
}

TEST(MainScene, a_browser_asks_before_a_fight_is_left_and_what_is_won_is_kept_without_a_question) {
  Scene t;
  Game& game = t.game();
  edition().web = true;
  EXPECT_TRUE(Window::current().close_asked());
  game.kind = {"stage_01", 1, false, true};
  battle_setup::prepare(game);
  game.run.run_id = "run";
  waves::begin(game);
  EXPECT_FALSE(Window::current().close_asked());
  EXPECT_FALSE(game.modal);
  run_life::finish(game, true);
  EXPECT_TRUE(Window::current().close_asked());
  EXPECT_TRUE(profile_progression::settled(game.profile->state, "run")) << "while the last moment of the fight still shows";
}

TEST(MainScene, its_canvas_fits_every_window) {
  struct Case { Vec2 window, place; float factor; };
  for (Case c : {Case{{1920, 1080}, {0, 0}, 1.5f}, Case{{2560, 1080}, {320, 0}, 1.5f}, Case{{1000, 1000}, {0, 218.75f}, 0.78125f}}) {
    Stage stage(c.window);
    Game& game = stage.add<Game>();
    EXPECT_EQ(game.position, c.place);
    EXPECT_EQ(game.scale.x, c.factor);
  }
}

TEST(Preview, checks_itself) {
  edition().arguments = {"--smoke-test"};
  Stage stage;
  stage.add<Preview>();
  stage.run(0.1);
  EXPECT_EQ(machine::asked_to_quit(), 0);
}
