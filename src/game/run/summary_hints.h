// What the summary of a run says below what it gave: what has opened, and what lies unused and helps now. A press leads there.
#pragma once
#include "base/geometry.h"

class Game;
class Panel;

namespace summary_hints {

float add(Game& game, Panel& page, Rect foot);  // above such a line; answers how much room it takes

}  // namespace summary_hints
