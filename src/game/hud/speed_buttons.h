// How fast the fight goes by, as two buttons: the player's, once or twice as fast, where the run allows it; and the sixteenfold one
// of developers and testers. The rules stand in run/pace.h.
#pragma once
#include "engine/controls/button.h"

class Game;

namespace speed_buttons {

Button& add_double(Game& game, Node& parent, Rect at);
Button& add_test(Game& game, Node& parent, Rect at);

}  // namespace speed_buttons
