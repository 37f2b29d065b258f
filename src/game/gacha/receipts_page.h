// REWARDS: rare hero cards that were won wait here for three days. The player may roll for another hero, chooses among those
// rolled, and claims. Others open it as "rewards".
#pragma once
#include <string>

class Game;

namespace receipts_page { void open(Game& game, const std::string& receipt = {}, int page = 0); }
