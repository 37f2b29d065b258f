// Formulas of the battle that rules and pages need without one, and the combat data that they read.
#pragma once
#include <cstdint>
#include <string>
#include "base/value.h"
#include "game/rules/stat_ledger.h"

namespace combat_rules {

Value read_data();  // data/combat.json

// Extra targets of a shot: the whole part of the stat, none for heroes that the data leaves out.
int multi_target_count(const Stats& stats, const Value& data, const std::string& hero_id, Stat stat);
// How much defence halves a physical hit, by sector and floor.
double defense_k(const Value& data, int sector, int floor, bool special_mode = false);
// The share of a physical hit that defence takes off.
double defense_reduction(double defense, double k = 100);

}  // namespace combat_rules
