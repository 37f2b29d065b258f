// The one dark place on the upgrade pages, so that light can shine there: a glowing forge, and in it the thing that is to
// become better. When it has, light fills the room, and only sparks leave it.
#pragma once
#include "base/locale.h"
#include "engine/controls/control.h"

class ForgeRoom : public Control {
 public:
  static constexpr float RADIUS = 16;
  ForgeRoom(Rect at, Vec2 heart);                // where the thing stands, and its light comes from

  void show(Control& prize);                     // one of its children: this is the thing
  Control* prize() const { return prize_.get(); }
  Vec2 heart() const { return heart_; }
  Control& ground() const { return *behind_; }   // for what stands behind it, cut off at the room's rim

  void spring();                                 // the thing has changed
  void rejoice(Text words);                      // it has become better: "+8"

 private:
  void fill_with_light();

  const Vec2 heart_;
  Control* behind_ = nullptr;                    // walls and light, cut off at its rim
  Handle<Control> prize_;
};
