// Which pieces nothing may use up: those the player locked, wears, or keeps in another preset.
#pragma once
#include <string>
#include <unordered_set>
#include "base/value.h"

class PlayerProfile;

namespace gear_lock {

bool is_locked(const Value& state, const std::string& uid);
bool is_held(const Value& state, const std::string& uid);
std::unordered_set<std::string> protected_uids(const Value& state);
bool blocked(const Value& state, const std::string& uid);        // either of them
std::string reason(const Value& state, const std::string& uid);  // English, empty when it is free
bool set_locked(PlayerProfile& profile, const std::string& uid, bool locked);

}  // namespace gear_lock
