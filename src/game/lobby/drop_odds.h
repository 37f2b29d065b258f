// The hover card of a drop: how rare it may be, and its options.
#pragma once
#include <string>

class Control;
class Game;

namespace drop_odds {

void attach(Game& game, Control& tile, std::string slot, const std::string& stage, int floor);

}  // namespace drop_odds
