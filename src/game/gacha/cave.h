// The cave in which gems are dug: three depths of rock, lit by what grows in it, and a lump of ore that floats before the
// player. The page of the mine shows it at rest; in the cave of the swing the pickaxe comes down on it.
#pragma once
#include "engine/controls/panel.h"

class Cave : public Control {
 public:
  static constexpr float RADIUS = 20;             // of its corners
  Cave(Rect at, Vec2 heart, float size = 1);      // where the ore is, and how large

  void rest();                                    // the ore floats below the pickaxe

  // Somebody digs: the pickaxe is taken up, drawn back and comes down, by shares of the way. Where it hits, splinters fly, and
  // the ore glows from within: `light`, 0 to 1.
  void take_up();
  void draw_back(double share);
  void come_down(double share);
  void hit(double light);

 private:
  void add_rock();
  void add_crystals();
  void add_ore();
  void add_stars();

  const Vec2 heart_;
  const float size_;
  Item* shadow_ = nullptr;
  PictureArea *ore_ = nullptr, *axe_ = nullptr;
  Item* inner_light_ = nullptr;
};

// Up and down without end, tilting a little; what lies beneath as its shadow shrinks as it rises.
void float_loop(Item& thing, float rise, double period, Item* shadow = nullptr, double delay = 0);
