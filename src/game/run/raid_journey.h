// To the arena of a raid (fight/raid.h) and home again. The social service opens each fight, and hears what it has brought.
#pragma once
#include "base/task.h"

class Game;

namespace raid_journey {

Task start(Game& game);                   // the player's active hero fights
void finish(Game& game, bool defeated);
void leave(Game& game);                   // whoever goes home in the middle has lost, with what was dealt so far

}  // namespace raid_journey
