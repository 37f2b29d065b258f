// A drawing that moves by itself, and is told for how many seconds it has lived. While nobody looks its page lets it rest
// (updating = false), and a player who wants no motion sees it stand still.
#pragma once
#include <cstdint>
#include <functional>
#include "base/clocks.h"
#include "engine/canvas/canvas.h"
#include "engine/tree/item.h"
#include "game/look/motion.h"

// What sways, flickers and glints does so thirty times a second, all of it in the same frame: in the next one there is nothing
// to draw, which halves the work where no graphics card does it.
class Beat {
 public:
  bool due() {
    const int64_t now = int64_t(clocks::running() * 30);
    return std::exchange(last_, now) != now;
  }

 private:
  int64_t last_ = -1;
};

class Living : public Item {
 public:
  explicit Living(std::function<void(Canvas& canvas, double clock)> paint, Blend how = Blend::NORMAL) : paint_(std::move(paint)) { blend = how; }

 protected:
  void update(double seconds) override {
    if (!motion::on()) return;
    clock_ += seconds;
    if (beat_.due()) redraw();
  }
  void draw(Canvas& canvas) override { paint_(canvas, clock_); }

 private:
  std::function<void(Canvas&, double)> paint_;
  double clock_ = 0;
  Beat beat_;
};
