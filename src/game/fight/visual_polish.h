// The battlefield's two extras that a player can switch on: a glow of bright things, and darker shadows under the monsters'
// feet, which the battlefield draws with the monsters.
#pragma once
#include "engine/tree/item.h"

// What the shadow of a monster depends on.
struct Footprint {
  Vec2 art_size{84, 104};
  double spawn_left = 0, spawn_total = 0;  // seconds of its coming in
  bool dying = false;
  float lift = 0;                          // how far its art is raised above where it stands
};
struct FootShadow { float width = 0; double opacity = 0; };  // its half width
FootShadow foot_shadow(const Footprint& foot, double scale = 1);

class VisualPolish : public Item {         // the last child of the battlefield's world: the glow lies over all before it
 public:
  static constexpr const char *NAME = "VisualPolish", *GLOW = "PolishGlow";
  VisualPolish();

 protected:
  void update(double seconds) override;
};
