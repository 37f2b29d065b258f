// COMBINE: four things of one rarity go into the altar, and one of the next may come out. Results that were not seen yet come
// first, whoever opens it. Others open it as "combine", with {"mode", "tier"} or without.
#pragma once
#include <string>
#include "base/value.h"

class Game;

namespace combine_page {

struct Look {
  std::string mode = "cards", tier = "common";
  Value selected = Value::list();                // an entry for each copy, see fusion_picks
  std::string stage = {};                        // of monster cards; empty: the first
};
void open(Game& game, const Look& look = {});

// Combines them, after a warning when upgraded gear is among them.
void confirm(Game& game, const Look& look);

}  // namespace combine_page
