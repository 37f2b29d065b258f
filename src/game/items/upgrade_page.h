// UPGRADE / EQUIPMENT: one piece of gear in the forge, what the next level gives, and the hammer.
#pragma once
#include <string>

class Game;

namespace upgrade_page {

struct Look {
  std::string uid = {};                          // the piece in the forge; empty: none yet
  std::string slot = {};                         // the bag shows only gear for it; empty: all
  bool materials = false;                        // in place of the bag
  bool mithril = false;                          // one is used up for a better chance
};
// Opened by others as "upgrade", with {"uid"} or without.
void open(Game& game, const Look& look = {});

}  // namespace upgrade_page
