// The camp, where the player is between runs. So far it is the clearing in the light of the hour, with their hero, the clock
// and the way to the menu; its other parts join with the lobby.
#pragma once
#include <string>
#include <vector>

class Game;

namespace camp {

void open(Game& game);                      // anew when it is open
void rebuild_lobby(Game& game);             // in other colours or words, beneath the page that is open; nothing while it is not
std::vector<std::string> first_pictures();  // what to load before it is shown for the first time

}  // namespace camp
