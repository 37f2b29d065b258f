// What lies on a scene that fills a wide window keeps to that window's edges, where thumbs reach it, and clear of what a phone's camera
// hides. Its parts are placed on the canvas, as if the window was as wide as that.
#pragma once
#include "engine/controls/control.h"

class Tree;

class WindowSide : public Control {
 public:
  enum Side { LEFT = -1, RIGHT = 1 };
  explicit WindowSide(Side side) : side_(side) {}

  static double hidden(const Tree& tree);  // how wide a strip a phone's camera hides at each side, in units of the canvas

 protected:
  void enter() override;

 private:
  const Side side_;
};
