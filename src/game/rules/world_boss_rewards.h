// After each fight against the world boss the player may take one reward of the day: three in all, one after another.
// How many fights there were comes from the social service's status; what was taken stands in the record.
#pragma once
#include <string>
#include "base/value.h"

class PlayerProfile;

namespace world_boss_rewards {

constexpr int TRIES = 3, TICKETS = 3, PICK_AXES = 1;

int played(const Value& status);                          // fights of the day
int claimed(const Value& state, const std::string& day);  // rewards taken that day
bool claimable(const Value& state, const std::string& day, int played, int index);
bool any_claimable(const Value& state, const Value& status);
bool claim(PlayerProfile& profile, const std::string& day, int index, int played);

}  // namespace world_boss_rewards
