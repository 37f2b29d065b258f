// Some of the plain zombies keep their distance and spit. They are breeds of their own, made from the zombies' once; how many
// come grows with wave and stage. Stages with monsters of their own have none.
#pragma once
#include "game/fight/breeds.h"

namespace spitters {

std::vector<Breed> of(const std::vector<Breed>& zombies);  // each of them as a spitter; none while the data has them off
double share(const Game& game);                            // of the newcomers, now
const Breed& perhaps(Game& game, const Breed& newcomer);   // itself, or as a spitter

}  // namespace spitters
