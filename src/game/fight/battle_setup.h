// Reads what a fight needs from the data, the map and the player's record, once, so that no step asks for anything by name.
#pragma once
#include "base/value.h"

class Game;

namespace battle_setup {

// For the hero and the stage that are chosen now: the field is empty, the hero rested and fed.
void prepare(Game& game, const Value& foods = {});
void clear(Game& game);                             // nobody on the field, no run on; all that is shown is what a new one begins with

// Another field, until another stage is chosen: hero and "+" stand where it says, whatever layouts say. Also beneath a fight that goes
// on, which ends at the new wall.
void apply_map_profile(Game& game, const Value& map);

}  // namespace battle_setup
