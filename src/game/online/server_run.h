// A run as the server knows it: begun there before the fight, and reported at its end. It is asked and answered here; what
// becomes of the run is for run/settlement.h to say.
//
// A report is kept on this device until the server has answered it for good, and always goes under the same number. So it
// comes through a lost reply, another sign-in and the end of the program, and is paid once.
#pragma once
#include "base/task.h"
#include "base/value.h"

class Game;

namespace server_run {

TaskOf<Value> begin(Game& game);             // the stage that is open: {run_id, pace, foods}, or {error}
TaskOf<Value> give_up(Game& game);           // {error} when the server has not heard of it

// What the run gave; or {error}, and `final` when the server will never take it. Reported again it is the same report,
// whatever has happened in the fight since.
TaskOf<Value> report(Game& game, bool won);
void keep_report(Game& game, bool won);      // nobody is signed in any more: it goes out after the next sign-in

bool for_good(const Value& reply);           // a refusal that no other try will change

// After signing in: what this player's last game could not report any more, until the server has answered. He reads what it
// gave, or why it gives nothing.
Task report_last(Game& game);

}  // namespace server_run
