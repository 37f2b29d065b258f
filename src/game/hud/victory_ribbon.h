// What a victory is called, on a ribbon that unrolls over the field when the last boss lies on the ground, with a fanfare. It keeps
// clear of that boss.
#pragma once
#include "engine/controls/control.h"

class Game;

class VictoryRibbon : public Control {
 public:
  explicit VictoryRibbon(Game& game);

 protected:
  void update(double seconds) override;

 private:
  void come();
  Vec2 free_place() const;
  Game& game_;
};
