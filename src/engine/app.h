// The running program: window, sound, tree and renderer, and the loop that gives each frame its time.
#pragma once
#include <functional>
#include <memory>
#include "engine/canvas/renderer.h"
#include "engine/tree/tree.h"

class App {
 public:
  App();
  ~App();

  // The window. False: there is no display, or none that OpenGL ES 3 can draw on. run() would then play unseen.
  bool open(const std::string& title);
  // Builds the first scene and runs until machine::quit(); its exit code.
  int run(const std::function<Own<Item>()>& first_scene);

  Tree& tree() { return tree_; }
  bool frame(double seconds);                   // one frame; tests call it with a time of their choice. True: it was shown
  Image capture(Vec2 pixels);                   // what the player sees, also without a window; empty without any GL
  const Renderer* renderer() const { return renderer_.get(); }  // none without a window

 private:
  bool show();
  Tree tree_;
  std::unique_ptr<Renderer> renderer_;
  bool display_open_ = false;
};
