// Skills that load the weapon: for so many attacks its shots are surer, stronger, or more. Any hero can have them.
#pragma once
#include "game/fight/crafts.h"

namespace charges {

extern const SkillCraft SURE_HEADSHOTS, OVERDRIVE, TRACERS, FLOW, GOLDEN_ROUNDS;

}  // namespace charges
