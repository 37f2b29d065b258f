// Keeps a player's record whole: fills in whatever an older game did not write yet, and rolls the day, the week and the
// pass over to now. Every rule that reads dated records runs it first; running it twice changes nothing.
#pragma once
#include <cstdint>
#include <string>
#include "base/value.h"

namespace state_rules {

constexpr int64_t MOST = 1'000'000'000'000;  // no count of the record grows beyond it
// A file may say 1e300. Beyond this a count is no longer exact, and adding to it could fail: such a record is refused.
constexpr int64_t MOST_READABLE = 9'000'000'000'000'000;

void initialize(Value& state);
void add_missing(Value& state, const std::string& key, const Value& otherwise);

// The sum of a count and what comes to it, or goes with a negative amount: never below 0, and never grown past MOST.
int64_t sum(int64_t held, int64_t amount);
// Adds to a count at the top of the record ("coins", "tickets"), or takes away with a negative amount. Whoever pays
// has tested the balance before. What would pass the limit is cut off, so the record always stays one that can be loaded.
void gain(Value& state, const std::string& key, int64_t amount);

}  // namespace state_rules
