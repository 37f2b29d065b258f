// A layer above the game with a canvas of its own that lies exactly over the game's. For what
// stays when the pages beneath change, or stands above them all: news, the card of a player, "please wait".
#pragma once
#include "engine/controls/control.h"
#include "game/look/game_canvas.h"

class CanvasLayer : public Layer {
 public:
  explicit CanvasLayer(int number) : Layer(number), canvas_(&add<Control>()) { canvas_->size = game_canvas::SIZE; }
  Control& canvas() const { return *canvas_; }

 protected:
  void enter() override { game_canvas::keep_fitted(*canvas_, tree()); }

 private:
  Control* canvas_;
};
