#include "game/online/please_wait.h"
#include "engine/controls/panel.h"
#include "game/look/ornaments.h"
#include "game/look/own_keys.h"

namespace {
constexpr int ABOVE_ALL = 120;
constexpr double UNSEEN = 0.35;  // most answers are quicker
constexpr float BEYOND = 2000;   // the window may be wider or higher than the canvas
}

PleaseWait::PleaseWait(Tree& tree, bool at_once) {
  CanvasLayer& layer = named(NAME, tree.root().add<CanvasLayer>(ABOVE_ALL));
  ColorArea& veil = layer.canvas().add<ColorArea>(CLEAR);
  veil.place(Rect(Vec2(), game_canvas::SIZE).grown(BEYOND));
  auto rest = [&veil, at_once] {
    veil.pointer = Pointer::STOP;
    own_keys(veil, [] {}, at_once);                  // else Enter would press the same button once more; Escape has its turn after quick presses
  };
  veil.pointer = Pointer::IGNORE;
  if (at_once) rest();
  after(veil, UNSEEN, [&veil, &layer, at_once, rest] {
    if (!at_once) rest();
    veil.color = BLACK.alpha(0.22);
    LoadSpinner::add(layer.canvas());
  });
  layer_ = layer;
}

PleaseWait::~PleaseWait() { if (layer_) layer_->remove(); }
