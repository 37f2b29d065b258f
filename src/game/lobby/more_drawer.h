// Everything in the camp that is asked for less often.
#pragma once

class Game;

namespace more_drawer {

void open(Game& game);
bool waits(const Game& game);                   // behind one of its tiles

}  // namespace more_drawer
