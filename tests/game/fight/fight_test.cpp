#include "base/package.h"
#include "game/fight/battlefield.h"
#include "game/fight/casting.h"
#include "game/fight/crafts.h"
#include "game/fight/hits.h"
#include "game/rules/attribute_rules.h"
#include "stage/bout.h"
#include "stage/scratch.h"
#include "stage/stage.h"

constexpr double STEP = Bout::STEP;

TEST(Fight, goes_the_same_way_whether_somebody_watches_or_not) {
  for (const HeroCraft* craft : crafts::heroes()) {
    const char* hero = craft->id;
    Bout unseen(hero, "stage_02"), watched(hero, "stage_02", true);
    for (Bout* bout : {&unseen, &watched}) {
      bout->hold();
      bout->play(330);  // with the first boss
    }
    EXPECT_GT(unseen.game->run.kills, 0) << hero;
    EXPECT_EQ(unseen.game->run.kills, watched.game->run.kills) << hero;
    EXPECT_EQ(unseen.game->run.hp, watched.game->run.hp) << hero;
    EXPECT_EQ(unseen.game->rng.state(), watched.game->rng.state()) << hero;
    for (int second = 0; second < 20 && watched.seen.numbers.empty(); second++) watched.play(1);  // a field may be empty just then
    EXPECT_FALSE(watched.seen.numbers.empty()) << hero;
  }
}

TEST(Fight, has_an_audience_while_its_battlefield_stands) {
  Stage stage;
  Game& game = stage.add<Game>();
  battle_setup::prepare(game);
  waves::begin(game);
  Battlefield& field = game.add<Battlefield>(game);
  ASSERT_TRUE(game.fight.spectacle);
  for (int i = 0; i < 600 && game.fight.spectacle->numbers.empty(); i++) battle::step(game, STEP);
  stage.run(0.1);
  EXPECT_FALSE(game.fight.spectacle->numbers.empty());
  field.remove();
  stage.run();
  EXPECT_FALSE(game.fight.spectacle);
  battle::step(game, STEP);
}

TEST(Fight, asks_for_no_memory_once_it_is_under_way) {
  for (const HeroCraft* craft : crafts::heroes()) {
    const char* hero = craft->id;
    Bout bout(hero);
    bout.hold();
    bout.game->fight.population.wanted = 60;
    bout.game->fight.casts_itself = {false, true, true};
    bout.play(120);
    const int64_t kills = bout.game->run.kills;
    size_t asked = 1;                                 // now and then a list still grows to a new length
    for (int tries = 0; tries < 20 && asked; tries++) {
      const size_t before = scratch::allocations();
      bout.play(30);
      asked = scratch::allocations() - before;
    }
    EXPECT_GT(bout.game->run.kills, kills + 2) << hero;
    EXPECT_EQ(asked, 0u) << hero;
  }
}

TEST(Fight, a_hero_without_a_look_of_their_own_still_shoots) {
  Value art = package::document("data/scene_art.json");
  ASSERT_TRUE(art.erase("hero_visuals", "emily"));
  package::pretend("data/scene_art.json", art);
  Bout bout("emily");
  EXPECT_TRUE(scratch::said("field_visual_id"));
  waves::begin(*bout.game);
  bout.alone({700, 400});
  bout.play(1);
  EXPECT_GT(bout.game->run.damage_dealt, 0);
}

TEST(Fight, a_blow_with_the_weapon_is_never_magical_nor_critical) {
  Bout bout("lin");                                  // her skills are both
  bout.fix(Stat::CRIT, 1);
  hits::deal(*bout.game, bout.alone({700, 400}), hits::weapon_blow(*bout.game, Source::OTHER));
  EXPECT_EQ(bout.fight.dealt_magical[size_t(Source::OTHER)], 0);
  EXPECT_LE(bout.fight.dealt[size_t(Source::OTHER)], 1.2 * attribute_rules::weapon_attack(bout.game->stats, bout.game->weapon_definition));
}

TEST(Fight, who_has_fallen_is_gone_for_all_who_remember_them) {
  Bout bout;
  Enemy& enemy = bout.alone({700, 400}, 10);
  const Ref<Enemy> known = enemy;
  ASSERT_TRUE(known);
  hits::deal(*bout.game, enemy, hits::skill_blow(*bout.game, Source::OTHER));
  EXPECT_FALSE(known);
  EXPECT_EQ(bout.game->run.kills, 1);
  hits::deal(*bout.game, enemy, hits::skill_blow(*bout.game, Source::OTHER));  // a second hit in the same step
  EXPECT_EQ(bout.game->run.kills, 1);
  battle::step(*bout.game, STEP);
  waves::spawn(*bout.game);  // in the same place of the list
  EXPECT_FALSE(known);
}

TEST(Fight, a_melee_enemy_strikes_when_it_arrives_and_then_every_one_and_a_half_seconds) {
  Bout bout;
  bout.game->stats.set(Stat::ATTACK_RANGE, 0);  // the hero only looks on
  bout.nobody_comes();
  Enemy& enemy = waves::spawn(*bout.game);
  enemy.hp = 1e6;
  enemy.at.x = float(enemy.stop_x);
  std::vector<double> struck;
  for (int i = 0; i < 100; i++) {
    const double before = bout.game->run.damage_taken;
    battle::step(*bout.game, STEP);
    if (bout.game->run.damage_taken > before) struck.push_back(bout.game->run.elapsed);
  }
  ASSERT_EQ(struck.size(), 3u);
  EXPECT_NEAR(struck[1] - struck[0], 1.5, STEP);
}

TEST(Fight, a_thrown_grenade_strikes_all_who_stand_where_it_lands) {
  Bout bout;
  bout.game->stats.set(Stat::ATTACK_RANGE, 0);
  Enemy &near = bout.alone({800, 400}), &beside = bout.alone({850, 400}), &far = bout.alone({1200, 400});
  bout.game->stats.set(Stat::ATTACK_RANGE, 600);
  ASSERT_TRUE(casting::use(*bout.game, 1));
  EXPECT_FALSE(casting::use(*bout.game, 1));  // it has to be ready first
  bout.game->stats.set(Stat::ATTACK_RANGE, 0);
  bout.play(0.65);                            // it has left the hand, and is in the air
  EXPECT_EQ(near.hp, near.max_hp);
  bout.play(0.3);
  EXPECT_LT(near.hp, near.max_hp);
  EXPECT_LT(beside.hp, beside.max_hp);
  EXPECT_EQ(far.hp, far.max_hp);
}

TEST(Fight, what_a_skill_gives_the_hero_lasts_as_long_as_it_says) {
  Bout bout("emily");
  bout.alone({900, 400});
  const double calm = bout.game->stats[Stat::ATTACK_SPEED];
  ASSERT_TRUE(casting::use(*bout.game, 2));
  bout.play(1);
  EXPECT_GT(bout.game->stats[Stat::ATTACK_SPEED], calm * 1.1);
  bout.play(bout.game->fight.hero.skills[2].effect["duration_seconds"].real());
  EXPECT_EQ(bout.game->stats[Stat::ATTACK_SPEED], calm);
}

// Each second they add one to their attributes, for ten minutes.
TEST(Fight, the_highest_gems_grow_while_it_lasts) {
  Bout bout;
  bout.game->profile->state.set("gems", list_of("ruby:ur", "ruby:ssr", "jade:ur", "diamonds:ur"));
  battle_setup::prepare(*bout.game);
  waves::begin(*bout.game);
  bout.alone({900, 400});
  auto white = [&bout](Stat stat) { return bout.game->stat_ledger.attribute_parts(stat).base; };
  const double str = white(Stat::STR), dex = white(Stat::DEX), shown = bout.game->stats[Stat::STR];
  for (const auto& [elapsed, grown] : {std::pair(0.0, 0), std::pair(59.0, 60), std::pair(700.0, 600)}) {
    bout.game->run.elapsed = elapsed;
    bout.play(grown ? 1.1 : 0.5);
    EXPECT_NEAR(white(Stat::STR) - str, 2 * grown, 1e-6) << elapsed;
    EXPECT_NEAR(white(Stat::DEX) - dex, grown, 1e-6) << elapsed;
  }
  EXPECT_GT(bout.game->stats[Stat::STR], shown + 1200);
}

TEST(Fight, the_dead_pass_their_poison_on) {
  Bout bout("evelyn");
  Enemy &near = bout.alone({700, 400}), &beside = bout.alone({760, 400}), &far = bout.alone({1200, 400});
  bout.play(1);
  ASSERT_GT(near.poisons, 0);
  EXPECT_EQ(beside.poisons, 0);
  bout.game->stats.set(Stat::ATTACK_RANGE, 0);
  bout.game->fight.bullets.clear();
  near.hp = 0.001;
  bout.play(1.1);
  EXPECT_FALSE(near.here());
  EXPECT_EQ(beside.poisons, 1);
  EXPECT_EQ(far.poisons, 0);
}

// However many die around somebody: a body holds five doses.
TEST(Fight, poison_that_spreads_keeps_to_its_limit) {
  Bout bout("evelyn");
  std::vector<Enemy*> row;
  for (int i = 0; i < 8; i++) row.push_back(&bout.alone({700 + 10 * i, 400}, 1e6));
  for (Enemy* enemy : row) for (int i = 0; i < 4; i++) afflictions::poison(*bout.game, *enemy, {}, 5);
  for (int i = 0; i < 7; i++) bout.fell(*row[size_t(i)]);
  EXPECT_EQ(row.back()->poisons, 5);
}

// A kind that has no word for its spells still makes itself heard.
TEST(Fight, who_casts_without_a_word_sounds_like_in_any_attack) {
  Bout bout("jane", "stage_02", true);
  show::attack(*bout.game, bout.alone({700, 400}), Move::CAST);
  ASSERT_EQ(bout.seen.cries.size(), 1u);
  EXPECT_EQ(bout.seen.cries[0].clip, Move::ATTACK);
  EXPECT_GT(bout.seen.cries[0].wait, 0);
}

TEST(Fight, after_the_boss_comes_the_next_wave_and_after_the_last_the_end) {
  Bout bout;
  for (int wave = 0; wave < 4; wave++) {
    EXPECT_EQ(bout.game->run.wave_index, wave);
    bout.game->run.wave_time = 0.01;
    battle::step(*bout.game, STEP);
    ASSERT_EQ(bout.game->phase, Phase::BOSS);
    for (Enemy& enemy : bout.game->fight.enemies) {
      if (!enemy.boss) continue;
      enemy.hp = 0;
      kills::settle(*bout.game, enemy);
    }
    battle::step(*bout.game, STEP);
  }
  EXPECT_TRUE(bout.game->run.mission_cleared);
  EXPECT_EQ(bout.game->run.boss_kills, 4);
}
