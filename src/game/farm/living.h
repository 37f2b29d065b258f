// A drawing that moves by itself, and is told for how many seconds it has lived. While nobody looks its page lets it rest
// (updating = false), and a player who wants no motion sees it stand still. What is large and slow looks the same with a few pictures a second.
#pragma once
#include <functional>
#include "engine/canvas/beat.h"
#include "engine/canvas/canvas.h"
#include "engine/tree/item.h"
#include "game/look/motion.h"

class Living : public Item {
 public:
  explicit Living(std::function<void(Canvas& canvas, double clock)> paint, Blend how = Blend::NORMAL, int per_second = 30) : paint_(std::move(paint)), beat_(per_second) { blend = how; }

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
