// Skills grow with the tier of the hero's card. The skills document gives them at tier "sr"; this module makes the
// version for any other tier, and then lets the balance table have the last word.
#pragma once
#include <string>
#include "base/value.h"

namespace skill_balance {

double factor(const std::string& tier);
Value scaled(const Value& skill, const std::string& tier);

}  // namespace skill_balance
