// The hover card of a drop: how rare it may be, and its options.
#pragma once
#include <string>
#include "base/value.h"

class Control;
class Game;

namespace drop_odds {

struct Drop {
  std::string slot, icon;                        // "glasses", and its picture
  int floor = 1;                                 // how difficult it is there
  Value rarities, options;                       // {tier: weight} of the item, and of each of its options
};
void attach(Game& game, Control& tile, Drop drop);

}  // namespace drop_odds
