#include "game/online/please_wait.h"
#include "engine/controls/panel.h"
#include "game/look/ornaments.h"

namespace {
constexpr int ABOVE_ALL = 120;
constexpr double UNSEEN = 0.35;  // most answers are quicker
}

PleaseWait::PleaseWait(Tree& tree) {
  CanvasLayer& layer = named(NAME, tree.root().add<CanvasLayer>(ABOVE_ALL));
  ColorArea& veil = layer.add<ColorArea>(CLEAR);
  veil.place({Vec2(), tree.size()});
  veil.pointer = Pointer::STOP;
  after(veil, UNSEEN, [&veil, &layer] {
    veil.color = BLACK.alpha(0.22);
    LoadSpinner::add(layer.canvas());
  });
  layer_ = layer;
}

PleaseWait::~PleaseWait() { if (layer_) layer_->remove(); }
