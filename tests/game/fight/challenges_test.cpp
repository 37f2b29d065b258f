#include "game/fight/challenges.h"
#include "stage/bout.h"
#include "base/text.h"
#include "game/fight/gains/levels.h"
#include "game/fight/gains/run_gains.h"
#include "balance/rehearsal.h"

namespace {

constexpr double STEP = Bout::STEP;

std::vector<Enemy*> summoned(Bout& bout) {
  std::vector<Enemy*> all;
  for (Enemy& enemy : bout.fight.enemies) if (enemy.summoner != Summoner::NOBODY) all.push_back(&enemy);
  return all;
}
int64_t all_xp(const Game& game) { return game.run.level * 1'000'000 + game.run.xp; }

}  // namespace

TEST(Challenges, open_after_half_a_minute_and_cost_a_charge_that_comes_back) {
  Bout bout;
  bout.hold();
  bout.fix(Stat::ATTACK_RANGE, 1);
  Game& game = *bout.game;
  bout.play(29.9);
  EXPECT_FALSE(challenges::summon(game, "exp"));
  bout.play(0.2);
  EXPECT_FALSE(challenges::summon(game, "nonsense"));
  ASSERT_TRUE(challenges::summon(game, "exp"));
  EXPECT_FALSE(challenges::summon(game, "exp"));
  const Challenges& all = bout.fight.challenges;
  EXPECT_EQ(summoned(bout).size(), size_t(all.pack));
  bout.play(all.recharge_seconds - 29);  // it began to come back before it was spent
  EXPECT_EQ(all.all[0].charges, 1);
  bout.play(all.recharge_seconds * all.most_charges);
  EXPECT_EQ(all.all[0].charges, all.most_charges);
  EXPECT_EQ(all.all[0].clock, 0);
}

TEST(Challenges, each_of_a_pack_pays_its_share_and_nothing_else) {
  Bout bout;
  bout.nobody_comes();
  bout.fight.challenges.seconds = 30;
  bout.fight.challenges.all[0].reward = 903;
  ASSERT_TRUE(challenges::summon(*bout.game, "exp"));
  std::vector<int> shares;
  for (Enemy* one : summoned(bout)) shares.push_back(one->reward);
  EXPECT_EQ(shares, (std::vector<int>{181, 181, 181, 180, 180}));
  const int64_t before = all_xp(*bout.game);
  bout.fell(*summoned(bout)[0]);
  EXPECT_EQ(all_xp(*bout.game) - before, 90);  // half of it counts
}

TEST(Challenges, wood_is_a_ladder_that_one_can_leave_and_climb_again) {
  Bout bout;
  bout.nobody_comes();
  Challenges& all = bout.fight.challenges;
  ASSERT_TRUE(challenges::summon(*bout.game, "wood"));  // it needs no waiting
  EXPECT_FALSE(challenges::summon(*bout.game, "wood"));
  bout.fell(*summoned(bout)[0]);
  challenges::cancel_wood(*bout.game);
  EXPECT_TRUE(summoned(bout).empty());
  EXPECT_EQ(bout.game->run.kills, 1);
  EXPECT_EQ(all.wood_level, 1);
  for (const Value& one : bout.game->gains.economy.journal.items()) EXPECT_TRUE(one["delta"].is_dict()) << one["reason"].text();  // of a report, also where nothing was paid
  for (int level = 1; level <= all.wood_levels; level++) {
    ASSERT_TRUE(challenges::summon(*bout.game, "wood")) << level;
    const std::vector<Enemy*> pack = summoned(bout);
    EXPECT_EQ(pack.size(), level % 5 ? 5u : 1u);
    EXPECT_EQ(pack[0]->boss, level % 5 == 0);
    for (Enemy* one : pack) bout.fell(*one);
    battle::step(*bout.game, STEP);
    EXPECT_EQ(all.wood_level, level + 1);
  }
  EXPECT_TRUE(all.wood_is_done());
  EXPECT_FALSE(challenges::summon(*bout.game, "wood"));
  EXPECT_EQ(bout.game->run.boss_kills, 0);
}

TEST(Challenges, the_crowd_stays_as_large_as_the_wave_wants_it) {
  Bout bout;
  bout.hold();
  bout.fix(Stat::ATTACK_RANGE, 1);
  battle::step(*bout.game, STEP);
  const size_t wanted = size_t(bout.fight.population.wanted);
  EXPECT_EQ(bout.fight.enemies.size(), wanted);  // all at once
  const ByWave pauses = bout.fight.population.respawn_seconds;
  ASSERT_GT(pauses[0], 2 * pauses[1]);                    // the first wave comes in packs, the others in a stream
  for (int wave : {0, 1}) {
    bout.game->run.wave_index = wave;
    battle::step(*bout.game, STEP);
    const size_t all = bout.fight.enemies.size();
    bout.fell(*bout.fight.enemies.first());
    bout.play(pauses[wave] - 0.1);
    EXPECT_EQ(bout.fight.enemies.size(), all - 1) << wave;
    bout.play(0.2);
    EXPECT_EQ(bout.fight.enemies.size(), all) << wave;
  }
  bout.game->run.wave_index = 2;
  battle::step(*bout.game, STEP);
  EXPECT_EQ(bout.fight.enemies.size(), wanted + 2 * size_t(bout.fight.population.for_each_wave));
}

TEST(Levels, parts_of_a_point_are_kept_and_the_last_level_takes_no_more) {
  Bout bout;
  Game& game = *bout.game;
  levels::gain_xp(game, 7);
  EXPECT_EQ(game.run.xp, 3);
  levels::gain_xp(game, 7);
  EXPECT_EQ(game.run.xp, 7);
  levels::gain_xp(game, 1'000'000);
  EXPECT_EQ(game.run.level, 40);
  EXPECT_EQ(game.run.xp, 0);
  levels::gain_xp(game, 100);
  EXPECT_EQ(game.run.xp, 0);
}

// A mission from its first monster to its last boss, in a fraction of a second.
TEST(Rehearsal, plays_a_whole_mission_the_same_way_each_time) {
  const Own<Game> game = make<Game>(), other = make<Game>();
  rehearsal::Run run{.seed = 4, .more = {{Stat::ATK, Modifier::PERCENT, 60}, {Stat::MAX_HP, Modifier::PERCENT, 60}}};
  const rehearsal::Outcome first = rehearsal::play(*game, run), again = rehearsal::play(*game, run), elsewhere = rehearsal::play(*other, run);
  EXPECT_TRUE(first.won);
  EXPECT_EQ(first.wave, 4);
  EXPECT_GT(first.seconds, 1200);
  EXPECT_GT(first.kills, 500);
  for (const rehearsal::Outcome& same : {again, elsewhere}) {
    EXPECT_EQ(same.seconds, first.seconds);
    EXPECT_EQ(same.kills, first.kills);
    EXPECT_EQ(same.least_health, first.least_health);
  }
  EXPECT_FALSE(rehearsal::play(*game, {.stage = "stage_05"}).won);
  run.hunt = true;
  const rehearsal::Outcome hunt = rehearsal::play(*game, run);
  EXPECT_GT(hunt.hunted, 0);
  EXPECT_LE(hunt.seconds, 180.1);
}

// Nobody reads everything on their first evening: whoever takes what a new level offers and presses UPGRADE has done enough, with any
// hero whose card is as good as Jane's first.
TEST(Rehearsal, who_has_not_found_cards_and_shop_yet_wins_their_first_mission) {
  const Own<Game> game = make<Game>();
  std::vector<std::string> lost;
  const Value heroes = game->content["heroes"];
  for (const auto& [hero, facts] : heroes.entries()) {
    game->profile->state.set("cards", hero, dict_of("uncommon", 1));
    for (uint64_t seed = 1; seed <= 12; seed++) if (!rehearsal::play(*game, {.hero = hero, .seed = seed, .taste = run_choices::Taste::LEVELS}).won) lost.push_back(hero);
  }
  EXPECT_LE(lost.size(), heroes.size() * 12 / 10) << text::join(lost, ", ");
}

// What a run earns is in the record when it is over, once.
TEST(Rehearsal, pays_into_the_players_record_when_it_earns) {
  const Own<Game> game = make<Game>();
  const Value& state = game->profile->state;
  const rehearsal::Outcome won = rehearsal::play(*game, {.seed = 4, .taste = run_choices::Taste::ANY, .earns = true, .endless = 60});
  ASSERT_TRUE(won.won);
  EXPECT_EQ(state["cleared"]["stage_01"].whole(), 1);
  EXPECT_GE(state["coins"].whole(), 1000 + won.kills);
  EXPECT_GT(state["daily"]["endless_kills"].whole(), 10);
  EXPECT_FALSE(game->profile->loadout_locked);
  const int64_t coins = state["coins"].whole();
  rehearsal::play(*game, {.stage = "stage_05", .seed = 2, .taste = run_choices::Taste::NONE, .earns = true});
  EXPECT_EQ(state["cleared"]["stage_05"].whole(), 0);
  EXPECT_LT(state["coins"].whole(), coins + 1000);
}
