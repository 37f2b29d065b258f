// Draws a tree as the window's frames are drawn, most of them only where something has changed, and holds what has come of it beside the same
// frame drawn whole. Whatever happened in between, they are the same.
#pragma once
#include <memory>
#include <string>
#include "engine/canvas/renderer.h"

class Redrawn {
 public:
  explicit Redrawn(Vec2 largest);           // window, in memory
  ~Redrawn();
  bool can_draw() const { return bool(renderer_); }

  void draw(Tree& tree);                    // a frame that was played
  std::string difference(Tree& tree);       // between the two; empty: none
  void keep(const std::string& file) const; // both of them, one below the other
  int in_parts() const { return in_parts_; }  // so many frames were

 private:
  void settle(Tree& tree);
  std::string compare() const;

  std::unique_ptr<Renderer> renderer_;
  Image parts_, all_;
  int in_parts_ = 0;
};
