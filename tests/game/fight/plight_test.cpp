// What is left of the wall can be seen: on the bunker, on its hero's face, at the edge of the picture.
#include "base/edition.h"
#include "game/fight/battle_setup.h"
#include "game/fight/battlefield.h"
#include "game/fight/fight.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/spectacle.h"
#include "game/fight/waves.h"
#include "game/hub/game.h"
#include "game/hud/field_hud.h"
#include "game/look/hero_assets.h"
#include "game/rules/game_data.h"
#include "stage/scratch.h"
#include "stage/stage.h"

namespace {

constexpr double FRAME = 1.0 / 60, LONG = 3;      // seconds, by when every sudden feeling is over

// Health that changes slowly, as most of it does.
struct Wall {
  Plight plight;
  double health = 1000;
  void go(double to, double seconds = LONG) {
    const double from = health;
    for (double t = FRAME; t <= seconds; t += FRAME) {
      health = from + (to - from) * t / seconds;
      plight.follow(health, 1000, FRAME);
    }
  }
};

}  // namespace

TEST(Plight, worsens_and_mends_in_steps) {
  struct Step { double health; Harm harm; Mood mood; };
  Wall wall;
  for (const auto& [health, harm, mood] : {Step{680, Harm::WHOLE, Mood::CALM}, {650, Harm::CRACKED, Mood::CALM}, {480, Harm::CRACKED, Mood::WORRIED}, {320, Harm::BROKEN, Mood::CLENCHED},
                                           {360, Harm::BROKEN, Mood::CLENCHED}, {400, Harm::CRACKED, Mood::WORRIED}, {600, Harm::CRACKED, Mood::CALM}, {760, Harm::WHOLE, Mood::CALM}}) {
    wall.go(health);
    wall.go(health);
    EXPECT_EQ(wall.plight.harm(), harm) << health;
    EXPECT_EQ(wall.plight.mood(), mood) << health;
  }
}

TEST(Plight, never_flickers_while_the_health_hovers_at_a_limit) {
  Wall wall;
  wall.go(340);
  int changes = 0;
  Harm before = wall.plight.harm();
  for (int i = 0; i < 40; i++) {
    wall.go(i % 2 ? 345 : 325, 0.2);
    changes += std::exchange(before, wall.plight.harm()) != wall.plight.harm();
  }
  EXPECT_EQ(changes, 1);
}

TEST(Plight, a_heavy_blow_is_felt_and_so_is_relief) {
  Wall wall;
  wall.go(905, FRAME);
  EXPECT_NE(wall.plight.mood(), Mood::STRUCK) << "less than a tenth";
  wall.go(700, FRAME);
  EXPECT_EQ(wall.plight.mood(), Mood::STRUCK);
  EXPECT_GT(wall.plight.flinch(), 0.9);
  wall.go(300);
  EXPECT_EQ(wall.plight.mood(), Mood::CLENCHED);
  wall.go(600, 0.5);
  EXPECT_EQ(wall.plight.mood(), Mood::RELIEVED);
  wall.go(600);
  EXPECT_EQ(wall.plight.mood(), Mood::CALM);
}

TEST(Plight, its_heart_beats_less_than_once_a_second_and_only_in_danger) {
  Wall wall;
  wall.go(400);
  EXPECT_EQ(wall.plight.beat(), 0);
  wall.go(300);
  int beats = 0;
  for (double t = 0, before = 0, rising = 0; t < 30; t += FRAME) {
    wall.go(300, FRAME * 1.5);
    const double now = wall.plight.beat();
    if (now > before) rising = 1;
    else if (now < before && std::exchange(rising, 0) > 0) beats++;
    before = now;
  }
  EXPECT_GT(beats, 10);
  EXPECT_LT(beats, 30);
}

TEST(Plight, can_be_read_on_every_heros_face) {
  edition().threads = false;
  const Value content = game_data::read_all();
  for (const auto& [id, hero] : content["heroes"].entries()) {
    HeroAssets assets;
    ASSERT_TRUE(assets.read(hero["assets"]["animation_manifest"].text())) << id;
    EXPECT_EQ(assets.textures("field", "mood").size(), 6u) << id;
    for (const char* mood : {"worried", "clenched", "relieved"}) EXPECT_EQ(assets.textures("portrait", mood).size(), 1u) << id << " " << mood;
    for (const char* clip : {"idle", "blink", "reload"}) {
      int places = 0;
      for (const Picture& frame : assets.textures("field", clip)) places += assets.face_in(frame).has_value();
      EXPECT_GT(places, 0) << id << " " << clip;
    }
  }
}

// Once its pictures are there.
TEST(Plight, danger_asks_for_no_memory) {
  edition().threads = false;
  Stage stage;
  Game& game = stage.add<Game>();
  battle_setup::prepare(game);
  waves::begin(game);
  game.fight.population.wanted = game.fight.population.for_each_wave = 0;
  game.fight.enemies.clear();
  game.add<Battlefield>(game);
  game.add<FieldHud>(game);
  run_items::add(game, *run_shop::find("green_potion"));
  auto asked = [&](double share) {
    size_t count = 0;
    for (int i = 0; i < 600; i++) {
      game.run.hp = share * game.stats[Stat::MAX_HP];
      const size_t before = scratch::allocations();
      stage.app.frame(Stage::FRAME);
      if (i >= 300) count += scratch::allocations() - before;
    }
    return count;
  };
  const size_t whole = asked(1);                  // the clock is written once a second, and more like it
  EXPECT_LT(asked(0.25), whole + 30) << "in 300 frames";
  EXPECT_TRUE(game.fight.spectacle->plight.in_danger());
}

TEST(Plight, the_bunker_breaks_and_mends_with_the_health) {
  edition().threads = false;
  Stage stage;
  Game& game = stage.add<Game>();
  battle_setup::prepare(game);
  waves::begin(game);
  game.add<Battlefield>(game);
  constexpr Vec2 GAP{352, 433};                   // in the nest's front
  auto light_at = [&](double share) {
    for (int i = 0; i < 30; i++) {
      game.run.hp = share * game.stats[Stat::MAX_HP];
      stage.run(0.05);
    }
    const Image seen = stage.picture(Game::CANVAS);
    return seen.empty() ? -1 : double(seen.at(int(GAP.x), int(GAP.y)).luminance());
  };
  const double whole = light_at(1);
  if (whole < 0) GTEST_SKIP() << "this machine cannot draw";
  EXPECT_LT(light_at(0.2), 0.4 * whole);
  EXPECT_GT(light_at(0.9), 0.8 * whole);           // on a slow machine the field has fewer pixels, and their neighbours count, too
}
