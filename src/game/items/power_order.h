// Gear by the combat power that the player's hero has with it. To know that means to work out the hero for each piece, so it is
// done a little in every frame and remembered until hero or gear change. Meanwhile they stay in the order that was known last.
#pragma once
#include <string>
#include <vector>
#include "game/hub/game.h"

namespace power_order {

bool work_out(const Game& game, const std::vector<std::string>& uids, double seconds);  // for so long; true when all are known
std::vector<std::string> sorted(const Game& game, std::vector<std::string> uids);       // what is worn first, then the strongest

}  // namespace power_order
