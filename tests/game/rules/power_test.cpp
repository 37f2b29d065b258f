// Combat power, and the texts of the equipment page.
#include <gtest/gtest.h>
#include "base/json.h"
#include "game/rules/combat_power.h"
#include "game/rules/combat_rules.h"
#include "game/rules/equipment_stats.h"
#include "stage/fixture.h"

namespace {

// Checks that the ways of asking for combat power agree with one another: whole against rows,
// promise against result, best hero against best power. Power tests mostly pair the veteran
// profile with the numbers from data(), so one player can be run through several formulas.
// Expectations on shipped data are mainly relations, which survive retuning; exact figures come
// from small JSON written in the test. The last two tests pin target and defence rules and the
// wording of equipment bonuses.
Value content() { static const Value all = game_data::read_all(); return all; }
Value data(int formula) {
  Value all = package::document("data/combat.json");
  all.set("combat_power", "formula", formula);
  return all;
}

// A player who has something from every source.
Own<PlayerProfile> veteran() {
  auto profile = fixture::player();
  auto& state = profile->state;
  fixture::give_gear(state, 12, "sr");
  // The other pieces stay unworn, which leaves g5 for previews. gtest's fatal ASSERT macros cannot
  // stand in a function that returns a value, hence EXPECT.
  for (const char* uid : {"g0", "g1", "g2", "g3"}) EXPECT_TRUE(profile->equip_gear("jane", uid));
  state.set("owned_heroes", list_of("jane", "max"));
  state.set("cards", "max", "ssr", 1);
  state.set("gems", list_of("emerald:ur", "ruby:sr"));
  state.set("collections", list_of("jane_uncommon", "jane_rare", "max_ssr", "saki_sr"));
  state.set("enhancement", "jane", 7);
  state.set("account", "level", 12);
  return profile;
}

}  // namespace

// A headshot takes the place of a crit: 0.2 * 2 + 0.8 * (0.5 * 1.5 + 0.5 * 1) = 0.4 + 1.0 = 1.4.
// Two independent rolls would give 1.2 * 1.25 = 1.5.
TEST(CombatPower, rates_rolls_and_fire_by_their_expected_worth) {
  EXPECT_NEAR(
      combat_power::roll_factor(Stats(json::read_object(R"({"headshot": 0.2, "crit": 0.5, "crit_damage": 1.5, "headshot_damage": 2})"))),
      1.4, 1e-12);
  const Stats gun(json::read_object(R"({"attack_speed": 4, "magazine_size": 10, "reload_seconds": 2.5})"));
  // Ten rounds at 4 a second last 2.5 s and the reload takes another 2.5 s, so 10 / 5 = 2.
  // Infinite ammo drops the reload.
  EXPECT_DOUBLE_EQ(combat_power::fire_rate(gun, Value()), 2);
  EXPECT_DOUBLE_EQ(combat_power::fire_rate(gun, dict_of("infinite_ammo", true)), 4);
}

TEST(CombatPower, the_rows_of_every_formula_add_up_to_the_heroes_power) {
  auto profile = veteran();
  for (int formula : {1, 2, 3}) {
    SCOPED_TRACE(formula);
    const Value numbers = data(formula);
    for (const char* hero : {"jane", "max"}) {
      const int64_t power = combat_power::hero(*profile, content(), hero, numbers);
      EXPECT_GT(power, 0);
      EXPECT_EQ(combat_power::sum_v2(combat_power::breakdown(*profile, content(), hero, numbers)), power);
      // Only jane was dressed in veteran(), yet max loses power too, because worn gear is shared.
      EXPECT_LT(combat_power::without_gear(*profile, content(), hero, numbers), power);
      // A piece that does not exist and one already worn both leave the power as it is.
      EXPECT_EQ(combat_power::preview_gear(*profile, content(), hero, "gone", numbers), power);
      EXPECT_EQ(combat_power::preview_gear(*profile, content(), hero, "g1", numbers), power);
    }
    const int64_t best = combat_power::best(*profile, content(), numbers);
    EXPECT_EQ(combat_power::hero(*profile, content(), combat_power::best_hero(*profile, content(), numbers), numbers), best);
    EXPECT_EQ(combat_power::best(*make<PlayerProfile>(), Value::dict(), numbers), 0);
  }
}

TEST(CombatPower, each_card_has_a_power_of_its_own) {
  auto profile = veteran();
  for (int formula : {1, 2, 3}) {
    SCOPED_TRACE(formula);
    const Value numbers = data(formula);
    auto power = [&](const char* hero, const char* tier) { return combat_power::card_cp(*profile, content(), hero, tier, numbers); };
    EXPECT_GT(power("jane", "ur"), power("jane", "rare"));
    // Formula 3 is left out: there the tier alone sets a card's points, as the end of this test
    // shows.
    if (formula != 3) {
      EXPECT_EQ(combat_power::card(*profile, content(), "jane", numbers), power("jane", profile->current_card_tier("jane").c_str()));
    }
  }
  const Value numbers = data(3);
  const int64_t points = numbers["combat_power"]["v3"]["card_points"]["ssr"].whole();
  for (const char* hero : {"jane", "max"}) EXPECT_EQ(combat_power::card_cp(*profile, content(), hero, "ssr", numbers), points) << hero;
}

TEST(CombatPower, a_preview_is_what_wearing_it_will_give) {
  auto profile = veteran();
  const Value numbers = data(1);
  // Ask before the piece is put on; afterwards the preview would only repeat the present power.
  const int64_t promised = combat_power::preview_gear(*profile, content(), "jane", "g5", numbers);
  ASSERT_TRUE(profile->equip_gear("jane", "g5"));
  EXPECT_EQ(combat_power::hero(*profile, content(), "jane", numbers), promised);
}

TEST(CombatPower, gear_of_another_line_counts_less_and_says_so) {
  auto profile = veteran();
  const Value numbers = data(1);
  EXPECT_NE(combat_power::breakdown_text(*profile, content(), "jane", numbers).find("DEX gear + DEX hero = matching line, full CP"),
            std::string::npos);
  // Guild bonuses count towards what the text calls gear: 5000 flat STR outweighs all the DEX and
  // turns the verdict round, with the worn pieces unchanged.
  profile->guild_bonuses = {{Stat::STR, Modifier::FLAT, 5000}};
  EXPECT_NE(combat_power::breakdown_text(*profile, content(), "jane", numbers)
                .find("Gear favours STR but the hero is DEX = wrong line, lower CP"),
            std::string::npos);
  EXPECT_EQ(combat_power::breakdown_text(*profile, content(), "nobody", numbers), "");
}

TEST(CombatPower, collected_cards_count_once_and_only_for_heroes_that_are_held) {
  const Value numbers = data(3);
  const auto& points = numbers["combat_power"]["v3"]["card_points"];
  // Just one jane_sr counts. The second is a duplicate, max is not held, golden earns no points
  // and material_horn is no hero's card. An empty entry in cards is enough for jane to be held.
  const Value state = json::read_object(
      R"({"collections": ["jane_sr", "jane_sr", "max_ur", "jane_golden", "material_horn"], "cards": {"jane": {}}, "owned_heroes": []})");
  EXPECT_EQ(combat_power::collected_cards_power(state, numbers), points["sr"].real());
  EXPECT_EQ(combat_power::collected_cards_power(state, numbers, "max"), 0);
}

TEST(CombatPower, stages_recommend_round_numbers) {
  const Value numbers = json::read_object(R"({"combat_power": {"stages": [12345, 12350], "offence_weight": 0.5}})");
  const Value floors = *json::read(
      R"([{"monster_hp_multiplier": 1, "monster_damage_multiplier": 1}, {"monster_hp_multiplier": 4, "monster_damage_multiplier": 1}])");
  // Rounded to the nearest hundred, halves up: 12345 gives 12300, 12350 gives 12400.
  EXPECT_EQ(combat_power::recommended(numbers, floors, 1, 1), 12'300);
  EXPECT_EQ(combat_power::recommended(numbers, floors, 2, 1), 12'400);
  // Four times the health at weight 0.5 doubles the number: 12345 * 4^0.5 = 24690, then rounded.
  // Rounding first would end at 24600.
  EXPECT_EQ(combat_power::recommended(numbers, floors, 1, 2), 24'700);
  // A floor that is not listed leaves the stage's own number, while a stage that is not listed
  // gives 0.
  EXPECT_EQ(combat_power::recommended(numbers, floors, 1, 9), 12'300);
  EXPECT_EQ(combat_power::recommended(numbers, floors, 0, 1), 0);
  EXPECT_EQ(combat_power::recommended(numbers, floors, 3, 1), 0);
  EXPECT_STREQ(combat_power::rating(numbers, 600, 1000), "close");
  EXPECT_STREQ(combat_power::rating(numbers, 599, 1000), "low");
  EXPECT_STREQ(combat_power::rating(numbers, 0, 0), "ready");
  EXPECT_EQ(combat_power::text(-5), "0");
}

TEST(CombatRules, the_whole_part_of_a_sum_of_targets_counts) {
  const Value numbers = json::read_object(R"({"multi_target": {"excluded_heroes": ["lin"]}})");
  const Stats stats(json::read_object(R"({"multishot": 1.9995, "ricochet": -0.5})"));
  // The whole part is taken with a little tolerance, so a sum that ends just under 2 still counts
  // as 2. Negative sums stop at 0, and excluded heroes get 0 whatever their stats.
  EXPECT_EQ(combat_rules::multi_target_count(stats, numbers, "jane", Stat::MULTISHOT), 2);
  EXPECT_EQ(combat_rules::multi_target_count(stats, numbers, "jane", Stat::RICOCHET), 0);
  EXPECT_EQ(combat_rules::multi_target_count(stats, numbers, "lin", Stat::MULTISHOT), 0);
  EXPECT_EQ(combat_rules::defense_k(numbers, 5, 5, true), 100);
  // A constant of 0 works as 1, giving 100 / (100 + 1), so the reduction stays below 1.
  EXPECT_EQ(combat_rules::defense_reduction(100, 0), 100.0 / 101);
}

TEST(EquipmentStats, texts_show_what_a_bonus_is_and_what_changes) {
  auto totals = [](Modifiers entries) { StatLedger ledger; ledger.set_source("only", entries); return ledger.totals(); };
  constexpr auto FLAT = Modifier::FLAT, PERCENT = Modifier::PERCENT;
  using enum Stat;
  // Crit is itself a fraction, so flat and percent merge into one figure; for health they mean
  // different things and are shown side by side.
  EXPECT_EQ(equipment_stats::text(CRIT, totals({{CRIT, FLAT, 0.05}, {CRIT, PERCENT, 0.02}})), "+7%");
  EXPECT_EQ(equipment_stats::text(MAX_HP, totals({{MAX_HP, FLAT, 120}, {MAX_HP, PERCENT, 0.1}})), "+120 / +10%");
  EXPECT_EQ(equipment_stats::text(MAX_HP, totals({{MAX_HP, FLAT, 120}})), "+120");
  EXPECT_EQ(equipment_stats::text(MAX_HP, totals({})), "+0%");
  EXPECT_EQ(equipment_stats::text(HP_REGEN, totals({{REGEN_FLAT, FLAT, 12.5}})), "+12.5");
  EXPECT_EQ(equipment_stats::number(-3), "-3");
  // The colour follows the change, not the sign: +10% is red because it was +15% before. With
  // nothing to compare, a bonus is green and zero stays plain.
  const auto now = totals({{MAX_HP, PERCENT, 0.1}}), before = totals({{MAX_HP, PERCENT, 0.15}});
  EXPECT_EQ(equipment_stats::colored_text(MAX_HP, now, &before), "[color=#ce4d4d]+10%[/color]");
  EXPECT_EQ(equipment_stats::colored_text(MAX_HP, totals({{MAX_HP, FLAT, 50}})), "[color=#299d49]+50[/color]");
  EXPECT_EQ(equipment_stats::colored_text(MAX_HP, totals({})), "+0%");

  auto profile = veteran();
  const auto worn = equipment_stats::totals(*profile);
  EXPECT_EQ(equipment_stats::totals(*profile, "gone").percent, worn.percent);
  EXPECT_NE(equipment_stats::totals(*profile, "g5").percent, worn.percent);
  const auto rows = equipment_stats::breakdown(*profile);
  // Rows are read by position below, so their order matters: 3 is gems, 5 is guild. A shorter list
  // must stop the test here.
  ASSERT_EQ(rows.size(), 6u);
  EXPECT_TRUE(equipment_stats::is_zero(STR, rows[5].totals));  // no guild
  EXPECT_FALSE(equipment_stats::is_zero(STR, rows[3].totals));  // a ruby
}
