// Reads what a fight needs from the data, the map and the player's record, once, so that no step asks for anything by name.
#pragma once

class Game;

namespace battle_setup {

void prepare(Game& game);                           // for the hero and the stage that are chosen now; the field is empty

}  // namespace battle_setup
