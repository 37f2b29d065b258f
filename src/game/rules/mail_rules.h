// The mailbox. A mail is claimed whole or not at all: when one attachment finds no room, nothing is taken out.
#pragma once
#include <string>
#include "base/value.h"

class PlayerProfile;

namespace mail_rules {

void initialize(Value& state);
bool pending(const PlayerProfile& profile);
bool sync(PlayerProfile& profile);
bool valid(const Value& state);
bool claim(PlayerProfile& profile, const std::string& id);

}  // namespace mail_rules
