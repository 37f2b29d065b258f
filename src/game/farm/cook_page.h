// How many portions? The stove stays in sight, so one knows what the number is for; then what came off it is shown. The dishes
// are saved before the fire rises: whoever leaves meanwhile has them.
#pragma once
#include <cstdint>
#include <string>

class Game;

namespace cook_page {

int64_t most(const Game& game, const std::string& food);  // portions that can be cooked now
int64_t held(const Game& game, const std::string& crop);  // of what a recipe needs
void open(Game& game, const std::string& food);
void receipt(Game& game, const std::string& food, int64_t count);  // what came off the stove

}  // namespace cook_page
