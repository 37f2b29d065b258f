// What a blow leaves on the bunker: claws where somebody struck, a ripple in the shield where a shot came in,
// and rubble where it broke.
#pragma once
#include "game/fight/enemies.h"

class Canvas;

namespace marks {

void claws(Game& game, const Enemy& attacker);
void ripple(Game& game);
void crack(Game& game);                              // a heavy blow: stones fly
void crumble(Game& game);                            // the bunker shows what it has suffered: dust and a few stones
void mend(Game& game);                               // it has been healed: stars rise where stones come back
void breach(Game& game);                             // the bunker breaks
void draw_smoke(Canvas& canvas, double now);         // from the gap of one that is about to

}  // namespace marks
