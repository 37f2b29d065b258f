// The bag of things on the items page: forge materials, card packs, food and monster cards, by category. A press on one opens
// what it leads to.
#pragma once
#include <functional>
#include <string>
#include "game/hub/game.h"

namespace things_tab {

// `choose`: the player wants to see another category, one of inventory_rules::CATEGORIES.
void add(Game& game, Node& body, Rect at, const std::string& category, std::function<void(const std::string&)> choose);
bool is_empty(const Game& game, const std::string& category);

// Things by their keys: "mithril", "food:carrot_soup", "monster:rat:ssr".
int64_t count(const Game& game, const std::string& key);   // how many the player has
void open_thing(Game& game, const std::string& key);       // what a press on it leads to

}  // namespace things_tab
