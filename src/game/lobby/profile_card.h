// The player as others see them: face, name, strength and level, on the background of their choice.
#pragma once
#include <string>
#include "game/hub/game.h"

namespace profile_card {

inline constexpr Vec2 SIZE{372, 92};

// Another look to try; what is empty stays as it is.
struct Dress { std::string background; Value portrait; std::string frame; };

Control& add(Game& game, Node& parent, Vec2 at);
void refresh(Game& game);                        // in the camp: the player looks otherwise now
Control& preview(Game& game, Node& parent, Vec2 at, const Dress& look);  // nothing on it can be pressed

}  // namespace profile_card
