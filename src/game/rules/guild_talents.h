// The bonuses that a guild's active skills give all its members.
#pragma once
#include <string>
#include "base/value.h"
#include "game/rules/stat_ledger.h"

class PlayerProfile;

namespace guild_talents {

constexpr int MAX_RANK = 10;

Value definitions();                                     // data/guild_talents.json
Modifiers modifiers(const Value& guild);
std::string title(const std::string& id);                // in the player's language
void apply(PlayerProfile& profile, const Value& guild);  // anything but a guild's record clears it

}  // namespace guild_talents
