// Where every mission begins: five sectors, five difficulties each, what a fight there gives and how strong one should be.
#pragma once
#include <string>

class Game;

namespace mission_page {

void open(Game& game, std::string sector = "", int floor = 0);  // empty: the newest, at the difficulty that comes next
std::string newest_sector(const Game& game);

}  // namespace mission_page
