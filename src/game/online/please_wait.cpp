#include "game/online/please_wait.h"
#include "engine/controls/panel.h"
#include "game/look/ornaments.h"

namespace {
constexpr int ABOVE_ALL = 120;
constexpr double UNSEEN = 0.35;  // most answers are quicker
constexpr float BEYOND = 2000;   // the window may be wider or higher than the canvas
}

PleaseWait::PleaseWait(Tree& tree, bool at_once) {
  CanvasLayer& layer = named(NAME, tree.root().add<CanvasLayer>(ABOVE_ALL));
  ColorArea& veil = layer.canvas().add<ColorArea>(CLEAR);
  veil.place(Rect(Vec2(), game_canvas::SIZE).grown(BEYOND));
  veil.pointer = at_once ? Pointer::STOP : Pointer::IGNORE;
  after(veil, UNSEEN, [&veil, &layer] {
    veil.pointer = Pointer::STOP;
    veil.color = BLACK.alpha(0.22);
    LoadSpinner::add(layer.canvas());
  });
  layer_ = layer;
}

PleaseWait::~PleaseWait() { if (layer_) layer_->remove(); }
