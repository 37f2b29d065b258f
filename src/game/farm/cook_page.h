// How many portions? The stove stays in sight, so one knows what the number is for; then what came off it is shown. The dishes
// are saved before the fire rises: whoever leaves meanwhile has them.
#pragma once
#include <cstdint>
#include <string>
#include "base/color.h"

class Game;

namespace cook_page {

int64_t most(const Game& game, const std::string& food);  // portions that can be cooked now
int64_t held(const Game& game, const std::string& crop);  // of what a recipe needs
inline constexpr Color SHORT = rgb(0xc83f45), ENOUGH = rgb(0x23863e);  // the ink of those amounts
void open(Game& game, const std::string& food);

}  // namespace cook_page
