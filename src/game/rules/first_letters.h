// In their first days a player finds a letter of the camp in the mailbox when a new day begins: it names what lies unused and helps
// now, and leads there. Offline the game writes it, signed in the server does.
#pragma once
#include <string_view>
#include "base/value.h"

class PlayerProfile;

namespace first_letters {

Value due(const PlayerProfile& profile, const Value& content, const Value& data);     // none: there is nothing to write today
bool deliver(PlayerProfile& profile, const Value& content, const Value& data);
std::string_view leads_to(std::string_view mail_id);                                // the page it speaks of; empty: it is no such letter

}  // namespace first_letters
