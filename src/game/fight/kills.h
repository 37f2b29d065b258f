// What a kill gives, in the one order in which it is given. Everything that takes health from an enemy calls this afterwards,
// and whoever killed it, it counts once.
#pragma once

class Game;
struct Enemy;

namespace kills {

void settle(Game& game, Enemy& enemy);              // nothing for one who lives, or has left the field already

}  // namespace kills
