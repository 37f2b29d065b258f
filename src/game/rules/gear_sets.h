// Gear sets: two, four or six worn pieces of one set give its bonus, the highest step alone.
#pragma once
#include <cstdint>
#include <string>
#include "base/random.h"
#include "base/value.h"
#include "game/rules/stat_ledger.h"

namespace gear_sets {

Value config();                                            // data/gear_sets.json
Value counts(const Value& state);                          // set id -> worn pieces
Modifiers modifiers(const Value& state);
double bonus(const Value& state, Stat stat);
std::string description(const std::string& set_id, const Value& state = {});  // for rich labels
int64_t quantity(int64_t base, double bonus, Random& random);  // more by the bonus; a fraction is a chance of one more

}  // namespace gear_sets
