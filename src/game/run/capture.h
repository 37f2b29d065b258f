// "--capture-game" on the command line: a moment of a fight that nobody plays, as a picture in the player's folder, and one of the
// hero's stats beside it. Then the program ends. One look tells whether a build can draw, on any machine.
#pragma once
#include "base/task.h"

class Game;

namespace capture {

Task take(Game& game);

}  // namespace capture
