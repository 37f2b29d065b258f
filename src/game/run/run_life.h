// The life of one run: the hero takes the wall, the run ends, and everything is as before it. What happens in between is the
// fight's (game/fight/battle.h); how the player comes to a stage and home again is told in journey.h.
#pragma once
#include "base/task.h"

class Game;
class Value;

namespace run_life {

void follow(Game& game);               // whatever the fight tells is seen to from now on
Task deploy(Game& game);               // the chosen defender, on the stage that is open; the first wave begins
void take_wall(Game& game, const Value& begun);  // {run_id, pace, foods}: the fight begins at once
void finish(Game& game, bool won);     // a cleared mission counts as won whatever follows; a second call changes nothing
bool reset(Game& game);                // back to the choice of a defender. False: the last run is not settled yet

}  // namespace run_life
