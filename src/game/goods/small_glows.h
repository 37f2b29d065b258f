// The turning light around a button while rare cards wait to be claimed, in the colour of the rarest.
#pragma once
#include "engine/controls/button.h"

class Game;

namespace small_glows { void rewards(Game& game, Button& button); }  // a second call changes nothing
