// The band below the battlefield: the hero, their skills, and what is held and bought in a run. It says where each piece stands, and is
// built anew for another hero and in other colours.
#pragma once
#include <string>
#include "engine/controls/control.h"

class Game;

class RunBand : public Control {
 public:
  explicit RunBand(Game& game);

 protected:
  void update(double seconds) override;

 private:
  void build();
  Control& moved(Vec2 by);
  Control& top(float side);                            // for a piece that goes with this side of the window
  Control& foot(float side);
  Game& game_;
  std::string hero_;
  std::string_view colours_;                           // as it is built
  bool choosing_ = false;
};
