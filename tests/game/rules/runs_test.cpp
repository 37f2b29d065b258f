// What a finished run gives, and the long ladders it climbs: account, talents, pass, achievements, boss hunts.
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "base/files.h"
#include "base/json.h"
#include "base/package.h"
#include "game/rules/account_progression.h"
#include "game/rules/achievement_rules.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/pass_rules.h"
#include "game/rules/profile_progression.h"
#include "game/rules/progression_rules.h"
#include "game/rules/stash_rules.h"
#include "game/rules/talent_rules.h"
#include "stage/fixture.h"

namespace {

// Finishes runs and climbs the ladders with chosen numbers, then compares the returned reward with
// the state. A finish call takes a run id, the dice and a list of kill events; a run id or event
// that was paid before must not pay again, and a failed save must put state and dice back. The
// other tests push each ladder to its edges, such as the last level, a full stash or a full
// counter. package::pretend swaps in data a test needs, and clocks::advance moves the day that
// daily limits depend on.
Value content() { static const Value all = game_data::read_all(); return all; }

// Ids are numbered from 0 with the bosses last, so a longer list for the same run repeats the ids
// of a shorter one. The day is read when the list is built, so move the clock first. A boss brings
// crystals and iron but counts as no kill.
Value kills(const std::string& run, int count, int bosses = 0) {
  Value events = Value::list();
  for (int i = 0; i < count + bosses; i++) {
    const bool boss = i >= count;
    events.push(dict_of("id", run + "_kill_" + std::to_string(i), "day", progression_rules::day(), "kills", boss ? 0 : 1, "bosses",
                        boss ? 1 : 0, "crystals", boss ? 5 : 0, "iron", boss ? 2 : 0));
  }
  return events;
}

// A player who may hunt the first boss.
Own<PlayerProfile> hunter() {
  auto profile = fixture::player();
  profile->state.set("cleared", "stage_01", 5);
  return profile;
}

}  // namespace

TEST(Missions, give_everything_once_for_each_run) {
  auto profile = fixture::player();
  auto& state = profile->state;
  Random random(3);
  const Value won = profile_progression::finish(*profile, content(), "stage_01", 1, "run", random, true, kills("run", 300, 2));
  const double floor = content()["documents"]["stages"]["difficulty_floors"][0]["reward_multiplier"].real();
  // One coin for each kill and none for the two bosses, plus 1000 times the floor's multiplier for
  // the win, cut down to a whole number.
  EXPECT_EQ(won["coins"].whole(), 300 + int64_t(1000 * floor));
  EXPECT_EQ(state["coins"].whole(), won["coins"].whole());
  EXPECT_EQ(won["total_crystals"].whole(), 10);
  EXPECT_EQ(won["total_iron"].whole(), 4);
  EXPECT_EQ(won["account_exp"].whole(), 100);
  EXPECT_EQ(won["pass_exp"].whole(), 50);
  EXPECT_EQ(won["mithril"].whole(), 1);
  EXPECT_EQ(won["item_count"].whole(), int64_t(state["gear"].size()));
  // Missions drop no gloves. The fallback is gloves too, so a uid with no piece in the stash also
  // fails here.
  for (const auto& uid : won["gear_uids"].items()) EXPECT_NE(state["gear"][uid.text()]["slot"].text("gloves"), "gloves");
  EXPECT_EQ(state["cleared"]["stage_01"].whole(), 1);
  EXPECT_EQ(state["daily"]["kills"].whole(), 300);
  EXPECT_EQ(state["weekly"]["wins"].whole(), 1);
  EXPECT_EQ(achievement_rules::clears(state, "stage_01", 1), 1);

  const Value after = state;
  EXPECT_TRUE(profile_progression::finish(*profile, content(), "stage_01", 1, "run", random, true, kills("run", 300)).empty());
  EXPECT_TRUE(profile_progression::finish(*profile, content(), "stage_01", 3, "other", random, true).empty());  // not open yet
  EXPECT_TRUE(profile_progression::finish(*profile, content(), "stage_99", 1, "other", random, true).empty());
  EXPECT_EQ(state, after);

  // The events carry the ids of the first run: 0 to 301 are paid already, 302 to 309 are eight new
  // kills, 310 and 311 two new bosses. That makes 8 coins, and in a lost run the bosses pay no
  // crystals.
  const Value lost = profile_progression::finish(*profile, content(), "stage_01", 1, "lost", random, false,
                                                 kills("run", 310, 2));  // 302 of them were counted
  EXPECT_EQ(lost["coins"].whole(), 8);
  EXPECT_EQ(lost["total_crystals"].whole(), 0);
  // Coins for kills stop at 10,000 a run, however many events arrive.
  EXPECT_EQ(profile_progression::finish(*profile, content(), "stage_01", 1, "long", random, false, kills("long", 12'000))["coins"].whole(), 10'000);
}

TEST(Missions, a_run_that_could_not_be_saved_rolls_the_same_again) {
  auto profile = fixture::player();
  profile->persistent = true;
  profile->path = files::user("save");
  ASSERT_EQ(files::make_folder(profile->path + ".tmp"), 0);  // in the way of every save
  Random random(8);
  const uint64_t dice = random.state();
  const Value before = profile->state;
  const Value failed = profile_progression::finish(*profile, content(), "stage_01", 1, "run", random, true, kills("run", 3, 1));
  EXPECT_EQ(failed, dict_of("error", profile->error));
  EXPECT_NE(profile->error, "");
  // State and dice go back together. With only the state restored, a second try would roll other
  // loot than the first.
  EXPECT_EQ(profile->state, before);
  EXPECT_EQ(random.state(), dice);
}

TEST(Missions, a_full_stash_takes_only_what_fits) {
  auto profile = fixture::player();
  fixture::give_gear(profile->state, 639);
  Random random(1);
  // The stash holds 640, so one place is left; whether the run fills it is up to the dice.
  EXPECT_LE(profile_progression::finish(*profile, content(), "stage_01", 1, "a", random, true)["item_count"].whole(), 1);
  profile->state.set("gear", "last", fixture::piece("hat"));
  EXPECT_EQ(profile_progression::finish(*profile, content(), "stage_01", 1, "b", random, true)["item_count"].whole(), 0);
  EXPECT_EQ(profile->state["gear"].size(), 640u);
}

TEST(Missions, old_attachments_become_gear_without_losing_anything) {
  // Reached when the first save after loading an old record failed.
  const Value old_content = [] {
    Value changed = content();
    changed.set("attachments", json::read_object(R"({
      "scope": {"slot_type": "optic", "modifiers": [{"stat": "atk", "operation": "add_percent", "value": 0.1}]},
      "drum": {"slot_type": "magazine", "modifiers": [{"stat": "magazine_size", "operation": "add_percent", "value": 0.5}]},
      "bell": {"slot_type": "bicycle", "modifiers": []}})"));
    return changed;
  }();
  auto profile = make<PlayerProfile>();
  auto& state = profile->state;
  // Two scopes become two pieces, but a billion drums may only fill the stash up to 640. bell has
  // a slot type of its own and gone is no known attachment; neither may stop the conversion.
  state.set("items", json::read_object(R"({"scope": 2, "drum": 1000000000, "bell": 1, "gone": 5})"));
  state.set("equipped", json::read_object(R"({"max": {"optic": "scope"}, "jane": {"optic": "scope", "magazine": "drum"}})"));
  state.set("gear", "won before", fixture::piece("vest"));
  state.set("gear_equipped", "shared", "vest", "won before");
  Random random(1);
  EXPECT_FALSE(profile_progression::finish(*profile, old_content, "stage_01", 1, "run", random, false).empty());
  EXPECT_TRUE(PlayerProfile::valid(state));
  EXPECT_TRUE(state["gear"].has("won before"));
  EXPECT_EQ(state["gear"].size(), 640u);
  // Both heroes wore a scope, and one of the two pieces ends up in the shared loadout, as glasses.
  // The vest worn before keeps its slot.
  EXPECT_EQ(state["gear_equipped"], json::read_object(R"({"shared": {"vest": "won before", "glasses": "legacy_scope_1"}})"));
  EXPECT_EQ(state["gear"]["legacy_scope_0"]["options"][0]["stat"].text(), "atk");
}

TEST(Enhancement, costs_more_with_each_level_and_ends_at_twenty) {
  auto profile = fixture::player();
  profile->state.set("crystals", 2100);
  // This refusal must cost nothing: the 2100 crystals are exactly the price of the twenty levels
  // bought next.
  EXPECT_FALSE(profile_progression::enhance(*profile, "max"));
  for (int i = 0; i < 20; i++) EXPECT_TRUE(profile_progression::enhance(*profile, "jane"));
  EXPECT_EQ(profile->state["crystals"].whole(), 0);
  profile->state.set("crystals", 9999);
  EXPECT_FALSE(profile_progression::enhance(*profile, "jane"));
}

TEST(Account, grows_with_wins_and_ends_at_level_hundred) {
  struct Case { int level, exp; int now_level, now_exp, points; };
  // A win gives 100 exp and a level takes 1000: 950 + 100 leaves 50 at level 2. From 990 there
  // would be 90 over, but at level 100 the rest is dropped. Talent points end there, while mithril
  // goes on.
  for (const auto& c : {Case{1, 950, 2, 50, 5}, {99, 990, 100, 0, 5}, {100, 0, 100, 0, 0}}) {
    Value state = fixture::player()->state;
    state.set("account", "level", c.level), state.set("account", "exp", c.exp);
    const Value won = account_progression::reward_win(state);
    EXPECT_EQ(state["account"]["level"].whole(), c.now_level);
    EXPECT_EQ(state["account"]["exp"].whole(), c.now_exp);
    EXPECT_EQ(won["talent_points"].whole(), c.points);
    EXPECT_EQ(won["mithril"].whole(), 1);
  }
  Value state = fixture::player()->state;
  int64_t exp = 0;
  for (int i = 0; i < 6; i++) exp += account_progression::reward_win(state)["account_exp"].whole();
  // Five wins at 100 and a sixth at 25 make 525. The next day starts at 100 again.
  EXPECT_EQ(exp, 525);
  clocks::advance(clocks::DAY);
  EXPECT_EQ(account_progression::reward_win(state)["account_exp"].whole(), 100);
  state.set("item_inventory", "mithril", state_rules::MOST);
  EXPECT_EQ(account_progression::reward_win(state)["mithril"].whole(), 0);  // no room: it is not said to be given
}

TEST(Talents, need_their_parents_and_come_back_in_a_reset) {
  package::pretend("data/talents.json", json::read_object(R"({"nodes": {
    "root": {"max_rank": 5, "parents": [], "modifiers": [{"stat": "str", "operation": "flat", "value": 2}]},
    "child": {"max_rank": 1, "cost": 3, "parents": ["root"], "modifiers": []}}})"));
  auto profile = fixture::player();
  auto& state = profile->state;
  state.set("account", "level", 3), state.set("account", "talent_points", 10);
  // root names no cost, so a rank takes 1 point. Four ranks do not open child, which needs its
  // parent at the full rank of 5.
  for (int i = 0; i < 4; i++) EXPECT_TRUE(talent_rules::unlock(*profile, "root"));
  EXPECT_FALSE(talent_rules::unlock(*profile, "child"));
  EXPECT_TRUE(talent_rules::unlock(*profile, "root"));
  EXPECT_FALSE(talent_rules::unlock(*profile, "root"));
  EXPECT_TRUE(talent_rules::unlock(*profile, "child"));
  // 10 - 5 * 1 - 3 = 2. The reset hands the 8 spent points back, and a second one has nothing to
  // return.
  EXPECT_EQ(state["account"]["talent_points"].whole(), 2);
  EXPECT_EQ(talent_rules::modifiers(state), (Modifiers{{Stat::STR, Modifier::FLAT, 10}}));
  EXPECT_TRUE(PlayerProfile::valid(state));
  EXPECT_TRUE(talent_rules::reset(*profile));
  EXPECT_FALSE(talent_rules::reset(*profile));
  EXPECT_EQ(state["account"]["talent_points"].whole(), 10);
  // Two level-ups at 5 points each make 10 by level 3, so 11 is more than this account can have
  // earned.
  state.set("account", "talent_points", 11);
  EXPECT_FALSE(PlayerProfile::valid(state));
}

TEST(Pass, pays_each_level_once_on_each_track) {
  auto profile = fixture::player();
  auto& state = profile->state;
  state.set("tickets", 0);
  pass_rules::add_exp(state, 1250);
  // A negative amount is ignored: 1250 stays and, at 100 a level, gives level 12.
  pass_rules::add_exp(state, -500);
  EXPECT_EQ(pass_rules::level(state), 12);
  EXPECT_FALSE(pass_rules::claim(*profile, 10, true));
  EXPECT_TRUE(pass_rules::claim(*profile));
  EXPECT_FALSE(pass_rules::claim(*profile));
  EXPECT_EQ(state["tickets"].whole(), 11);
  EXPECT_EQ(inventory_rules::count(state, "card_box_rare_sr"), 1);

  // The price is met from cash_market and diamonds together: one short at first, then exactly
  // enough.
  state.set("cash_market", 100), state.set("diamonds", pass_rules::premium_cost() - 101);
  EXPECT_FALSE(pass_rules::buy_premium(*profile));
  state.set("diamonds", pass_rules::premium_cost() - 100);
  EXPECT_TRUE(pass_rules::buy_premium(*profile));
  EXPECT_FALSE(pass_rules::buy_premium(*profile));
  EXPECT_TRUE(pass_rules::claim(*profile, 10, true));
  EXPECT_EQ(inventory_rules::count(state, "card_box_rare_sr"), 2);

  state.set("item_inventory", "card_box_rare_sr", state_rules::MOST);
  pass_rules::add_exp(state, 1'000'000'000);
  // The cap of 1,004,900 is 5,000 plus 9,999 steps of 100. Further down, the endless slot pays 4
  // tickets for each of those steps in a single claim.
  EXPECT_EQ(state["season_pass"]["xp"].whole(), 1'004'900);
  EXPECT_FALSE(pass_rules::claim(*profile, 20, false));  // no room for the box: the level stays
  // A level that could not be paid is not marked as claimed, so it can be taken once there is
  // room.
  EXPECT_FALSE(pass_rules::claimed(state["season_pass"], 20, false));
  state.set("tickets", 0);
  EXPECT_TRUE(pass_rules::claim(*profile, pass_rules::ENDLESS_SLOT));
  EXPECT_EQ(state["tickets"].whole(), 9999 * 4);
  EXPECT_TRUE(PlayerProfile::valid(state));
}

TEST(Pass, boxes_open_into_cards_that_are_shown_ten_at_a_time) {
  auto profile = fixture::player();
  auto& state = profile->state;
  Random random(2);
  state.set("item_inventory", "card_box_ssr", 100);
  // Read before the catalog is replaced below, where a pack is made to hold 50 cards.
  const int64_t each = pass_rules::pack("ssr")["cards_per_pack"].whole();
  EXPECT_TRUE(pass_rules::open_box(*profile, content(), "ssr", random, 101).empty());
  EXPECT_TRUE(pass_rules::open_box(*profile, content(), "wood", random).empty());
  const Value cards = pass_rules::open_box(*profile, content(), "ssr", random, 25);
  EXPECT_EQ(int64_t(cards.size()), 25 * each);
  EXPECT_EQ(inventory_rules::count(state, "card_box_ssr"), 75);
  // Asking for pending opens no box and returns the cards still waiting in box_reveal. An
  // acknowledgement then takes the first ten off, so the eleventh moves to the front.
  EXPECT_EQ(pass_rules::open_box(*profile, content(), "pending", random), cards);
  EXPECT_TRUE(pass_rules::acknowledge_box(*profile));
  EXPECT_EQ(state["box_reveal"].size(), cards.size() - 10);
  EXPECT_EQ(state["box_reveal"][0], cards[10]);

  Value catalog = inventory_rules::catalog();
  catalog.set("card_box_ssr", "cards_per_pack", 50);
  package::pretend("data/inventory_items.json", catalog);
  // 21 * 50 = 1050 cards are refused, 20 * 50 = 1000 are taken.
  EXPECT_TRUE(pass_rules::open_box(*profile, content(), "ssr", random, 21).empty());  // more than can be kept
  EXPECT_FALSE(pass_rules::open_box(*profile, content(), "ssr", random, 20).empty());
  EXPECT_TRUE(PlayerProfile::valid(state));
}

TEST(Achievements, count_every_clear_and_pay_by_sector) {
  auto profile = fixture::player();
  auto& state = profile->state;
  state.set("cleared", "stage_05", 3);
  EXPECT_EQ(achievement_rules::clears(state, "stage_05", 3), 1);  // won before clears were counted
  EXPECT_EQ(achievement_rules::clears(state, "stage_05", 4), 0);
  // Together with the one clear known from cleared these make 30, enough for index 4, the last
  // reward.
  for (int i = 0; i < 29; i++) achievement_rules::record_clear(state, "stage_05", 3);
  const int64_t tickets = state["tickets"].whole();
  for (int index : {-1, 5}) EXPECT_FALSE(achievement_rules::claim(*profile, "stage_05", 3, index));
  EXPECT_TRUE(achievement_rules::claim(*profile, "stage_05", 3, 4));
  EXPECT_FALSE(achievement_rules::claim(*profile, "stage_05", 3, 4));
  EXPECT_EQ(state["tickets"].whole(), tickets + 50);
  EXPECT_EQ(state["pick_axes"].whole(), 50);

  state.set("owned_heroes", list_of("jane", "max", "kenny"));
  EXPECT_TRUE(achievement_rules::any_milestone_claimable(*profile, content(), "heroes"));
  EXPECT_TRUE(achievement_rules::claim_milestone(*profile, content(), "heroes_0"));
  EXPECT_FALSE(achievement_rules::any_milestone_claimable(*profile, content(), "heroes"));
  EXPECT_EQ(state["pick_axes"].whole(), 55);
  state.set("account", "level", 99);
  // heroes_0 is paid already, and other steps are not reached or do not exist. heroes_00 and
  // heroes_+0 would read as 0 to a lenient number parser, so the id has to match exactly.
  for (const char* id : {"heroes_0", "heroes_1", "level_3", "power_9", "heroes_x", "heroes_", "heroes_00", "heroes_+0", "heroes_0_1"})
    EXPECT_FALSE(achievement_rules::claim_milestone(*profile, content(), id)) << id;
  Value few = Value::dict();
  // The target is held down to the number of heroes in the content, here 2, so it can still be
  // reached.
  few.set("heroes", dict_of("jane", 1, "max", 1));
  EXPECT_EQ(achievement_rules::milestone_target(few, "heroes_2"), 2);
}

TEST(BossHunts, pay_by_the_share_of_health_taken_off) {
  const double health = expedition_rules::hunt_hp("stage_01");
  struct Case { double share; bool won; int tier; int gloves; };
  // Damage alone ends at tier 3: 0.9995 of the health pays like 0.8 unless the hunt is won. Gloves
  // start at tier 3, and a win gives two.
  for (const auto& c :
       {Case{0.2, false, 0, 0}, {0.3, false, 1, 0}, {0.6, false, 2, 0}, {0.8, false, 3, 1}, {0.9995, false, 3, 1}, {0.9995, true, 4, 2}}) {
    auto profile = hunter();
    Random random(4);
    const Value result = expedition_rules::finish_boss(*profile, "stage_01", "hunt", random, c.won, health * c.share, kills("hunt", 5));
    EXPECT_EQ(result["hunt_tier"].whole(), c.tier) << c.share;
    EXPECT_EQ(result["item_count"].whole(), c.gloves) << c.share;
    // The five kills bring no coins in a hunt, but they count for the day even at tier 0.
    EXPECT_EQ(result["coins"].whole(), c.tier ? 1000 : 0);
    EXPECT_EQ(result["crystals"].whole() > 0, c.tier >= 2);
    EXPECT_EQ(profile->state["daily"]["kills"].whole(), 5);
    EXPECT_EQ(profile->state["daily"]["hunts"].whole(), c.tier == 4);
    EXPECT_EQ(profile->state["weekly"]["wins"].whole(), c.tier == 4);
    for (const auto& uid : result["gear_uids"].items()) EXPECT_EQ(profile->state["gear"][uid.text()]["slot"].text(), "gloves");
    EXPECT_TRUE(expedition_rules::finish_boss(*profile, "stage_01", "hunt", random, c.won).empty());
  }
}

TEST(BossHunts, where_the_day_counts_a_boss_pays_once_a_day) {
  auto profile = hunter();
  Random random(4);
  // This player has not got as far as stage_02; the refusal carries the same flag as a boss
  // already paid.
  EXPECT_TRUE(expedition_rules::finish_boss(*profile, "stage_02", "far", random, true)["already_claimed"].flag());
  expedition_rules::finish_boss(*profile, "stage_01", "a", random, true);
  // Without boss_daily_reset in the build data the boss stays open after a win; the daily limit
  // starts with the switch below.
  EXPECT_TRUE(expedition_rules::boss_available(profile->state, "stage_01"));
  package::pretend("data/build.json", dict_of("boss_daily_reset", true));
  EXPECT_TRUE(expedition_rules::finish_boss(*profile, "stage_01", "b", random, true)["already_claimed"].flag());
  // Counted from the day of the hunt, the clock goes to -1, then -9, back to -1 and on to +1. One
  // day back keeps the boss shut, while nine days back the recorded day is no longer believed.
  clocks::advance(-clocks::DAY);  // the day of the hunt is still to come
  EXPECT_FALSE(expedition_rules::boss_available(profile->state, "stage_01"));
  clocks::advance(-8 * clocks::DAY);  // so far ahead that the clock was wrong
  EXPECT_TRUE(expedition_rules::boss_available(profile->state, "stage_01"));
  clocks::advance(8 * clocks::DAY);
  clocks::advance(2 * clocks::DAY);
  EXPECT_TRUE(expedition_rules::boss_available(profile->state, "stage_01"));

  profile->state.set("stash_pages", 2);
  fixture::give_gear(profile->state, 120);
  profile->state.set("gear", Value::dict());
  fixture::give_gear(profile->state, 126);
  // With two stash pages, 126 pieces still leave room for a hunt and 127 do not.
  EXPECT_FALSE(expedition_rules::full(profile->state));
  fixture::give_gear(profile->state, 127);
  EXPECT_TRUE(expedition_rules::full(profile->state));
}
