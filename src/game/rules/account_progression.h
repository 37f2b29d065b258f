// The account's level, 1 to 100, which won runs raise and which brings talent points.
#pragma once
#include <string>
#include "base/value.h"

namespace account_progression {

constexpr int MAX_LEVEL = 100, EXP_PER_LEVEL = 1000, POINTS_PER_LEVEL = 5;

void initialize(Value& state);
int level(const Value& state);
// {account_exp, account_levels, talent_points, mithril}. `day`: on which it was won, else today.
Value reward_win(Value& state, const std::string& day = "");
bool valid(const Value& state);

}  // namespace account_progression
