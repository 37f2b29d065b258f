// While one lives, the player waits: nothing can be pressed, and after a moment the screen darkens and a ring turns. One that does
// not hold is only a sign: the ring turns over a page that stays bright, and whatever is pressed there counts.
#pragma once
#include "game/look/canvas_layer.h"

class PleaseWait {
 public:
  static constexpr const char* NAME = "PleaseWait";
  explicit PleaseWait(Tree& tree, bool holds = true);
  PleaseWait(Tree& tree, Node& page);                  // only a sign, and gone with that page
  ~PleaseWait();
  PleaseWait(const PleaseWait&) = delete;
  bool holds() const { return holds_; }
  bool shown() const { return bool(layer_); }
  bool seen() const;                                   // the ring turns by now
  Control* beneath(Vec2 at) const;                     // what would be pressed there, if nobody had to wait

 private:
  const bool holds_;
  const double since_;
  Handle<CanvasLayer> layer_;
  Handle<Control> veil_;
};
