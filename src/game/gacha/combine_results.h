// What came of combining. It is saved and waits in the player's record before anything is shown; leaving the page tells that it
// was seen, and until then whoever opens Combine comes here.
#pragma once
#include "base/value.h"

class Game;

namespace combine_results {

// As fusion_rules answers them: ten on a page, or 27 small ones. `first`: with which this page begins.
void open(Game& game, const Value& results, size_t first = 0);

}  // namespace combine_results
