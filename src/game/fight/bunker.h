// The bunker that is defended: what a blow takes from the hero behind its wall, and what comes back with time.
#pragma once

class Game;

namespace bunker {

void recover(Game& game, double seconds);
void strike(Game& game, double attack, bool magical);  // by an enemy; the last one ends the run

}  // namespace bunker
