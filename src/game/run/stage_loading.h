// What a stage needs is there before anybody sees it: the monsters' pictures and sounds, and the hero's moving pictures. Two
// loading screens hide the wait, one on the way to a stage and one before the first wave; the second only shows when
// something is still missing. Nothing here blocks a frame.
#pragma once
#include <string>
#include <vector>
#include "base/task.h"

class Game;

namespace stage_loading {

Task enter(Game& game, std::string stage, int floor, bool as_boss);
Task before_deploy(Game& game);

// The player looks at a defender: shortly after, when they still do, that hero's pictures begin to load.
Task warm(Game& game, std::string hero);

}  // namespace stage_loading
