// Is there anything to claim on the daily pages, and how long is the day still?
#pragma once
#include <cstdint>
#include <string>
#include "base/value.h"

namespace daily_status {

bool claimable(const Value& state, const std::string& category = "");  // "Daily Quest", "Weekly Quest", "Progress" or all
int64_t seconds_left();                                               // of this day
std::string countdown();                                              // "05:12:59"

}  // namespace daily_status
