// What a victory is called, on a ribbon that unrolls over the field when the last boss lies on the ground.
#pragma once
#include "base/locale.h"
#include "engine/controls/control.h"

class Game;

class VictoryRibbon : public Control {
 public:
  VictoryRibbon(Game& game, Text words);
  void show(double since);      // seconds since the victory; negative, or too many: there is none
};
