// The free place on the wall. A press leads to the choice of a defender; whoever is dragged here from the wheel goes up at once.
#pragma once
#include "engine/controls/button.h"

class Game;

Button& plus_button(Game& game, Node& parent, Rect at);
