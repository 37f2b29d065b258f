// How long one has to wait: a shade over a round button that is wiped clear like a clock.
#pragma once
#include "engine/controls/control.h"

class CooldownPie : public Control {
 public:
  explicit CooldownPie(float rim = 2) : rim_(rim) { cover_parent(); }
  void show(double left);                              // 1: all of it; steps too small to be seen draw nothing

 protected:
  void draw(Canvas& canvas) override;

 private:
  float rim_;                                          // of the button, which stays clear
  double left_ = 0;
};
