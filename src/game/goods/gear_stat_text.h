// Stat keys and values in the words and numbers of the item pages.
#pragma once
#include <string>
#include <string_view>
#include "game/rules/gear.h"

namespace gear_stat_text {

std::string stat_name(std::string_view key);            // in the player's language; "skill_crit", which has no name, is SKILL CRIT
std::string signed_number(double value, int decimals = 2);  // "+5.25", "+5", "-0.5"

// What an item adds, as it is read: percentages, and HP a second.
double shown_value(const ItemStat& stat);               // 5.25 for 0.0525
std::string amount(const ItemStat& stat);               // "+5.25%", "+12 HP/s"
const char* unit(Stat stat);                            // of such an amount: "%", " HP/s"

// All that a piece adds, line by line, for rich labels: its common stats, its fixed ones and its potential, or one of the
// first two alone. `next`: with what the common ones are after one more upgrade.
enum class Part { ALL, COMMON, FIXED };
std::string text(const gear::Definition& piece, bool next = false, Part part = Part::ALL, int star_size = 18);

}  // namespace gear_stat_text
