// When the game begins and something is wrong with the save, the player is told what it means for them before they play on.
#pragma once
#include <string>

class Game;

namespace save_trouble {

void tell(Game& game, const std::string& error);  // the profile's, from loading it

}  // namespace save_trouble
