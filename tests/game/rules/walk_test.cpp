// Any rule, in any order, with any arguments: the player's record stays one that can be loaded.
// A failing walk prints its seed; WALK_SEED=… walks it again, WALK_STEPS=… walks further.
#include <gtest/gtest.h>
#include <cstdlib>
#include "base/clocks.h"
#include "base/files.h"
#include "base/json.h"
#include "base/text.h"
#include "game/rules/collection_rules.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/farm_rules.h"
#include "game/rules/fusion_rules.h"
#include "game/rules/gear_lock.h"
#include "game/rules/gem_rules.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/monster_cards.h"
#include "game/rules/operations.h"
#include "game/rules/profile_progression.h"
#include "game/rules/progression_rules.h"
#include "game/rules/weekly_rules.h"
#include "stage/at_random.h"
#include "stage/fixture.h"
#include "stage/scratch.h"

namespace {

class Walk {
 public:
  explicit Walk(uint64_t seed) : random_(seed), content_(game_data::read_all()) {
    profile_->persistent = true;
    EXPECT_TRUE(profile_->load_profile()) << profile_->error;
    profile_->persistent = false;  // the disk is slow, and only load_again() looks at it
  }

  bool go(int steps) {
    for (int i = 0; i < steps; i++) {
      const std::string what = step();
      if (PlayerProfile::valid(profile_->state)) continue;
      ADD_FAILURE() << "step " << i << ": " << what << " made a record that cannot be loaded\n"
                    << json::write(profile_->state, json::Layout::BLANKS).substr(0, 20000);
      return false;
    }
    return true;
  }

  std::unordered_map<std::string, int> done;  // how often each operation changed something

 private:
  std::string step() {
    if (random_.chance(0.02)) return load_again();
    if (random_.chance(0.03)) return gifts();
    if (random_.chance(0.05)) return clocks::advance(random_.chance(0.1) ? random_.real(-400, 400) * clocks::DAY : random_.real(0, 3 * clocks::DAY)), "time";
    if (random_.chance(0.1)) return run();
    profile_->loadout_locked = random_.chance(0.05);

    const auto &one = random_.pick(operations::all()), &other = random_.pick(operations::all());
    const auto& operation = done[one.name] <= done[other.name] ? one : other;  // what is often refused is tried more often
    serve();
    const Value arguments = at_random_.arguments(*profile_, operation), before = profile_->state, market = server_.market;
    const Value result = operations::run(*profile_, content_, random_, operation.name, arguments, &server_);
    expect_kept(result, operation.name);
    expect_protected(before, operation.name);
    if (!operations::refuses(result)) done[operation.name]++;
    else expect_unchanged(before, market, operation.name + json::write(arguments));
    fixture::deliver_post(server_, "us", profile_->state);
    EXPECT_TRUE(profile_->error.empty() || profile_->error == "Not enough storage space") << profile_->error;
    profile_->error.clear();
    profile_->loadout_locked = false;
    return std::string(operation.name) + json::write(arguments);
  }

  // Who refuses may have tidied the record first, as every start does, and nothing else.
  void expect_unchanged(const Value& before, const Value& market, const std::string& what) {
    EXPECT_TRUE(server_.market == market) << what;
    if (profile_->state == before) return;
    Value tidy = before, now = profile_->state;
    state_rules::initialize(tidy);
    state_rules::initialize(now);
    EXPECT_TRUE(now == tidy) << what;
  }

  // Gear that a rule says it gave is there: the stash's limit did not take it away again.
  void expect_kept(const Value& result, const std::string& what) {
    const auto& gear = profile_->state["gear"];
    for (const auto& one : result.items()) if (one.has("uid")) EXPECT_TRUE(gear.has(one["uid"].text())) << what;
    for (const auto& uid : result["gear_uids"].items()) EXPECT_TRUE(gear.has(uid.text())) << what;
  }

  // What the player has locked, wears or keeps in a preset is there afterwards, whatever was done.
  void expect_protected(const Value& before, const std::string& what) {
    for (const std::string& uid : gear_lock::protected_uids(before)) EXPECT_TRUE(profile_->state["gear"].has(uid)) << what << " took " << uid;
  }

  // A server beside the record: another run each time, and others who trade.
  void serve() {
    server_.day = progression_day();
    server_.world_fights = int(random_.whole(0, 3));
    server_.run = dict_of("run_id", "served_" + std::to_string(random_.whole(0, 5000)), "stage", argument("stage"), "floor", random_.whole(1, 5), "boss", random_.chance(0.5));
    market_rules::close_expired(server_.market);
    if (server_.market["listings"].size() < 10) fixture::list_for_sale(server_, "others", random_);
  }

  std::string load_again() {
    const Value before = profile_->state;
    profile_->persistent = true;
    EXPECT_TRUE(profile_->save_profile());
    profile_ = make<PlayerProfile>();
    profile_->persistent = true;
    EXPECT_TRUE(profile_->load_profile()) << profile_->error;
    EXPECT_EQ(profile_->error, "");
    Value expected = before;
    state_rules::initialize(expected);
    EXPECT_EQ(profile_->state, expected);
    profile_->persistent = false;
    return "load";
  }

  std::string gifts() {
    at_random_.gifts(*profile_);
    const Value previous = profile_->state;
    EXPECT_TRUE(profile_->commit(previous));
    return "gifts";
  }

  // A whole mission or boss hunt, with its kills.
  std::string run() {
    Value events = Value::list();
    const std::string id = "run_" + std::to_string(random_.whole(0, 5000));
    const int kills = int(random_.whole(0, 60));
    for (int i = 0; i < kills; i++) {
      const bool boss = i % 20 == 19;
      events.push(dict_of("id", id + "_kill_" + std::to_string(i), "day", progression_day(), "kills", !boss ? 1 : 0, "bosses", boss ? 1 : 0,
                          "crystals", boss ? 5 : 0, "iron", boss ? 2 : 0));
    }
    const std::string stage = argument("stage").text();
    Value result;
    if (random_.chance(0.5)) {
      result = profile_progression::finish(*profile_, content_, stage, int(random_.whole(1, 5)), id, random_, random_.chance(0.8), events);
      done["finish"] += !result.empty();
    } else {
      result =
          expedition_rules::finish_boss(*profile_, stage, id, random_, random_.chance(0.7),
                                        random_.chance(0.2) ? -1 : random_.real(0, 2 * expedition_rules::hunt_hp(stage)), events);
      done["hunt"] += !result.empty();
    }
    expect_kept(result, "run");
    done["eat"] += farm_rules::consume(*profile_)["ok"].flag();
    return "run " + id + " " + stage;
  }
  std::string progression_day() { return profile_->state["daily"]["day"].text(); }

  Value argument(const std::string& word) { return at_random_.argument(*profile_, word); }

  Random random_;
  Value content_;
  operations::ServerSide server_{.player = "us"};
  AtRandom at_random_{random_, content_, &server_};
  Own<PlayerProfile> profile_ = make<PlayerProfile>();
};

}  // namespace

TEST(Walk, no_sequence_of_rules_makes_a_record_that_cannot_be_loaded) {
  constexpr uint64_t WALKS = 4, MOST = 40;
  const bool only_one = std::getenv("WALK_SEED");
  const uint64_t first = scratch::asked_for("WALK_SEED", 1);
  std::unordered_map<std::string, int> done;
  // A walk that is always refused proves nothing. What is rare, and by bad luck came in none of them, gets more walks.
  auto never_done = [&] {
    std::string names;
    for (const auto& operation : operations::all()) if (!done[operation.name]) names += std::string(operation.name) + " ";
    return names;
  };
  for (uint64_t walked = 0; walked < (only_one ? 1 : WALKS) || (!only_one && walked < MOST && !never_done().empty()); walked++) {
    const uint64_t seed = first + walked;
    SCOPED_TRACE("WALK_SEED=" + std::to_string(seed));
    for (const auto& name : files::list(files::user())) files::remove(files::user(name));
    Walk walk(seed);
    if (!walk.go(int(scratch::asked_for("WALK_STEPS", 3000)))) return;
    for (const auto& [name, times] : walk.done) done[name] += times;
  }
  if (!only_one) EXPECT_EQ(never_done(), "");
}
