// Turns the tree into few draw calls on OpenGL ES 3. What did not change since the last frame is not made again.
#pragma once
#include "engine/canvas/picture.h"
#include "engine/tree/tree.h"

class Renderer {
 public:
  // Needs a current GL context.
  Renderer();
  ~Renderer();

  void warm_up();                             // takes a moment that would else be missing in the first frames
  void draw(Tree& tree, Vec2 window_pixels);  // into the window
  void forget_window();                       // the window has lost its picture: the next frame is drawn in any case, and all of it
  Image capture(Tree& tree, Vec2 pixels);     // the same as an image, at any size

  // Of the last frame. Repeated: nothing had changed, so nothing was made or sent. Resting: nothing was drawn either,
  // because the window shows it already. Missing: pictures that are still being read.
  // Sending: how long the driver took to make textures and to take pixels. Drawn: how much of the picture was drawn anew.
  // Fine: how many pixels a moving scene had for each of the window's, across as well as down.
  struct Costs { double own_ms = 0, sending_ms = 0, drawn = 0, fine = 1; int draw_calls = 0, vertices = 0, missing = 0; bool repeated = false, resting = false; };
  const Costs& costs() const;
  size_t texture_bytes() const;               // of the atlas, which small pictures and letters share

  struct Inside;

 private:
  std::unique_ptr<Inside> inside_;
};
