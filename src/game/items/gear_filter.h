// Narrows a list of gear to pieces with one stat, of one set, or of none. What is chosen holds for the bag and the market, on
// every page, until the game ends.
#pragma once
#include <functional>
#include <vector>
#include "game/hub/game.h"

namespace gear_filter {

bool active();
bool matches(const Value& piece);   // a record as in the player's "gear"

// The button that names the choice. While it is open, all that `pieces` have to offer lies over `panel`. `changed`: show the
// list anew, from its beginning.
Button& add(Game& game, Node& body, Rect at, Rect panel, const std::vector<Value>& pieces, std::function<void()> changed);

}  // namespace gear_filter
