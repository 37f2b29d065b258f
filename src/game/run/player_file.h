// Where something about a player's runs is kept until it is told or paid: each player of this device has files of their own.
#pragma once
#include <string>

class Game;

std::string player_file(const Game& game, const std::string& name);

// Call it before something is written there: what cannot be read may be all that is left of a victory, and gets a name of its own.
void spare_unread(const std::string& path);
