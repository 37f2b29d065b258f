// Where something about a player's runs is kept until it is told or paid: each player of this device has files of their own.
#pragma once
#include <string>

class Game;

std::string player_file(const Game& game, const std::string& name);
