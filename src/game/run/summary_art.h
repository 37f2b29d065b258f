// The left side of a run's summary: the stage as it is left behind. Won: the hero cheers before it, in the sun. Lost: its monsters
// have it, and it lies in the dusk.
#pragma once
#include "engine/controls/panel.h"

class Game;

constexpr float SUMMARY_ART_WIDTH = 330;
void summary_art(Game& game, Panel& page, bool won);
