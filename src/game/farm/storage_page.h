// What the garden has given: seeds to plant, and produce to sell for Gold.
#pragma once
#include <string>

class Game;

namespace storage_page {

enum class Tab { SEEDS, PRODUCE };
void open(Game& game, Tab tab = Tab::PRODUCE, std::string chosen = "");

}  // namespace storage_page
