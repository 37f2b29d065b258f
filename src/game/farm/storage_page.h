// What the garden has given: seeds to plant, and produce to sell for Gold.
#pragma once
#include <string>

class Game;

namespace storage_page {

enum class Tab { SEEDS, PRODUCE };
// `plot`: the bed into which the chosen seed goes at once; -1: it is only chosen for the next one.
void open(Game& game, Tab tab = Tab::SEEDS, std::string chosen = "", int plot = -1);

}  // namespace storage_page
