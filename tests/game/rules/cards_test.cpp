// Waiting cards, fusion and gems.
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "base/json.h"
#include "game/rules/card_rewards.h"
#include "game/rules/fusion_picks.h"
#include "game/rules/fusion_rules.h"
#include "game/rules/gem_rules.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/monster_cards.h"
#include "game/rules/outpost_shop.h"
#include "stage/fixture.h"

namespace {

Value content() { static const Value all = game_data::read_all(); return all; }
// A chance of 0 or 1 settles the outcome whatever the random numbers say. The limit of 10 is what
// the sum of 25, 15 and 5 points further down rests on.
void chance_of_fusion(double chance) {
  package::pretend("data/fusion.json", dict_of("success_chance", chance, "pity_limits",
                                               json::read_object(R"({"common": 10, "uncommon": 10, "rare": 10, "sr": 10, "ssr": 10})")));
}

}  // namespace

TEST(CardReceipts, let_the_player_roll_and_choose_for_three_days) {
  auto profile = fixture::player();
  auto& state = profile->state;
  const Value pool = list_of("jane", "max", "kenny");
  // A rare goes straight into the cards and leaves no receipt. An ssr waits as card_1 and is not
  // counted before it is claimed.
  EXPECT_FALSE(card_rewards::receive(state, "max", "rare", "gacha", pool).has("receipt_id"));
  EXPECT_EQ(profile->card_count("max", "rare"), 1);
  EXPECT_EQ(card_rewards::receive(state, "max", "ssr", "gacha", pool)["receipt_id"].text(), "card_1");
  EXPECT_EQ(profile->card_count("max", "ssr"), 0);
  EXPECT_EQ(card_rewards::highest_pending(state), "ssr");

  Random random(1);
  // Both purses together hold 1499. The first roll takes 500 from the market part and leaves 100 +
  // 899 = 999, so the second is refused and takes nothing. With 900 diamonds it passes and both
  // end at 0.
  state.set("cash_market", 600), state.set("diamonds", 899);
  EXPECT_TRUE(card_rewards::reroll(*profile, "card_1", random));   // 500
  EXPECT_FALSE(card_rewards::reroll(*profile, "card_1", random));  // 1000, and one short
  EXPECT_EQ(state["cash_market"].whole(), 100);
  state.set("diamonds", 900);
  EXPECT_TRUE(card_rewards::reroll(*profile, "card_1", random));
  EXPECT_EQ(outpost_shop::cash_total(state), 0);
  const Value receipt = card_rewards::find(state, "card_1");
  EXPECT_EQ(receipt["choices"].size(), 3u);
  EXPECT_EQ(card_rewards::selected_hero(receipt), receipt["hero_id"].text());
  EXPECT_TRUE(PlayerProfile::valid(state));

  // Choices count from 0, and the first hero plus two paid rolls make three, so 3 is one past the
  // end. Choice 0 is the hero first received, which is why the claim adds a max card whatever the
  // rolls brought.
  EXPECT_FALSE(card_rewards::select(*profile, "card_1", 3));
  EXPECT_TRUE(card_rewards::select(*profile, "card_1", 0));
  // One second before the end a claim still works. The jane card received afterwards starts its
  // own life and is no longer pending after the full LIFE_SECONDS.
  clocks::advance(card_rewards::LIFE_SECONDS - 1);
  EXPECT_TRUE(card_rewards::claim(*profile, "card_1"));
  EXPECT_EQ(profile->card_count("max", "ssr"), 1);
  EXPECT_FALSE(card_rewards::claim(*profile, "card_1"));

  card_rewards::receive(state, "jane", "ur", "box", list_of("jane"));
  state.set("diamonds", 99'999);
  EXPECT_FALSE(card_rewards::reroll(*profile, "card_2", random));  // nobody else is in its pool
  clocks::advance(card_rewards::LIFE_SECONDS);
  EXPECT_EQ(card_rewards::highest_pending(state), "");
  EXPECT_FALSE(card_rewards::claim_all(*profile));
}

TEST(CardReceipts, a_clock_that_ran_ahead_for_a_day_takes_none_away) {
  auto profile = fixture::player();
  for (int i = 0; i < 130; i++) card_rewards::receive(profile->state, "max", "ur", "box", list_of("max", "jane"));
  // After a year all 130 cards have lapsed and none is pending, but after initialize 100 of them
  // are still on record. Those can be claimed once the clock is set back; the other 30 are gone.
  clocks::advance(365 * clocks::DAY);
  state_rules::initialize(profile->state);
  EXPECT_EQ(card_rewards::pending(profile->state).size(), 0u);
  EXPECT_EQ(profile->state["card_receipts"].size(), 100u);  // lapsed ones do not pile up
  clocks::advance(-365 * clocks::DAY);
  EXPECT_TRUE(card_rewards::claim_all(*profile));
  EXPECT_EQ(profile->card_count("max", "ur"), 100);
}

TEST(CardReceipts, prices_end_after_five_rolls) {
  // The number of rolls already made picks the price: 500, 1000, then 2000 here. At five there is
  // no further price, and a rare has none from the start.
  EXPECT_EQ(card_rewards::roll_price("ssr", 2), 2000);
  EXPECT_EQ(card_rewards::roll_price("ssr", 5), 0);
  EXPECT_EQ(card_rewards::roll_price("rare", 0), 0);
  EXPECT_EQ(card_rewards::price(dict_of("tier_id", "ur")), 0);  // an old receipt without a count
}

TEST(CardReceipts, old_records_are_completed_and_refunded_once) {
  // The old receipt has neither choices nor an expiry time, and max_sr is registered without a max
  // card being held. initialize completes the receipt and gives that card back, and a second run
  // must not give it again.
  Value state = json::read_object(
      R"({"schema_version": 9, "cards": {"jane": {"rare": 1}, "ghost": {"rare": 1}}, "owned_heroes": ["jane"], "collections": ["max_sr"],
    "card_receipts": [{"id": "card_1", "hero_id": "max", "tier_id": "sr", "source": "gacha", "rerolls": 3, "pool": ["max", "jane"]}], "card_receipt_serial": 1})");
  card_rewards::initialize(state);
  EXPECT_TRUE(card_rewards::valid(state)) << json::write(state);
  // The old record tells only that three rolls were made, not what they showed, so the history
  // begins at 3.
  EXPECT_EQ(state["card_receipts"][0]["history_start"].whole(), 3);
  EXPECT_EQ(state["cards"]["max"]["sr"].whole(), 1);
  card_rewards::initialize(state);
  EXPECT_EQ(state["cards"]["max"]["sr"].whole(), 1);
  state.set("card_receipts", 0, "expires_at", state["card_receipts"][0]["expires_at"].whole() + 1);
  EXPECT_FALSE(card_rewards::valid(state));
}

TEST(Cash, the_markets_part_pays_first) {
  struct Case { int64_t topup, market, cost; bool paid; int64_t topup_left, market_left; };
  // A cost of 500 empties the market's 300 and takes 200 from the top-up, 1000 to 800. A cost that
  // is too high or below 0 changes neither part. A negative top-up does not lower what the market
  // can pay: with -5 and 10, a cost of 10 passes and 11 does not.
  const Case CASES[] = {
    {1000, 300, 500, true, 800, 0}, {1000, 800, 500, true, 1000, 300}, {5, 5, 10, true, 0, 0}, {5, 5, 11, false, 5, 5}, {5, 5, -1, false, 5, 5}, {-5, 10, 10, true, -5, 0}, {-5, 10, 11, false, -5, 10},
  };
  for (const auto& c : CASES) {
    Value state = dict_of("diamonds", c.topup, "cash_market", c.market);
    EXPECT_EQ(outpost_shop::spend_cash(state, c.cost), c.paid) << c.cost;
    EXPECT_EQ(state, dict_of("diamonds", c.topup_left, "cash_market", c.market_left)) << c.cost;
  }
  EXPECT_EQ(outpost_shop::cash_tooltip(dict_of("diamonds", 1'234'567)), "Cash\nTop-up Cash: 1,234,567\nMarket Cash: 0");
}

TEST(Fusion, offers_only_what_may_be_used_up) {
  auto profile = fixture::player();
  auto& state = profile->state;
  state.set("cards", "max", json::read_object(R"({"rare": 1, "common": 45})"));
  auto quote = [&](const char* mode, const char* tier, const Value& selected) {
    return fusion_rules::quote(*profile, content(), mode, tier, selected);
  };
  EXPECT_TRUE(fusion_rules::available(*profile, content(), "cards", "rare").empty());
  const Value pool = fusion_rules::available(*profile, content(), "cards", "common");
  EXPECT_EQ(pool.size(), 45u);
  // Ten fuses of four are the most for cards, so 40 of the 45 are picked. Monster cards do not
  // stop there and take 44, all the whole fours in the pool.
  EXPECT_EQ(quote("cards", "common", fusion_rules::pick_max(pool, "cards"))["attempts"].whole(), 10);
  EXPECT_EQ(fusion_rules::pick_max(pool, "monsters").size(), 44u);
  for (size_t count : {3u, 5u, 44u}) {
    Value selected = pool;
    // Three and five are not whole fours; 44 is, but it makes eleven fuses, one more than cards
    // may have.
    selected.cut_front(count);
    EXPECT_TRUE(quote("cards", "common", selected).empty()) << count;
  }
  EXPECT_TRUE(quote("cards", "common", list_of("max", "max", "max", "kenny")).empty());
  EXPECT_TRUE(quote("cards", "ur", list_of("max", "max", "max", "max")).empty());

  fixture::give_gear(state, 12);
  state.set("gear", "g1", "locked", true);
  // Of g0 to g11 the gloves are g0 and g6. The gear mode leaves out the gloves and the locked g1:
  // 12 - 2 - 1 = 9.
  EXPECT_EQ(fusion_rules::available(*profile, content(), "gloves", "common"), list_of("g0", "g6"));
  EXPECT_EQ(fusion_rules::available(*profile, content(), "gear", "common").size(), 9u);

  const auto near = monster_cards::stage_monsters("stage_01"), far = monster_cards::stage_monsters("stage_02");
  // The letter and the id name the same tier, so these are four rare cards, yet cards from two
  // stages do not go into one fuse.
  monster_cards::add(state, near[0], "R", 3), monster_cards::add(state, far[0], "rare", 1);
  EXPECT_TRUE(quote("monsters", "rare", list_of(near[0], near[0], near[0], far[0])).empty());
}

TEST(Fusion, gives_one_of_four_back_or_something_better) {
  auto profile = fixture::player();
  auto& state = profile->state;
  Random random(3);
  state.set("cards", "max", json::read_object(R"({"rare": 5})"));
  // execute looks at the cards again instead of relying on the quote. That is why this same quote
  // is refused once they are gone and works again when they are put back.
  const Value four = fusion_rules::quote(*profile, content(), "cards", "rare", list_of("max", "max", "max", "max"));
  chance_of_fusion(0);
  const Value failed = fusion_rules::execute(*profile, content(), four, random);
  ASSERT_EQ(failed.size(), 1u);
  EXPECT_TRUE(failed[0]["returned"].flag());
  EXPECT_EQ(failed[0]["points"].whole(), 1);
  // Five, less the four used up, plus the one returned.
  EXPECT_EQ(profile->card_count("max", "rare"), 2);
  EXPECT_TRUE(fusion_rules::execute(*profile, content(), four, random).empty());  // the result was not seen yet
  EXPECT_TRUE(fusion_rules::acknowledge(*profile));
  EXPECT_TRUE(fusion_rules::execute(*profile, content(), four, random).empty());  // the cards are gone

  chance_of_fusion(1);
  state.set("cards", "max", "rare", 5);
  const Value made = fusion_rules::execute(*profile, content(), four, random);
  EXPECT_EQ(made[0]["tier_id"].text(), "sr");
  // The sr is not handed over at once but waits as a receipt that tells where it came from.
  EXPECT_EQ(card_rewards::find(state, made[0]["receipt_id"].text())["source"].text(), "fusion");
  EXPECT_TRUE(PlayerProfile::valid(state));
}

TEST(Fusion, upgraded_gear_is_asked_for_and_comes_back_as_it_was) {
  auto profile = fixture::player();
  auto& state = profile->state;
  Random random(3);
  fixture::give_gear(state, 5);
  state.erase("gear", "g0");
  for (const char* uid : {"g1", "g2", "g3", "g4"}) state.set("gear", uid, "level", 3);
  const Value stash = state["gear"];
  const Value four = fusion_rules::quote(*profile, content(), "gear", "common", list_of("g1", "g2", "g3", "g4"));
  EXPECT_EQ(four["upgraded"].whole(), 4);
  chance_of_fusion(0);
  // Without the last argument execute stops at upgraded pieces, so the loss has to be agreed to
  // first.
  EXPECT_TRUE(fusion_rules::execute(*profile, content(), four, random).empty());
  // With random options off no new piece can be made. The real settings are kept in a second value
  // and put back, because the fuses below need them.
  const Value off = [] { Value changed = gear::config(); changed.set("random_options_enabled", false); return changed; }(), on = gear::config();
  package::pretend("data/gear.json", off);
  EXPECT_TRUE(fusion_rules::execute(*profile, content(), four, random, true).empty());  // nothing is used up when nothing can be made
  EXPECT_EQ(state["gear"], stash);
  package::pretend("data/gear.json", on);
  const Value failed = fusion_rules::execute(*profile, content(), four, random, true);
  const std::string back = failed[0]["uid"].text();
  // The returned piece keeps its uid and its level 3, and it is the only one left.
  EXPECT_EQ(state["gear"], dict_of(back, stash[back]));

  // With a limit of 10, 25 points are two guarantees, going from 25 to 15 to 5. The next serial
  // would give fusion_5, which is taken, so the new pieces are fusion_6 and fusion_7.
  state.set("fusion_pity", "gear:common", 25), state.set("fusion_serial", 4), state.set("gear", "fusion_5", stash["g1"]);
  fusion_rules::acknowledge(*profile);
  const Value sure = fusion_rules::claim_guarantee_all(*profile, content(), "gear", "common", random);
  ASSERT_EQ(sure.size(), 2u);
  EXPECT_EQ(sure[0]["points"].whole(), 15);
  EXPECT_EQ(sure[0]["uid"].text(), "fusion_6");
  EXPECT_EQ(state["gear"]["fusion_7"]["tier"].text(), "uncommon");
  EXPECT_EQ(state["fusion_pity"]["gear:common"].whole(), 5);
  EXPECT_TRUE(PlayerProfile::valid(state));
}

TEST(Fusion, a_guarantee_is_claimed_only_while_there_is_room) {
  auto profile = fixture::player();
  auto& state = profile->state;
  Random random(3);
  fixture::give_gear(state, 638);
  const int64_t limit = fusion_rules::config()["pity_limits"]["common"].whole();
  // Five guarantees are saved in each mode, but 638 pieces leave room for only two in the 640
  // places.
  for (const char* mode : {"gear", "gloves", "cards"}) state.set("fusion_pity", fusion_rules::key(mode, "common"), 5 * limit);
  EXPECT_EQ(fusion_rules::claim_guarantee_all(*profile, content(), "gear", "common", random).size(), 2u);
  EXPECT_EQ(state["gear"].size(), 640u);
  EXPECT_EQ(state["fusion_pity"]["gear:common"].whole(), 3 * limit);  // the other three wait
  fusion_rules::acknowledge(*profile);

  const Value full = state;
  // Gloves share the storage with other gear, so both modes are refused when it is full, and the
  // saved points stay. Cards need none of it, and all five of theirs come through.
  for (const char* mode : {"gear", "gloves"}) EXPECT_TRUE(fusion_rules::claim_guarantee(*profile, content(), mode, "common", random).empty());
  EXPECT_EQ(state, full);
  EXPECT_EQ(profile->error, "Not enough storage space");
  EXPECT_EQ(fusion_rules::claim_guarantee_all(*profile, content(), "cards", "common", random).size(), 5u);
}

TEST(FusionPicks, fill_whole_fuses_and_spread_over_many_cards) {
  using namespace fusion_picks;
  Random random(5);
  auto copies = [](std::initializer_list<std::pair<const char*, int>> kinds) {
    Value pool = Value::list();
    for (auto [id, count] : kinds) for (int i = 0; i < count; i++) pool.push(id);
    return pool;
  };
  auto count = [](const Value& list, const char* id) { return std::count_if(list.items().begin(), list.items().end(), [&](const Value& v) { return v.text() == id; }); };

  EXPECT_EQ(pick_anew(copies({{"max", 50}}), "cards", random).size(), 40u);
  const Value mixed = pick_anew(copies({{"max", 30}, {"jane", 12}, {"saki", 12}}), "cards", random);
  EXPECT_EQ(mixed.size(), 40u);
  EXPECT_GE(count(mixed, "jane"), 10);  // ten of each before an eleventh
  EXPECT_GE(count(mixed, "saki"), 10);
  const Value even = pick_anew(copies({{"max", 12}, {"jane", 12}, {"saki", 12}}), "cards", random);
  ASSERT_EQ(even.size(), 36u);
  // 36 cards are nine fuses, and a stack on the altar holds one card for each fuse.
  for (const auto& stack : altar(even)) EXPECT_EQ(stack.count, 9u);
  EXPECT_EQ(pick_anew(copies({{"max", 7}}), "cards", random).size(), 4u);
  EXPECT_TRUE(pick_anew(copies({{"max", 3}}), "cards", random).empty());

  struct Plus { int selected, left; size_t then; };
  // A selection grows to the next whole four only when enough is left: 3 and 1 make 4, but 5 and 2
  // cannot reach 8 and stay at 5. At 40 nothing is added although 8 are left.
  for (const auto& p : {Plus{3, 1, 4}, {4, 2, 4}, {5, 2, 5}, {4, 4, 8}, {40, 8, 40}}) {
    const Value longer = more(copies({{"max", p.selected}}), copies({{"max", p.selected + p.left}}), "cards");
    EXPECT_EQ(longer.size(), p.then) << p.selected << " and " << p.left;
  }
  // Shrinking goes to the next lower whole four: 8 and 6 both to 4, 4 and 1 to nothing.
  for (auto [selected, left] : {std::pair(8, 4u), {6, 4u}, {4, 0u}, {1, 0u}, {0, 0u}}) EXPECT_EQ(less(copies({{"max", selected}})).size(), left) << selected;

  const Value two = copies({{"max", 2}, {"jane", 1}});
  // A press adds a copy while the pool has one more. With both max copies chosen it takes one
  // back, and at 40 another card is refused.
  EXPECT_EQ(press(copies({{"max", 1}}), two, "cards", "max"), copies({{"max", 2}}));
  EXPECT_EQ(press(copies({{"max", 2}}), two, "cards", "max"), copies({{"max", 1}}));
  EXPECT_EQ(press(copies({{"max", 40}}), two, "cards", "jane"), copies({{"max", 40}}));
  EXPECT_EQ(press(Value(), two, "cards", "jane"), list_of("jane"));

  const Value last_ones = list_of("bat", "rat", "worm", "cat", "owl");
  // Of six bats one is kept out of the automatic choice, but where each card is the last of its
  // kind, as with these five, all are offered.
  EXPECT_EQ(auto_pool("monsters", last_ones), last_ones);
  EXPECT_EQ(auto_pool("monsters", copies({{"bat", 6}})).size(), 5u);
  const Value state = json::read_object(R"({"gear": {"a": {"level": 0}, "b": {"level": 2}, "c": {}}})");
  EXPECT_EQ(pick_pool(state, "gear", list_of("a", "b", "c")), list_of("a", "c"));
}

TEST(Gems, a_second_find_becomes_fragments_that_buy_what_is_missing) {
  EXPECT_EQ(gem_rules::all().size(), 42u);
  EXPECT_EQ(gem_rules::definition("ruby:ur")["price"].whole(), 500);
  for (const char* id : {"ruby", "ruby:ur:1", "pearl:ur", "ruby:gold", ""}) EXPECT_TRUE(gem_rules::definition(id).empty()) << id;

  auto profile = fixture::player();
  auto& state = profile->state;
  state.set("pick_axes", 2009);
  Random random(4);
  // The axes would pay for five digs, so it is the number itself that is refused.
  EXPECT_TRUE(gem_rules::draw(*profile, 5, random).empty());
  int digs = 0;
  for (; state["pick_axes"].whole() >= 10; digs += 10) {
    ASSERT_EQ(gem_rules::draw(*profile, 10, random).size(), 10u);
    EXPECT_TRUE(gem_rules::draw(*profile, 1, random).empty());  // the last finds come first
    ASSERT_TRUE(gem_rules::acknowledge(*profile));
  }
  EXPECT_EQ(digs, 2000);
  EXPECT_EQ(state["pick_axes"].whole(), 9);
  EXPECT_EQ(state["gem_draws"].whole(), 2000);
  EXPECT_GT(state["gems"].size(), 30u);
  EXPECT_GT(inventory_rules::count(state, "aetherite"), 0);
  EXPECT_TRUE(PlayerProfile::valid(state));

  state.set("gems", list_of("amber:ur", "ruby:ur")), state.set("gem_fragments", 99);
  EXPECT_FALSE(gem_rules::exchange(*profile, "sapphire:ssr"));
  state.set("gem_fragments", 100);
  EXPECT_FALSE(gem_rules::exchange(*profile, "ruby:ur"));
  EXPECT_TRUE(gem_rules::exchange(*profile, "sapphire:ssr"));
  // Equal bonuses stay separate entries instead of being added up, and their order counts in the
  // comparison.
  EXPECT_EQ(gem_rules::modifiers(state), (Modifiers{{Stat::STR, Modifier::FLAT, 100},
                                                    {Stat::STR, Modifier::PERCENT, 0.25},
                                                    {Stat::STR, Modifier::FLAT, 100},
                                                    {Stat::INT, Modifier::FLAT, 50}}));
  EXPECT_EQ(gem_rules::growth(state, 0.9), (Modifiers{{Stat::STR, Modifier::FLAT, 0}}));
  EXPECT_EQ(gem_rules::growth(state, 700), (Modifiers{{Stat::STR, Modifier::FLAT, 600}}));

  state.set("item_inventory", "aetherite", state_rules::MOST), state.set("pick_axes", 10);
  // There is no room for more aetherite, so a draw that finds some must be refused as a whole,
  // with no axe spent. Each successful round puts the state back, because the spent axes and the
  // unseen finds would otherwise end the loop on their own. The random numbers move on, so the
  // rounds differ.
  const Value full = state;
  while (!gem_rules::draw(*profile, 10, random).empty()) state = full;  // until a dig finds what there is no room for
  EXPECT_EQ(state, full);
}
