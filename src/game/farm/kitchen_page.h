// Recipes: what a dish gives the hero in the next run, what it needs, and whether there is enough.
#pragma once
#include <cstdint>
#include <string>

class Game;

namespace kitchen_page {

void open(Game& game, std::string food = "");
int64_t most(const Game& game, const std::string& food);  // portions that can be cooked now

}  // namespace kitchen_page
