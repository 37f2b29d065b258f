// How the main scene begins, in the one order in which it works: the files of the chosen profile before its settings and its
// save are read; the settings before the language and the colours; the player before whatever shows what they own.
#pragma once
#include "base/task.h"

class Game;

namespace start_up {

void furnish(Game& game);   // what every page needs, also those of a test
Task begin(Game& game);     // then: the player, their settings and the camp, beneath the loading screen

}  // namespace start_up
