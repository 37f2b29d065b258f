// Maps as developers draw them: kept, published, and played on.
#include <cstdlib>
#include <filesystem>
#include <map>
#include "base/document_files.h"
#include "base/edition.h"
#include "base/files.h"
#include "base/json.h"
#include "base/package.h"
#include "base/text.h"
#include "stage/bout.h"
#include "game/fight/maps/map_copy.h"
#include "game/fight/maps/map_store.h"
#include "game/fight/maps/mission_layout.h"
#include "game/hub/authoring.h"
#include "game/rules/game_files.h"
#include "game/run/journey.h"
#include "game/run/pace.h"
#include "stage/bad_disk.h"
#include "stage/garbled.h"
#include "stage/scratch.h"
#include "stage/stage.h"

namespace {

namespace disk = std::filesystem;

const map_copy::Groups ALL = {"placement", "route", "boundary"};

Value shipped() { return package::document("data/published_maps/desert_bunker.json")["profile"]; }

// A checkout in which nothing has been drawn yet, over the game's own content.
struct Workshop {
  const std::string checkout = files::user("checkout"), content = checkout + "/content", maps = battle_map::own_maps();
  const map_copy::Places places{maps, battle_map::PUBLISHED, files::user("layouts"), "data/layouts", files::user("layouts/open.json"), shipped()["layout"]};

  Workshop() {
    begin();
    ::setenv("TRELVO_HOME", checkout.c_str(), 1);
    EXPECT_TRUE(package::mount(content, package::Where::OVER));
  }
  ~Workshop() {
    package::unmount(content);
    ::unsetenv("TRELVO_HOME");
  }

  // The folders stay, for they are mounted.
  void begin() {
    for (const std::string& folder : {content, maps, files::user("layouts")}) {
      disk::create_directories(folder);
      for (const auto& entry : disk::directory_iterator(folder)) disk::remove_all(entry.path());
    }
    disk::create_directories(maps + "images");
    EXPECT_TRUE(Image(64, 36, rgb(0x3366cc)).save_png(maps + "images/dune.png"));
    package::read_again();
  }

  // With a picture of its own, and the hero further back than on any other.
  Value dune(const char* id = "dune") const {
    Value map = shipped();
    map.set("background_file", "user:maps/images/dune.png");
    map.set("hero_socket", list_of(250, 400));
    map.set("slot_scale", 1.25);
    map.set("layout", "map", id);
    map.set("layout", "hero", dict_of("position", list_of(250, 400), "scale", list_of(1.25, 1.25)));
    return map;
  }
  Value neighbour(const char* id) const {
    Value map = shipped();
    map.set("layout", "map", id);
    return map;
  }

  // What a developer keeps, by its path; leftovers of a failed try are none of it.
  std::map<std::string, std::string> kept() const {
    std::map<std::string, std::string> all;
    for (const std::string& folder : {content, maps, files::user("layouts")}) {
      for (const auto& entry : disk::recursive_directory_iterator(folder)) {
        const std::string path = entry.path();
        if (entry.is_regular_file() && !text::ends(path, ".tmp") && !text::ends(path, ".bak")) all[path] = files::read(path).value_or("");
      }
    }
    return all;
  }
};

Value with_picture(const std::string& name) {
  Value map = shipped();
  map.set("background_file", name);
  return map;
}

}  // namespace

TEST(MapStore, a_map_is_kept_its_places_go_to_others_and_once_published_it_is_played_on) {
  Workshop shop;
  ASSERT_TRUE(map_store::save("dune", shop.dune()));
  Value others = Value::dict();
  for (const char* id : {"hill", "lake", "reef"}) others.set(id, shop.neighbour(id));
  ASSERT_TRUE(map_store::publish("lake", others["lake"]).errors.empty());

  const map_copy::Copied copied = map_copy::apply(others, shop.dune(), ALL, shop.places);
  EXPECT_EQ(copied.error, "");
  const Value all = battle_map::catalog(Value::dict());
  ASSERT_EQ(all.size(), 4u);
  for (const char* id : {"hill", "lake", "reef"}) {
    EXPECT_EQ(all[id], copied.maps[id]);
    EXPECT_EQ(all[id]["hero_socket"], list_of(250, 400)) << id;
    EXPECT_EQ(all[id]["layout"]["hero"]["scale"], list_of(1.25, 1.25)) << id;
  }
  EXPECT_EQ(battle_map::published("lake")["hero_socket"], list_of(250, 400));  // its published copy follows
  EXPECT_TRUE(battle_map::published("hill").is_none());

  const map_store::Published published = map_store::publish("dune", shop.dune());
  EXPECT_TRUE(published.errors.empty());
  const std::string background = "assets/published_maps/dune/background.png";
  EXPECT_EQ(published.map["background_file"].text(), background);
  EXPECT_TRUE(battle_map::picture(background).image().at(5, 5).near(rgb(0x3366cc)));

  Value stages = package::document("data/core/stages.json");
  stages.set("stages", 0, "map_id", "dune");
  package::pretend("data/core/stages.json", stages);
  Stage stage;
  Game& game = stage.add<Game>();
  ASSERT_FALSE(journey::start_stage(game, "stage_01", 1));
  stage.run(0.1);
  EXPECT_EQ(game.map_id, "dune");
  EXPECT_EQ(game.map_profile["background_file"].text(), background);
  ASSERT_TRUE(game.scene.hero_socket);
  battle_setup::prepare(game);
  EXPECT_EQ(game.map_profile["hero_socket"], list_of(250, 400));
}

TEST(MapStore, whatever_the_disk_refuses_all_files_are_new_or_all_are_old) {
  Workshop shop;
  const Value others = dict_of("hill", shop.neighbour("hill"), "lake", shop.neighbour("lake"), "reef", shop.neighbour("reef"));
  struct Work { const char* what; std::function<bool()> done; };
  const Work works[] = {
      {"copied", [&] { return map_copy::apply(others, shop.dune(), ALL, shop.places).error.empty(); }},
      {"published", [&] { return map_store::publish("lake", shop.dune("lake")).errors.empty(); }},
      {"kept", [&] { return map_store::save("hill", shop.dune()); }},
  };
  for (const Work& work : works) {
    auto begin = [&] {
      shop.begin();
      EXPECT_TRUE(map_store::save("hill", others["hill"]) && map_store::publish("lake", others["lake"]).errors.empty());
      return shop.kept();
    };
    const auto before = begin();
    ASSERT_TRUE(work.done()) << work.what;
    const auto after = shop.kept();
    ASSERT_NE(before, after) << work.what;
    int refused = 0;
    for (int call = 1, made = 0; made >= call - 1; call++) {  // until it would be the one after the last
      begin();
      bad_disk::refuse(call, EIO);
      const bool done = work.done();
      made = bad_disk::calls;
      bad_disk::refuse(0, 0);
      EXPECT_EQ(shop.kept(), done ? after : before) << work.what << ", call " << call;
      refused += !done;
    }
    EXPECT_GE(refused, 3) << work.what;
  }
}

// Files were being put back when the machine stopped: what stood there before has two names, and neither is its own.
TEST(MapStore, a_backup_outlives_the_next_try_that_a_full_disk_ends) {
  const std::string map = files::user("map.json");
  ASSERT_EQ(files::save(map, "new") | files::save(map + ".bak", "old") | files::keep(map + ".bak", map + ".tmp"), 0);
  for (int call = 1; call <= 2; call++) {
    bad_disk::refuse(call, ENOSPC);
    EXPECT_TRUE(file_batch::save({{map, "newer"}}));
    bad_disk::refuse(0, 0);
    EXPECT_EQ(files::read(map + ".bak"), "old") << "call " << call;
  }
}

TEST(MapStore, a_name_without_a_folder_is_a_file_where_the_program_runs) {
  const disk::path before = disk::current_path();
  files::make_folder(files::user());
  disk::current_path(files::user());
  EXPECT_FALSE(file_batch::save({{"map.json", "new"}}));
  disk::current_path(before);
  EXPECT_EQ(files::read(files::user("map.json")), "new");
}

TEST(MapStore, a_map_of_the_game_that_is_published_anew_is_no_damage_to_the_game) {
  Workshop shop;
  ASSERT_EQ(game_files::faults(), std::vector<std::string>());
  ASSERT_TRUE(map_store::publish("desert_bunker", shop.dune("desert_bunker")).errors.empty());
  EXPECT_EQ(game_files::faults(), std::vector<std::string>());
}

TEST(MapStore, no_name_in_a_file_leads_out_of_its_folder) {
  Workshop shop;
  for (const char* elsewhere : {"secret.png", "maps/secret.png", "maps/images/still.gif"}) ASSERT_TRUE(Image(8, 8, WHITE).save_png(files::user(elsewhere)));
  for (const char* name : {"user:secret.png", "user:maps/secret.png", "user:maps/images/../secret.png", "user:maps/images/still.gif", "../secret.png", "/etc/hostname"}) {
    EXPECT_FALSE(battle_map::picture(name)) << name;
    EXPECT_FALSE(map_store::save("dune", with_picture(name))) << name;
  }
  EXPECT_TRUE(battle_map::picture("user:maps/images/dune.png"));
  for (const char* id : {"", "Dune", "../dune", "a.b"}) {
    EXPECT_FALSE(map_store::save(id, shop.dune())) << id;
    EXPECT_EQ(map_copy::apply(dict_of(id, shop.dune()), shop.dune(), ALL, shop.places).error, std::string("Invalid map: ") + id);
  }
  EXPECT_FALSE(files::exists(files::user("dune.json")));
}

TEST(MapStore, of_two_maps_with_one_id_the_newer_art_counts) {
  Workshop shop;
  auto put = [&](const char* file, const char* id, int art, int place) {
    Value map = shipped();
    map.set("art_revision", art);
    map.set("hero_socket", list_of(place, 400));
    document_files::write(dict_of(shop.maps + file, map_store::document(id, map)));
  };
  put("1.json", "dune", 2, 201);
  put("2.json", "dune", 1, 202);
  put("3.json", "dune", 2, 203);
  put("active.json", "never", 9, 204);
  put("4.json", "No id", 9, 205);
  files::save(shop.maps + "5.json", json::write(map_store::document("long", shipped())) + std::string(document_files::LARGEST, ' '));
  const Value all = battle_map::catalog(dict_of("dune", shipped(), "oasis", shipped()));
  EXPECT_EQ(all.size(), 2u);
  EXPECT_EQ(all["dune"]["hero_socket"], list_of(203, 400));
}

TEST(MapStore, what_is_missing_before_a_map_can_be_published_is_said) {
  Workshop shop;
  auto with = [&shop](const char* field, Value value) {
    Value map = shop.dune();
    map.set(field, std::move(value));
    return map;
  };
  using Words = std::vector<std::string>;
  struct Case { const char* id; Value map; Words errors; };
  for (const Case& c : {
           Case{"dune", shop.dune(), {}},
           Case{"D", with("hero_scale", 9), {"Map ID is invalid.", "Map route, slots, or coordinates are invalid."}},
           Case{"dune", with("background_file", "nothing.png"), {"Background image is missing or unreadable."}},
           Case{"dune", with("boundary_enabled", false), {"Enable a bunker mask before publishing."}},
           Case{"hill", shop.dune(), {"Save a valid hero/UI layout for this map before publishing."}},
       }) {
    shop.begin();
    EXPECT_EQ(map_store::publish(c.id, c.map).errors, c.errors);
    EXPECT_EQ(battle_map::published(c.id).is_none(), !c.errors.empty());
  }
}

TEST(MapStore, places_are_only_copied_where_every_file_will_be_good) {
  Workshop shop;
  const Value hill = dict_of("hill", shop.neighbour("hill"));
  document_files::write(dict_of(files::user("layouts/hill.json"), dict_of("map", "hill", "schema_version", 3)));
  const auto before = shop.kept();
  Value no_way = shop.dune();
  no_way.erase("bunker_hit");
  struct Case { map_copy::Groups groups; Value source; const char* error; };
  for (const Case& c : {
           Case{{}, shop.dune(), "Choose at least one group."},
           Case{{"route", "colour"}, shop.dune(), "Unknown group."},
           Case{{"route"}, no_way, "Invalid map: hill"},
           Case{{"placement"}, shop.dune(), "Invalid UI layout: hill.json"},
       }) {
    EXPECT_EQ(map_copy::apply(hill, c.source, c.groups, shop.places).error, c.error);
    EXPECT_EQ(shop.kept(), before) << c.error;
  }
  EXPECT_EQ(map_copy::apply(hill, shop.dune(), {"route"}, shop.places).error, "");  // which no layout knows of

  Value painted = shop.neighbour("hill"), plain = shop.dune();
  painted.set("boundary_strokes", list_of(dict_of("erase", false, "radius", 9, "points", list_of(list_of(1, 1)))));
  plain.erase("boundary_strokes");
  plain.erase("slot_scale");
  const Value merged = map_copy::merge_profile(painted, plain, ALL);
  EXPECT_FALSE(merged.has("boundary_strokes"));
  EXPECT_EQ(merged["slot_scale"].real(), 1);
  EXPECT_EQ(merged["layout"]["hero"]["scale"], list_of(1, 1));
}

TEST(MapStore, another_map_beneath_a_fight_ends_the_way_of_all_who_are_on_it) {
  Bout bout;
  Enemy& enemy = waves::spawn(*bout.game);
  const double stops = enemy.stop_x;
  const Vec2 muzzle = bout.fight.hero.muzzle;
  Value map = bout.game->map_profile;
  map.set("hero_socket", list_of(map["hero_socket"][0].real() + 50, map["hero_socket"][1]));
  map.set("enemy_stop", "base_x", map["enemy_stop"]["base_x"].real() + 50);
  map.set("muzzle_offset", list_of(0, -7));
  battle_setup::apply_map_profile(*bout.game, map);
  EXPECT_NEAR(enemy.stop_x, stops + 50, 0.01);
  EXPECT_NEAR(bout.fight.hero.muzzle.y, muzzle.y - 7, 0.01);
  EXPECT_NEAR(waves::spawn(*bout.game).stop_x, stops + 50, 60);
}

// Also where the map or all missions have a layout that would put them elsewhere.
TEST(MapStore, hero_and_plus_stand_where_an_applied_map_says_until_another_stage_is_chosen) {
  Stage stage;
  Game& game = stage.add<Game>();
  game.profile->state.set("cleared", "stage_01", 5);
  for (const char* chosen : {"stage_01", "stage_02"}) {
    SCOPED_TRACE(chosen);
    ASSERT_FALSE(journey::start_stage(game, chosen, 1));
    stage.run(0.1);
    const Item& hero = *game.scene.hero_socket;
    const Vec2 usual = hero.position;
    Value map = game.map_profile;
    map.set("hero_socket", list_of(250, 400));
    map.set("slot_scale", 1.25);
    map.set("plus_rect", list_of(700, 200, 80, 90));
    battle_setup::apply_map_profile(game, map);
    for (const char* when : {"at once", "in the fight"}) {
      stage.run(0.1);
      EXPECT_EQ(hero.position, Vec2(250, 400)) << when;
      EXPECT_EQ(hero.scale, Vec2(1.25, 1.25)) << when;
      EXPECT_EQ(game.hud.layout_targets["deploy"].node->bounds().size(), Vec2(80, 90)) << when;
      EXPECT_EQ(game.hud.layout_targets["deploy"].node->position, Vec2(700, 200)) << when;
      battle_setup::prepare(game);
    }
    ASSERT_FALSE(journey::start_stage(game, chosen, 1));
    stage.run(0.1);
    EXPECT_EQ(game.scene.hero_socket->position, usual);
  }
}

// A copied map still has the layout of the one that it was drawn from.
TEST(MapStore, a_layout_of_another_map_does_not_move_the_hero) {
  Stage stage;
  Game& game = stage.add<Game>();
  edition().arguments = {"--ignore-mission-layout"};
  game.map_id = "dune";
  game.map_profile = shipped();
  game.map_profile.set("hero_socket", list_of(250, 400));
  EXPECT_EQ(mission_layout::hero(game)["position"], list_of(250, 400));
  game.map_profile.set("layout", "map", "dune");
  EXPECT_EQ(mission_layout::hero(game), game.map_profile["layout"]["hero"]);
}

// What is accepted can be fought on, however odd it is, and anything else is refused.
TEST(MapStore, whatever_stands_in_a_map_nothing_breaks) {
  Random dice(scratch::asked_for("MAP_SEED", 1));
  Stage stage;
  Game& game = stage.add<Game>();
  game.profile->state.set("cleared", "stage_01", 5);
  ASSERT_FALSE(journey::start_stage(game, "stage_01", 1));
  battle_setup::prepare(game);
  waves::begin(game);
  const int times = scratch::often(int(scratch::asked_for("MAP_TIMES", 400)));
  int accepted = 0;
  for (int i = 0; i < times; i++) {
    Value map = shipped();
    for (int64_t changes = dice.whole(1, 3); changes > 0; changes--) map = garbled::document(map, dice);
    if (!battle_map::valid(map)) continue;
    accepted++;
    battle_setup::apply_map_profile(game, map);
    stage.run(0.05);
  }
  EXPECT_GT(accepted, times / 20) << "nothing was tried";
}

// ---- the tools that a developer brings along ----

namespace {

struct Arranger : LayoutTools {
  Value layout, state;
  void change_map(const Value& now) override { layout = now; }
  void apply_state(const Value& now) override { state = now; }
  Value capture_state() const override { return dict_of("hero", state["hero"], "ui", dict_of("menu", dict_of("position", list_of(20, 30), "scale", list_of(1, 1)))); }
};

}  // namespace

TEST(Authoring, tools_see_each_stage_and_save_what_missions_share) {
  Stage stage;
  Game& game = stage.add<Game>();
  Arranger tools;
  game.layout_tools = tools;
  mission_layout::runtime_path() = files::user("mission.json");
  ASSERT_FALSE(journey::start_stage(game, "stage_01", 1));
  EXPECT_EQ(tools.layout, shipped()["layout"]);
  EXPECT_TRUE(mission_layout::save(game));
  const Value saved = document_files::read(files::user("mission.json"));
  EXPECT_EQ(saved["ui_version"].whole(), 12);
  EXPECT_EQ(saved["hero"], shipped()["layout"]["hero"]);
  EXPECT_TRUE(mission_layout::apply(game));
  EXPECT_EQ(game.hud.layout_targets["menu"].node->position, Vec2(20, 30));
  game.kind.boss_mode = true;
  EXPECT_FALSE(mission_layout::save(game));

  battle_setup::prepare(game);
  waves::begin(game);
  tools.set_editing(true);
  pace::advance(game, 1);
  EXPECT_EQ(game.run.elapsed, 0);
  journey::show_base(game);
  EXPECT_FALSE(tools.editing);
}
