/*
 * Checks how a hero's base stats and the bonuses of named sources become final stats, and how
 * attributes are renamed and shown. ledger_of() sets up a ledger from JSON; the tests then add or
 * replace sources and read the result from values(). passive() covers the step before that, in
 * which a skill's effect is turned into the modifiers that a source is made of. The order of
 * sources matters where two of them fix the same stat.
 */
#include "game/rules/stat_ledger.h"
#include <gtest/gtest.h>
#include "base/json.h"
#include "game/rules/attribute_rules.h"

namespace {

// A magazine_limit of 0 means no limit: a size of 7.5 becomes 8 with 0, and 6 with a limit of 6.
StatLedger ledger_of(const char* base, int magazine_limit = 0) {
  StatLedger ledger;
  ledger.setup(Stats(json::read_object(base)), magazine_limit);
  return ledger;
}
Modifiers passive(const char* effect) {
  return StatLedger::loadout_modifiers(list_of(dict_of("kind", "passive", "effect", json::read_object(effect))));
}

}  // namespace

TEST(StatLedger, folds_the_base_and_every_source_into_final_stats) {
  struct Case { const char* base; Modifiers bonuses; Stat stat; double final; int magazine_limit = 0; };
  using enum Stat;
  constexpr auto FLAT = Modifier::FLAT, PERCENT = Modifier::PERCENT, SET = Modifier::SET;
  // ATK in the second row is (4 + 30 + 2) * 1.1 = 39.6: the highest attribute and the flat bonus
  // are added before the percentage. CRIT_REDUCTION is a factor, 0.5 * (1 - 0.4) = 0.3, and half
  // of a crit of 0.4 raises a headshot of 0.1 to 0.3. Reload time has a floor of 0.35, while crit,
  // mdef and cooldown_reduce stop at 1, 0.75 and 0.53.
  const Case CASES[] = {
    {R"({})", {}, RICOCHET_DAMAGE, 0.3},
    {R"({"str": 10, "dex": 30, "int": 5, "atk": 4})", {{ATK, FLAT, 2}, {ATK, PERCENT, 0.1}}, ATK, 39.6},  // the leading attribute counts
    {R"({"max_hp": 100, "str": 10})", {{MAX_HP, PERCENT, 0.2}}, MAX_HP, 180},                            // 5 health for each STR
    {R"({"reload_seconds": 0.5, "reload_speed": 2})", {}, RELOAD_SECONDS, 0.35},
    {R"({"magazine_size": 7.5})", {}, MAGAZINE_SIZE, 8},
    {R"({"magazine_size": 7.5})", {}, MAGAZINE_SIZE, 6, 6},
    {R"({"crit": 0.5, "headshot": 0.1})", {{HEADSHOT, SET, 1}, {CRIT_REDUCTION, FLAT, 0.4}}, CRIT, 0.3},
    {R"({"crit": 0.4, "headshot": 0.1})", {{CRIT_TO_HEADSHOT, FLAT, 0.5}}, HEADSHOT, 0.3},
    {R"({"crit": 0.4, "headshot": 0.1})", {{HEADSHOT, SET, 0}, {CRIT_TO_HEADSHOT, FLAT, 0.5}}, HEADSHOT, 0},  // what is fixed stays
    {R"({"crit": 0.9})", {{CRIT, FLAT, 0.9}}, CRIT, 1},
    {R"({"mdef": 0.9})", {}, MDEF, 0.75},
    {R"({"cooldown_reduce": 0.8})", {}, COOLDOWN_REDUCE, 0.53},
    {R"({"regen_flat": 2})", {{REGEN_PERCENT, FLAT, 0.5}}, HP_REGEN, 3},
    {R"({"str": 1})", {{MAX_HP, FLAT, 50}}, MAX_HP, 0},  // a bonus for a stat that the hero has not
  };
  for (const auto& c : CASES) {
    StatLedger ledger = ledger_of(c.base, c.magazine_limit);
    ledger.set_source("loadout", c.bonuses);
    EXPECT_NEAR(ledger.values()[c.stat], c.final, 1e-12) << c.base << " " << name_of(c.stat);
  }
}

TEST(StatLedger, the_source_added_later_fixes_a_stat_even_when_the_earlier_one_is_replaced) {
  StatLedger ledger = ledger_of(R"({"headshot": 0.2})");
  ledger.set_source("first", {{Stat::HEADSHOT, Modifier::SET, 1}});
  ledger.set_source("second", {{Stat::HEADSHOT, Modifier::SET, 0}});
  // Replacing a source leaves it in its old place in the order, so "second" still has the last
  // word and the result is 0, not 0.5.
  ledger.set_source("first", {{Stat::HEADSHOT, Modifier::SET, 0.5}});
  EXPECT_EQ(ledger.values()[Stat::HEADSHOT], 0);
}

TEST(StatLedger, level_up_picks_add_up_under_one_source) {
  StatLedger ledger = ledger_of(R"({"max_hp": 200, "crit": 0.1, "cooldown_reduce": 0.1})");
  ledger.apply_level_choice(Stat::CRIT, 0.02);
  ledger.apply_level_choice(Stat::CRIT, 0.02);
  ledger.apply_level_choice(Stat::MAX_HP, 0.1);  // 10 % of the white value, as points
  ledger.apply_level_choice(Stat::ATK, 0.05);
  ledger.add_bonus("level_up", Stat::CRIT, 0.5, Modifier::PERCENT);
  const auto picks = ledger.source("level_up");
  // Five calls leave four entries: the two CRIT picks merge into one, while the CRIT percentage
  // stays apart because its operation differs. The entries keep the order in which they were first
  // added.
  ASSERT_EQ(picks.size(), 4u);
  EXPECT_EQ(picks[0], (Modifier{Stat::CRIT, Modifier::FLAT, 0.04}));
  EXPECT_EQ(picks[1], (Modifier{Stat::MAX_HP, Modifier::FLAT, 20}));
  EXPECT_EQ(picks[2].operation, Modifier::PERCENT);
  ledger.add_flat("perks", Stat::COOLDOWN_REDUCE, 0.7);
  // The bonus is what really takes effect: 0.1 and 0.7 would be 0.8, the cap holds it at 0.53, and
  // less the base of 0.1 that leaves 0.43.
  EXPECT_NEAR(ledger.percentage_bonus(Stat::COOLDOWN_REDUCE), 0.43, 1e-12);
}

TEST(StatLedger, white_and_green_parts_of_attack_make_the_final_value) {
  StatLedger ledger = ledger_of(R"({"dex": 30, "atk": 4})");
  ledger.set_source("gems", {{Stat::DEX, Modifier::PERCENT, 0.5}, {Stat::ATK, Modifier::PERCENT, 0.2}});
  const auto parts = ledger.attribute_parts(Stat::ATK);
  // The raised DEX counts as part of the white value: 30 * 1.5 + 4 = 49. The 20 % on ATK then adds
  // 9.8, which is shown as +10.
  EXPECT_DOUBLE_EQ(parts.base, 49);
  EXPECT_DOUBLE_EQ(parts.base + parts.bonus, ledger.values()[Stat::ATK]);
  EXPECT_EQ(attribute_rules::display_parts(ledger, Stat::ATK), "[color=#394247]49[/color] [color=#23863e]+10[/color]");
}

TEST(StatLedger, passive_skills_and_items_become_bonuses) {
  using enum Stat;
  constexpr auto FLAT = Modifier::FLAT, PERCENT = Modifier::PERCENT, SET = Modifier::SET;
  struct Case { const char* effect; Modifiers expected; };
  // The same add_percent becomes FLAT for reload_speed and PERCENT for attack_range, so the stat
  // decides what the operation means. An operation that is not known gives no modifier at all. The
  // hp_threshold of the first row leaves no trace in the modifiers.
  const Case CASES[] = {
    {R"({"type": "low_health_reload", "crit_bonus": 0.2, "hp_threshold": 0.5})", {{CRIT, FLAT, 0.2}}},
    {R"({"type": "precision_lock", "crit_reduction": 0.4})", {{HEADSHOT, SET, 1}, {CRIT_REDUCTION, FLAT, 0.4}}},
    {R"({"type": "saki_autospell", "crit_damage_bonus": 0.3, "int_bonus": 0.1})", {{INT, PERCENT, 0.1}, {CRIT_DAMAGE, FLAT, 0.3}, {HEADSHOT, SET, 0}, {SKILL_CRIT, SET, 1}}},
    {R"({"type": "steve_burn"})", {{HEADSHOT, SET, 0}}},
    {R"({"type": "lucas_chain", "ricochet_targets": 2})", {{RICOCHET, FLAT, 2}}},
    {R"({"type": "stat_modifiers", "modifiers": [{"stat": "reload_speed", "operation": "add_percent", "value": 0.1}, {"stat": "attack_range", "operation": "add_percent", "value": 0.2}]})",
     {{RELOAD_SPEED, FLAT, 0.1}, {ATTACK_RANGE, PERCENT, 0.2}}},
    {R"({"type": "stat_modifier", "stat": "def", "operation": "add_percent", "value": 0.3})", {{DEF, PERCENT, 0.3}}},
    {R"({"type": "stat_modifier", "stat": "def", "operation": "other", "value": 0.3})", {}},
  };
  for (const auto& c : CASES) EXPECT_EQ(passive(c.effect), c.expected) << c.effect;
  const ItemStat items[] = {{MDEF, 0.05}, {MAX_HP, 0.1}, {CRIT, 0.1}};
  // Items name no operation, so the stat alone decides: MDEF is added as points, MAX_HP and CRIT
  // as percentages. The empty Value stands for no skills.
  EXPECT_EQ(StatLedger::loadout_modifiers(Value(), items), (Modifiers{{MDEF, FLAT, 0.05}, {MAX_HP, PERCENT, 0.1}, {CRIT, PERCENT, 0.1}}));
}

TEST(Attributes, old_names_of_int_are_renamed_at_any_depth) {
  Value gear = json::read_object(R"({"a": {"options": [{"stat": "satk", "value": 1}, {"stat": "atk"}]}, "b": {"options": []}})");
  const Value before = gear, untouched = gear["b"];
  attribute_rules::migrate_stat_entries(gear);
  EXPECT_EQ(gear["a"]["options"][0]["stat"].text(), "int");
  EXPECT_EQ(gear["a"]["options"][1]["stat"].text(), "atk");
  EXPECT_TRUE(gear["b"].same_as(untouched));
  // The copy taken before the renaming must still say satk, so the change may not reach other
  // holders of the same record.
  EXPECT_EQ(before["a"]["options"][0]["stat"].text(), "satk");
}

TEST(Attributes, captions_mark_the_leading_ones) {
  auto caption = [](const char* stat, const char* stats) { return attribute_rules::stat_caption(stat, Stats(json::read_object(stats))); };
  // Every attribute that shares the highest value is marked, so dex is marked at 40 beside str at
  // 40. When all are 0, none leads and the caption stays plain.
  EXPECT_EQ(caption("dex", R"({"str": 40, "dex": 40, "int": 10})"), "[rainbow freq=0.3 sat=0.8 val=0.7]DEX[/rainbow]");
  EXPECT_EQ(caption("int", R"({"str": 40, "dex": 40, "int": 10})"), "INT");
  EXPECT_EQ(caption("str", R"({"str": 0, "dex": 0, "int": 0})"), "STR");
  EXPECT_EQ(attribute_rules::weapon_attack(Stats(dict_of("atk", -5)), Value()), 0);
}
