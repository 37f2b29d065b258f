// The hero between what they wear: six places, three presets. A press on a piece takes it off; a right press or a long touch
// opens it.
#pragma once
#include <functional>
#include "game/hub/game.h"

namespace worn_gear {

constexpr Vec2 SIZE{348, 586};
// The room below the presets is the page's own.
Control& add(Game& game, Node& body, Vec2 at, std::function<void()> taken_off, std::function<void()> preset_chosen);
void greet(Game& game, const std::string& slot);  // what was just put on springs into its place

}  // namespace worn_gear
