/*
 * Keeps a control as large as the whole window, fitting it on entering the tree and again at each
 * resize.
 */
#include "game/look/whole_window.h"
#include "engine/controls/control.h"
#include "game/look/game_canvas.h"

namespace {

class CoversWindow : public Behaviour {
 protected:
  void attached() override { if (control().in_tree()) entered(); }
  void entered() override {
    control().tree().resized.connect(control(), [this] { fit(); });
    fit();
  }

 private:
  void fit() {
    const Tree& tree = control().tree();
    const Vec2 window = tree.size() / game_canvas::unit(tree);
    // A window wider than the canvas gives a negative x: a canvas of 1000 in a window of 1600
    // starts at -300.
    control().place({(game_canvas::SIZE - window) / 2, window});
  }
};

}  // namespace

void cover_window(Control& veil) {
  veil.place({{}, game_canvas::SIZE});
  veil.attach<CoversWindow>();
}
