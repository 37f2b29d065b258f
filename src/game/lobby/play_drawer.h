// Where a player fights or gathers: missions, boss hunts, the world boss, the garden.
#pragma once
#include <string>

class Game;

namespace play_drawer {

void open(Game& game, int chosen = 0, std::string scene = "");  // the picture of the missions: any of the newest sector's, which then stays
bool waits(const Game& game);                  // something in one of them

}  // namespace play_drawer
