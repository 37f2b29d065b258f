// Where a player fights or gathers: missions, boss hunts, the world boss, the garden.
#pragma once

class Game;

namespace play_drawer {

void open(Game& game, int chosen = 0);
bool waits(const Game& game);                  // something in one of them

}  // namespace play_drawer
