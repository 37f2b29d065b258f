// May a run begin? And the notice that says why not, which also tells of anything else that went wrong on the way to one.
#pragma once
#include "game/look/pages.h"

class Game;

namespace entry {

void notice(Game& game, Text message);  // its only way leads back to the camp
bool allowed(Game& game);               // of a run that earns rewards; the player is told what stands in the way

}  // namespace entry
