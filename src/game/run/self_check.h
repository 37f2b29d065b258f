// The game plays by itself and says whether all went as it should: --smoke-test takes one short way through everything that a
// mission has, --campaign-test plays a whole one. Both end the program.
#pragma once
#include "base/task.h"

class Game;

namespace self_check {

Task smoke(Game& game);
Task campaign(Game& game);

}  // namespace self_check
