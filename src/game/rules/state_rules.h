// Keeps a player's record whole: fills in whatever an older game did not write yet, and rolls the day, the week and the
// pass over to now. Every rule that reads dated records runs it first; running it twice changes nothing.
#pragma once
#include "base/value.h"

namespace state_rules {

void initialize(Value& state);

}  // namespace state_rules
