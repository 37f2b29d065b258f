// How what a run has earned enters the player's record: once, whatever stands in the way. A run is owed from its deploy until
// its rewards are saved; while that fails, every way out of it is closed and the next attempt follows by itself.
//
// Signed in, the server settles a run and its answer is the record.
#pragma once

class Game;

namespace settlement {

// Claims an ended run that is still owed. True when nothing is owed any more, or the fight still goes on; false: it could
// not be saved, and game.run.reward_result says why.
bool settle_progress(Game& game);

// The last wave is beaten: from here on nothing takes the mission from the player, though the fight goes on.
void settle_mission_win(Game& game);

}  // namespace settlement
