// The gate in which things are combined: a ring of stone around turning light, under an evening sky or, in dark themes, at
// night. The page where they are chosen and the one where the results come out both stand before it.
#pragma once
#include "engine/controls/panel.h"

class Gate : public Control {
 public:
  static constexpr float RADIUS = 18;             // of the room's corners
  Gate(Rect at, Vec2 heart, float size = 1);      // where the middle of its light is

  const Vec2 heart;
  void spin(double share);                        // faster and faster, until at 1 its light is white
  void dim(double share);                         // at 1 other things are bright before it

 private:
  void add_sky();
  void add_ring();
  void add_stars();

  const float size_;
  PictureArea* light_ = nullptr;
  Item* core_ = nullptr;
};
