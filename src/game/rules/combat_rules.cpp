#include "game/rules/combat_rules.h"
#include <algorithm>
#include <cmath>
#include "base/journal.h"
#include "base/maths.h"
#include "base/package.h"
#include "base/random.h"

namespace combat_rules {

Value read_data() {
  Value data = package::document("data/combat.json");
  if (data.empty()) journal::warn("Invalid combat.json");  // the game tells its player so, and does not begin
  return data;
}

int multi_target_count(const Stats& stats, const Value& data, const std::string& hero_id, Stat stat) {
  if (data["multi_target"]["excluded_heroes"].lists(hero_id)) return 0;
  return int(std::clamp(std::floor(stats[stat] + 0.001), 0.0, 1e6));  // sums such as 2.9995 count as 3
}

double defense_k(const Value& data, int sector, int floor, bool special_mode) {
  const auto& defense = data["player_defense"];
  if (defense.empty()) return 100;
  if (special_mode) return defense["k_special_modes"].real(100);
  const double by_stage = defense["k_base"].real() + std::max(0, sector - 1) * defense["k_per_stage"].real();
  return by_stage * (1 + std::max(0, floor - 1) * defense["k_per_floor"].real());
}

double defense_reduction(double defense, double k) {
  const double held = std::max(0.0, defense);
  return held / (held + std::max(1.0, k));
}

// A chance of nothing or of certainty rolls all the same, a headshot that is sure does not.
Flags roll(double headshot, double critical, Random& random, bool both_allowed, bool sure_headshot) {
  Flags flags;
  flags.headshot = sure_headshot || random.chance(headshot);
  flags.critical = (both_allowed || !flags.headshot) && random.chance(critical);
  return flags;
}

double emphasised(double damage, Flags flags, Multipliers by) {
  if (flags.critical && flags.headshot) return damage * (by.critical + by.headshot) * 2;
  if (flags.critical) return damage * by.critical;
  return flags.headshot ? damage * by.headshot : damage;
}

double past_defense(double raw, double defense, double ignored) {
  const double held = std::max(0.0, defense) * (1 - maths::clamp(ignored, 0.0, 1.0));
  return std::max(0.0, raw) * 100 / (100 + held);
}

double past_magic_defense(double raw, double mdef, double ignored) {
  return std::max(0.0, raw) * (1 - maths::clamp(mdef, 0.0, 0.75) * (1 - maths::clamp(ignored, 0.0, 1.0)));
}

double spread(Random& random) { return random.real(0.8, 1.2); }

double incoming(double raw, const Stats& stats, bool magical, double k) {
  if (magical) return past_magic_defense(raw, stats[Stat::MDEF]);
  return std::max(0.0, raw) * (1 - defense_reduction(stats[Stat::DEF], k));
}

int64_t xp_required(int level, const Value& data) { return data["xp_base"].whole() + level * data["xp_per_level"].whole(); }

}  // namespace combat_rules
