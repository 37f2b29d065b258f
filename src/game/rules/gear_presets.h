// Three saved loadouts, one of which is worn.
#pragma once
#include <string>
#include <vector>
#include "base/value.h"

class PlayerProfile;

namespace gear_presets {

constexpr int COUNT = 3;

Value clean(const Value& state, const Value& slots);  // only pieces that still exist and fit
bool select(PlayerProfile& profile, int index);
std::vector<std::string> held(const Value& state);    // worn, or in a preset that is not the current one
bool valid(const Value& state);

}  // namespace gear_presets
