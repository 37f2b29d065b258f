// Cards that no picture shows ready-made, gems and gear: in the frame of their rarity, with their name on its plate.
#pragma once
#include <functional>
#include <string>
#include "game/look/pages.h"

namespace framed_card {

inline constexpr double PALE = 0.42;              // of what the player does not own
PictureArea& empty(Node& parent, const std::string& tier, Rect at);  // only the frame
PictureArea& add(Pages& game, Node& parent, const std::string& tier, const Text& name, Rect at, bool owned = true);

// The same as one picture, drawn off the screen. It can be shown as long as `home` is there.
Picture print(Node& home, Vec2 size, const std::function<void(Node& card)>& draw);

}  // namespace framed_card
