// The hero between what they wear: six places, three presets. A press on a piece takes it off; a right press or a long touch
// opens it. On a small window the column is lower, its words are larger, and the page puts the presets elsewhere.
#pragma once
#include <functional>
#include "game/hub/game.h"

namespace worn_gear {

// The room below is the page's own.
Control& add(Game& game, Node& body, Vec2 at, const std::function<void()>& taken_off);
void add_presets(Game& game, Node& parent, Rect at, const std::function<void()>& chosen);
void greet(Game& game, const std::string& slot);  // what was just put on springs into its place

}  // namespace worn_gear
