// What a blow leaves on the bunker: claws where somebody struck, a ripple in the shield where a shot came in.
#pragma once
#include "game/fight/enemies.h"

namespace marks {

void claws(Game& game, const Enemy& attacker);
void ripple(Game& game);

}  // namespace marks
