// What a run gave, as its summary lists it: gear, boss parts, heaps of everything else, and what came in without end.
#pragma once
#include "engine/controls/control.h"

class Game;

void run_rewards(Game& game, Node& page, Rect at, bool won);
