// What one hero's card is worth in each tier, before any gear: its numbers beside those of the card that the player has, and
// its skills. Others open it as "card_guide", with {"hero": "jane", "tier": "ssr"}.
#pragma once
#include <string>

class Game;

namespace card_guide_page { void open(Game& game, const std::string& hero, const std::string& tier); }
