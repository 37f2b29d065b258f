// Whatever covers the page for a moment has the keyboard too: a key closes it and goes no further. Without this Enter would
// press the button beneath once more, and Escape close the page under the card.
#pragma once
#include <functional>

class Control;

// From the moment it is in the tree until it goes. Keys without a use in the game (Alt, the volume) close nothing.
void own_keys(Control& card, std::function<void()> close);
