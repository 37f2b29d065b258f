// Where the hero stands and where the movable controls of the HUD lie: each map has its own layout, and missions share one that
// goes before it. Hunts keep the map's.
#pragma once
#include <string>
#include <string_view>
#include "base/value.h"

class Game;

namespace mission_layout {

Value hero(const Game& game);                  // position and scale, by the layout that holds for this stage
Value saved(const Game& game, std::string_view id);  // of one control; empty when missions leave it to the map
bool apply(Game& game, const std::string& file = "");  // to what is on the screen; false: there is none, or it is not valid
bool save(const Game& game, const std::string& file = "");  // as the developer's tools have it now; false: not written, or a hunt is on
std::string& runtime_path();                   // the file that missions share, where no other is named
void arrange(Game& game);                      // as the map says, then as all missions do: whenever something new is there

}  // namespace mission_layout
