// The hero grows during a run, level by level. What a new level offers to choose from: level_up.h.
#pragma once
#include <cstdint>

class Game;

namespace levels {

void gain_xp(Game& game, int64_t amount);  // what of it counts: half, with the hero's bonus
bool all_reached(const Game& game);        // from now on experience brings nothing
int64_t counted(int64_t amount);           // of so much, without a bonus

}  // namespace levels
