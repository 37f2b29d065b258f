// The left side of the Combine page: the gate, four places with what was picked, and in the gate what may come out.
#pragma once
#include <string>
#include "game/hub/game.h"

namespace combine_altar {

inline constexpr Vec2 SIZE{574, 396};
// `before`: what was picked until now; places that have changed since are seen to take it.
void add(Game& game, Node& parent, const std::string& mode, const std::string& tier, const Value& selected, const Value& before);

}  // namespace combine_altar
