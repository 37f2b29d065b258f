#include "game/look/game_canvas.h"

namespace game_canvas {

Rect in_window(const Tree& tree) { return Rect(Vec2(), tree.size()).fit(SIZE); }

float unit(const Tree& tree) { return in_window(tree).width / SIZE.x; }

float print(const Tree& tree) { return unit(tree) / tree.point(); }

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
