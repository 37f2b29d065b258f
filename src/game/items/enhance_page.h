// UPGRADE / CARD: raises a hero's card by one level for crystals, and says before what that gives.
#pragma once
#include <string>
#include "base/task.h"

class Game;

namespace enhance_page {

struct Look {
  std::string hero = {};                         // one of the player's own; else who defends the wall
  Action gear = {};                              // back to the piece of gear that the player came from
  bool materials = false;                        // in place of the cards
};
// Opened by others as "enhance", with {"hero"} or without.
void open(Game& game, const Look& look = {});

}  // namespace enhance_page
