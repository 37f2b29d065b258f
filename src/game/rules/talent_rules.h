// The tree of account talents: learning, resetting, and the bonuses that learned talents give every hero.
#pragma once
#include <string>
#include "base/value.h"
#include "game/rules/stat_ledger.h"

class PlayerProfile;

namespace talent_rules {

constexpr int PARENT_RANK = 5;  // what a talent's parents need before its first rank

Value config();                 // data/talents.json
int rank(const Value& state, const std::string& id);
Modifiers modifiers(const Value& state);
bool can_unlock(const Value& state, const std::string& id);
bool unlock(PlayerProfile& profile, const std::string& id);
bool reset(PlayerProfile& profile);
bool valid(const Value& account);

}  // namespace talent_rules
