// What stands on a painted picture instead of on paper: light words with a dark rim, and the dark button beside a golden
// one. The same in every theme, since the picture is.
#pragma once
#include "game/look/pages.h"

namespace on_art {

inline constexpr Color LIGHT = rgb(0xfffbea), SOFT = rgb(0xd9d3ea), GOLD = rgb(0xffd66b);  // headings, secondary lines, accents

Label& words(Pages& game, Node& parent, Text words, Rect at, int size, Across across = Across::LEFT);
void ink(Label& label, float width = 3);  // the rim alone, 3 wide at most
void dark_button(Button& button);
void lock(Pages& game, Node& parent, Rect at);  // on a picture of what is still closed

}  // namespace on_art
