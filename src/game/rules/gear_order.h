// The order in which the bag lists its gear, and the bag's "Sort": what is worn first, then by slot, rarity and level.
#pragma once
#include <string>
#include <vector>
#include "base/value.h"

class PlayerProfile;

namespace gear_order {

std::vector<std::string> sorted(const Value& state);
bool sort(PlayerProfile& profile);
// A piece leaves the stash, and the order with it; does not save.
void take_out(Value& state, const std::string& uid);

}  // namespace gear_order
