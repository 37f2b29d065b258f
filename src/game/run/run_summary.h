// How a run is told at its end: won or lost, what was done, what it gave, and where to go from here.
#pragma once

class Game;

namespace run_summary {

void open(Game& game);

}  // namespace run_summary
