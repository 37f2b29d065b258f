// The keys that no control has used. Still to join, with the fight: 1 to 6, Q, W, E and F.
#pragma once
#include "engine/system/input.h"

class Game;

namespace keys {
bool take(Game& game, const InputEvent& event);  // true: it goes no further
}
