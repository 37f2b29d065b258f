// Where gear is worn, and all bags lie: ITEMS in the camp, and CONFIRM FIELD LOADOUT as the last page before a run.
#pragma once
#include <string>

class Game;

namespace items_page {

enum class Tab { THINGS, GEAR, MATERIALS };
struct Look {
  Tab tab = Tab::GEAR;
  std::string category = "all";                // of the things
  bool before_run = false;
};
void open(Game& game, const Look& look = {});  // opened by others as "items", with {"tab": "things", "category": "food"}

}  // namespace items_page
