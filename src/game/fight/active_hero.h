// Who defends the wall: game.hero_id.
#pragma once
#include <string>
#include "base/value.h"

class Game;

namespace active_hero {

void choose_saved(Game& game);    // whom the player's record names, if they own them
bool choose(Game& game, const std::string& hero);  // one of the player's own, until they choose anew; false: not saved, all is as before
void refresh(Game& game);         // loadout and stats, as the player's record has them now; what a run had added is gone
void follow_record(Game& game);   // each frame: between two fights, whatever the player changes is in their stats at once
void read_pictures(Game& game);   // their moving pictures, as they are now in the package
void ensure_pictures(Game& game); // the same, where another hero's are still shown, or those of another quality
void let_go_of_pictures(Game& game);  // until the next fight
Value field_look(const Game& game);  // how their figure is cut out and sits in the nest

}  // namespace active_hero
