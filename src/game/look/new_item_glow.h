// The golden rim with a running light, and the red dot, around a tile whose item the player has not looked at yet.
// Whoever keeps what was seen shows and hides it.
#pragma once
#include "engine/canvas/beat.h"
#include "engine/controls/control.h"

class NewItemGlow : public Control {  // covers its tile
 public:
  static constexpr const char* NAME = "NewItemGlow";
  void show(bool unread);

 protected:
  void enter() override;
  void update(double seconds) override;
  void draw(Canvas& canvas) override;

 private:
  void build_rim();
  geometry::Line rim_, places_;  // the light runs from place to place
  double elapsed_ = 0;
  Beat beat_{15};
};
