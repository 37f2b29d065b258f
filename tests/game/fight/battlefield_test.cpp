#include "game/fight/maps/runtime_layout.h"
#include "game/fight/visual_polish.h"
#include "game/hub/game.h"
#include "game/look/scene_art.h"
#include "base/options.h"
#include "stage/stage.h"

namespace {

Value transform(double x = 100, double y = 200, double scale = 1) { return dict_of("position", list_of(x, y), "scale", list_of(scale, scale)); }
Value stroke(bool erase, double radius, int points = 1) {
  Value all = Value::list();
  for (int i = 0; i < points; i++) all.push(list_of(0.5, 0.5));
  return dict_of("erase", erase, "radius", list_of(radius, radius), "points", all);
}
Value layout() { return dict_of("schema_version", 1, "map", "city", "hero", transform(), "ui", dict_of("deploy", transform()), "strokes", Value::list()); }
template <class... Change> Value with(Change&&... change) {
  Value changed = layout();
  changed.set(std::forward<Change>(change)...);
  return changed;
}

}  // namespace

TEST(Battlefield, layouts_are_taken_whole_or_not_at_all) {
  EXPECT_TRUE(runtime_layout::valid(layout(), "city"));
  EXPECT_FALSE(runtime_layout::valid(layout(), "desert"));
  EXPECT_TRUE(runtime_layout::valid(with("strokes", list_of(stroke(true, 0.1, 20'000), stroke(false, 4, 10'000)))));
  struct Case { const char* what; Value layout; };
  for (const Case& c : {
           Case{"another version", with("schema_version", 2)},
           Case{"a giant", with("hero", transform(0, 0, 3))},
           Case{"far away", with("ui", "deploy", transform(2561))},
           Case{"no scale", with("ui", "deploy", dict_of("position", list_of(1, 2)))},
           Case{"a number for a flag", with("strokes", list_of(dict_of("erase", 1, "radius", list_of(1, 1), "points", Value::list())))},
           Case{"a brush without size", with("strokes", list_of(stroke(true, 0)))},
           Case{"too many points", with("strokes", list_of(stroke(true, 0.1, 20'000), stroke(true, 0.1, 10'001)))},
           Case{"nothing", Value()},
       }) {
    EXPECT_FALSE(runtime_layout::valid(c.layout)) << c.what;
  }
}

TEST(Battlefield, a_layout_moves_only_what_its_time_knew) {
  Stage stage;
  Game& game = stage.add<Game>();
  game.map_id = "city";
  Control &deploy = game.add<Control>(), &stats = game.add<Control>();
  runtime_layout::register_layout(game, "deploy", "Deploy +", deploy);
  runtime_layout::register_layout(game, "stats", "Stats button", stats);
  game.scene.hero_socket = &game.add<Item>();
  game.scene.hero = &game.add<Item>();
  game.scene.parapet = &game.add<Item>();
  Value stored = with("ui", "stats", transform(300, 300, 2));
  stored.set("foreground_enabled", true);
  stored.set("strokes", list_of(stroke(true, 0.1)));

  EXPECT_TRUE(runtime_layout::apply(game, stored));
  EXPECT_EQ(game.scene.hero_socket->position, Vec2(100, 200));
  EXPECT_EQ(deploy.position, Vec2(100, 200));
  EXPECT_EQ(stats.position, Vec2());
  EXPECT_TRUE(game.scene.parapet->visible && game.scene.hero->material);

  stored.set("ui_version", 12);
  stored.set("strokes", Value::list());
  game.map_profile.set("boundary_enabled", false);
  EXPECT_TRUE(runtime_layout::apply(game, stored));
  EXPECT_EQ(stats.position, Vec2(300, 300));
  EXPECT_EQ(stats.scale, Vec2(2, 2));
  EXPECT_FALSE(game.scene.parapet->visible || game.scene.hero->material);

  stored.set("map", "desert");
  stored.set("hero", transform(1, 1));
  EXPECT_FALSE(runtime_layout::apply(game, stored));
  EXPECT_EQ(game.scene.hero_socket->position, Vec2(100, 200));
}

TEST(Battlefield, the_last_brush_over_a_place_decides_what_is_seen_of_the_hero) {
  auto seen = [](const Value& strokes, int x, int y) { return runtime_layout::hero_mask(strokes).at(x, y).r; };
  Value hidden = list_of(stroke(true, 0.25)), shown_again = list_of(stroke(true, 0.25), stroke(false, 0.25));
  EXPECT_EQ(seen(hidden, 256, 256), 0);
  EXPECT_EQ(seen(hidden, 256 + 129, 256), 1);
  EXPECT_NEAR(seen(hidden, 256 + 120, 256), 0.5, 0.05);  // its rim is soft
  EXPECT_EQ(seen(shown_again, 256, 256), 1);
  EXPECT_EQ(seen(list_of(stroke(false, 0.25), stroke(true, 0.25)), 256, 256), 0);
  Value corner = list_of(dict_of("erase", true, "radius", list_of(0.1, 0.1), "points", list_of(list_of(-0.05, -0.05))));
  EXPECT_EQ(seen(corner, 0, 0), 0);
  EXPECT_EQ(seen(corner, 511, 511), 1);
}

TEST(Battlefield, shadows_show_how_high_a_monster_is_and_how_much_of_it_is_there) {
  struct Case { const char* what; Footprint foot; float width; double opacity; };
  for (const Case& c : {
           Case{"standing", {}, 84 * 0.42f, 0.32},
           Case{"half there", {.spawn_left = 0.5, .spawn_total = 1}, 84 * 0.42f, 0.16},
           Case{"dying", {.dying = true}, 84 * 0.42f, 0.16},
           Case{"leaping", {.lift = 80}, 84 * 0.21f, 0.16},
           Case{"far up", {.lift = 200}, 84 * 0.168f, 0.128},
       }) {
    FootShadow shadow = foot_shadow(c.foot);
    EXPECT_NEAR(shadow.width, c.width, 0.01) << c.what;
    EXPECT_NEAR(shadow.opacity, c.opacity, 1e-6) << c.what;
  }
}

TEST(Battlefield, the_glow_comes_and_goes_with_the_players_choice) {
  Stage stage;
  Game& game = stage.add<Game>();
  auto& polish = game.add<VisualPolish>();
  for (bool on : {true, false, true}) {
    options::set("glow", on);
    stage.run(0.1);
    size_t glows = 0;
    for (auto& child : polish.children()) glows += child->name == VisualPolish::GLOW;
    EXPECT_EQ(glows, on ? 1u : 0u);
  }
}

TEST(Battlefield, scenery_hides_the_hero_where_it_was_painted) {
  Stage stage;
  Game& game = stage.add<Game>();
  game.map_id = "city";
  game.scene.hero = &game.add<PictureArea>(Picture(Image(64, 64, WHITE)), Canvas::STRETCH);
  game.scene.hero->as_control()->place({100, 100, 400, 400});
  EXPECT_TRUE(runtime_layout::apply(game, with("strokes", list_of(stroke(true, 0.25)))));
  stage.run();
  Image seen = stage.app.capture({1280, 720});
  if (seen.empty()) GTEST_SKIP() << "this machine cannot draw";
  EXPECT_LT(seen.at(300, 300).r, 0.1);
  EXPECT_GT(seen.at(120, 120).r, 0.9);
}

TEST(Battlefield, the_parapet_shows_the_part_of_the_picture_beneath_it) {
  Stage stage;
  Image image(200, 100, BLACK);
  for (int y = 50; y < 100; y++) for (int x = 0; x < 200; x++) image.set(x, y, WHITE);
  const Vec2 outline[] = {{0, 360}, {1280, 360}, {1280, 720}, {0, 720}};
  stage.tree().root().adopt(Own<Node>(scene_art::foreground(Picture(image), outline, {1280, 720}).release()));
  stage.run();
  Image seen = stage.app.capture({1280, 720});
  if (seen.empty()) GTEST_SKIP() << "this machine cannot draw";
  EXPECT_GT(seen.at(600, 500).r, 0.9);
  EXPECT_LT(seen.at(600, 200).r, 0.1);
}
