#include "game/fight/entrance.h"
#include "game/fight/elbow_room.h"
#include "stage/bout.h"
#include "stage/evening.h"

namespace {

constexpr float EDGE = 1280;

Enemy& call_boss(Bout& bout) {
  bout.game->run.wave_time = 0;
  bout.play(Bout::STEP);
  for (Enemy& enemy : bout.fight.enemies) if (enemy.boss) return enemy;
  ADD_FAILURE() << "no boss has come";
  return *bout.fight.enemies.first();
}

void look(Bout& bout) {
  entrance::watch(*bout.game, bout.seen.entrance, EDGE);
  elbow_room::make(*bout.game, bout.seen.entrance, Bout::STEP);
}

}  // namespace

TEST(Entrance, begins_when_the_face_is_in_the_picture_and_is_for_the_eye_alone) {
  for (const char* stage : {"stage_01", "stage_02", "stage_03", "stage_04", "stage_05"}) {
    Bout unseen("jane", stage), watched("jane", stage, true);
    for (Bout* bout : {&unseen, &watched}) {
      bout->hold();
      bout->play(20);
    }
    call_boss(unseen);
    const Ref<Enemy> boss = call_boss(watched);
    const Entrance& entrance = watched.seen.entrance;
    double had_the_stage = 0;
    float furthest = 0, seen = boss->seen_at().x;
    for (double time = 0; time < 40 && boss; time += Bout::STEP) {
      unseen.play(Bout::STEP / 2);
      watched.play(Bout::STEP / 2);
      const float face = boss ? boss->at.x + boss->head.x : 0;
      const bool met = boss && boss->met;
      look(watched);
      if (!boss) break;
      if (!met && boss->met) EXPECT_GT(face, EDGE - 110) << stage << ": it came unseen";
      if (boss->met) EXPECT_LT(face, EDGE - 45) << stage << ": nobody sees it yet";
      const float moved = seen - std::exchange(seen, boss->seen_at().x);
      EXPECT_GT(moved, -0.05) << stage << ": it slides back";
      EXPECT_LT(moved, 4) << stage << ": it jumps";
      had_the_stage += entrance.on() ? Bout::STEP : 0;
      furthest = std::max(furthest, std::abs(boss->aside.x));
      if (entrance.on()) EXPECT_EQ(entrance.hush(boss->seen_at() + boss->head), 0) << "a number flies before its face";
    }
    EXPECT_GT(had_the_stage, 2) << stage;
    EXPECT_LT(had_the_stage, 3.5) << stage;
    EXPECT_LT(furthest, 60) << stage << ": shots would pass it by";
    if (boss) EXPECT_EQ(boss->aside, Vec2()) << stage;
    EXPECT_EQ(unseen.game->rng.state(), watched.game->rng.state()) << stage;
    EXPECT_EQ(unseen.game->run.hp, watched.game->run.hp) << stage;
  }
}

TEST(Entrance, is_made_once_by_one_after_the_other_and_by_nobody_in_a_run_without_end) {
  for (const bool endless : {false, true}) {
    Bout bout("jane", "stage_01", true);
    bout.game->run.endless = endless;
    Enemy &first = bout.alone({900, 400}, 1e9, {.boss = true}), &second = bout.alone({1000, 450}, 1e9, {.boss = true});
    int came = 0;
    for (double time = 0; time < 8; time += Bout::STEP) {
      const int before = first.met + second.met;
      bout.play(Bout::STEP / 2);
      look(bout);
      came += first.met + second.met - before;
      EXPECT_LE(first.met + second.met - before, 1);
    }
    EXPECT_EQ(came, endless ? 0 : 2);
  }
}

TEST(Entrance, no_number_crosses_a_name_while_it_is_read) {
  for (const bool small : {false, true}) {
    Bout bout("jane", "stage_01", true);
    const Enemy& boss = bout.alone({900, 400}, 1e9, {.boss = true});
    Entrance& entrance = bout.seen.entrance;
    auto go_on = [&](double seconds) {
      for (double time = 0; time < seconds; time += Bout::STEP) {
        bout.play(Bout::STEP);
        look(bout);
        entrance::place_name(entrance, {boss.seen_at().x - 60, 250, 120, 8}, EDGE, small);
      }
    };
    go_on(3);
    const Vec2 name = entrance.words.middle();
    EXPECT_EQ(entrance.hush(name), 0);
    EXPECT_EQ(entrance.hush(name - Vec2(0, 80)), 1);
    go_on(3);
    EXPECT_EQ(entrance.hush(entrance.words.middle()), 1) << "the name is gone";
  }
}

// Its card says what the boss does to the fight, when there is somebody to look at.
TEST(Entrance, the_card_of_a_boss_comes_with_its_face) {
  Evening evening;
  evening.deploy();
  Game& game = evening.game;
  Enemy& boss = waves::spawn(game, {.boss = true});
  boss.aura = 0.1;
  game.fight.shelter = boss;
  boss.at.x = 1500;
  evening.stage.run(1);
  EXPECT_FALSE(game.child("BossAuraPopup"));
  boss.at.x = 1150;
  evening.stage.run(0.3);
  EXPECT_TRUE(game.child("BossAuraPopup"));
}

TEST(Entrance, nothing_of_a_boss_stands_so_high_that_the_clock_hides_it) {
  constexpr float CLOCK_ENDS = 124, HEALTH = 8;
  for (const char* stage : {"stage_01", "stage_02", "stage_03", "stage_04", "stage_05"}) {
    Bout bout("jane", stage);
    for (const Summoner summoner : {Summoner::NOBODY, Summoner::WOOD}) for (int i = 0; i < 40; i++) {
      const Enemy& boss = waves::spawn(*bout.game, {.boss = true, .summoner = summoner, .wood_level = 5});
      EXPECT_GT(boss.at.y - boss.breed->bar_height - HEALTH, CLOCK_ENDS) << stage;
    }
  }
}
