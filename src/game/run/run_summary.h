// How a run is told at its end: won or lost, what was done, what it gave, and where to go from here.
#pragma once
#include "base/task.h"

class Game;

namespace run_summary {

void open(Game& game);
Task open_when_settled(Game& game);  // after the end of a run, whether or not what it gave could be saved

}  // namespace run_summary
