// Turns the tree into few draw calls on OpenGL ES 3. What did not change since the last frame is not made again.
#pragma once
#include "engine/canvas/picture.h"
#include "engine/tree/tree.h"

class Renderer {
 public:
  // Needs a current GL context.
  Renderer();
  ~Renderer();

  void draw(Tree& tree, Vec2 window_pixels);  // into the window
  Image capture(Tree& tree, Vec2 pixels);     // the same as an image, at any size

  struct Costs { double own_ms; int draw_calls, vertices; bool repeated; };  // of the last frame; repeated: nothing had changed
  const Costs& costs() const;

  struct Inside;

 private:
  std::unique_ptr<Inside> inside_;
};
