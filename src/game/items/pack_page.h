// A stack of card packs: how many shall be opened? Opened by others as "packs", with the id of the pack.
#pragma once
#include <string>

class Game;

namespace pack_page { void open(Game& game, const std::string& id); }  // one of inventory_rules::catalog()
