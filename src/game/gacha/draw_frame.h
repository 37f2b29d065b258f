// The frame that the pages of draws share: GACHA with its purse, the tabs for cards, gems and Combine beside each other, and
// the large buttons that draw once or ten times.
#pragma once
#include <string>
#include "engine/controls/button.h"
#include "engine/controls/panel.h"

class Game;

namespace draw_frame {

enum class Tab { CARDS, GEMS, COMBINE };
inline constexpr Rect HALL{204, 76, 818, 526};  // what is left for the open tab

Panel& open(Game& game, Text title, Tab tab);   // after menu_route

// "x10" beside the picture of what it costs. `enough`: can the player pay for it?
Button& roll_button(Game& game, Node& parent, Rect at, int count, const std::string& pays, bool enough, Action roll, int size);
void call(Node& parent, Button& roll);          // the one that shall be pressed: gold, in a halo of its own

}  // namespace draw_frame
