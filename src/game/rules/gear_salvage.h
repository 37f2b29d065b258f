// Turns an upgraded piece of gear back into part of the iron that its upgrades took.
#pragma once
#include <cstdint>
#include <string>
#include "base/value.h"

class PlayerProfile;

namespace gear_salvage {

constexpr int RETURN_PERCENT = 20;

int64_t attempts(const Value& piece);  // at the forge
int64_t returns(const Value& piece);   // iron
std::string reason(const Value& state, const std::string& uid);  // why not: English, empty when it can be done
bool salvage(PlayerProfile& profile, const std::string& uid);

}  // namespace gear_salvage
