// Stat keys and values in the words and numbers of the item pages.
#pragma once
#include <string>
#include <string_view>
#include "game/rules/stat_ledger.h"

namespace gear_stat_text {

std::string stat_name(std::string_view key);            // in the player's language; "skill_crit", which has no name, is SKILL CRIT
std::string signed_number(double value, int decimals = 2);  // "+5.25", "+5", "-0.5"

// What an item adds, as it is read: percentages, and HP a second.
double shown_value(const ItemStat& stat);               // 5.25 for 0.0525
std::string amount(const ItemStat& stat);               // "+5.25%", "+12 HP/s"
const char* unit(Stat stat);                            // of such an amount: "%", " HP/s"

}  // namespace gear_stat_text
