// The camp, where the player is between runs: the clearing in the light of the hour, with their hero, and the ways to everything
// else (camp_hud.h).
#pragma once
#include <string>
#include <vector>

class Game;

namespace camp {

void open(Game& game);                      // anew when it is open
void rebuild_lobby(Game& game);             // in other colours or words, beneath the page that is open; nothing while it is not
bool play(Game& game);                      // presses the golden button; false where it can't be seen
void turn_hour(Game& game);                 // developers see it in the light of the next one, until it opens anew
std::vector<std::string> first_pictures();  // what to load before it is shown for the first time

}  // namespace camp
