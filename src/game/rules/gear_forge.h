// Makes worn things better: raises a piece's level, and rolls its options, set and potential again.
// Each operation is one all-or-nothing change of the player's record; online the server makes it.
#pragma once
#include <cstdint>
#include <string>
#include "base/random.h"
#include "base/value.h"

class PlayerProfile;

namespace gear_forge {

inline constexpr int64_t SET_REROLL_IRON = 500, REROLL_POTENTIAL = 5;  // the latter for either kind of roll
int64_t reroll_price(int count);                       // iron for so many options at once; 0 when that cannot be
int chance(const Value& piece, bool mithril = false);  // in percent
bool mithril_helps(const Value& piece);                     // where it adds nothing, no page offers it
bool can_upgrade(const Value& state, const Value& piece);  // it has potential left, and the player can pay

// One attempt at the next level: {success, level, potential, chance}, empty when refused.
Value upgrade(PlayerProfile& profile, const std::string& uid, bool mithril, Random& random);
bool reroll(PlayerProfile& profile, const std::string& uid, const Value& selected, Random& random);  // places of common options
bool reroll_set(PlayerProfile& profile, const std::string& uid, Random& random);
bool repotential(PlayerProfile& profile, const std::string& uid, Random& random);

}  // namespace gear_forge
