// Formulas of the battle that rules and pages need without one, and the combat data that they read.
#pragma once
#include <cstdint>
#include <string>
#include "base/value.h"
#include "game/rules/stat_ledger.h"

class Random;

namespace combat_rules {

Value read_data();  // data/combat.json

// Extra targets of a shot: the whole part of the stat, none for heroes that the data leaves out.
int multi_target_count(const Stats& stats, const Value& data, const std::string& hero_id, Stat stat);
// How much defence halves a physical hit, by sector and floor.
double defense_k(const Value& data, int sector, int floor, bool special_mode = false);
// The share of a physical hit that defence takes off.
double defense_reduction(double defense, double k = 100);

// ---- what a hit does ----
struct Flags { bool critical = false, headshot = false; };
struct Multipliers { double critical = 1.5, headshot = 2; };
Flags roll(double headshot, double critical, Random& random, bool both_allowed = false, bool sure_headshot = false);
double emphasised(double damage, Flags flags, Multipliers by = {});  // both at once count for more than their product
double past_defense(double raw, double defense, double ignored = 0);
double past_magic_defense(double raw, double mdef, double ignored = 0);
double spread(Random& random);                                     // of every hit, either way: none is quite like another
double incoming(double raw, const Stats& stats, bool magical, double k = 100);  // what is left of an enemy's hit

int64_t xp_required(int level, const Value& data);  // to the next

}  // namespace combat_rules
