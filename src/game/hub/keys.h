// The keys that no control has used: Escape everywhere; in a fight 1 to 6 for the bag, Q, W and E for skills, F for a reload.
#pragma once
#include "engine/system/input.h"

class Game;

namespace keys {
bool take(Game& game, const InputEvent& event);  // true: it goes no further
}
