// Where gear is worn, and all bags lie: ITEMS in the camp, and CONFIRM FIELD LOADOUT as the last page before a run.
#pragma once
#include <string>

class Game;

namespace items_page {

enum class Tab { STATS, THINGS, GEAR, MATERIALS };  // a wide window always shows the stats, beside the gear
struct Look {
  Tab tab = Tab::GEAR;
  std::string category = "all";                // of the things
  bool before_run = false;
};
// Opened by others as "items", with {"tab": "gear"}, or "things" and a "category", or "materials". Without a tab that is
// things in the camp, and gear on the battlefield.
void open(Game& game, const Look& look = {});

}  // namespace items_page
