// What is seen of a fight, and the maps that it stands on.
#include <chrono>
#include <thread>
#include "base/format.h"
#include "base/frame.h"
#include "base/options.h"
#include "base/package.h"
#include "base/written.h"
#include "stage/bout.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/renderer.h"
#include "engine/system/sdl_window.h"
#include "game/fight/active_hero.h"
#include "game/fight/battlefield.h"
#include "game/fight/bunker.h"
#include "game/fight/elbow_room.h"
#include "game/fight/first_showing.h"
#include "game/fight/hero_on_wall.h"
#include "game/fight/hit_numbers.h"
#include "game/fight/maps/battle_map.h"
#include "game/fight/maps/mission_layout.h"
#include "game/fight/maps/runtime_layout.h"
#include "game/fight/maps/wall_mask.h"
#include "game/fight/marks.h"
#include "game/fight/show.h"
#include "game/fight/sparks.h"
#include "game/fight/stage_light.h"
#include "game/fight/stage_sun.h"
#include "game/fight/zombie_legs.h"
#include "game/look/hero_assets.h"
#include "stage/content_folder.h"
#include "stage/stage.h"

namespace {

// A fight with everything that is to be seen of it.
struct Watched : Bout {
  Watched() : Bout("jane", "stage_01", true) {}
  Enemy& enemy(bool boss = false) {
    Enemy& one = waves::spawn(*game, {.boss = boss});
    one.at = {700, 400};
    return one;
  }
  // Newest first.
  std::vector<const HitNumber*> numbers(bool totals = false) const {
    std::vector<const HitNumber*> all;
    for (size_t i = seen.numbers.size(); i-- > 0;) if (seen.numbers[i].total == totals && seen.numbers[i].life > 0) all.push_back(&seen.numbers[i]);
    return all;
  }
};

// A fight that has begun, with its battlefield.
struct OnScreen {
  Stage stage;
  Game& game = stage.add<Game>();
  OnScreen() {
    battle_setup::prepare(game);
    waves::begin(game);
    game.add<Battlefield>(game);
    stage.run(0.05);
  }
};

Value map() { return package::document("data/published_maps/desert_bunker.json")["profile"]; }
template <class... Change> Value with(Change&&... change) {
  Value changed = map();
  changed.set(std::forward<Change>(change)...);
  return changed;
}
Value points(std::initializer_list<Vec2> all) {
  Value list = Value::list();
  for (Vec2 point : all) list.push(list_of(point.x, point.y));
  return list;
}
Value stroke(bool erase, double radius, const Value& path) { return dict_of("erase", erase, "radius", radius, "points", path); }

}  // namespace

// ---- numbers ----

TEST(Field, new_numbers_push_older_ones_up_and_the_oldest_go) {
  Watched field;
  Enemy& enemy = field.enemy();
  for (int i = 1; i <= 6; i++) hit_numbers::add(field.seen, enemy, i, {}, 0);
  const auto numbers = field.numbers();
  ASSERT_EQ(numbers.size(), 5u);
  EXPECT_STREQ(numbers.front()->text, "6");
  EXPECT_STREQ(numbers.back()->text, "2");
  for (size_t i = 1; i < numbers.size(); i++) EXPECT_EQ(numbers[i]->rise - numbers[i - 1]->rise, 36);
}

TEST(Field, each_loss_has_its_number_and_five_of_them_build_no_tower) {
  Watched field;
  field.fix(Stat::INCOMING_HIT_CAP, 0.1);
  bunker::strike(*field.game, 1e9, false);
  EXPECT_TRUE(field.numbers()[0]->loud);             // a heavy one
  field.fix(Stat::INCOMING_HIT_CAP, 0.001);
  for (int i = 0; i < 7; i++) bunker::strike(*field.game, 1e9, false);
  const auto losses = field.numbers();
  ASSERT_EQ(losses.size(), 5u);
  EXPECT_LT(losses.back()->rise, 100);

  field.fix(Stat::EVASION, 1);
  bunker::strike(*field.game, 1e9, false);
  EXPECT_STREQ(field.numbers()[0]->text, "EVADE");
  EXPECT_GE(field.numbers()[1]->rise, 20);           // it doesn't stand on the losses
}

TEST(Field, hits_on_a_boss_take_turns_on_both_sides) {
  Watched field;
  Enemy& boss = field.enemy(true);
  for (int i = 0; i < 4; i++) hit_numbers::add(field.seen, boss, 10, {}, 0);
  const auto numbers = field.numbers();
  for (size_t i = 1; i < numbers.size(); i++) EXPECT_EQ(numbers[i]->column, -numbers[i - 1]->column);
  EXPECT_EQ(numbers[0]->rise, 0);
  EXPECT_EQ(numbers[1]->rise, 0);
  EXPECT_EQ(numbers[2]->rise, 36);
}

TEST(Field, the_sum_of_a_cast_hangs_over_its_target_from_the_second_hit_on) {
  Watched field;
  Enemy& enemy = field.enemy();
  hit_numbers::add(field.seen, enemy, 1'000'000, {}, 7);
  EXPECT_TRUE(field.numbers(true).empty());
  field.seen.advance(1);                             // the first number is gone, the cast goes on
  hit_numbers::add(field.seen, enemy, 234'567, {.critical = true}, 7);
  ASSERT_EQ(field.numbers(true).size(), 1u);
  EXPECT_STREQ(field.numbers(true)[0]->text, "1.23m");
  EXPECT_STREQ(field.numbers()[0]->text, "234,567!");

  for (int i = 0; i < 2; i++) hit_numbers::add(field.seen, enemy, 5, {}, 8);
  EXPECT_LE(field.numbers(true)[1]->life, 0.3f);     // a newer cast takes its place
}

TEST(Field, the_sums_of_neighbours_never_read_as_one) {
  Watched field;
  Enemy& one = field.enemy();
  Enemy& other = field.enemy();
  other.at.x += 30;
  for (int frame = 0; frame < 30; frame++) {
    for (const Enemy* hit : {&one, &other}) if (frame % 5 == 0) hit_numbers::add(field.seen, *hit, 30, {}, 7);
    field.seen.advance(1.0 / 60);
  }
  const auto sums = field.numbers(true);
  ASSERT_EQ(sums.size(), 2u);
  EXPECT_STREQ(sums[0]->text, "180");
  EXPECT_GT(sums[0]->at().x - sums[1]->at().x, 75);  // three digits are some 60 wide
}

TEST(Field, numbers_follow_their_target_and_stay_where_it_fell) {
  Watched field;
  Enemy& enemy = field.enemy();
  hit_numbers::add(field.seen, enemy, 5, {}, 0);
  enemy.at = {900, 400};
  field.seen.advance(0.1);
  const float x = field.numbers()[0]->at().x;
  EXPECT_NEAR(x, 900, 40);
  field.game->fight.enemies.remove(enemy);
  field.seen.advance(0.1);
  EXPECT_EQ(field.numbers()[0]->at().x, x);
}

TEST(Field, a_poison_that_hurts_many_at_once_shows_its_numbers_one_after_the_other) {
  Watched field;
  for (int i = 0; i < 10; i++) hit_numbers::add(field.seen, field.enemy(), 10, {.poison = true}, 0);
  for (const auto& [seconds, shown] : {std::pair(0.001, 1u), std::pair(0.1, 5u), std::pair(0.15, 10u)}) {
    field.seen.advance(seconds);
    EXPECT_EQ(field.numbers().size(), shown) << seconds;
  }
}

TEST(Field, a_player_who_wants_no_numbers_still_reads_words) {
  Watched field;
  options::set("damage_numbers", false);
  hit_numbers::add(field.seen, field.enemy(), 5, {}, 3);
  hit_numbers::say(field.seen, {500, 400}, "-1,250", WHITE);
  EXPECT_TRUE(field.seen.numbers.empty());
  hit_numbers::say(field.seen, {500, 400}, "EVADE", WHITE);
  EXPECT_EQ(field.seen.numbers.size(), 1u);
  options::set("damage_numbers", true);
}

// ---- the crowd ----

TEST(Field, monsters_at_one_place_make_room_for_each_other_and_nobody_jumps) {
  Watched field;
  field.nobody_comes();
  while (field.fight.enemies.size() < 60) field.enemy().at = {field.game->rng.real(430, 470), field.game->rng.real(330, 480)};
  const auto move = [&field] {                       // in one frame: the farthest
    std::vector<Vec2> before;
    for (const Enemy& one : field.fight.enemies) before.push_back(one.seen_at());
    elbow_room::make(*field.game, Entrance(), Stage::FRAME);
    float farthest = 0;
    size_t place = 0;
    for (const Enemy& one : field.fight.enemies) farthest = std::max(farthest, one.seen_at().distance(before[place++]));
    return farthest;
  };
  for (int i = 0; i < 180; i++) EXPECT_LT(move(), 1.2f) << i;
  EXPECT_LT(move(), 0.3f);                           // by then they stand still
  float left = 1e9, right = 0;
  for (const Enemy& one : field.fight.enemies) left = std::min(left, one.seen_at().x), right = std::max(right, one.seen_at().x);
  EXPECT_GT(right - left, 70);
}

// ---- whole frames ----

// Other pictures push those of the fight off the graphics side, once their pixels rest as well: in a second mission, or after a busy page.
TEST(Field, no_frame_lacks_a_picture_whatever_else_was_shown_meanwhile) {
  if (!sdl_window::open(sdl_window::Place::MEMORY, "", {320, 180})) GTEST_SKIP() << "no OpenGL here";
  {
    Renderer renderer;
    Tree tree({320, 180});
    Game& game = tree.root().add<Game>();
    game.hero_id = "jane";
    battle_setup::prepare(game);
    waves::begin(game);
    for (int i = 0; i < 12; i++) waves::spawn(game).hp = 1e12;
    active_hero::ensure_pictures(game);
    game.add<Battlefield>(game);
    int lacking = 0;
    auto frame = [&] {
      pictures::poll();
      game.run.hp = 1e9;
      battle::step(game, Stage::FRAME);
      tree.advance(Stage::FRAME);
      renderer.draw(tree, tree.size());
      lacking += !renderer.costs().resting && renderer.costs().missing > 0;
    };
    auto fight = [&] {
      lacking = 0;
      game.fight.hero.pose.clip = "cast";
      game.fight.hero.pose.cast_at = game.run.elapsed;
      for (int i = 0; i < 100; i++) frame();
      return lacking;
    };
    for (FirstShowing::Cast cast : {FirstShowing::MONSTERS, FirstShowing::HERO}) {
      const Handle<FirstShowing> all = game.add<FirstShowing>(game, cast);
      for (int i = 0; i < 5000 && all->progress() < 1; i++) frame(), std::this_thread::sleep_for(std::chrono::milliseconds(1));
      all->remove();
    }
    fight();
    ASSERT_EQ(fight(), 0) << "not even with all pictures there";

    for (int i = 0; i < 5; i++) frame::begin(10), frame();
    const Picture sheet(Image(512, 512, WHITE));
    for (int i = 0; i < 150; i++) {
      Item& other = tree.root().add<Drawing>([cutting = sheet.part({i % 13, i / 13, 500, 500})](Canvas& canvas) { canvas.picture(cutting, {0, 0, 500, 500}); });
      frame();
      other.remove();
    }
    EXPECT_EQ(lacking, 0) << "while room was made";
    EXPECT_EQ(fight(), 0);
  }
  sdl_window::close();
}

// ---- shake and marks ----

TEST(Field, only_a_stronger_shake_breaks_into_one_or_into_the_rest_after_it) {
  Shake shake;
  shake.begin(0.35, 7);
  EXPECT_GT(shake.advance(0.05).length(), 1);
  shake.begin(0.13, 1.7);
  EXPECT_EQ(shake.pixels, 7);
  shake.advance(0.4);
  EXPECT_EQ(shake.advance(0.2), Vec2());
  shake.begin(0.13, 1.7);
  EXPECT_EQ(shake.left, 0);
  shake.advance(0.5);
  shake.begin(0.13, 1.7);
  EXPECT_EQ(shake.left, 0.13);
  shake.begin(0.35, 7);
  EXPECT_EQ(shake.pixels, 7);
}

TEST(Field, at_most_five_ripples_run_over_the_shield) {
  Watched field;
  for (int i = 0; i < 7; i++) marks::ripple(*field.game);
  EXPECT_EQ(field.seen.sights.size(), 5u);
}

// ---- light ----

TEST(Field, the_light_of_a_stage_is_that_of_its_picture) {
  auto grey = [](double bright) { return Image(160, 90, Color(bright, bright, bright)); };
  const Vec2 hero{256, 303};
  struct Night { double bright, brightness; };
  for (const Night& night : {Night{0.5, 1}, Night{0.295, 0.9}, Night{0.1, 0.8}}) {
    const StageLight light = stage_light::read(grey(night.bright), hero);
    EXPECT_NEAR(light.brightness, night.brightness, 0.01) << night.bright;
    EXPECT_TRUE(light.tint(1).near(Color(light.brightness, light.brightness, light.brightness))) << "grey has no colour to give";
  }
  Image evening = Image(160, 90, Color(1, 0.5, 0.5));
  for (int y = 0; y < 20; y++) for (int x = 120; x < 160; x++) evening.set(x, y, WHITE);
  const StageLight light = stage_light::read(evening, hero);
  EXPECT_TRUE(light.tint(stage_light::ON_HERO).near(Color(1, 0.84, 0.84)));
  EXPECT_FALSE(light.from_left);
  auto grey_of = [](double n) { return Color(n, n, n); };
  EXPECT_TRUE(light.corners()[1].near(grey_of(1.26))) << "toward the light";
  EXPECT_TRUE(light.corners()[3].near(grey_of(0.78))) << "away from it";
  EXPECT_TRUE(light.corners()[0].near(grey_of(1.08)));
  options::set("stage_lighting", false);
  EXPECT_EQ(light.tint(1), WHITE);
  EXPECT_EQ(light.corners()[3], WHITE);
  options::set("stage_lighting", true);
}

TEST(StageSun, is_found_where_it_is_painted_and_only_there) {
  const Vec2 heart{1010, 80};
  Image sky(1280, 720, {0.2, 0.3, 0.6});
  EXPECT_EQ(StageSun::in(sky).radius, 0);
  for (int y = 0; y < 200; y++) for (int x = 900; x < 1100; x++) if (heart.distance(Vec2(x, y)) < 36) sky.set(x, y, {1, 0.95, 0.8});
  const StageSun sun = StageSun::in(sky);
  EXPECT_LE(sun.at.distance(heart), 1);
  EXPECT_NEAR(sun.radius, 36, 1);
}

// ---- legs ----

TEST(Field, a_zombies_foot_stands_still_while_the_body_moves_on) {
  for (double way : {0.5, 7.0, 18.0}) {
    const float before = zombie_legs::after(way)[0].sole.x - float(way), after = zombie_legs::after(way + 1)[0].sole.x - float(way + 1);
    EXPECT_NEAR(before, after, 1e-4) << way;  // the body walks to the left
    EXPECT_EQ(zombie_legs::after(way)[0].sole.y, 0);
    EXPECT_LT(zombie_legs::after(way)[1].sole.y, 0.01);
  }
  EXPECT_NEAR(zombie_legs::after(30)[0].sole.y, -7, 0.01);
  EXPECT_EQ(zombie_legs::after(0)[0].sole, Vec2(-5, 0));
  EXPECT_NEAR(zombie_legs::knee({0, 0}, {0, 30}).distance({0, 12}), 0, 0.5);  // stretched
  EXPECT_TRUE(std::isfinite(zombie_legs::knee({3, 3}, {3, 3}).x));
  EXPECT_EQ(zombie_legs::kind_of("assets/monsters/zombie_b_v0723.png"), 1);
  EXPECT_EQ(zombie_legs::kind_of("assets/monsters/rat.webp"), zombie_legs::NONE);
}

TEST(Field, the_fight_goes_on_without_the_pictures_of_its_hits) {
  const ContentFolder content;
  files::make_folder(content.file("assets/vfx"));
  for (const char* sheet : {"headshot", "critical", "combo"}) files::write_flushed(content.file(std::string("assets/vfx/") + sheet + "_v1.png"), "");
  OnScreen fight;
  Game& game = fight.game;
  for (bool critical : {false, true}) for (bool headshot : {false, true}) sparks::hit(game, {700, 400}, critical, headshot);
  ASSERT_GE(game.fight.spectacle->sights.size(), 3u);
  fight.stage.run(0.3);
}

TEST(Field, a_jolt_moves_the_fight_and_no_page_above_it) {
  OnScreen fight;
  Game& game = fight.game;
  const auto jolts = [&] {
    float farthest = 0;
    show::shake(game, 0.5, 7);
    for (int i = 0; i < 10; i++) fight.stage.run(0.02), farthest = std::max(farthest, game.shift.length());
    return farthest > 0;
  };
  EXPECT_TRUE(jolts());
  fight.stage.run(2);                                // one jolt rests before the next
  game.modal = &game;
  EXPECT_FALSE(jolts());
  game.modal = nullptr;
}

TEST(Field, blasts_fade_beneath_a_page_that_pauses_and_numbers_wait) {
  OnScreen fight;
  Game& game = fight.game;
  game.modal = &game;
  game.modal_pauses_combat = true;
  sparks::explosion(game, {700, 400}, 100);
  hit_numbers::add(*game.fight.spectacle, *game.fight.enemies.first(), 5, {}, 0);
  fight.stage.run(3);
  EXPECT_TRUE(game.fight.spectacle->sights.empty());
  EXPECT_EQ(game.fight.spectacle->numbers.size(), 1u);
  game.modal = nullptr;
}

TEST(Field, the_hero_can_be_seen_whole_and_some_reach_out_farther) {
  OnScreen fight;
  Game& game = fight.game;
  HeroOnWall& hero = *game.find<HeroOnWall>("HeroOnWall");
  if (hero.visual_point({1, 1}) == Vec2()) GTEST_SKIP() << "The pictures are not baked";
  for (const Vec2 corner : {Vec2(0, 0), Vec2(1, 0), Vec2(0, 1), Vec2(1, 1)}) EXPECT_TRUE(hero.point_is_visible(hero.visual_point(corner)));
  const Vec2 above = hero.visual_point({0.5, 0}) - Vec2(0, 20), beside = hero.visual_point({1, 0.5}) + Vec2(60, 0);
  EXPECT_FALSE(hero.point_is_visible(above) || hero.point_is_visible(beside));
  EXPECT_LT(hero.seat_position().distance(written::point(game.map_profile["hero_socket"])), 0.01);

  game.map_profile.set("hero_visible_rect", list_of(-60, -60, 80, 80));
  fight.stage.run(0.05);
  const Vec2 hat = hero.visual_point({0.7, 0.02}), belt = hero.visual_point({0.1, 0.99});
  EXPECT_FALSE(hero.point_is_visible(hat));
  hero.open_full_reach(dict_of("field_full_reach", true));
  EXPECT_TRUE(hero.point_is_visible(hat));
  EXPECT_FALSE(hero.point_is_visible(belt));
}

// ---- maps ----

TEST(Field, the_hero_is_shown_in_the_quality_that_the_player_has_chosen) {
  const Own<Game> game = make<Game>();
  active_hero::read_pictures(*game);
  if (game->hero_assets->textures("field", "fire").empty()) GTEST_SKIP() << "The pictures are not baked";
  const float large = game->hero_assets->textures("field", "fire")[0].size().x;
  options::set("hero_quality", "saver");
  active_hero::ensure_pictures(*game);
  EXPECT_LT(game->hero_assets->textures("field", "fire")[0].size().x, large);
  options::set("hero_quality", "high");
}

TEST(Maps, every_map_of_the_game_is_fit_to_be_played_on) {
  for (const auto& [id, stage] : make<Game>()->content["stages"].entries())
    if (stage["enabled"].flag()) EXPECT_FALSE(battle_map::published(stage["map_id"].text()).is_none()) << id;
  EXPECT_TRUE(battle_map::published("nowhere").is_none());
  EXPECT_TRUE(battle_map::published("../published_maps/desert_bunker").is_none());
}

TEST(Maps, a_broken_one_is_refused_whole) {
  ASSERT_TRUE(battle_map::valid(map()));
  EXPECT_TRUE(battle_map::valid(with("hero_z_index", 10.5)));
  EXPECT_TRUE(battle_map::valid(with("enemy_spawn", dict_of("x", 472, "min_y", 300, "max_y", 548))));
  const Value none = Value::list(), line = points({{0, 0}, {100, 0}, {0, 0.5}}), bow = points({{0, 0}, {100, 100}, {100, 0}, {0, 100}});
  struct Case { const char* what; Value map; };
  for (const Case& c : {
           Case{"another canvas", with("canvas_size", list_of(1280, 720.5))},
           Case{"no picture", with("background_file", "")},
           Case{"a text for a number", with("hero_scale", "1")},
           Case{"a hero before the wall", with("hero_z_index", 19.5)},
           Case{"an empty box", with("plus_rect", list_of(1, 1, 0, 10))},
           Case{"a dwarf", with("slot_scale", 0.2)},
           Case{"a point without height", with("bunker_hit", list_of(3))},
           Case{"a narrow gate", with("enemy_spawn", dict_of("x", 1240, "min_y", 300, "max_y", 319))},
           Case{"a stop behind the gate", with("enemy_spawn", dict_of("x", 471, "min_y", 300, "max_y", 548))},
           Case{"a wall that crosses itself", with("parapet_outline", bow)},
           Case{"a wall with a side of half a pixel", with("parapet_outline", line)},
           Case{"no wall where one is wanted", with("parapet_outline", none)},
       }) {
    EXPECT_FALSE(battle_map::valid(c.map)) << c.what;
  }
}

TEST(Maps, a_wall_is_painted_stroke_by_stroke) {
  auto wall = [](const Value& outline, const Value& strokes) { return wall_mask::paint(dict_of("parapet_outline", outline, "boundary_strokes", strokes)); };
  auto there = [](const Image& mask, int x, int y) { return mask.at(x, y).a > 0.5f; };
  const Image square = wall(points({{100, 100}, {200, 100}, {200, 200}, {100, 200}}), Value::list());
  for (int edge : {100, 199}) EXPECT_TRUE(there(square, edge, edge));
  for (int edge : {99, 200}) EXPECT_FALSE(there(square, edge, edge));

  const Value path = points({{300, 300}, {400, 300}}), add = stroke(false, 20, path), take = stroke(true, 20, path);
  EXPECT_TRUE(there(wall(Value::list(), list_of(add)), 350, 315));
  EXPECT_FALSE(there(wall(Value::list(), list_of(add, take)), 350, 315));
  EXPECT_TRUE(there(wall(Value::list(), list_of(take, add)), 350, 315));
  EXPECT_TRUE(there(wall(Value::list(), list_of(stroke(false, 50, points({{1280, 720}})))), 1279, 719));  // cut off at the edge

  Image kept = wall(Value::list(), list_of(add));          // one stroke more, into a mask that stays
  wall_mask::segment(kept, {300, 500}, {400, 500}, 20, false);
  EXPECT_TRUE(there(kept, 350, 315) && there(kept, 350, 515));
  wall_mask::segment(kept, {300, 300}, {400, 300}, 20, true);
  EXPECT_FALSE(there(kept, 350, 315));

  EXPECT_FALSE(wall_mask::has_area(dict_of("boundary_strokes", list_of(take))));
  EXPECT_FALSE(wall_mask::valid(list_of(stroke(false, 1.9, path))));
  EXPECT_FALSE(wall_mask::valid(list_of(stroke(false, 20, points({{1280.5, 0}})))));
  EXPECT_FALSE(wall_mask::valid(list_of(stroke(false, 20, Value::list()))));
}

TEST(Maps, missions_share_a_layout_and_hunts_keep_the_maps_own) {
  const Own<Game> game = make<Game>();
  Control& cards = game->add<Control>();
  runtime_layout::register_layout(*game, "card_strip", "Run cards", cards);
  game->map_profile = map();
  game->map_id = "city_rooftops";
  const Value hero = dict_of("position", list_of(310, 420), "scale", list_of(1.5, 1.5));
  const Value strip = dict_of("position", list_of(500, 600), "scale", list_of(1, 1)), lost = dict_of("position", list_of(9000, 0), "scale", list_of(1, 1));
  package::pretend("data/mission_layout.json", dict_of("ui_version", 12, "hero", hero, "ui", dict_of("card_strip", strip, "unknown", strip)));
  EXPECT_TRUE(mission_layout::apply(*game));
  EXPECT_EQ(cards.position, Vec2(500, 600));
  EXPECT_EQ(mission_layout::hero(*game), hero);
  EXPECT_EQ(mission_layout::saved(*game, "card_strip"), strip);

  game->map_id = "desert_bunker";
  EXPECT_EQ(mission_layout::hero(*game), map()["layout"]["hero"]);
  game->kind.boss_mode = true;
  EXPECT_FALSE(mission_layout::apply(*game));
  EXPECT_TRUE(mission_layout::saved(*game, "card_strip").empty());

  game->kind.boss_mode = false;
  package::pretend("data/mission_layout.json", dict_of("ui_version", 12, "hero", hero, "ui", dict_of("card_strip", lost)));
  EXPECT_FALSE(mission_layout::apply(*game));
  EXPECT_TRUE(mission_layout::saved(*game, "card_strip").empty());
}

TEST(Maps, shots_leave_where_the_layout_has_put_the_weapon) {
  const Own<Game> game = make<Game>();
  game->kind.stage_id = "stage_02";
  game->map_id = "city_rooftops";
  const auto muzzle = [&](double x, double y, double scale) {
    package::pretend("data/mission_layout.json", dict_of("hero", dict_of("position", list_of(x, y), "scale", list_of(scale, scale)), "ui", Value::dict()));
    battle_setup::prepare(*game);
    return game->fight.hero.muzzle - Vec2(x, y);
  };
  const Vec2 plain = muzzle(298, 415, 1), larger = muzzle(310, 420, 1.5);
  EXPECT_GT(plain.length(), 20);
  EXPECT_NEAR(larger.x, plain.x * 1.5, 0.01);
  EXPECT_NEAR(larger.y, plain.y * 1.5, 0.01);
}

TEST(Maps, another_map_changes_the_field_that_stands) {
  Stage stage;
  Game& game = stage.add<Game>();
  game.kind.stage_id = "stage_01";
  battle_setup::prepare(game);
  game.add<Battlefield>(game);
  stage.run(0.1);
  ASSERT_TRUE(game.scene.hero_socket && game.scene.parapet);
  EXPECT_TRUE(game.scene.parapet->visible);

  game.map_profile.set("background_file", "missing.png");   // the picture before it stays
  game.map_profile.set("boundary_enabled", false);
  game.map_profile.set("hero_z_index", 12);
  stage.run(0.1);
  EXPECT_FALSE(game.scene.parapet->visible);
  EXPECT_EQ(game.scene.hero_socket->z, 12);

  game.map_profile.set("boundary_enabled", true);
  game.map_profile.set("boundary_strokes", list_of(stroke(false, 20, points({{300, 400}}))));
  stage.run(0.1);
  EXPECT_TRUE(game.scene.parapet->visible && game.scene.parapet->material);
  game.child("Battlefield")->remove();
  stage.run();
  EXPECT_FALSE(game.scene.hero_socket);
}
