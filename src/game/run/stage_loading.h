// What a stage needs is there before anybody sees it: the monsters' pictures and sounds, and the hero's moving pictures. Two
// loading screens hide the wait, one on the way to a stage and one before the first wave; the second only shows when
// something is still missing. Nothing here blocks a frame. In a browser a download may get stuck: then the player can go back,
// and stands where they were before.
#pragma once
#include <string>
#include "base/task.h"

class Game;
class StartupLoading;

namespace stage_loading {

Task enter(Game& game, std::string stage, int floor, bool as_boss);
TaskOf<bool> before_deploy(Game& game);                       // false: the player went back

// ---- a raid: its boss and arena are asked for by whoever starts it, while the screen is up ----
Handle<StartupLoading> cover(Game& game, const char* name, const std::string& stage = "");  // keys rest from now on
TaskOf<bool> fetch_raid(Game& game, Handle<StartupLoading> screen);  // what a browser must have; false: the player went back
Task load_raid(Game& game, Handle<StartupLoading> screen);     // who fights
Task reveal_raid(Game& game, Handle<StartupLoading> screen);  // the field that stands by now

// The player looks at a defender: shortly after, when they still do, that hero's pictures begin to load.
Task warm(Game& game, std::string hero);

}  // namespace stage_loading
