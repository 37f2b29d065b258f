// Monster cards are combined stage by stage: which stage the Combine page shows, and a sheet over its list to choose another
// or to hide monsters of which there are too few. What is hidden the game remembers as long as it runs.
#pragma once
#include <functional>
#include <string>
#include "game/look/pages.h"

class Game;

namespace combine_stages {

std::string first();
Value in_stage(const Value& pool, const std::string& stage);
Value shown(const Value& pool);                  // of one stage: without what the player has hidden

// `pool`: all monster cards that there are, of every stage. `choose` builds the page anew with that stage.
using Choose = std::function<void(const std::string& stage)>;
void add_row(Game& game, Panel& page, Rect at, const std::string& stage, const Value& pool, const Choose& choose);
void add_sheet(Game& game, Panel& page, Rect at, const std::string& stage, const Value& pool, const Choose& choose);  // while it is open

}  // namespace combine_stages
