// What grows within a run: it follows the rules, nothing comes from nothing, and nothing of it is left for the next run.
#include <set>
#include "base/package.h"
#include "stage/bout.h"
#include "game/fight/buffs.h"
#include "game/fight/challenges.h"
#include "game/fight/gains/levels.h"
#include "game/fight/gains/run_choices.h"
#include "game/fight/gains/run_gains.h"
#include "stage/stage.h"

namespace {

// A bout with shortcuts into what the run has gained. They write the state directly, so that a
// test can begin at the point it is about instead of earning its way there. gains refers to the
// game's own object, so it also shows what a later preparation of the same game leaves.
struct Outing : Bout {
  RunGains& gains = game->gains;
  using Bout::Bout;
  // Returns a reference, so tests both read and set the amount through it.
  double& held(Currency currency) { return gains.economy.held[size_t(currency)]; }
  void be_rich() { gains.economy.held = {1e6, 1e6, 1e6}; }
  // Puts the goods into the first place of the shop as a new offer, so a place that was sold out
  // can be bought from again. The id must exist, as nothing checks the result of the search.
  void sell(const char* id) { gains.economy.offers[0] = {run_shop::find(id)}; }
  // Pretends that a draw with this one card is open and paid for, so no wood is needed. The choice
  // itself goes through the real rules: it fails when the slots are full and no card is named to
  // give way.
  bool take_card(const char* id, size_t in_place_of = field_cards::NONE) {
    gains.cards.open = gains.cards.paid = true;
    gains.cards.offers = {field_card_data::find(id)->place};
    return field_cards::choose(*game, gains.cards.offers[0], in_place_of);
  }
  // Each monster is set up and felled before the next, so kills are counted one at a time.
  void kill(int count) {
    for (int i = 0; i < count; i++) fell(alone({900, 400}));
  }
};

// The card's index in the table, which is how slots, kept cards and offers refer to it. The id
// must exist.
size_t card(const char* id) { return field_card_data::find(id)->place; }

}  // namespace

TEST(RunEconomy, rerolls_cost_more_each_time_until_the_shop_changes_by_itself) {
  Outing run;
  // Enough for the free reroll and the one at 100, but the 150 left do not reach the third price.
  run.held(Currency::SILVER) = 250;
  EXPECT_TRUE(run_economy::reroll(*run.game));         // the first is free
  EXPECT_EQ(run.held(Currency::SILVER), 250);
  EXPECT_TRUE(run_economy::reroll(*run.game));
  EXPECT_EQ(run.held(Currency::SILVER), 150);
  EXPECT_FALSE(run_economy::reroll(*run.game));        // 200 now
  // A refused reroll must not take anything.
  EXPECT_EQ(run.held(Currency::SILVER), 150);
  run.nobody_comes();
  // One second past the refresh, so that the shop has surely changed by itself and the price has
  // gone back to free.
  run.play(run_economy::REFRESH_SECONDS + 1);
  EXPECT_EQ(run_economy::reroll_cost(*run.game), 0);
}

// Goes through the grounds for refusal one at a time: too little silver, already sold, highest
// level reached, and no room in the bag. Whatever else could refuse is ruled out before each
// check.
TEST(RunEconomy, an_offer_is_sold_once_and_only_to_who_can_use_it) {
  Outing run;
  run.sell("exp_book");
  // The book costs 90, as the 210 left of 300 show below, so this is one short.
  run.held(Currency::SILVER) = 89;
  EXPECT_FALSE(run_economy::buy_offer(*run.game, 0));
  run.held(Currency::SILVER) = 300;
  EXPECT_TRUE(run_economy::buy_offer(*run.game, 0));
  EXPECT_EQ(run.held(Currency::SILVER), 210);
  EXPECT_EQ(run.game->run.last_xp_gain, 100);          // half of what the book says
  // 210 silver would pay for another, so it is the sold offer that refuses.
  EXPECT_FALSE(run_economy::buy_offer(*run.game, 0));
  // With a new offer and enough silver, the level is the one thing left that can stand in the way.
  run.game->run.level = int(run.game->data["max_level"].whole());
  run.sell("exp_book");
  EXPECT_FALSE(run_economy::buy_offer(*run.game, 0));

  run.be_rich();
  // One of each kind that goes into the bag, except the lucky bag, which is kept back as the
  // newcomer that finds no room.
  for (const ShopItem& item : run_shop::items()) if (item.in_bag() && item.id != "lucky_bag") run_items::add(*run.game, item);
  // An item made up for this test, because it must differ from those in the bag to need a place of
  // its own.
  const ShopItem extra{.id = "extra", .use = ShopItem::TIMED};
  EXPECT_TRUE(run_items::add(*run.game, extra));       // the sixth place
  EXPECT_FALSE(run_items::add(*run.game, *run_shop::find("lucky_bag")));
  // The shop must refuse what the bag cannot take, even from somebody with plenty of silver.
  run.sell("lucky_bag");
  EXPECT_FALSE(run_economy::buy_offer(*run.game, 0));
  run.sell("red_potion");                              // of which there is one already
  EXPECT_TRUE(run_economy::buy_offer(*run.game, 0));
}

// Buying by name hands back what was bought. Wood is credited at once, but experience is only
// reported, and the caller has to pass it on.
TEST(RunEconomy, goods_are_sold_by_name_too_and_the_books_tell_what_came_in) {
  Outing run;
  EXPECT_FALSE(run_economy::buy(*run.game, "wood_bundle"));
  run.held(Currency::SILVER) = 200;
  EXPECT_FALSE(run_economy::buy(*run.game, "no such thing"));
  // Remembered because the run may begin with some wood.
  const double wood = run.held(Currency::WOOD);
  const std::optional<run_economy::Purchase> bundle = run_economy::buy(*run.game, "wood_bundle");
  ASSERT_TRUE(bundle);
  // The bundle costs 110, which leaves exactly the 90 that the book costs.
  EXPECT_EQ(run.held(Currency::SILVER), 90);
  EXPECT_EQ(run.held(Currency::WOOD), wood + bundle->wood);
  EXPECT_EQ(run_economy::buy(*run.game, "exp_book")->xp, 200);
  EXPECT_EQ(run.game->run.xp, 0) << "whoever buys gives it to the hero";

  run.nobody_comes();
  run.play(1);
  run.gains.economy.kill_rest = {};
  // An income of minus one whole brings the blood of a kill down to nothing. The ledger is only
  // the source: the stats change when they are rebuilt from it.
  run.game->stat_ledger.add_flat("test", Stat::BLOOD_INCOME, -1);
  hero_stats::rebuild(*run.game);
  run.kill(1);
  // The keys join the source and the currency. A source that has paid is listed even if the sum is
  // zero, and one that has not taken place is missing.
  const Value income = run_gains::report(*run.game)["income_totals"];
  EXPECT_TRUE(income.has("passive:wood") && income.has("shop:wood"));
  EXPECT_TRUE(income.has("kills:blood")) << "also when it was nothing";
  EXPECT_FALSE(income.has("cards:wood") || income.has("challenge:blood"));

  Outing hunt("jane", "stage_01", false, true);
  // Rich, so that the refusal cannot be for lack of silver.
  hunt.be_rich();
  EXPECT_FALSE(run_economy::buy(*hunt.game, "wood_bundle"));
}

// The offer, the potion and the money are all in place beforehand, so the open page is the only
// thing that can stop the five actions.
TEST(RunEconomy, nothing_is_paid_beneath_a_page) {
  Outing run;
  run.be_rich();
  run.sell("gold_book");
  run_items::add(*run.game, *run_shop::find("red_potion"));
  Game& game = *run.game;
  // Joined by "or", so the result is false only if each of the five was tried and refused.
  const auto pays = [&] { return run_economy::buy_offer(game, 0) || run_economy::reroll(game) || run_economy::upgrade(game) || run_items::use(game, 0) || field_cards::open_draw(game); };
  // The rules ask whether there is a page at all, so anything that is not null will do.
  game.modal = &game;
  EXPECT_FALSE(pays());
  game.modal = nullptr;
  // Joined by "and": each of the same five now has to work, which shows that the refusals above
  // were due to the page.
  EXPECT_TRUE(run_economy::buy_offer(game, 0) && run_economy::reroll(game) && run_economy::upgrade(game) && run_items::use(game, 0) && field_cards::open_draw(game));
}

TEST(RunEconomy, blood_buys_upgrades_each_dearer_and_better_than_the_last) {
  Outing run;
  // The expected values are worked out from the same data as the game's, so the test still holds
  // when the numbers are tuned.
  const Value rule = package::document("data/run_economy.json")["upgrade"];
  const double before = run.game->stats[Stat::STR], first = rule["atk_base"].real(), second = first + rule["atk_growth"].real();
  // Exactly two upgrades: the first costs the base, the second the base and one step. With a base
  // of 100 and a step of 20 that is 100 + 120 = 220.
  run.held(Currency::BLOOD) = 2 * rule["blood_base"].real() + rule["blood_step"].real();
  EXPECT_TRUE(run_economy::upgrade(*run.game));
  EXPECT_NEAR(run.game->stats[Stat::STR], before + first, 1e-9);
  EXPECT_TRUE(run_economy::upgrade(*run.game));
  EXPECT_NEAR(run.game->stats[Stat::STR], before + first + second, 1e-9);
  // Nothing is left, so the third is refused, and the amount stays at zero instead of going below.
  EXPECT_FALSE(run_economy::upgrade(*run.game));
  EXPECT_EQ(run.held(Currency::BLOOD), 0);
}

TEST(RunItems, potions_work_for_their_time_and_are_kept_when_they_would_be_wasted) {
  Outing run;
  run.nobody_comes();
  const Value potion = package::document("data/run_economy.json")["shop"]["red_potion"];
  const double calm = run.game->stats[Stat::DAMAGE_INCREASE], strong = calm + potion["modifiers"][0]["value"].real();
  run_items::add(*run.game, *run_shop::find("red_potion"));
  run_items::add(*run.game, *run_shop::find("red_potion"));
  ASSERT_TRUE(run_items::use(*run.game, 0));
  // Both potions share one place, so the second is used from index 0 as well.
  ASSERT_TRUE(run_items::use(*run.game, 0));           // twice as long, not twice as strong
  EXPECT_NEAR(run.game->stats[Stat::DAMAGE_INCREASE], strong, 1e-9);
  // Looks one second before and one second after the double time: with a duration of 30 that is at
  // 59 and at 61 seconds.
  run.play(2 * potion["duration"].real() - 1);
  EXPECT_NEAR(run.game->stats[Stat::DAMAGE_INCREASE], strong, 1e-9);
  run.play(2);
  EXPECT_NEAR(run.game->stats[Stat::DAMAGE_INCREASE], calm, 1e-9);

  run_items::add(*run.game, *run_shop::find("green_potion"));
  // At full health a healing potion would do nothing, so using it has to fail and leave the count
  // at 1.
  run.game->run.hp = run.game->stats[Stat::MAX_HP];
  EXPECT_FALSE(run_items::use(*run.game, 0));
  EXPECT_EQ(run.gains.items.bag[0].count, 1);
  // Half the health gone makes the same potion useful.
  run.game->run.hp /= 2;
  EXPECT_TRUE(run_items::use(*run.game, 0));
  run_items::add(*run.game, *run_shop::find("green_potion"));
  EXPECT_FALSE(run_items::use(*run.game, 0));          // it has to rest first

  run.game->run.endless = true;                        // where no cards are drawn
  // The green potion that is still resting keeps place 0, so the card lies in place 1.
  run_items::add(*run.game, *run_shop::find("choice_card"));
  EXPECT_FALSE(run_items::use(*run.game, 1));
  EXPECT_EQ(run.gains.items.bag[1].count, 1);
}

// A potion may end in the middle of a step. The cooldowns must then be hurried for just the part
// it covered, not for the whole step or for none of it.
TEST(RunItems, a_purple_potion_hurries_skills_for_exactly_as_long_as_it_lasts) {
  Outing run;
  run.nobody_comes();
  const ShopItem& potion = *run_shop::find("purple_potion");
  run_items::add(*run.game, potion);
  ASSERT_TRUE(run_items::use(*run.game, 0));
  ASSERT_NEAR(run.game->stats[Stat::COOLDOWN_REDUCE], 0.5, 1e-9);
  // Overwrites the time left. The test needs a step longer than this, so that the end falls inside
  // it.
  run.gains.items.works[potion.place] = 0.01;          // it wears off within the next step
  run.fight.weapon.cooldowns = {0, 10, 10};
  battle::step(*run.game, Bout::STEP);
  // With half the cooldown taken off, time counts double while the potion works, and singly after
  // that. For a step of 0.05 that is 0.02 + 0.04 = 0.06.
  EXPECT_NEAR(10 - run.fight.weapon.cooldowns[1], 0.01 / 0.5 + (Bout::STEP - 0.01), 1e-9);
}

// The amount on the offer must be the number of rounds the magazine really gains, so it has to be
// whole and at least one.
TEST(LevelUp, a_larger_magazine_holds_whole_rounds_more) {
  for (const char* hero : {"max", "kenny"}) {
    Outing run(hero);
    int offered = 0;
    for (int level = 2; level < 120; level++) {
      // Goes round the levels from 2 to 39, because the offers depend on the level reached.
      level_up::reached(*run.game, 2 + level % 38);
      const std::vector<LevelUp::Offer>& offers = run.gains.level_up.offers;
      // Looks for the offer of a larger magazine. If there is none the search ends on the last
      // offer, which is then taken to clear the way for the next level.
      size_t which = 0;
      while (which + 1 < offers.size() && offers[which].stat != Stat::MAGAZINE_SIZE) which++;
      // Copied, because choosing may replace the list that offers refers to.
      const LevelUp::Offer chosen = offers[which];
      const int before = run.fight.weapon.capacity;
      ASSERT_TRUE(level_up::choose(*run.game, which));
      if (chosen.stat != Stat::MAGAZINE_SIZE) continue;
      offered++;
      EXPECT_EQ(run.fight.weapon.capacity, before + int(chosen.amount)) << hero;
      EXPECT_GE(chosen.amount, 1) << hero;
    }
    // Guards against a test that checks nothing: the magazine must have come up at least four
    // times.
    EXPECT_GT(offered, 3) << hero;
  }
}

TEST(RunItems, sweets_move_points_from_one_attribute_to_another_three_times) {
  Outing run;
  // The sum of the three attributes, which moving points must not change.
  const double all = run.game->stats[Stat::STR] + run.game->stats[Stat::DEX] + run.game->stats[Stat::INT];
  for (int i = 0; i < 3; i++) run_items::add(*run.game, *run_shop::find("tri_candy"));
  // Three is the limit, and sweets still in the bag count towards it.
  EXPECT_FALSE(run_items::can_buy_candy(*run.game));
  for (int i = 0; i < 3; i++) {
    ASSERT_TRUE(run_items::use(*run.game, 0));
    // Asked only while sweets are left, since with an empty bag the refusal would prove nothing.
    if (i < 2) EXPECT_FALSE(run_items::use(*run.game, 0));  // one choice at a time
    // Copied, as the list of swaps is used up by the choice.
    const RunItems::Swap swap = run.gains.items.swaps[0];
    // The points have to be read before choosing, because they depend on the attributes that the
    // choice then changes.
    const double from = run.game->stats[swap.from], to = run.game->stats[swap.to], points = double(run_items::points(*run.game, swap));
    ASSERT_GT(points, 0);
    ASSERT_TRUE(run_items::choose_swap(*run.game, 0));
    EXPECT_NEAR(run.game->stats[swap.from], from - points, 1e-6);
    EXPECT_NEAR(run.game->stats[swap.to], to + points, 1e-6);
  }
  EXPECT_NEAR(run.game->stats[Stat::STR] + run.game->stats[Stat::DEX] + run.game->stats[Stat::INT], all, 1e-6);
}

TEST(LevelUp, offers_three_stats_of_use_and_gives_what_it_says) {
  Outing run("saki");
  // Crit is set to its full value, so that offering more of it would be of no use.
  run.fix(Stat::CRIT, 1);
  for (int level = 2; level < 200; level++) {
    // 198 choices at levels from 2 to 41, enough to meet the rarer offers as well.
    level_up::reached(*run.game, level % 40 + 2);
    ASSERT_EQ(run.gains.level_up.offers.size(), 3u);
    std::set<Stat> different;
    for (const LevelUp::Offer& offer : run.gains.level_up.offers) {
      different.insert(offer.stat);
      EXPECT_GT(offer.amount, 0);
      EXPECT_NE(offer.stat, Stat::CRIT);               // which is full
      EXPECT_NE(offer.stat, Stat::HEADSHOT);           // a beam hits no head
      EXPECT_NE(offer.stat, Stat::MAGAZINE_SIZE);      // nor does it ever run dry
      EXPECT_NE(offer.stat, Stat::RELOAD_SPEED);
    }
    // Three different stats, not one stat in three sizes.
    EXPECT_EQ(different.size(), 3u);
    // Copied before the choice, which clears or replaces the offers.
    const LevelUp::Offer offer = run.gains.level_up.offers[0];
    const double before = run.game->stats[offer.stat];
    ASSERT_TRUE(level_up::choose(*run.game, 0));
    if (offer.stat != Stat::COOLDOWN_REDUCE) EXPECT_GT(run.game->stats[offer.stat], before) << name_of(offer.stat);
  }
  // Among all those choices, multishot may be taken once at most.
  EXPECT_LE(run.gains.level_up.taken[size_t(Stat::MULTISHOT)], 1);
  // With no level waiting, nothing can be chosen.
  EXPECT_FALSE(level_up::choose(*run.game, 0));
}

// The table may leave a stat out, or be missing altogether: then all of them grow by whole percents.
TEST(LevelUp, stats_without_a_line_of_their_own_grow_by_whole_percents) {
  Value data = package::document("data/run_economy.json");
  data.set("level_up", dict_of("band_levels", list_of(2)));
  // Only two stats can grow here, which is why there are two offers below instead of three.
  data.set("stat_gains", dict_of("str", 1, "wood_income", 1));
  // Lowest and highest are equal in each range, so the dice have no say: 3 percent from level 2,
  // and 7 from level 9.
  data.set("stat_percent_bands", list_of(dict_of("level", 2, "ranges", list_of(list_of(3, 3), list_of(3, 3), list_of(3, 3), list_of(3, 3), list_of(3, 3), list_of(3, 3))),
                                         dict_of("level", 9, "ranges", list_of(list_of(7, 7), list_of(7, 7), list_of(7, 7), list_of(7, 7), list_of(7, 7), list_of(7, 7)))));
  package::pretend("data/run_economy.json", data);
  Value combat = package::document("data/combat.json");
  combat.set("stat_labels", dict_of("wood_income", "WOOD per_second"));  // labels are written for a table in capitals
  package::pretend("data/combat.json", combat);
  // Made after both tables have been replaced, so that the run starts with the new ones.
  Outing run;
  // The last level of the first band and the first of the second.
  for (int level : {8, 9}) {
    level_up::reached(*run.game, level);
    ASSERT_EQ(run.gains.level_up.offers.size(), 2u);
    // The order of the two offers is left to chance, so wood has to be looked for.
    const size_t wood = run.gains.level_up.offers[0].stat == Stat::WOOD_INCOME ? 0 : 1;
    const LevelUp::Offer offer = run.gains.level_up.offers[wood];
    const double before = run.game->stats[Stat::WOOD_INCOME];
    EXPECT_NEAR(offer.amount, level < 9 ? 0.03 : 0.07, 1e-9);
    // The label's capitals and its underscore are turned into ordinary words for the caption.
    EXPECT_EQ(level_up::caption(offer).shown(), level < 9 ? "Wood Per Second % : +3%" : "Wood Per Second % : +7%");
    ASSERT_TRUE(level_up::choose(*run.game, wood));
    EXPECT_NEAR(run.game->stats[Stat::WOOD_INCOME], before + offer.amount, 1e-9);
  }
}

// A magazine offer counts in rounds and the others in shares. Read as a share, 1 round would be
// 100 percent and beat the 8 percent of attack, so whoever chooses for the player must tell the
// two apart.
TEST(LevelUp, a_rehearsal_takes_one_round_more_for_what_it_is) {
  Outing run;
  Random dice(1);
  // Both offers point to the same rarity, so it cannot tip the choice.
  const StatRarity& rarity = level_up::roll_rarity(Stat::ATK, dice);
  run.gains.level_up.offers = {{Stat::MAGAZINE_SIZE, &rarity, 1}, {Stat::ATK, &rarity, 0.08}};
  run_choices::make(*run.game, run_choices::Taste::GOOD, dice);
  EXPECT_EQ(run.gains.level_up.taken[size_t(Stat::ATK)], 1);
}

TEST(LevelUp, several_levels_at_once_are_chosen_one_after_another) {
  Outing run;
  levels::gain_xp(*run.game, 5000);
  // A run begins at level 1, so this is the number of choices owed.
  const int levels = run.game->run.level - 1;
  ASSERT_GT(levels, 2);
  // Each choice must bring up the next set of offers at once, without any time being played.
  for (int i = 0; i < levels; i++) ASSERT_TRUE(level_up::choose(*run.game, 1)) << i;
  EXPECT_FALSE(level_up::choose(*run.game, 1));
}

// Follows one set from its first card to the end of its bonus. The cards leave the slots but their
// own stats stay, and the bonus of the complete set comes on top.
TEST(FieldCards, a_complete_set_frees_its_slots_and_works_on) {
  Outing run;
  const double calm = run.game->stats[Stat::ATTACK_SPEED];
  ASSERT_TRUE(run.take_card("courier_motor"));
  const double faster = run.game->stats[Stat::ATTACK_SPEED];
  EXPECT_GT(faster, calm);
  run.take_card("courier_satchel");
  run.take_card("courier_goggles");
  EXPECT_TRUE(run.gains.cards.slots.empty());
  EXPECT_EQ(run.gains.cards.kept.size(), 3u);
  // Exactly equal: moving the cards out of the slots must neither lose nor double what they give.
  EXPECT_EQ(run.game->stats[Stat::ATTACK_SPEED], faster);
  run.kill(5);                                         // and its bonus: haste, three times at most, for five seconds
  run.play(0.1);
  const double base = run.game->stat_ledger.base()[Stat::ATTACK_SPEED];
  // Five kills, but the haste stops at three times 4 percent, which is 12. It is taken from the
  // base value and not from the one already raised by the card.
  EXPECT_NEAR(run.game->stats[Stat::ATTACK_SPEED], faster + base * 0.12, 1e-6);
  run.play(5.1);
  EXPECT_NEAR(run.game->stats[Stat::ATTACK_SPEED], faster, 1e-6);
  // The haste of this kill is still running when the run turns endless, and it has to wear off
  // there too.
  run.kill(1);                                         // the last one of the mission
  run.game->run.endless = true;
  run.play(5.1);
  EXPECT_NEAR(run.game->stats[Stat::ATTACK_SPEED], faster, 1e-6);
}

TEST(FieldCards, haste_is_told_in_the_numbers_of_its_set) {
  Value data = package::document("data/field_cards.json");
  // The set is looked for by its id because the change below needs its index.
  size_t set = 0;
  while (data["sets"][set]["id"].text() != "overdrive_courier") ASSERT_LT(++set, data["sets"].size());
  // Other numbers than the real ones, so that a text or a limit written into the code would show.
  data.set("sets", set, "effects", 0, dict_of("kind", "kill_haste", "value", 0.05, "cap", 2, "duration", 8));
  package::pretend("data/field_cards.json", data);
  Outing run;
  for (const char* id : {"courier_motor", "courier_satchel", "courier_goggles"}) ASSERT_TRUE(run.take_card(id));
  // More kills than the cap of 2, so the haste stands at 2 times 5 percent.
  run.kill(5);
  std::vector<Buff> all;
  buffs::list(*run.game, all);
  const auto haste = std::find_if(all.begin(), all.end(), [](const Buff& one) { return one.kind == Buff::HASTE; });
  ASSERT_NE(haste, all.end());
  // No time has passed since the last kill, so the full duration is left.
  EXPECT_EQ(haste->seconds, 8);
  EXPECT_EQ(buffs::title(*run.game, *haste).shown(), "Overdrive Courier");
  EXPECT_EQ(buffs::description(*run.game, *haste), "Attack Speed +10% / +5% per kill, max 2 stacks");
}

TEST(FieldCards, further_slots_hold_further_cards_and_complete_sets_lie_first) {
  Outing run;
  // Five cards fill the slots. Two of them belong to the courier's set, which matters for the
  // count at the end.
  for (const char* id : {"dawn_lantern", "eagle_scope", "choir_horn", "courier_motor", "courier_satchel"}) ASSERT_TRUE(run.take_card(id));
  EXPECT_FALSE(run.take_card("courier_goggles"));
  // Taking slots away leaves the field full; it must not make room.
  field_cards::add_slots(*run.game, -3);
  EXPECT_TRUE(field_cards::is_full(*run.game));
  field_cards::add_slots(*run.game, 2);
  while (run.gains.cards.kept.empty()) ASSERT_TRUE(field_cards::store_any(*run.game));
  // Chosen by chance, so it may or may not be one of the courier's cards. The last check allows
  // for both.
  const size_t stored = run.gains.cards.kept[0];
  ASSERT_TRUE(run.take_card("courier_goggles"));
  ASSERT_TRUE(run.gains.cards.complete[field_card_data::find("courier_motor")->set]);
  const std::vector<size_t>& kept = run.gains.cards.kept;
  // The complete set comes first and in its own order, ahead of a card that was kept before it.
  EXPECT_EQ((std::vector<size_t>(kept.begin(), kept.begin() + 3)), (std::vector<size_t>{card("courier_motor"), card("courier_satchel"), card("courier_goggles")}));
  // Three if the stored card was itself part of the set, four if it was a stranger.
  EXPECT_EQ(kept.size(), field_card_data::all().cards[stored].set == field_card_data::find("courier_motor")->set ? 3u : 4u);
}

// The text is put together from the effects themselves, so it cannot differ from what the cards
// do.
TEST(FieldCards, tell_their_bonus_in_the_numbers_that_work) {
  struct Case { const char *id, *words; };
  const Case CASES[] = {
    {"mirror_shard", "Ricochets +1"},
    {"dawn_bugle", "STR, DEX and INT +4%"},
    {"market_strongbox", "Silver +0.8 every second / Damage Increase +5%"},
    {"oath_banner", "Damage Increase +0.02% per kill, up to +16%"},
    {"rampart_well", "HP Recovery +0.4% every second"},
  };
  for (const Case& c : CASES) EXPECT_EQ(field_card_data::bonus(*field_card_data::find(c.id)).shown(), c.words);
  // A copy, so the changes below leave the shared table as it was.
  CardSet set = field_card_data::all().sets[field_card_data::find("courier_motor")->set];
  EXPECT_EQ(field_card_data::bonus(set).shown(), "Attack Speed +4% per kill, up to 3 times, for 5 seconds");
  // The same value for two related stats, but one is fixed and the other grows with kills. They
  // must not be joined the way STR, DEX and INT are above.
  set.effects = {{.stat = Stat::IGNORE_DEF, .value = 0.05}, {.kind = CardEffect::PER_KILL, .stat = Stat::IGNORE_MDEF, .value = 0.05, .limit = 0.2}};
  EXPECT_EQ(field_card_data::bonus(set).shown(), "Ignore DEF +5% / Ignore MDEF +5% per kill, up to +20%") << "only what is alike is told as one";
  // A text of its own replaces the one made from the effects.
  set.bonus = "As fast as the wind";
  EXPECT_EQ(field_card_data::bonus(set).shown(), set.bonus) << "what the data says goes first";
}

TEST(FieldCards, some_count_only_after_so_many_kills_and_lose_them_when_they_go) {
  Outing run;
  const double strength = run.game->stats[Stat::STR];
  run.take_card("yard_dumbbell");
  // One short of the 80 kills this card asks for, so it must not give anything yet.
  run.kill(79);
  EXPECT_EQ(run.game->stats[Stat::STR], strength);
  run.kill(1);
  EXPECT_NEAR(run.game->stats[Stat::STR], strength * 1.12, 1e-6);
  // Once its goal is reached the card no longer needs its slot.
  EXPECT_TRUE(run.gains.cards.slots.empty());

  run.take_card("yard_rope");
  // A few kills on the rope's count, which must be gone when it comes back.
  run.kill(10);
  // With the rope these make five, so the slots are full.
  for (const char* id : {"camp_handcart", "market_scales", "oath_vial", "circle_whetstone"}) run.take_card(id);
  ASSERT_TRUE(field_cards::is_full(*run.game));
  EXPECT_FALSE(run.take_card("rampart_brick"));        // somebody has to go
  // Naming a card to give way makes room. The rope goes out here and comes back in the next line
  // in place of another.
  EXPECT_TRUE(run.take_card("rampart_brick", card("yard_rope")));
  EXPECT_TRUE(run.take_card("yard_rope", card("oath_vial")));
  // The ten kills from before the exchange are not remembered.
  EXPECT_EQ(run.gains.cards.seen[card("yard_rope")], 0);
}

// Hiding a draw keeps it, so it opens again for nothing. Cancelling ends it, and the next one has
// to be paid for.
TEST(FieldCards, a_draw_is_paid_once_and_shows_what_the_run_has_reached) {
  Outing run;
  // Enough for one draw, with 50 left to show the exact price.
  run.held(Currency::WOOD) = field_card_data::all().cost + 50;
  ASSERT_TRUE(field_cards::open_draw(*run.game));
  EXPECT_EQ(run.held(Currency::WOOD), 50);
  // Copied, to be compared with what is shown after hiding and opening again.
  const std::vector<size_t> offers = run.gains.cards.offers;
  field_cards::hide_draw(*run.game);
  run.held(Currency::WOOD) = 0;
  ASSERT_TRUE(field_cards::open_draw(*run.game));      // the same cards, for nothing
  EXPECT_EQ(run.gains.cards.offers, offers);
  // This early in a run the two higher tiers must not turn up.
  for (size_t one : offers) EXPECT_TRUE(field_card_data::all().cards[one].tier != "sr" && field_card_data::all().cards[one].tier != "rare");
  field_cards::cancel_draw(*run.game);
  EXPECT_EQ(run.gains.cards.refreshes, 4);
  // No wood is left, and after the cancelling there is no paid draw to return to.
  EXPECT_FALSE(field_cards::open_draw(*run.game));
}

TEST(Perks, a_hunt_pays_when_its_last_monster_has_fallen) {
  Outing run;
  run.nobody_comes();
  // Sets the count to what is needed, so that the offer can be opened without any fighting.
  run.gains.perks.kills = perks::kills_needed();
  ASSERT_TRUE(perks::open(*run.game));
  // Replaces what was drawn with the one perk this test is about.
  for (const Perk& perk : perks::all()) if (perk.id == "trial_of_stone") run.gains.perks.offer = {&perk};
  run.held(Currency::WOOD) = 0;
  const double health = run.game->stats[Stat::MAX_HP];
  ASSERT_TRUE(perks::choose(*run.game, 0));
  // The choice uses up the kills, so the next perk has to be earned anew.
  EXPECT_EQ(run.gains.perks.kills, 0);
  // The monsters are collected before any of them falls, so their addresses have to hold until the
  // last is felled.
  std::vector<Enemy*> hunted;
  for (Enemy& enemy : run.fight.enemies) if (enemy.summoner == Summoner::PERK) hunted.push_back(&enemy);
  ASSERT_EQ(hunted.size(), 8u);
  for (Enemy* enemy : hunted) {
    // Checked before each of the eight falls, the last included: there is no paying in parts.
    EXPECT_EQ(run.held(Currency::WOOD), 0);
    EXPECT_FLOAT_EQ(enemy->body.y, 1.2f * enemy->breed->body.y);  // they are larger, and hit where they are seen
    run.fell(*enemy);
  }
  EXPECT_EQ(run.held(Currency::WOOD), 50);
  EXPECT_GT(run.game->stats[Stat::MAX_HP], health * 1.05);
}

// Whatever a player presses, in any order, also when the run is over.
TEST(RunGains, nothing_comes_from_nothing_and_nothing_is_left_for_the_next_run) {
  // Throws 3000 chance actions at a run for each of twelve seeds and checks after each action that
  // the rules still hold. The dice are seeded, so a failure can be played again from the seed and
  // action in its message.
  for (uint64_t seed = 1; seed <= 12; seed++) {
    Outing run("jane", "stage_01");
    run.hold();
    // Copied after hold(), and hold() is called again before the comparison at the end, so both
    // are taken in the same state.
    const Stats begun = run.game->stats;
    Random dice(seed);
    // Four of the twelve runs can afford everything; the others also try actions they cannot pay
    // for.
    if (seed % 3 == 0) run.be_rich();
    for (int i = 0; i < 3000; i++) {
      Game& game = *run.game;
      const std::array<double, CURRENCIES> before = run.gains.economy.held;
      // Only buying an offer and letting time pass may add money. After any other action no
      // currency may stand higher than before.
      bool earns = false;
      // The indices below reach beyond what exists on purpose: a wrong one must be refused, not
      // read.
      switch (dice.whole(0, 16)) {
        case 0: run_economy::buy_offer(game, size_t(dice.whole(0, 4))); earns = true; break;
        case 1: run_economy::reroll(game); break;
        case 2: run_economy::upgrade(game); break;
        case 3: case 4: run_items::use(game, size_t(dice.whole(0, 6))); break;
        case 5: run_items::move(game, size_t(dice.whole(0, 6)), size_t(dice.whole(0, 6))); break;
        case 6: run_items::choose_swap(game, size_t(dice.whole(0, 3))); break;
        case 7: level_up::choose(game, size_t(dice.whole(0, 3))); break;
        case 8: field_cards::open_draw(game); break;
        case 9: field_cards::refresh_draw(game); break;
        case 10: dice.chance(0.5) ? field_cards::cancel_draw(game) : field_cards::hide_draw(game); break;
        case 11: case 12: {
          const auto& offers = run.gains.cards.offers;
          const auto& slots = run.gains.cards.slots;
          // Without an open draw it tries a chance card, which must not be handed out. If any slot
          // is taken, the chosen card may also push one out.
          field_cards::choose(game, offers.empty() ? size_t(dice.whole(0, 40)) : dice.pick(offers), slots.empty() ? field_cards::NONE : dice.pick(slots));
          break;
        }
        // The condition covers only the count of kills. open() is tried each time, mostly without
        // enough of them.
        case 13: if (dice.chance(0.1)) run.gains.perks.kills = perks::kills_needed(); perks::open(game); break;
        case 14: perks::choose(game, size_t(dice.whole(0, 3))); break;
        case 15: challenges::summon(game, dice.chance(0.5) ? "wood" : "silver"); break;
        case 16: run.play(dice.real(0, 3)); earns = true; break;
      }
      for (size_t coin = 0; coin < CURRENCIES; coin++) {
        ASSERT_GE(run.gains.economy.held[coin], 0) << "seed " << seed << ", action " << i;
        if (!earns) ASSERT_LE(run.gains.economy.held[coin], before[coin]) << "seed " << seed << ", action " << i;
      }
      const FieldCards& cards = run.gains.cards;
      // A set drops doubles, so the sizes match only if no card lies twice in the slots, twice
      // among the kept ones, or in both.
      std::set<size_t> once(cards.slots.begin(), cards.slots.end());
      once.insert(cards.kept.begin(), cards.kept.end());
      ASSERT_EQ(once.size(), cards.slots.size() + cards.kept.size()) << "a card twice, seed " << seed;
      ASSERT_LE(int(cards.slots.size()), cards.capacity);
      std::set<const ShopItem*> kinds;
      // A place in use holds at least one piece, and each kind has one place: the insertion fails
      // on the second place with the same item.
      for (const RunItems::Place& place : run.gains.items.bag) if (place.item) ASSERT_TRUE(place.count > 0 && kinds.insert(place.item).second);
      // The remaining 99 actions meet a run that is already over, and the same rules hold for
      // them.
      if (i == 2900) run.game->phase = Phase::WON;     // the run ends in the middle of it
    }
    // The same game is prepared again, not a new one made, so that anything left behind by the
    // last run would show in the stats, the silver or the lists below.
    battle_setup::prepare(*run.game);
    waves::begin(*run.game);
    run.hold();
    EXPECT_EQ(run.game->stats, begun) << "seed " << seed;
    EXPECT_EQ(run.held(Currency::SILVER), 0);
    EXPECT_TRUE(run.gains.cards.kept.empty() && run.gains.items.books.empty() && run.gains.perks.hunts.empty());
  }
}
