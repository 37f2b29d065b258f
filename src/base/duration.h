// How long something takes, as a clock shows it.
#pragma once
#include "base/format.h"

namespace duration {

inline std::string minutes(int64_t seconds) { return format::fill("%02d:%02d", seconds / 60, seconds % 60); }                          // "02:05", "75:00"
inline std::string hours(int64_t seconds) { return format::fill("%02d:%02d:%02d", seconds / 3600, seconds / 60 % 60, seconds % 60); }  // "01:02:05"

}  // namespace duration
