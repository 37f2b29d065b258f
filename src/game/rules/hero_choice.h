// Who defends the wall. The hub's own choosing (stats, pictures) stands on this one change of the record.
#pragma once
#include <string>
#include "base/value.h"

class PlayerProfile;

namespace hero_choice {

// False during a run, and for a hero whom the player does not own or nobody knows.
bool select(PlayerProfile& profile, const Value& content, const std::string& hero_id);

}  // namespace hero_choice
