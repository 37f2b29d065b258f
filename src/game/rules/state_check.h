// May this record be loaded? A record answers for the rules of the game version that wrote it, so saves of every
// earlier version stay good; the parts that other modules own are checked by them.
#pragma once
#include "base/value.h"

namespace state_check {

bool valid(const Value& record);

}  // namespace state_check
