#include "game/online/please_wait.h"
#include "base/clocks.h"
#include "engine/controls/panel.h"
#include "game/goods/reward_popup.h"
#include "game/look/ornaments.h"
#include "game/look/own_keys.h"

namespace {
constexpr int ABOVE_ALL = 120;
constexpr double UNSEEN = 0.35;  // most answers are quicker
constexpr float PAD = 46;        // behind the ring, where the page stays bright
constexpr float BEYOND = 2000;   // the window may be wider or higher than the canvas
}

PleaseWait::PleaseWait(Tree& tree, bool holds) : holds_(holds), since_(clocks::running()) {
  CanvasLayer& layer = named(NAME, tree.root().add<CanvasLayer>(ABOVE_ALL));
  ColorArea& veil = layer.canvas().add<ColorArea>(CLEAR);
  veil.place(Rect(Vec2(), game_canvas::SIZE).grown(BEYOND));
  veil.pointer = holds ? Pointer::STOP : Pointer::IGNORE;
  if (holds) own_keys(veil, [] {});                    // else Enter would press the same button once more
  after(veil, UNSEEN, [&veil, &layer, holds] {
    if (holds) veil.color = BLACK.alpha(0.22);
    else layer.canvas().add<Drawing>([](Canvas& canvas) { canvas.disc(game_canvas::SIZE / 2, PAD, BLACK.alpha(0.4)); });
    LoadSpinner::add(layer.canvas());
  });
  layer_ = layer;
  veil_ = veil;
}

PleaseWait::PleaseWait(Tree& tree, Node& page) : PleaseWait(tree, false) {
  page.left.connect(*layer_, [&layer = *layer_] { layer.remove(); });
}

bool PleaseWait::seen() const { return clocks::running() - since_ >= UNSEEN; }

Control* PleaseWait::beneath(Vec2 at) const {
  if (!veil_) return nullptr;
  const Pointer usual = veil_->pointer;
  veil_->pointer = Pointer::IGNORE;
  Control* found = veil_->tree().under(at);
  if (found && found->name == reward_popup::NAME) found = reward_popup::beneath(*found, at);
  veil_->pointer = usual;
  return found;
}

PleaseWait::~PleaseWait() { if (layer_) layer_->remove(); }
