// What each skill does, at the lowest and the highest tier of its hero's card.
#include <set>
#include "base/options.h"
#include "base/package.h"
#include "stage/bout.h"
#include "game/fight/bunker.h"
#include "game/fight/casting.h"
#include "game/fight/crafts.h"
#include "game/fight/hits.h"
#include "stage/stage.h"

namespace {

constexpr int CROWD = 6;

struct Crowded : Bout {
  std::vector<Enemy*> enemies;
  Crowded(const char* hero, const char* card) : Bout(hero, "stage_01", false, false, card) {
    fix(Stat::CRIT, 0);
    for (int i = 0; i < CROWD; i++) {
      enemies.push_back(&alone({690 + 8 * i, 396 + 4 * (i % 3)}, 1e9));
      enemies.back()->defense = enemies.back()->mdef = 0;
      enemies.back()->shields = nullptr;
    }
  }
  double damage() const {
    double all = 0;
    for (const Enemy* enemy : enemies) all += enemy->max_hp - enemy->hp;
    return all;
  }
};

}  // namespace

// In shares of the hero's skill attack, added up over six who stand close together; each hit varies by a fifth.
TEST(Skills, deal_what_their_tier_says) {
  struct Case { const char* hero; int skill; const char* card; double seconds, shares; };
  const Case cases[] = {
      {"jane", 1, "common", 1.1, CROWD * 2.94},
      {"jane", 1, "ur", 1.1, CROWD * 5.46},
      {"marry", 1, "common", 19.2, 36 * 0.238},                              // the turret shoots at one of them twice a second
      {"marry", 1, "ur", 19.2, 36 * 0.442},
      {"marry", 2, "common", 6.2, CROWD * 5 * 0.77},
      {"marry", 2, "ur", 6.2, CROWD * 5 * 1.43},
      {"steve", 1, "common", 1, CROWD * 2.24},
      {"steve", 1, "ur", 1, CROWD * 4.16},
      {"steve", 2, "common", 6.2, CROWD * 5 * 0.63},
      {"steve", 2, "ur", 6.2, CROWD * 5 * 1.17},
      {"lin", 1, "common", 4.3, CROWD * 5 * 0.77},                           // on its way, as they fall, and three times where it dances
      {"lin", 1, "ur", 4.3, CROWD * 5 * 1.43},
      {"john", 2, "common", 1.3, CROWD * 4.2},
      {"john", 2, "ur", 1.3, CROWD * 7.8},
      {"evelyn", 1, "common", 7.5, CROWD * (2.1 + 5 * 0.1)},                 // the gas, and five seconds of poison
      {"evelyn", 1, "ur", 7.5, CROWD * (3.9 + 5 * 0.2)},
      {"noah", 1, "common", 2.2, CROWD * 1.68},
      {"noah", 1, "ur", 2.2, CROWD * 3.12},
      {"noah", 2, "common", 6, CROWD * 5 * 0.49},
      {"noah", 2, "ur", 6, CROWD * 5 * 0.91},
      {"charlotte", 1, "common", 5, CROWD * (1.68 + 3 * 0.91)},              // on its way, and three seconds where it stops
      {"charlotte", 1, "ur", 5, CROWD * (3.12 + 3 * 1.69)},
      {"saki", 1, "common", 6, 5 * (1 + 4 * 0.315)},                         // five meteors, and four seconds of fire
      {"saki", 1, "ur", 6, 5 * (1.8 + 4 * 0.585)},
      {"saki", 2, "common", 1, CROWD * 1.12},
      {"saki", 2, "ur", 1, CROWD * 2.08},
      {"lucas", 1, "common", 2, CROWD * 1.68},
      {"lucas", 1, "ur", 2, CROWD * 3.12},
      {"rose", 2, "common", 5, CROWD * 4 * 0.63},
      {"rose", 2, "ur", 5, CROWD * 4 * 1.17},
  };
  for (const Case& c : cases) {
    Crowded bout(c.hero, c.card);
    const double attack = hits::skill_blow(*bout.game, Source::OTHER).raw;
    ASSERT_TRUE(casting::use(*bout.game, size_t(c.skill))) << c.hero;
    bout.fix(Stat::ATTACK_RANGE, 0);                  // the hero's own shots stay out of it
    bout.play(c.seconds);
    EXPECT_NEAR(bout.damage() / attack / c.shares, 1, 0.09) << c.hero << " " << c.skill << " " << c.card;
  }
}

TEST(Skills, burn_the_ground_to_their_last_moment) {
  Crowded bout("marry", "sr");
  bout.fight.hero.skills[2].effect.set("duration_seconds", 0.6);
  const double share = bout.fight.hero.skills[2].effect["damage_multiplier"].real(), attack = hits::skill_blow(*bout.game, Source::OTHER).raw;
  ASSERT_TRUE(casting::use(*bout.game, 2));
  bout.fix(Stat::ATTACK_RANGE, 0);
  bout.play(3);
  EXPECT_NEAR(bout.damage() / attack / (CROWD * share), 0.6, 0.05);
}

TEST(Skills, shine_on_nobody_who_does_without_their_effects) {
  for (bool shown : {true, false}) {
    options::set("skill_effects", shown);
    bool shone = false;
    for (const HeroCraft* hero : crafts::heroes()) {
      for (size_t skill : {1, 2}) {
        Crowded bout(hero->id, "sr");
        bout.fight.spectacle = &bout.seen;
        ASSERT_TRUE(casting::use(*bout.game, skill)) << hero->id;
        for (int i = 0; i < 60; i++) {
          battle::step(*bout.game, Bout::STEP);
          shone |= !bout.seen.gleams.empty();
          EXPECT_TRUE(shown || bout.seen.gleams.empty()) << hero->id << " " << skill;
        }
      }
    }
    EXPECT_EQ(shone, shown);
  }
  options::set("skill_effects", true);
}

// They are there to be seen also by players who do without skill effects.
TEST(Skills, leave_nothing_solid_but_turrets_and_flowers) {
  for (const HeroCraft* hero : crafts::heroes()) {
    for (size_t skill : {1, 2}) {
      Crowded bout(hero->id, "sr");
      ASSERT_TRUE(casting::use(*bout.game, skill)) << hero->id;
      bout.fix(Stat::ATTACK_RANGE, 0);
      bool solid = false;
      for (int i = 0; i < 20; i++) {
        bout.play(0.1);
        for (const Deployed& one : bout.fight.deployed) solid |= one.kind->solid;
      }
      const std::string id = hero->id;
      EXPECT_EQ(solid, skill == 1 && (id == "marry" || id == "rose")) << id << " " << skill;
    }
  }
}

TEST(Skills, load_the_weapon_for_so_many_shots) {
  struct Case { const char* hero; int skill; const char* card; int shots; };
  const Case cases[] = {{"jane", 2, "common", 14}, {"jane", 2, "ur", 30}, {"charlotte", 2, "common", 9}, {"charlotte", 2, "ur", 20},
                        {"joy", 1, "common", 14}, {"joy", 1, "ur", 17}, {"evelyn", 2, "common", 4}, {"evelyn", 2, "ur", 8},
                        {"kenny", 2, "common", 4}, {"max", 1, "common", 14}};
  for (const Case& c : cases) {
    Crowded bout(c.hero, c.card);
    const SkillCraft& craft = *bout.fight.hero.skills[size_t(c.skill)].craft;
    ASSERT_TRUE(casting::use(*bout.game, size_t(c.skill))) << c.hero;
    ASSERT_TRUE(craft.shots_left) << c.hero;
    EXPECT_EQ(craft.shots_left(*bout.game), c.shots) << c.hero << " " << c.card;
    bout.fix(Stat::RELOAD_SECONDS, 0.4);
    bout.play(40);
    EXPECT_EQ(craft.shots_left(*bout.game), 0) << c.hero;
  }
}

TEST(Skills, joys_shield_lets_nothing_through_while_it_lasts) {
  for (const auto& [card, seconds] : {std::pair("common", 4.6), std::pair("ur", 5.6)}) {
    Crowded bout("joy", card);
    ASSERT_TRUE(casting::use(*bout.game, 2));
    const double hp = bout.game->run.hp;
    bout.play(seconds - 0.1);
    bunker::strike(*bout.game, 500, false);
    EXPECT_EQ(bout.game->run.hp, hp);
    bout.play(0.2);
    bunker::strike(*bout.game, 500, false);
    EXPECT_LT(bout.game->run.hp, hp);
  }
}

TEST(Skills, johns_belt_is_twice_as_long_as_it_would_be_now) {
  Crowded bout("john", "sr");
  const double size = bout.game->stats[Stat::MAGAZINE_SIZE];
  ASSERT_TRUE(casting::use(*bout.game, 1));
  EXPECT_EQ(bout.game->stats[Stat::MAGAZINE_SIZE], 2 * size);
  EXPECT_EQ(bout.fight.weapon.ammo, int(2 * size));
  bout.game->stat_ledger.add_flat("card", Stat::MAGAZINE_SIZE, 10);
  hero_stats::rebuild(*bout.game);
  bout.play(0.1);
  EXPECT_EQ(bout.game->stats[Stat::MAGAZINE_SIZE], 2 * (size + 10));
  bout.play(12);
  EXPECT_EQ(bout.game->stats[Stat::MAGAZINE_SIZE], size + 10);
  EXPECT_LE(bout.fight.weapon.ammo, int(size + 10));
}

TEST(Skills, emily_heals_a_share_of_her_health_at_the_end_of_each_second) {
  Crowded bout("emily", "sr");
  const double most = bout.game->stats[Stat::MAX_HP];
  bout.fix(Stat::REGEN_MAX_HP, 0);
  bout.fix(Stat::REGEN_FLAT, 0);
  bout.game->run.hp = most / 2;
  ASSERT_TRUE(casting::use(*bout.game, 1));
  bout.play(2.5);
  EXPECT_NEAR(bout.game->run.hp, most * (0.5 + 2 * 0.025), 1e-6);
  bout.fight.weapon.cooldowns = {};
  ASSERT_TRUE(casting::use(*bout.game, 1));           // begins anew, and doesn't add up
  bout.play(12);
  EXPECT_NEAR(bout.game->run.hp, most * (0.5 + 10 * 0.025), 1e-6);
}

// ---- Saki ----

TEST(Skills, meteors_stun_and_light_one_fire_on_a_boss_but_many_on_others) {
  Crowded bout("saki", "sr");
  for (Enemy* enemy : bout.enemies) if (enemy != bout.enemies[0]) bout.fight.enemies.remove(*enemy);
  Enemy &rat = *bout.enemies[0], &boss = bout.alone({800, 400}, 1e9, {.boss = true});
  for (int cast = 0; cast < 2; cast++) {
    bout.fight.weapon.cooldowns = {};
    ASSERT_TRUE(casting::use(*bout.game, 1));
    bout.fix(Stat::ATTACK_RANGE, 900);
    bout.play(1.5);
    EXPECT_GT(rat.stun_left + boss.stun_left, 0);
    EXPECT_EQ(boss.stun_left, 0);
  }
  int fires = 0;
  for (const Affliction& one : bout.fight.afflictions) fires += one.on.get() == &rat ? 1 : 100;
  EXPECT_EQ(fires, 102);
  EXPECT_GT(boss.fire->left, 2.5);                    // as long as the second one's
}

TEST(Skills, a_meteor_whose_target_falls_turns_to_another) {
  Crowded bout("saki", "sr");
  for (size_t i = 1; i < bout.enemies.size(); i++) bout.fight.enemies.remove(*bout.enemies[i]);
  ASSERT_TRUE(casting::use(*bout.game, 1));
  bout.fix(Stat::ATTACK_RANGE, 0);
  bout.play(0.5);
  Enemy& later = bout.alone({900, 500}, 1e9);
  bout.fight.enemies.remove(*bout.enemies[0]);
  bout.play(1.5);
  EXPECT_LT(later.hp, later.max_hp);
  bout.play(6);
  EXPECT_TRUE(bout.fight.deployed.empty());
}

TEST(Skills, lightning_strikes_everybody_in_the_same_moment) {
  Crowded bout("saki", "sr");
  const Enemy* first = bout.enemies[0];
  ASSERT_TRUE(casting::use(*bout.game, 2));
  bout.fix(Stat::ATTACK_RANGE, 0);
  for (int i = 0; i < 100 && first->hp == first->max_hp; i++) bout.play(0.01);
  for (const Enemy* enemy : bout.enemies) EXPECT_LT(enemy->hp, enemy->max_hp);
}

TEST(Skills, a_beam_strikes_at_once_and_stays_on_its_target) {
  Crowded bout("saki", "sr");
  battle::step(*bout.game, Bout::STEP);
  EXPECT_GT(bout.damage(), 0);
  bout.play(1);
  EXPECT_EQ(bout.fight.deployed.size(), 1u);
  EXPECT_TRUE(bout.fight.bullets.empty());
}

TEST(Skills, a_mages_shots_cast_without_making_skills_wait) {
  Crowded bout("saki", "sr");
  bout.fight.hero.spells = 1;
  bout.play(4);
  EXPECT_GT(bout.fight.dealt_magical[size_t(Source::SKILL_2)], 0);
  EXPECT_GT(bout.fight.dealt_magical[size_t(Source::SKILL_3)], 0);
  EXPECT_EQ(bout.fight.weapon.cooldowns, (std::array<double, 3>{}));
}

// ---- Kenny ----

TEST(Skills, a_black_hole_drags_everybody_together_but_strikes_bosses) {
  for (const auto& [far, hits] : {std::pair(0.0f, 4), std::pair(400.0f, 0)}) {
    Crowded bout("kenny", "sr");
    bout.fix(Stat::HEADSHOT, 0);
    bout.enemies[0]->at.x = 1200;
    Enemy& boss = bout.alone({640 + far, 480}, 1e9, {.boss = true});
    if (far) boss.at.x = 1400;                        // not in sight yet
    boss.stop_x = boss.at.x;
    boss.defense = 0;
    const Vec2 stood = boss.at;
    ASSERT_TRUE(casting::use(*bout.game, 1));
    bout.fix(Stat::ATTACK_RANGE, 0);
    const int64_t counted = bout.game->run.headshot_hits + bout.game->run.crit_hits;
    bout.play(1.9);
    for (const Enemy* enemy : bout.enemies) {
      EXPECT_LT(aim(*enemy).distance(aim(*bout.enemies[1])), 6);  // but for how each sways
      EXPECT_NEAR(enemy->slow, 0.6, 1e-9);
    }
    EXPECT_EQ(boss.at.x, stood.x);
    EXPECT_EQ(bout.game->run.headshot_hits + bout.game->run.crit_hits, counted);  // nobody aimed
    const double blow = bout.game->stats[Stat::ATK] * bout.fight.hero.damage_coefficient * 1.5 * (1 + bout.game->stats[Stat::BOSS_DAMAGE]);
    EXPECT_NEAR(bout.fight.dealt[size_t(Source::GRAVITY)] / blow, hits, 0.2 * hits);
  }
}

// ---- Lucas ----

TEST(Skills, lucas_draws_faster_for_a_while) {
  for (const auto& [card, bonus] : {std::pair("common", 0.35), std::pair("ur", 0.65)}) {
    Crowded bout("lucas", card);
    const StatLedger::Totals before = bout.game->stat_ledger.totals();
    ASSERT_TRUE(casting::use(*bout.game, 2));
    bout.play(7.9);
    EXPECT_NEAR(bout.game->stat_ledger.totals().percent[size_t(Stat::ATTACK_SPEED)] - before.percent[size_t(Stat::ATTACK_SPEED)], bonus, 1e-9);
    bout.play(0.2);
    EXPECT_NEAR(bout.game->stat_ledger.totals().percent[size_t(Stat::ATTACK_SPEED)], before.percent[size_t(Stat::ATTACK_SPEED)], 1e-9);
  }
}

// ---- Rose ----

TEST(Skills, roses_flowers_shoot_as_often_as_she_does_and_the_oldest_makes_room) {
  for (const auto& [card, share] : {std::pair("common", 0.14), std::pair("ur", 0.26)}) {
    Crowded bout("rose", card);
    bout.fix(Stat::ATTACK_SPEED, 4);
    bout.fix(Stat::ATTACK_RANGE, 900);
    const double attack = hits::skill_blow(*bout.game, Source::OTHER).raw;
    ASSERT_TRUE(casting::use(*bout.game, 1));
    bout.fix(Stat::ATTACK_RANGE, 0);
    bout.play(12);
    EXPECT_NEAR(bout.damage() / attack, 4 * 40 * share, 4 * 40 * share * 0.07);
    EXPECT_TRUE(bout.fight.deployed.empty());
  }
  Crowded bout("rose", "sr");
  bout.fix(Stat::CRIT, 1);
  bout.fix(Stat::ATTACK_SPEED, 6);
  bout.play(3);
  EXPECT_EQ(bout.fight.deployed.size(), 8u);

  // Those that stand make room for new ones, and not for seeds.
  bout.fix(Stat::CRIT, 0);
  const auto standing = [&bout] {
    int count = 0;
    for (const Deployed& flower : bout.fight.deployed) count += flower.wait <= 0;
    return count;
  };
  ASSERT_TRUE(casting::use(*bout.game, 1));
  bout.fix(Stat::ATTACK_RANGE, 0);
  for (int i = 0; i < 40; i++) {
    bout.play(Bout::STEP);
    EXPECT_EQ(standing(), 8);
  }
}

TEST(Skills, a_mage_whose_hands_are_busy_casts_from_a_circle) {
  Crowded bout("lin", "sr");
  ASSERT_GT(bout.fight.hero.circles.size(), 1u);
  for (const Vec2 place : bout.fight.hero.circles) EXPECT_LT(place.y, bout.fight.hero.muzzle.y - 30);
}

TEST(Skills, circles_open_around_a_mage_whose_picture_does_not_say_where) {
  package::pretend("assets/heroes/lin/manifest.json", dict_of("schema_version", 1, "field", dict_of("clips", Value::dict())));
  Bout bout("lin");
  EXPECT_EQ(bout.fight.hero.circles.size(), 4u);
}

TEST(Skills, with_two_movements_for_a_cast_the_hero_shows_both) {
  Crowded bout("jane", "sr");
  bout.fight.hero.skills[1].other = {.clip = "skill1_b", .seconds = 0.5};
  std::set<std::string> shown;
  for (int i = 0; i < 20; i++) {
    bout.fight.weapon.cooldowns = {};
    ASSERT_TRUE(casting::use(*bout.game, 1));
    shown.insert(bout.fight.hero.pose.clip);
  }
  EXPECT_EQ(shown.size(), 2u);
}

TEST(Skills, maxs_flashbang_stuns_a_crowd_but_no_boss) {
  for (const auto& [card, seconds] : {std::pair("common", 2.1), std::pair("ur", 3.9)}) {
    Crowded bout("max", card);
    Enemy &boss = bout.alone({700, 400}, 1e9, {.boss = true}), &far = bout.alone({1000, 400});
    bout.fix(Stat::ATTACK_SPEED, 0.1);
    ASSERT_TRUE(casting::use(*bout.game, 2));
    bout.play(1);
    const double since = 1 - (0.32 + 0.55);           // it left the hand, and flew
    for (const Enemy* enemy : bout.enemies) EXPECT_NEAR(enemy->stun_left, seconds - since, 2 * Bout::STEP) << card;
    EXPECT_EQ(boss.stun_left, 0);
    EXPECT_EQ(far.stun_left, 0);
  }
}

TEST(Skills, max_reloads_faster_while_he_is_hurt) {
  Crowded bout("max", "sr");
  const double most = bout.game->stats[Stat::MAX_HP], calm = bout.game->stats[Stat::RELOAD_SECONDS];
  bout.hold();
  bout.fix(Stat::REGEN_MAX_HP, 0);
  bout.fix(Stat::REGEN_FLAT, 0);
  for (const auto& [share, faster] : {std::pair(0.6, false), std::pair(0.59, true), std::pair(0.7, false)}) {
    bout.game->run.hp = most * share;
    bout.play(0.1);
    EXPECT_EQ(bout.game->stats[Stat::RELOAD_SECONDS] < calm * 0.7, faster) << share;
  }
}

TEST(Skills, marry_keeps_three_turrets_and_the_oldest_makes_room) {
  Crowded bout("marry", "sr");
  std::vector<uint32_t> thrown;
  for (int i = 0; i < 4; i++) {
    bout.fight.weapon.cooldowns = {};
    ASSERT_TRUE(casting::use(*bout.game, 1));
    for (const Deployed& one : bout.fight.deployed) if (std::find(thrown.begin(), thrown.end(), one.serial) == thrown.end()) thrown.push_back(one.serial);
    bout.play(1);
  }
  std::vector<uint32_t> standing;
  std::vector<int> places;
  for (const Deployed& one : bout.fight.deployed) {
    standing.push_back(one.serial);
    places.push_back(one.place);
  }
  ASSERT_EQ(thrown.size(), 4u);
  EXPECT_EQ(standing, std::vector<uint32_t>(thrown.begin() + 1, thrown.end()));
  EXPECT_EQ(places, (std::vector{1, 2, 0}));
}

TEST(Skills, steves_rockets_hit_all_around_and_a_second_one_feeds_the_same_fire) {
  Crowded bout("steve", "sr");
  Enemy& far = bout.alone({900, 400}, 1e9);
  bout.fix(Stat::ATTACK_SPEED, 0.5);
  bout.play(1);                                       // the first has hit
  for (const Enemy* enemy : bout.enemies) EXPECT_LT(enemy->hp, enemy->max_hp);
  EXPECT_EQ(far.hp, far.max_hp);
  EXPECT_EQ(bout.fight.dealt[size_t(Source::NORMAL)], 0);  // it is his passive that bursts
  EXPECT_EQ(bout.fight.afflictions.size(), size_t(CROWD));
  const double left = bout.fight.afflictions.first()->left;
  bout.play(2);
  EXPECT_EQ(bout.fight.afflictions.size(), size_t(CROWD));
  EXPECT_GT(bout.fight.afflictions.first()->left, left - 1.5);
}

TEST(Skills, steves_second_rocket_lets_the_fire_burn_as_hot_as_he_is_now) {
  Crowded bout("steve", "sr");
  bout.fix(Stat::RELOAD_SECONDS, 0.35);
  bout.play(1);
  ASSERT_TRUE(bout.enemies[0]->fire);
  const double before = bout.enemies[0]->fire->blow.raw;
  bout.fix(Stat::STR, 3 * bout.game->stats[Stat::STR]);
  bout.play(2);
  EXPECT_NEAR(bout.enemies[0]->fire->blow.raw / before, 3, 0.01);
}

TEST(Skills, lyns_gust_drives_monsters_back_and_leaves_a_fire_where_each_stood) {
  Crowded bout("lin", "sr");
  Enemy& boss = bout.alone({800, 420}, 1e9, {.boss = true});
  for (Enemy* enemy : bout.enemies) enemy->speed = 0;
  ASSERT_TRUE(casting::use(*bout.game, 2));
  bout.fix(Stat::ATTACK_RANGE, 0);
  bout.play(2);
  for (int i = 0; i < CROWD; i++) EXPECT_NEAR(bout.enemies[size_t(i)]->at.x, 990 + 8 * i, 1);
  EXPECT_EQ(boss.at.x, 800);
  EXPECT_EQ(bout.fight.deployed.size(), size_t(CROWD + 1));
  const double hp = boss.hp;
  bout.play(1);
  EXPECT_LT(boss.hp, hp);                             // it stands in the fire
}

TEST(Skills, some_of_lyns_shots_let_her_cast_sooner) {
  Crowded bout("lin", "sr");
  bout.fight.hero.skills[0].effect.set("chance", 1);
  bout.fix(Stat::ATTACK_SPEED, 0.5);
  bout.fix(Stat::COOLDOWN_REDUCE, 0);
  bout.fight.weapon.cooldowns = {0, 10, 0.5};
  bout.play(0.5);                                     // one shot
  EXPECT_NEAR(bout.fight.weapon.cooldowns[1], 10 - 0.5 - 0.8, 2 * Bout::STEP);
  EXPECT_EQ(bout.fight.weapon.cooldowns[2], 0);
}

TEST(Skills, lyn_sends_the_wind_straight_ahead_and_her_shots_send_it_at_their_target) {
  Crowded bout("lin", "sr");
  ASSERT_TRUE(casting::use(*bout.game, 1));
  ASSERT_TRUE(casting::use(*bout.game, 2));           // also while her hands are still busy
  for (const Deployed& wind : bout.fight.deployed) EXPECT_EQ(wind.to.y, wind.from.y);
  bout.fight.deployed.clear();
  bout.fight.hero.spells = 1;
  casting::with_shot(*bout.game, *bout.enemies[0]);
  const Deployed* wind = bout.fight.deployed.first();
  ASSERT_TRUE(wind);
  EXPECT_LT(wind->from.y, bout.fight.hero.muzzle.y);  // from a circle over her head
  EXPECT_GT(wind->to.y, wind->from.y + 50);
}

TEST(Skills, noahs_wave_drives_back_those_in_his_whirlpool_too) {
  for (bool whirls : {false, true}) {
    Bout bout("noah");
    Enemy& enemy = bout.alone({700, 420}, 1e9);
    enemy.stop_x = 400;
    enemy.speed = 0;
    bout.fix(Stat::ATTACK_RANGE, 2000);
    if (whirls) {
      ASSERT_TRUE(casting::use(*bout.game, 2));
      bout.play(1.5);           // it is open, and they stand in its middle
    }
    const float before = enemy.at.x;
    ASSERT_TRUE(casting::use(*bout.game, 1));
    float farthest = before;
    for (double until = bout.game->run.elapsed + 1.8; bout.game->run.elapsed < until;) {
      battle::step(*bout.game, Bout::STEP);
      farthest = std::max(farthest, enemy.at.x);
    }
    EXPECT_GT(farthest, before + 50) << whirls;
  }
}

TEST(Skills, are_not_cast_by_hand_beneath_a_page) {
  for (bool pauses : {false, true}) {
    Bout bout;
    bout.alone({600, 420}, 1e9);
    ASSERT_TRUE(casting::toggle(*bout.game, 1));
    bout.game->open_modal("ITEMS", 300, 300, pauses);
    EXPECT_FALSE(casting::use(*bout.game, 2));
    EXPECT_FALSE(casting::toggle(*bout.game, 2));
    casting::advance(*bout.game, Bout::STEP);
    EXPECT_EQ(bout.fight.weapon.cooldowns[1] > 0, !pauses) << "what casts itself goes on while the fight does";
    bout.game->close_modal();
    EXPECT_TRUE(casting::use(*bout.game, 2));
  }
}

// Flowers, arrows, meteors, lightning and poison know no distance, but whoever is struck can be seen.
TEST(Skills, strike_nobody_outside_the_picture) {
  for (const HeroCraft* hero : crafts::heroes()) {
    Crowded bout(hero->id, "ur");
    for (Enemy* enemy : bout.enemies) enemy->at.x = enemy->stop_x = 1180;  // so near that blasts reach farther
    const Enemy &next = bout.alone({1300, 400}, 1e9), &boss = bout.alone({1340, 420}, 1e9, {.boss = true});
    bout.fix(Stat::ATTACK_RANGE, 2000);
    bout.fight.casts_itself.fill(true);
    bout.play(30);
    EXPECT_GT(bout.damage(), 0) << hero->id;
    EXPECT_EQ(boss.hp, boss.max_hp) << hero->id;
    if (std::string(hero->id) != "kenny") EXPECT_EQ(next.hp, next.max_hp) << hero->id;  // his black hole draws it into the picture
    for (Enemy* enemy : bout.enemies) bout.game->fight.enemies.remove(*enemy);
  }
}
