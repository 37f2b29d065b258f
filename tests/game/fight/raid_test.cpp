// Sixty seconds against a boss who cannot fall.
#include "game/fight/raid.h"
#include "stage/bout.h"
#include "game/fight/bunker.h"
#include "game/run/pace.h"
#include "game/run/run_life.h"
#include "game/settings/user_settings.h"

namespace {

struct RaidBout {
  const Own<Game> game = make<Game>();
  Raid& raid = game->fight.raid;

  explicit RaidBout(const char* hero = "jane", const char* kind = "world") {
    game->hero_id = hero;
    game->kind.boss_mode = true;
    raid.kind = kind;
    run_life::take_wall(*game, dict_of("run_id", "raid"));
    raid = {.kind = kind, .stage = Raid::INTRO, .run_id = "raid", .sheet = "assets/monsters/worldboss/gatequeen.png", .left = raid::INTRO_SECONDS};
  }
  void play(double seconds, double step = Bout::STEP) {
    for (double until = game->run.elapsed + seconds; battle::on(*game) && game->run.elapsed < until - 1e-9;) battle::step(*game, step);
  }
};

}  // namespace

TEST(Raid, lasts_sixty_seconds_whoever_fights_and_no_damage_ends_it) {
  for (const char* hero : {"jane", "lucas", "saki", "joy"}) {
    SCOPED_TRACE(hero);
    RaidBout bout(hero);
    Game& game = *bout.game;
    game.run.damage_dealt = 500;                       // at nothing, before it came
    bout.play(raid::INTRO_SECONDS + 0.1);
    ASSERT_EQ(game.fight.enemies.size(), 1u);
    EXPECT_LT(bout.raid.score, 500);
    Enemy& boss = *game.fight.enemies.first();
    EXPECT_GE(boss.attack, 0.04 * game.stats[Stat::MAX_HP]);
    boss.hp = 1;
    bout.play(1);
    EXPECT_EQ(boss.hp, boss.max_hp);
    EXPECT_FALSE(pace::double_allowed(game) || pace::test_allowed(game)) << "nobody is faster than others";
    bout.play(100, 0.7);
    EXPECT_EQ(game.phase, Phase::WON);
    EXPECT_NEAR(game.run.elapsed, raid::INTRO_SECONDS + raid::SECONDS, 0.7 + 1e-6);
    EXPECT_EQ(bout.raid.result["elapsed"].real(), raid::SECONDS);
    EXPECT_FALSE(bout.raid.result["defeated"].flag());
    EXPECT_GT(bout.raid.result["damage"].real(), 1000);
    EXPECT_EQ(game.run.kills, 0);
    EXPECT_EQ(game.run.hunt_damage, 0) << "this is no hunt";
    EXPECT_FALSE(game.profile->loadout_locked);
  }
}

TEST(Raid, is_lost_when_the_bunker_falls_and_counts_what_was_dealt) {
  RaidBout bout;
  Game& game = *bout.game;
  bout.play(raid::INTRO_SECONDS + 40);
  const double dealt = game.run.damage_dealt;
  while (battle::on(game)) bunker::strike(game, 1e6, false);
  EXPECT_EQ(game.phase, Phase::LOST);
  EXPECT_EQ(bout.raid.result["damage"].real(), dealt);
  EXPECT_NEAR(bout.raid.result["elapsed"].real(), 40, 0.1);
  EXPECT_TRUE(bout.raid.result["defeated"].flag());
}
