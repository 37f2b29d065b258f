// All slots are full: which card goes for the new one? The fight goes on behind it.
#pragma once
#include <cstddef>

class Game;

namespace card_swap_page {

void open(Game& game, size_t card);

}  // namespace card_swap_page
