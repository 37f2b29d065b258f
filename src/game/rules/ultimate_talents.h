// Extra targets that collections and ultimate talents give a hero's shots.
#pragma once
#include <string>
#include "base/value.h"
#include "game/rules/stat_ledger.h"

namespace ultimate_talents {

Modifiers multi_target_modifiers(const Value& state, const Value& hero);

}  // namespace ultimate_talents
