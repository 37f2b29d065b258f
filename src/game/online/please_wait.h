// While one lives, the player waits: nothing can be pressed, and after a moment the screen darkens and a ring turns.
#pragma once
#include "game/look/canvas_layer.h"

class PleaseWait {
 public:
  static constexpr const char* NAME = "PleaseWait";
  explicit PleaseWait(Tree& tree, bool at_once = true);  // false: what is pressed before the screen darkens still counts
  ~PleaseWait();
  PleaseWait(const PleaseWait&) = delete;

 private:
  Handle<CanvasLayer> layer_;
};
