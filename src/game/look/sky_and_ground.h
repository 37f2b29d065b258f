// Where a window is higher than a scene was painted, as on a phone or tablet held upright, the scene goes on: above the canvas with its
// sky, and below with its ground, in the colours that it has at its edges.
#pragma once
#include "engine/canvas/picture.h"
#include "engine/controls/control.h"

class ColorArea;

class SkyAndGround : public Control {
 public:
  // A clearing has dark leaves before its sky, and a path. A battlefield has the glow of sun or moon above it, and dunes below. A house
  // has neither clouds nor hills.
  enum Scene { CLEARING, BATTLEFIELD, HOUSE };
  explicit SkyAndGround(float beside, Scene kind = CLEARING);  // how far the scene goes on to the left and right of the canvas
  void follow(const Picture& scene, Rect seen = {0, 0, 1, 1});  // so much of it lies on the canvas, in fractions

 protected:
  void enter() override;

 private:
  void fit();

  const float beside_, over_;
  Picture scene_;
  ColorArea *sky_, *ground_;
};
