// What heroes, stages and card tiers are called. Whatever the content does not know is shown by its id.
#pragma once
#include <string>
#include "game/hub/game.h"

namespace names {

inline Text hero(const Game& game, const std::string& id) { return exact(game.content["heroes"][id]["display_name"].text(id)); }  // the same in every language
inline Text stage(const Game& game, const std::string& id) { return english(game.content["stages"][id]["display_name"].text(id)); }
inline Text tier(const Game& game, const std::string& id) { return english(game.content["card_tiers"][id]["display_name"].text(id)); }

}  // namespace names
