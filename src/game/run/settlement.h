// How what a run has earned enters the player's record: once, whatever stands in the way. A run is owed from its deploy until
// its rewards are saved; while that fails, every way out of it is closed and the next attempt follows by itself.
//
// Signed in, the server settles a run and its answer is the record. Asking takes a while, and the answer may get lost.
#pragma once
#include "base/task.h"

class Game;

namespace settlement {

// Claims an ended run that is still owed. True when nothing is owed any more, or the fight still goes on; false: it is not
// saved yet. Signed in, the server is asked then, and game.run.reporting says how long. What went wrong is the `error` of
// game.run.reward_result; one that is `final` has ended the matter, and the run gives nothing.
bool settle_progress(Game& game);
enum class Wait { SEEN, UNSEEN };
TaskOf<bool> settle(Game& game, Wait wait = Wait::SEEN);  // the same, with the server's answer; nothing can be pressed until then, or all

bool owes(const Game& game);          // does the run still have to be claimed, as far as it got?

// The last wave is beaten: from here on nothing takes the mission from the player, though the fight goes on.
void settle_mission_win(Game& game);

}  // namespace settlement
