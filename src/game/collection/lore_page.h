// What is told about a hero, and about the world around the wall. Others open it as "lore", with {"hero": "jane"}.
#pragma once
#include <string>

class Game;

namespace lore_page { void open(Game& game, const std::string& hero, bool world = false); }
