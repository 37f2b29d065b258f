// The camp's stove with a dish on it and somebody behind it: embers while it waits, high flames and steam while it cooks.
#pragma once
#include <string>
#include <vector>
#include "game/farm/living.h"
#include "game/look/pages.h"

class Stove : public Control {
 public:
  static constexpr Vec2 SIZE{284, 216};
  Stove(Pages& game, Vec2 at, const std::string& dish);  // the picture of the dish
  void cook(bool on) { wanted_ = on; }

 protected:
  void update(double seconds) override;

 private:
  void draw_steam(Canvas& canvas, double clock) const;
  std::vector<Item*> flames_;
  Item* glow_ = nullptr;
  double heat_ = 0, wanted_ = 0, clock_ = 0;
  Beat beat_;
};
