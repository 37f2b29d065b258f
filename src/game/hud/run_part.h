// A large part of the controls around the battlefield. It says where each of its pieces stands, and is built anew for another hero, in
// other colours, and when the fight begins.
#pragma once
#include <string>
#include "engine/controls/control.h"

class Game;
struct HudColours;

class RunPart : public Control {
 protected:
  RunPart(Game& game, std::string name);
  virtual void fill(const HudColours& colours) = 0;
  void build();                                        // also at first, by whoever fills it
  void update(double seconds) override;

  Control& top(float side);                            // for a piece that goes with this side of the window
  Control& foot(float side);
  Game& game_;

 private:
  Control& moved(Vec2 by);
  std::string hero_;
  std::string_view colours_;                           // as it is built
  bool choosing_ = false;
};
