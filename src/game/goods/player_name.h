// The player's own name, as others see it: the one of the record, else the one given at the first start.
#pragma once
#include <string>

class Game;

std::string player_name(const Game& game, const char* nameless = "");  // for one without any: "You", "Player"

// As it stands on a board. Who had no name is "Player" on those that this device keeps, in whatever language that was.
std::string name_on_board(const Game& game, const std::string& written);
