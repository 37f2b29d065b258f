// How the main scene begins, in the one order in which it works: the files of the chosen profile before its settings and its
// save are read; the settings before the language and the colours; the player before whatever shows what they own.
//
// Each part of the game joins here when it exists, at the place where it stands in this list:
//   marks on new things                    after the save is read, before anything is built
//   the hero's stats                       after the saved hero is chosen
//   pictures of monster cards              then, in the background
//   maps, the battlefield and its display  then; the developer's map tools after them
#pragma once
#include "base/task.h"

class Game;

namespace start_up {

void furnish(Game& game);   // what every page needs, also those of a test
Task begin(Game& game);     // then: the player, their settings and the camp, beneath the loading screen

}  // namespace start_up
