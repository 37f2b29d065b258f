// A run at home, a hunt too, is written down when it begins and after each wave. Should the game end with it, however that comes,
// the next start settles it as lost, or as won when only the disk stood in the way: what was earned until then is the player's.
// There is one note: no run begins before the last one is settled. (Signed in, the server knows of the run: online/server_run.h.)
#pragma once

class Game;

namespace unfinished_run {

void note(const Game& game, bool won = false);
void forget(const Game& game);                  // it has been settled, or given up
bool settle(Game& game);                        // the player sees what it gave. False: it could not be saved, and still waits

}  // namespace unfinished_run
