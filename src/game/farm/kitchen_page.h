// Recipes: what a dish gives the hero in the next run, what it needs, and whether there is enough.
#pragma once
#include <string>

class Game;

namespace kitchen_page {

void open(Game& game, std::string food = "");
bool can_cook(const Game& game, const std::string& food);  // one of it, with what there is

}  // namespace kitchen_page
