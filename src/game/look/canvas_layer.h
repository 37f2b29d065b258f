// A layer above the game with a canvas of its own: 1280 × 720 units that always fit the window, like the game's. For what
// stays when the pages beneath change, or stands above them all: news, the card of a player, "please wait".
#pragma once
#include "engine/controls/control.h"
#include "engine/tree/tree.h"

class CanvasLayer : public Layer {
 public:
  explicit CanvasLayer(int number);
  Control& canvas() const { return *canvas_; }

 protected:
  void enter() override;

 private:
  void fit();
  Control* canvas_;
};
