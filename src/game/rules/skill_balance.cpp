#include "game/rules/skill_balance.h"
#include "base/maths.h"
#include "base/package.h"
#include "game/rules/tiers.h"

namespace skill_balance {
namespace {

constexpr double FACTORS[] = {0.7, 0.8, 0.9, 1.0, 1.1, 1.3};
constexpr double TOXIN[] = {0.1, 0.12, 0.14, 0.16, 0.18, 0.2};

// What makes a skill strong. Shares end at 1, however high the tier.
struct Potency { const char* key; bool is_share; };
constexpr Potency POTENCY[] = {
  {"value", false}, {"chance", true}, {"crit_bonus", false}, {"crit_floor", true}, {"crit_damage_bonus", false},
  {"reload_speed_bonus", false}, {"boss_damage_bonus", false}, {"damage_multiplier", false}, {"travel_multiplier", false},
  {"burn_multiplier", false}, {"boss_burn_multiplier", false}, {"damage_per_second", false}, {"heal_fraction", true},
  {"attack_speed_bonus", false}, {"magazine_bonus", false}, {"headshot_damage_bonus", false}, {"headshot_chance_bonus", false},
  {"vulnerability_bonus", false}, {"max_hp_fraction", true}, {"pool_multiplier", false}, {"damage_increase", false},
};

// The table's word stands as it is written: nothing of it is scaled.
void apply_balance(Value& skill, Value& effect, int tier) {
  const auto& rule = package::document("data/skill_balance_v0821.json")[skill["id"].text()];
  const int place = std::max(0, tier);
  for (const auto& key : rule["remove"].items()) effect.erase(key.text());
  for (const auto& [key, value] : rule["fixed"].entries()) effect.set(key, value);
  for (const auto& [key, values] : rule["values"].entries()) effect.set(key, values[place]);
  if (rule.has("cooldown")) skill.set("cooldown_seconds", rule["cooldown"][place]);
}

}  // namespace

double factor(const std::string& tier) {
  const int place = tiers::place(tier);
  return place < 0 ? 1.0 : FACTORS[place];
}

Value scaled(const Value& original, const std::string& tier) {
  Value skill = original;
  Value effect = original["effect"];
  const double times = factor(tier);
  const int place = tiers::place(tier);
  const std::string type = effect["type"].text();
  bool has_strength = false;

  for (const auto& [key, is_share] : POTENCY) {
    const auto& value = effect[key];
    if (!value.is_number() || value.real() < 0) continue;
    const double grown = value.real() * times;
    effect.set(key, is_share ? maths::clamp(grown, 0.0, 1.0) : grown);
    has_strength = true;
  }
  for (size_t i = 0; i < effect["modifiers"].size(); i++) {
    effect.set("modifiers", i, "value", effect["modifiers"][i]["value"].real() * times);
    has_strength = true;
  }
  if (effect.has("multipliers")) {
    for (size_t i = 0; i < effect["multipliers"].size(); i++) effect.set("multipliers", i, effect["multipliers"][i].real() * times);
    has_strength = true;
  }
  // A skill whose strength is its length alone lasts longer instead.
  if (!has_strength && effect.has("duration_seconds")) effect.set("duration_seconds", effect["duration_seconds"].real() * times);

  if (type == "precision_lock" || type == "critical_headshot") effect.set("conditional_damage_multiplier", times);
  if (effect.has("int_bonus")) effect.set("int_bonus", effect["int_bonus"].real() * times);
  if (type == "evelyn_toxin") {
    effect.set("poison_multiplier", place < 0 ? 0.16 : TOXIN[place]);
    effect.set("duration_seconds", 5.0);
  }
  apply_balance(skill, effect, place);
  skill.set("effect", std::move(effect));
  return skill;
}

}  // namespace skill_balance
