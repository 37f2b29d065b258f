// Gear: how it is rolled, what it adds, how the forge changes it, and what protects it.
#include <gtest/gtest.h>
#include "base/json.h"
#include "base/locale.h"
#include "game/rules/gear_forge.h"
#include "game/rules/gear_lock.h"
#include "game/rules/gear_presets.h"
#include "game/rules/gear_sets.h"
#include "game/rules/inventory_rules.h"
#include "stage/fixture.h"

namespace {

// A player with one piece, "p", and plenty of everything that the forge takes.
Own<PlayerProfile> smith(const std::string& tier = "ur") {
  auto profile = fixture::player();
  auto& state = profile->state;
  state.set("gear", "p", fixture::piece("hat", tier));
  for (const char* key : {"coins", "iron"}) state.set(key, 1'000'000);
  for (const char* item : {"mithril", "aetherite", "set_stone"}) state.set("item_inventory", item, 50);
  return profile;
}

}  // namespace

TEST(Gear, every_rolled_piece_is_sound) {
  for (size_t i = 0; i < tiers::ALL.size(); i++) {
    const std::string tier(tiers::ALL[i]);
    for (uint64_t seed = 0; seed < 50; seed++) {
      const Value piece = fixture::piece("vest", tier, seed);
      ASSERT_TRUE(gear::valid(piece)) << json::write(piece);
      ASSERT_EQ(piece["options"].size(), i + 1);
    }
  }
  Random random(1);
  const uint64_t dice = random.state();
  Value off = gear::config();
  off.set("random_options_enabled", false);
  EXPECT_TRUE(gear::generate("cape", "common", random, gear::config()).empty());
  EXPECT_TRUE(gear::generate("hat", "golden", random, gear::config()).empty());
  EXPECT_TRUE(gear::generate("hat", "common", random, off).empty());
  EXPECT_EQ(random.state(), dice);
}

TEST(Gear, an_unsound_piece_is_found) {
  const Value piece = fixture::piece("hat", "sr");
  struct Case { std::vector<const char*> way; const char* value; bool valid = false; };
  const Case CASES[] = {
    {{"locked"}, "1"}, {{"locked"}, "false", true}, {{"set_id"}, "\"no set\""}, {{"appearance"}, "\"gold\""}, {{"slot"}, "\"cape\""},
    {{"level"}, "21"}, {{"level"}, "20", true}, {{"level"}, "1.5"}, {{"potential"}, "101"}, {{"potential_resets"}, "4"}, {{"forge_attempts"}, "401"},
    {{"options"}, "[]"}, {{"common_options"}, "[]"}, {{"tier"}, "\"ssr\""},
  };
  for (const auto& c : CASES) {
    Value changed = piece;
    changed.set(c.way[0], *json::read(c.value));
    EXPECT_EQ(gear::valid(changed), c.valid) << c.way[0] << c.value;
  }
  Value twice = piece;
  twice.set("options", 1, piece["options"][0]);
  EXPECT_FALSE(gear::valid(twice));
  Value old = piece;
  old.erase("common_options");
  old.set("level", 21), old.set("forge_attempts", 5);
  EXPECT_FALSE(gear::valid(old));
}

TEST(Gear, bonuses_grow_with_the_piece_and_the_account) {
  const Value piece = json::read_object(R"({"slot": "hat", "tier": "common", "level": 3, "appearance": "wayfarer",
    "common_options": [{"stat": "dex", "value": 0.05}], "options": [{"stat": "satk", "value": 0.1}, {"stat": "mdef", "value": 0.2, "tier": "sr"}]})");
  const Value plain = json::read_object(R"({"common_caps": {"common": 5}})");
  const auto stats = gear::modifiers(piece, plain, 1);
  ASSERT_EQ(stats.size(), 3u);
  EXPECT_NEAR(stats[0].value, 0.0805, 1e-12);
  EXPECT_TRUE(stats[0].common);
  EXPECT_EQ(stats[1].stat, Stat::INT);
  EXPECT_EQ(stats[2].tier, "sr");
  EXPECT_NEAR(gear::modifiers(piece, plain, 100)[1].value, 0.2, 1e-12);

  const Value ranged = json::read_object(R"({"common_caps": {"common": 5}, "common_ranges": {"common": [0.1, 0.3]}, "common_scale": 2})");
  EXPECT_NEAR(gear::common_base("common", 0.01, ranged), 0.1, 1e-12);
  EXPECT_NEAR(gear::common_base("common", 0.05, ranged), 0.3, 1e-12);
  EXPECT_NEAR(gear::modifiers(piece, ranged, 1)[0].value, 0.3 * 1.01 + 0.06, 1e-12);
  EXPECT_EQ(gear::definition(piece, plain).display_name, "Wayfarer Hood +3");
}

TEST(Gear, old_pieces_always_come_out_the_same) {
  Value old = json::read_object(
      R"({"slot": "hat", "tier": "uncommon", "level": 2, "options": [{"stat": "int", "value": 0.1}, {"stat": "atk", "value": 0.2}]})");
  Value one = old, two = old, other = old;
  gear::migrate_instance(one, "a");
  gear::migrate_instance(two, "a");
  gear::migrate_instance(other, "b");
  EXPECT_TRUE(gear::valid(one)) << json::write(one);
  EXPECT_EQ(one, two);
  EXPECT_FALSE(one == other);
  EXPECT_EQ(one["options"][0]["value"].real(), 0.1);
  EXPECT_EQ(one["legacy_fixed_attributes"], list_of(old["options"][0]));
  const Value after = one;
  gear::migrate_instance(one, "a");
  EXPECT_TRUE(one.same_as(after));
}

TEST(Forge, chances_fall_from_level_eleven_on) {
  struct Case { int level; int plain, with_mithril; };
  for (const auto& c : {Case{0, 100, 100}, {9, 100, 100}, {10, 98, 100}, {19, 80, 100}, {54, 10, 30}, {90, 10, 30}}) {
    EXPECT_EQ(gear_forge::chance(dict_of("level", c.level)), c.plain) << c.level;
    EXPECT_EQ(gear_forge::chance(dict_of("level", c.level), true), c.with_mithril) << c.level;
  }
  EXPECT_EQ(gear_forge::reroll_price(0), 0);
  EXPECT_EQ(gear_forge::reroll_price(1), 1000);
  EXPECT_EQ(gear_forge::reroll_price(6), 100);
  EXPECT_EQ(gear_forge::reroll_price(7), 0);
}

TEST(Forge, an_attempt_is_paid_whether_it_succeeds_or_not) {
  auto profile = smith();
  auto& state = profile->state;
  state.set("gear", "p", "level", 54), state.set("gear", "p", "forge_attempts", 60), state.set("gear", "p", "potential", 40);
  Random random(6);
  int successes = 0;
  for (int i = 1; i <= 40; i++) {
    const Value outcome = gear_forge::upgrade(*profile, "p", i % 2 == 0, random);
    successes += outcome["success"].flag();
    EXPECT_EQ(outcome["level"].whole(), 54 + successes);
    EXPECT_EQ(outcome["potential"].whole(), 40 - i);
  }
  EXPECT_GT(successes, 0);
  EXPECT_LT(successes, 25);
  EXPECT_EQ(state["coins"].whole(), 1'000'000 - 40 * 100);
  EXPECT_EQ(state["iron"].whole(), 1'000'000 - 40 * 100);
  EXPECT_EQ(inventory_rules::count(state, "mithril"), 30);
  EXPECT_TRUE(gear_forge::upgrade(*profile, "p", false, random).empty());  // no potential is left
  EXPECT_TRUE(PlayerProfile::valid(state));
}

TEST(Forge, rerolls_change_only_what_was_chosen) {
  auto profile = smith();
  auto& state = profile->state;
  Random random(6);
  for (const char* refused : {"[]", "[1.5]", "[-1]", "[6]", "[1, 1]", "[0, 1, 2, 3, 4, 5, 0]", "3"}) {
    const Value before = state;
    EXPECT_FALSE(gear_forge::reroll(*profile, "p", *json::read(refused), random)) << refused;
    EXPECT_EQ(state, before);
  }
  const Value before = state["gear"]["p"];
  EXPECT_TRUE(gear_forge::reroll(*profile, "p", list_of(4, 0), random));
  for (int place : {1, 2, 3, 5}) EXPECT_EQ(state["gear"]["p"]["common_options"][place], before["common_options"][place]);
  EXPECT_FALSE(state["gear"]["p"]["common_options"] == before["common_options"]);
  EXPECT_EQ(state["iron"].whole(), 1'000'000 - 800);
  EXPECT_EQ(state["gear"]["p"]["potential"].whole(), before["potential"].whole() - 5);

  EXPECT_TRUE(gear_forge::reroll_set(*profile, "p", random));
  EXPECT_FALSE(state["gear"]["p"]["set_id"] == before["set_id"]);
  for (int i = 0; i < 3; i++) EXPECT_TRUE(gear_forge::repotential(*profile, "p", random));
  EXPECT_FALSE(gear_forge::repotential(*profile, "p", random));
  EXPECT_EQ(inventory_rules::count(state, "aetherite"), 47);

  const std::string only = state["gear"]["p"]["set_id"].text();
  package::pretend("data/gear_sets.json", dict_of(only, gear_sets::config()[only]));
  EXPECT_FALSE(gear_forge::reroll_set(*profile, "p", random));
}

TEST(Locks, protect_what_is_worn_or_kept_elsewhere) {
  auto profile = fixture::player();
  auto& state = profile->state;
  fixture::give_gear(state, 12);
  ASSERT_TRUE(profile->equip_gear("jane", "g0"));
  ASSERT_TRUE(gear_presets::select(*profile, 1));  // g0 now waits in the first preset
  EXPECT_TRUE(profile->shared_gear().empty());
  ASSERT_TRUE(profile->equip_gear("jane", "g1"));
  ASSERT_TRUE(gear_lock::set_locked(*profile, "g2", true));
  ASSERT_TRUE(gear_lock::set_locked(*profile, "g0", true));
  EXPECT_EQ(gear_lock::protected_uids(state), (std::unordered_set<std::string>{"g0", "g1", "g2"}));
  EXPECT_EQ(gear_lock::reason(state, "g0"), "This item is locked.");
  EXPECT_EQ(gear_lock::reason(state, "g1"), "Unequip it or take it out of its preset first.");
  EXPECT_EQ(gear_lock::reason(state, "g3"), "");
  EXPECT_TRUE(gear_lock::set_locked(*profile, "g0", false));
  EXPECT_FALSE(state["gear"]["g0"].has("locked"));

  state.erase("gear", "g0");  // sold elsewhere: the preset no longer wears it
  EXPECT_TRUE(gear_presets::select(*profile, 0));
  EXPECT_TRUE(profile->shared_gear().empty());
  for (int index : {-1, 3}) EXPECT_FALSE(gear_presets::select(*profile, index));
  EXPECT_TRUE(PlayerProfile::valid(state));
}

TEST(Sets, only_the_highest_step_counts) {
  package::pretend(
      "data/gear_sets.json",
      json::read_object(
          R"({"wind": {"name": "Wind", "bonuses": {"2": {"evasion": 0.05}, "4": {"evasion": 0.1, "loot_quantity": 0.2}, "6": {"crit": 0.3}}}})"));
  auto profile = fixture::player();
  auto& state = profile->state;
  fixture::give_gear(state, 6);
  struct Case { int worn; double evasion, crit; const char* green; };
  for (const auto& c : {Case{1, 0, 0, ""}, {2, 0.05, 0, "(2/6)"}, {3, 0.05, 0, "(2/6)"}, {5, 0.1, 0, "(4/6)"}, {6, 0, 0.3, "(6/6)"}}) {
    state.set("gear_equipped", "shared", Value::dict());
    for (int i = 0; i < c.worn; i++) state.set("gear_equipped", "shared", std::string(gear::SLOTS[size_t(i)]), "g" + std::to_string(i));
    EXPECT_EQ(gear_sets::bonus(state, Stat::EVASION), c.evasion) << c.worn;
    EXPECT_EQ(gear_sets::bonus(state, Stat::CRIT), c.crit) << c.worn;
    const std::string text = gear_sets::description("wind", state);
    EXPECT_EQ(text.find("[color=#299d49]") != std::string::npos, *c.green != 0);
    if (*c.green) EXPECT_NE(text.find(std::string("[color=#299d49]") + c.green), std::string::npos) << text;
  }
  EXPECT_EQ(gear_sets::description("wind").substr(0, 70), "[b]Wind (0/6)[/b]\n[color=#808985](2/6) Evasion +5.0%[/color]\n[color=#8");

  Random random(1);
  int more = 0;
  for (int i = 0; i < 1000; i++) more += int(gear_sets::quantity(10, 0.25, random)) - 12;
  EXPECT_NEAR(more, 500, 60);
  const uint64_t dice = random.state();
  EXPECT_EQ(gear_sets::quantity(10, 0, random), 10);
  EXPECT_NE(random.state(), dice);
}
