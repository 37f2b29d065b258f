// A run's end is seen before it is told: the last boss falls, or the bunker breaks, and only then the summary comes. Whoever
// leaves a fight that goes on has seen enough, and reads it at once.
#pragma once

class Game;

namespace last_moment {

void begin(Game& game);                             // nothing where there is nothing to see; a press ends it
bool passes(const Game& game);

}  // namespace last_moment
