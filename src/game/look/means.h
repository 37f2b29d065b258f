// What pressing a button means, said where the button is made:
//
//   as(Means::BACK, game.button(page, "Back", at, …))
//
// From that it has its picture, its sound and its glow, whatever words stand on it now or later. A button that doesn't say has them by
// its English caption: so the pictures of "Cards" or "Mail" follow their word.
#pragma once
#include <cstdint>
#include "engine/controls/button.h"

enum class Means : uint8_t { BACK, CANCEL, CLOSE, QUIT, LEAVE, CONFIRM, CLAIM, CLAIMED };

Button& as(Means means, Button& button);
// Only the sound, for a button with a picture of its own or none.
Button& sounds_as(Means means, Button& button);
