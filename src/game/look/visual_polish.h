// The battlefield's two extras that a player can switch on: a glow of bright things, and shadows under the monsters' feet.
#pragma once
#include "game/hub/game.h"

class VisualPolish : public Item {
 public:
  static constexpr const char *NAME = "VisualPolish", *GLOW = "PolishGlow";
  explicit VisualPolish(Game& game);

 protected:
  void update(double seconds) override;
  void draw(Canvas& canvas) override;

 private:
  Game& game_;
  bool had_shadows_ = false;
};
