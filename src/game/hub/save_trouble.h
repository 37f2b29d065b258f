// When the game begins and something is wrong with the save, the player is told what it means for them before they play on.
#pragma once
#include <string>

class Game;

namespace save_trouble {

void tell(Game& game, const std::string& error);  // the profile's, from loading it

// A save that came into the folder while the game ran, from a disk that was late or another device, was kept beside the game's
// own. It may be the one that the player cares for, so they choose.
void offer_other_save(Game& game);

}  // namespace save_trouble
