// Stat keys and values in the words and numbers of the item pages.
#pragma once
#include <string>
#include <string_view>

namespace gear_stat_text {

std::string stat_name(std::string_view key);            // in the player's language; "skill_crit", which has no name, is SKILL CRIT
std::string signed_number(double value, int decimals = 2);  // "+5.25", "+5", "-0.5"

}  // namespace gear_stat_text
