// The run's card inventory: cards that have left their slots and still work, and the sets that are complete.
#pragma once

class Game;

namespace run_cards_page {

void open(Game& game);

}  // namespace run_cards_page
