#include "game/rules/combat_rules.h"
#include <algorithm>
#include <cmath>
#include "base/maths.h"
#include "base/must.h"
#include "base/package.h"

namespace combat_rules {

Value read_data() {
  Value data = package::document("data/combat.json");
  must(!data.empty(), "Invalid combat.json");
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

}  // namespace combat_rules
