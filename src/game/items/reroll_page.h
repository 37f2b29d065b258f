// REROLL OPTIONS: rolls chosen common options of a piece of gear again, or gives it to another set.
#pragma once
#include <string>
#include <vector>

class Game;

namespace reroll_page {

struct Look {
  std::string uid = {};                          // the piece; empty: none yet
  std::vector<int> ticked = {};                  // places of its common options, in the order in which they were ticked
  bool set_mode = false;                         // another set, not other options
};
// Opened by others as "reroll", or as "reroll_set" for another set.
void open(Game& game, const Look& look = {});

}  // namespace reroll_page
