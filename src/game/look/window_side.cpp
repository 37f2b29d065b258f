#include "game/look/window_side.h"
#include "base/maths.h"
#include "base/module_state.h"
#include "engine/system/page.h"
#include "game/look/game_canvas.h"
#include "game/look/mirrored_sides.h"

namespace {

// In points, of a page that fills its screen. Held the other way round the phone keeps as much free on both sides.
constexpr const char* HIDDEN = R"((() => {
  const strip = document.body.appendChild(document.createElement('i'));
  strip.style.cssText = 'position: fixed; padding: 0 env(safe-area-inset-right) 0 env(safe-area-inset-left)';
  const { paddingLeft, paddingRight } = getComputedStyle(strip);
  strip.remove();
  return Math.max(parseFloat(paddingLeft), parseFloat(paddingRight));
})())";

struct Asked { Vec2 window; double hidden = 0; };
ModuleState<Asked> asked;

}  // namespace

double WindowSide::hidden(const Tree& tree) {
  if (std::exchange(asked->window, tree.size()) != tree.size()) asked->hidden = Page::current() ? Page::current()->run(HIDDEN).real() : 0;
  return asked->hidden / game_canvas::print(tree);
}

void WindowSide::enter() {
  auto keep = [this] {
    const double beside = game_canvas::in_window(tree()).x / game_canvas::unit(tree()) - hidden(tree());
    position.x = float(side_) * maths::clamp(float(beside), 0.0f, MirroredSides::WIDE);
  };
  tree().resized.connect(*this, keep);
  keep();
}
