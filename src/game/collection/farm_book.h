// The collection book's pages of what the garden grows and the kitchen cooks. Whatever the player once held is discovered, and
// its bonus stays for good.
#pragma once
#include <string>

class Game;

namespace farm_book { void open(Game& game, const std::string& tab, const std::string& item = {}); }  // tab: "Produce" or "Food"
