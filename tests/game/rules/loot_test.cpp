// What comes in beside a run's own rewards: loot of endless runs, iron from salvaged gear, the world boss, the social
// service; and runs that a server settles.
#include <limits>
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "base/json.h"
#include "game/rules/endless_loot.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/gear_salvage.h"
#include "game/rules/hero_choice.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/progression_rules.h"
#include "game/rules/run_report.h"
#include "game/rules/social_rewards.h"
#include "game/rules/world_boss_rewards.h"
#include "stage/fixture.h"

using endless_loot::Loot;
using endless_loot::Purse;

namespace {
void kill(Purse& purse, PlayerProfile& profile, int times, const std::string& run = "run", int pace = 2) {
  for (int i = 0; i < times; i++) endless_loot::kill_loot(purse, profile, run, pace);
}

// A server whose answers take their time: presses wait in a line, and the first one runs again with its answer.
struct Slow : fixture::Server {
  std::vector<Action> line;
  void perform(Action action, bool) override { line.push_back(std::move(action)); }
  void next() {
    const Action action = line.front();
    line.erase(line.begin());
    action();
  }
};
}  // namespace

TEST(EndlessLoot, is_what_the_game_showed_and_ends_after_the_days_kills) {
  auto profile = fixture::player();
  auto& state = profile->state;
  Purse purse;
  kill(purse, *profile, 1999);
  EXPECT_EQ(purse.earned.kills, 1999);
  EXPECT_EQ(purse.unclaimed.kills, 199);
  EXPECT_EQ(state["coins"].whole(), 1800);
  endless_loot::save_loot(purse, *profile);
  EXPECT_EQ(purse.unclaimed, Loot());
  EXPECT_EQ(state["iron"].whole(), purse.earned.iron);
  EXPECT_EQ(inventory_rules::count(state, "mithril"), purse.earned.mithril);
  EXPECT_GT(purse.earned.iron, 5);

  state.set("daily", "endless_kills", endless_loot::DAILY_KILLS - 3);
  kill(purse, *profile, 10, "next run");
  EXPECT_EQ(purse.earned.kills, 3);
  EXPECT_EQ(endless_loot::left_today(*profile, purse), 0);
  clocks::advance(clocks::DAY);
  EXPECT_EQ(endless_loot::left_today(*profile, purse), endless_loot::DAILY_KILLS - 3);  // they count for the new day
  kill(purse, *profile, 1, "next run");
  endless_loot::save_loot(purse, *profile);
  EXPECT_EQ(endless_loot::saved_today(*profile), 4);
}

TEST(EndlessLoot, of_a_day_comes_once_however_the_clock_is_set) {
  auto profile = fixture::player();
  auto& state = profile->state;
  Purse purse;
  clocks::advance(clocks::DAY);
  state_rules::initialize(state);                              // one start with tomorrow's date
  state.set("daily", "endless_kills", endless_loot::DAILY_KILLS - 300);
  clocks::advance(-clocks::DAY);
  kill(purse, *profile, 1000);
  endless_loot::save_loot(purse, *profile);
  EXPECT_EQ(state["coins"].whole(), 1000);
  clocks::advance(clocks::DAY);
  EXPECT_EQ(endless_loot::left_today(*profile, purse), 300) << "tomorrow's were counted already";
  kill(purse, *profile, 1000);
  endless_loot::save_loot(purse, *profile);
  EXPECT_EQ(purse.earned.kills, 1300);
  EXPECT_EQ(state["coins"].whole(), 1300);
  EXPECT_EQ(state["iron"].whole(), purse.earned.iron) << "what was shown is what came";
  clocks::advance(clocks::DAY);
  EXPECT_EQ(endless_loot::left_today(*profile, purse), endless_loot::DAILY_KILLS);
}

// The note lies in a file that anybody may have edited.
TEST(EndlessLoot, a_note_counts_from_a_place_that_a_day_has) {
  const std::string today = progression_rules::day();
  for (const auto& [since, first] : {std::pair(std::numeric_limits<int64_t>::min(), int64_t(0)), {std::numeric_limits<int64_t>::max(), endless_loot::DAILY_KILLS}}) {
    auto profile = fixture::player();
    Purse purse;
    ASSERT_TRUE(endless_loot::take_back(purse, *profile, dict_of("day", today, "since", since, "kills", 500)));
    EXPECT_EQ(purse.unclaimed, endless_loot::loot_between(today, first, 500));
  }
}

// The note is of before midnight, its kills were claimed after it, and then the power went.
TEST(EndlessLoot, what_was_claimed_after_midnight_is_not_owed_again) {
  for (const int days_later : {0, 1, 2}) {
    auto profile = fixture::player();
    Purse purse;
    kill(purse, *profile, 130);
    const Value note = endless_loot::note(purse, *profile);
    clocks::advance(clocks::DAY);
    kill(purse, *profile, 40);
    endless_loot::save_loot(purse, *profile);
    ASSERT_EQ(profile->state["coins"].whole(), 170);
    clocks::advance(double(days_later * clocks::DAY));
    Purse next;
    endless_loot::take_back(next, *profile, note);
    EXPECT_EQ(next.unclaimed.kills, 0) << days_later;
  }
}

TEST(EndlessLoot, a_claim_that_fails_is_made_up_for_in_the_next_run) {
  auto profile = fixture::player();
  fixture::Server server;
  server.answer = false;  // the line is down
  profile->online = &server;
  Purse purse;
  kill(purse, *profile, 4999, "run", 1);
  EXPECT_EQ(purse.unclaimed.kills, 4999);
  EXPECT_EQ(server.asked["op"].text(), "endless_bag.claim_loot");
  EXPECT_EQ(server.asked["args"][0].whole(), 2600);  // as much as a server believes at once
  EXPECT_EQ(server.asked["args"][1].whole(), 2600);

  server.answer = true;
  kill(purse, *profile, 1, "next run", 1);
  EXPECT_EQ(purse.earned.kills, 1);
  EXPECT_EQ(purse.unclaimed.kills, 2400);
  endless_loot::save_loot(purse, *profile, 1);
  EXPECT_EQ(purse.unclaimed, Loot());
  auto other = fixture::player();
  kill(purse, *profile, 50, "next run");
  kill(purse, *other, 1, "next run");
  EXPECT_EQ(purse.unclaimed.kills, 1);  // another player's purse is his own
}

TEST(EndlessLoot, kills_during_a_claim_wait_for_the_next) {
  Slow server;
  auto profile = fixture::player();
  profile->online = &server;
  Purse purse;
  kill(purse, *profile, 250);
  ASSERT_EQ(server.line.size(), 1u);  // however many kills came since
  server.next();
  server.answer = false;
  const Action claim = server.line.front();
  claim();
  kill(purse, *profile, 100);
  server.answer = true;
  claim();
  EXPECT_EQ(purse.unclaimed.kills, 100);
  EXPECT_EQ(server.asked["args"][0].whole(), 250);
}

// The answer to a claim is lost, and that to a card brings the record in which these kills are paid. Then the claim is answered, too.
TEST(EndlessLoot, kills_that_are_seen_paid_before_their_answer_leave_the_purse_once) {
  Slow server;
  auto profile = fixture::player();
  profile->online = &server;
  Purse purse;
  kill(purse, *profile, 250);
  server.next();
  server.answer = false;
  const Action claim = server.line.front();
  claim();
  profile->state.set("daily", "endless_kills", 250);
  kill(purse, *profile, 30);
  server.line.back()();                           // the next claim leaves them out
  EXPECT_EQ(purse.unclaimed.kills, 30);
  server.answer = true;
  claim();
  EXPECT_EQ(purse.unclaimed, endless_loot::loot_between(progression_rules::day(), 250, 30));
}

TEST(EndlessLoot, a_claim_is_checked_whoever_sends_it) {
  auto profile = fixture::player();
  const Value before = profile->state;
  for (const Loot& loot : {Loot{0, 0}, {5001, 5001}, {200, 201}, {-1, -1}}) EXPECT_FALSE(endless_loot::claim_loot(*profile, loot)) << loot.kills;
  EXPECT_EQ(profile->state, before);
  EXPECT_TRUE(endless_loot::claim_loot(*profile, {200, 200, 1000, 1000}));  // what it says of iron and mithril does not count
  const Loot found = endless_loot::loot_between(progression_rules::day(), 0, 200);
  EXPECT_EQ(profile->state["iron"].whole(), found.iron);
  EXPECT_LT(found.iron, 10);
}

TEST(Salvage, gives_back_a_fifth_of_the_iron) {
  struct Piece { int level, attempts; int64_t iron; };
  for (const auto& p : {Piece{3, 5, 100}, {4, 0, 80}}) EXPECT_EQ(gear_salvage::returns(dict_of("level", p.level, "forge_attempts", p.attempts)), p.iron);
  auto profile = fixture::player();
  auto& state = profile->state;
  fixture::give_gear(state, 4);
  for (int i = 1; i < 4; i++) state.set("gear", "g" + std::to_string(i), "level", 3);
  state.set("gear", "g1", "locked", true);
  state.set("gear_equipped", "shared", "shirt", "g2");
  state.set("gear_order", list_of("g3", "g0", "g1"));
  for (auto [uid, reason] : {std::pair("g9", "This item is no longer in your bag"), {"g0", "Only upgraded gear (+1 or higher) can be salvaged"},
                             {"g1", "This item is locked."}, {"g2", "Unequip it or take it out of its preset first."}}) {
    EXPECT_EQ(gear_salvage::reason(state, uid), reason);
    EXPECT_FALSE(gear_salvage::salvage(*profile, uid)) << uid;
  }
  EXPECT_TRUE(gear_salvage::salvage(*profile, "g3"));
  EXPECT_FALSE(gear_salvage::salvage(*profile, "g3"));
  EXPECT_EQ(state["iron"].whole(), 60);
  EXPECT_EQ(state["gear_order"], list_of("g0", "g1"));
}

TEST(WorldBoss, pays_for_each_fight_of_the_day_in_turn) {
  auto profile = fixture::player();
  auto& state = profile->state;
  state.set("tickets", 0);
  const Value status = json::read_object(R"({"day": "2026-09-21", "remaining": {"world": 1}})");
  const int played = world_boss_rewards::played(status);
  EXPECT_EQ(played, 2);
  EXPECT_EQ(world_boss_rewards::played(Value()), 0);
  EXPECT_TRUE(world_boss_rewards::any_claimable(state, status));
  for (int index : {1, 2, 3, -1}) EXPECT_FALSE(world_boss_rewards::claim(*profile, "2026-09-21", index, played)) << index;
  EXPECT_FALSE(world_boss_rewards::claim(*profile, "", 0, played));
  EXPECT_TRUE(world_boss_rewards::claim(*profile, "2026-09-21", 0, played));
  EXPECT_FALSE(world_boss_rewards::claim(*profile, "2026-09-21", 0, played));
  EXPECT_TRUE(world_boss_rewards::claim(*profile, "2026-09-21", 1, played));
  EXPECT_FALSE(world_boss_rewards::any_claimable(state, status));
  EXPECT_EQ(state["tickets"].whole(), 6);
  EXPECT_EQ(state["pick_axes"].whole(), 2);
  EXPECT_EQ(world_boss_rewards::claimed(state, "2026-09-22"), 0);

  Random random(1);  // a server counts for itself
  operations::ServerSide server{.player = "Ann", .day = "2026-09-22", .world_fights = 1};
  auto claim = [&](const char* day, int index) {
    return operations::run(*profile, Value(), random, "world_boss_rewards.claim", list_of(day, index, 3), &server).flag();
  };
  EXPECT_FALSE(claim("2026-09-23", 0));
  EXPECT_TRUE(claim("2026-09-22", 0));
  EXPECT_FALSE(claim("2026-09-22", 1));

  server = {.player = "Ann", .day = "2026-09-23", .world_fights = 1, .day_before = "2026-09-22", .fights_before = 2};
  EXPECT_TRUE(claim("2026-09-22", 1)) << "midnight has passed before she pressed";
  EXPECT_FALSE(claim("2026-09-22", 2));
  EXPECT_TRUE(claim("2026-09-23", 0));
  for (int index : {0, 1}) EXPECT_FALSE(claim("2026-09-22", index)) << "that day is over";
}

TEST(SocialRewards, only_what_is_new_in_the_totals_comes_in) {
  Value state = fixture::player()->state;
  state.set("item_inventory", "mithril", state_rules::MOST);
  Value reply = json::read_object(R"({"earned_crystals": 50, "earned_items": {"tickets": 3, "coins": 100, "aetherite": 1, "mithril": 2, "ghost": 1},
    "day": "2026-09-21", "remaining": {"world": 2}})");
  const int64_t tickets = state["tickets"].whole();
  EXPECT_TRUE(social_rewards::credit_rewards(state, reply));
  EXPECT_FALSE(social_rewards::credit_rewards(state, reply));
  EXPECT_EQ(state["crystals"].whole(), 50);
  EXPECT_EQ(state["tickets"].whole(), tickets + 3);
  EXPECT_EQ(state["coins"].whole(), 100);
  EXPECT_EQ(inventory_rules::count(state, "aetherite"), 1);
  EXPECT_EQ(state["daily"]["world"].whole(), 1);
  state.set("item_inventory", "mithril", 0);
  reply.set("earned_crystals", 20);
  EXPECT_TRUE(social_rewards::credit_rewards(state, reply));
  EXPECT_EQ(inventory_rules::count(state, "mithril"), 2);  // it was owed
  EXPECT_EQ(state["crystals"].whole(), 50);
  EXPECT_TRUE(PlayerProfile::valid(state));
}

TEST(ServerRun, is_settled_once_as_it_was_started_whatever_the_report_says) {
  auto profile = fixture::player();
  auto& state = profile->state;
  const Value content = game_data::read_all();
  Random random(2);
  operations::ServerSide server{.player = "Ann", .run = json::read_object(R"({"run_id": "r1", "stage": "stage_01", "floor": 1, "boss": false})")};
  Value report = json::read_object(R"({"run_id": "r1", "won": true, "stage": "stage_05", "floor": 5, "events": [
    {"id": "r1_kill_9", "day": "2026-09-21", "kills": 0, "bosses": 1, "crystals": 1000000, "iron": 1000000},
    {"id": "r1_kills_0", "day": "2026-09-21", "kills": 1000, "bosses": 0, "crystals": 0, "iron": 0}]})");
  auto finish = [&](const Value& sent) { return run_report::finish(*profile, content, sent, random, &server); };

  const Value before = state;
  for (const char* wrong : {R"({"run_id": "r2", "won": true, "events": []})", R"({"run_id": "r1", "won": 1, "events": []})",
                            R"({"run_id": "r1", "won": true, "events": [{"id": "x", "day": "", "kills": -5, "bosses": 0}]})"}) {
    EXPECT_TRUE(finish(json::read_object(wrong)).empty()) << wrong;
    EXPECT_FALSE(std::exchange(server.refusal, "").empty()) << wrong;
  }
  EXPECT_EQ(state, before);
  const Value result = finish(report);
  EXPECT_EQ(result["total_crystals"].whole(), 5);
  EXPECT_NEAR(double(result["total_iron"].whole()), 12, 9);  // two of the boss, and one in a hundred kills
  EXPECT_EQ(state["cleared"], dict_of("stage_01", 1));
  EXPECT_EQ(state["daily"]["kills"].whole(), 1000);
  EXPECT_TRUE(finish(report).empty());
  EXPECT_EQ(server.refusal, "No matching active run");

  state.set("cleared", "stage_01", 5);
  server.run = json::read_object(R"({"run_id": "h1", "stage": "stage_01", "floor": 1, "boss": true})");
  report = dict_of("run_id", "h1", "won", false, "events", Value::list(), "hunt_damage", expedition_rules::hunt_hp("stage_01") * 0.6);
  EXPECT_EQ(finish(report)["hunt_tier"].whole(), 2);
}

TEST(Heroes, only_ones_own_defend_the_wall_and_nobody_changes_in_a_run) {
  auto profile = fixture::player();
  const Value content = game_data::read_all();
  profile->state.push("owned_heroes", "max"), profile->state.push("owned_heroes", "ghost");
  for (const char* id : {"kenny", "ghost", ""}) EXPECT_FALSE(hero_choice::select(*profile, content, id)) << id;
  EXPECT_TRUE(hero_choice::select(*profile, content, "max"));
  profile->loadout_locked = true;
  EXPECT_FALSE(hero_choice::select(*profile, content, "jane"));
  EXPECT_EQ(profile->state["active_hero_id"].text(), "max");
}
