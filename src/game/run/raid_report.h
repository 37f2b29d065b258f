// What a raid has brought, until the social service knows of it. It waits in the player's record where no server owns that, else in
// a file of this device, so that neither a bad line nor the end of the game loses it. Told twice, it counts once.
#pragma once
#include "base/task.h"
#include "base/value.h"

class Game;

namespace raid_report {

bool keep(Game& game, const Value& result);  // from now on; false: it could not be saved
TaskOf<Value> send(Game& game);              // what is kept: the service's reply, or {error}. Nothing when nothing is
Task deliver(Game& game);                    // the same behind the scenes, again and again until it is known

}  // namespace raid_report
