// The only place where battle time passes. The same step serves the frame loop, at any play speed, and the fights that nobody
// watches: tests, benchmarks, the balance report.
#pragma once

class Game;

namespace battle {

void step(Game& game, double seconds);              // nothing outside a fight
bool on(const Game& game);                          // a wave or its boss is on
bool in_reach(const Game& game);                    // for hands: no page lies over the field

}  // namespace battle
