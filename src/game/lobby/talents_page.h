// The account's talents: three lanes of nodes that strengthen every hero. Each level brings points to learn them with.
#pragma once
#include <string>

class Game;

namespace talents_page {

void open(Game& game, std::string chosen = "str_0");

}  // namespace talents_page
