// What a blow leaves on the bunker: claws where somebody struck, a ripple in the shield where a shot came in,
// and rubble where it broke.
#pragma once
#include "game/fight/enemies.h"

namespace marks {

void claws(Game& game, const Enemy& attacker);
void ripple(Game& game);
void crack(Game& game);                              // a heavy blow: stones fly
void breach(Game& game);                             // the bunker breaks

}  // namespace marks
