#include "game/look/game_canvas.h"

namespace game_canvas {

Rect in_window(const Tree& tree) { return Rect(Vec2(), tree.size()).fit(SIZE); }

float unit(const Tree& tree) { return in_window(tree).width / SIZE.x; }

// A phone that is held upright shows the canvas as a strip and asks to be turned: its words are meant for then.
float print(const Tree& tree) {
  constexpr float UPRIGHT = 1.5f;                       // no tablet is that narrow
  const Vec2 window = tree.size(), meant = window.y > UPRIGHT * window.x ? Vec2(window.y, window.x) : window;
  return Rect(Vec2(), meant).fit(SIZE).width / SIZE.x / tree.point();
}

bool is_small(const Tree& tree) { return print(tree) < 0.7f; }

void fit(Item& canvas, const Tree& tree) {
  canvas.position = in_window(tree).place();
  canvas.scale = Vec2(unit(tree), unit(tree));
}

void keep_fitted(Item& canvas, Tree& tree) {
  tree.resized.connect(canvas, [&canvas, &tree] { fit(canvas, tree); });
  fit(canvas, tree);
}

}  // namespace game_canvas
