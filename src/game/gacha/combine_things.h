// What can be combined, wherever it is shown: hero cards, gear, gloves and monster cards go by one name each, a hero's or
// monster's id or the uid of a piece.
#pragma once
#include <array>
#include <string>
#include "game/hub/game.h"

namespace combine_things {

struct Mode { const char *id, *caption; int columns; bool cards; };  // `columns`: of its list
inline constexpr std::array<Mode, 4> MODES = {{{"cards", "Cards", 4, true}, {"gear", "Loadout", 5, false}, {"gloves", "Gloves", 5, false}, {"monsters", "Monsters", 4, true}}};
const Mode& mode(const std::string& id);
std::string next_tier(const std::string& tier);

Text name(const Game& game, const std::string& mode, const std::string& id);
// Cards fill the place, gear lies on the colour of its rarity.
void add_picture(Game& game, Node& parent, const std::string& mode, const std::string& tier, const std::string& id, Rect at);

}  // namespace combine_things
