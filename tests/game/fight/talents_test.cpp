/*
 * Checks the talent rules by calling them directly on a staged bout and comparing the result with
 * the strength in the config. Learned puts one talent at a chosen rank into the fight, and
 * strength() works out the expected number from the same config, so a change of balance moves both
 * sides together. Hit counts, shield and vengeance live in the bout between calls, which is why
 * the order of calls within a test matters.
 */
#include "stage/bout.h"
#include "game/fight/bunker.h"
#include "game/fight/casting.h"
#include "game/fight/hits.h"
#include "game/rules/player_profile.h"
#include "game/rules/talent_rules.h"
#include "stage/stage.h"

namespace {

double strength(const char* id, int rank) { return talent_rules::config()["nodes"][id]["per_rank"].real() * rank; }

struct Learned : Bout {
  Learned(const char* id, int rank, const char* hero = "jane") : Bout(hero) {
    Value state = Value::dict();
    state.set("account", "talents", id, rank);
    fight.talents = talents::read(state);
  }
  Talents& own = fight.talents;
};

}  // namespace

TEST(Talents, each_further_hit_on_the_same_enemy_is_stronger_until_another_is_hit) {
  Learned bout("dex_3", 2);
  Enemy &first = bout.alone({700, 400}), &second = bout.alone({800, 400});
  // The first hit gets factor 1, the second 1 + each, and the eleventh reaches the cap of ten
  // steps. Hits twelve and thirteen show that it grows no further.
  const double each = strength("dex_3", 2) * 0.01;
  for (int hit = 0; hit < 13; hit++) EXPECT_NEAR(talents::hit(*bout.game, first), 1 + each * std::min(10, hit), 1e-9) << hit;
  EXPECT_EQ(talents::hit(*bout.game, second), 1);
  EXPECT_EQ(talents::hit(*bout.game, first), 1);
}

TEST(Talents, every_tenth_hit_crushes_whomever_it_meets) {
  Learned bout("str_10", 3);
  Enemy &first = bout.alone({700, 400}), &second = bout.alone({800, 400});
  // Odd hits meet the first enemy and even ones the second, so hits 10 and 20 can only crush if
  // the count runs across enemies.
  for (int hit = 1; hit <= 20; hit++)
    EXPECT_NEAR(talents::hit(*bout.game, hit % 2 ? first : second), hit % 10 ? 1 : 1 + strength("str_10", 3) * 0.01, 1e-9) << hit;
}

TEST(Talents, a_wound_brings_vengeance_and_once_a_wave_a_second_wind) {
  Learned bout("str_3", 5);
  const double most = bout.game->stats[Stat::MAX_HP], healed = most * strength("str_3", 5) * 0.01;
  for (bool again : {false, true}) {
    bout.game->run.hp = most * 0.2;
    talents::wounded(*bout.game);
    EXPECT_NEAR(bout.game->run.hp, most * 0.2 + (again ? 0 : healed), 1e-6);
  }
  // The second wound above healed nothing. A new wave index is what makes the healing available
  // again.
  bout.game->run.wave_index++;
  talents::wounded(*bout.game);
  EXPECT_NEAR(bout.game->run.hp, most * 0.2 + healed, 1e-6);

  Learned angry("str_7", 2);
  EXPECT_EQ(talents::damage(*angry.game), 1);
  talents::wounded(*angry.game);
  EXPECT_NEAR(talents::damage(*angry.game), 1 + strength("str_7", 2) * 0.01, 1e-9);
  angry.nobody_comes();
  angry.play(3.1);
  EXPECT_EQ(talents::damage(*angry.game), 1);
}

TEST(Talents, casts_build_a_shield_that_holds_blows_before_the_wall_does) {
  Learned bout("int_6", 4);
  const double each = bout.game->stats[Stat::MAX_HP] * strength("int_6", 4) * 0.01;
  for (int casts = 1; casts <= 5; casts++) {
    talents::cast(*bout.game);
    EXPECT_NEAR(bout.own.shield, each * std::min(3, casts), 1e-6) << casts;
  }
  const double hp = bout.game->run.hp;
  bunker::strike(*bout.game, 1, false);
  EXPECT_EQ(bout.game->run.hp, hp);
  EXPECT_LT(bout.own.shield, 3 * each);
  // The earlier blow took a little of the three layers, so about 7 × each gets through, and half a
  // layer of tolerance covers that loss.
  EXPECT_NEAR(talents::absorb(*bout.game, 10 * each), 10 * each - 3 * each, each * 0.5);
  EXPECT_EQ(bout.own.shield, 0);
}

TEST(Talents, skills_wait_half_as_long_and_some_are_cast_again_for_nothing) {
  Learned bout("int_ultimate_left", 1, "emily");
  bout.alone({700, 400});
  ASSERT_TRUE(casting::use(*bout.game, 1));
  EXPECT_NEAR(bout.fight.weapon.cooldowns[1], bout.fight.hero.skills[1].cooldown / 2, 1e-9);

  Learned lucky("int_ultimate_right", 1, "jane");
  lucky.alone({700, 400}, 1e12);
  uint32_t casts = 0;
  for (int i = 0; i < 400; i++) {
    // Cooldowns are emptied before each press, or the next use would be refused and the ASSERT
    // would end the test.
    lucky.fight.weapon.cooldowns = {};
    const uint32_t before = lucky.fight.last_cast;
    ASSERT_TRUE(casting::use(*lucky.game, 2));
    battle::step(*lucky.game, Bout::STEP);
    casts += lucky.fight.last_cast - before;
  }
  // 400 presses should make 500 casts, one free cast for every four paid ones.
  EXPECT_NEAR(casts, 500, 40);
}
