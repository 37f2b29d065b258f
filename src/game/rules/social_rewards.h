// What the social service awards: it keeps running totals for each player, and the record gets what is new in them, once.
#pragma once
#include "base/value.h"

namespace social_rewards {

// From a status reply into the record; true when something came in. Does not save.
bool credit_rewards(Value& state, const Value& reply);

}  // namespace social_rewards
