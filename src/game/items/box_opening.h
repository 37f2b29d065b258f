// Opens card boxes and shows their cards ten at a time. What was not shown yet waits in the player's record, so closing
// the reveal, or the game, loses nothing: opening "pending" goes on where it stopped.
#pragma once
#include <string>
#include "base/task.h"

class Game;

namespace box_opening {

Task open(Game& game, std::string box_id, int quantity = 1);

}  // namespace box_opening
