// Gear that is dragged from the bag, and what it can be dropped on. While a run is on, what is worn stays as it is: nothing
// can be picked up.
#pragma once
#include <functional>
#include <string>
#include "game/hub/game.h"

namespace gear_drop {

void carry(Game& game, Control& tile, const std::string& uid);                                     // it can be dragged from here
void take(Game& game, Control& area, std::function<void(const std::string& uid)> accept);  // and dropped here

}  // namespace gear_drop
