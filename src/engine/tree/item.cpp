#include "engine/tree/item.h"
#include "engine/canvas/canvas.h"

Item::Item() = default;
Item::~Item() = default;

void Item::redraw() { needs_redraw_ = true; }

void Item::paint(Canvas& canvas) {
  draw(canvas);
  drawn.emit(canvas);
}

Transform Item::local() const {
  if (pivot == Vec2()) return Transform::of(position + shift, rotation, scale);
  Transform around = Transform::of(position + shift + pivot, rotation, scale);
  around.origin = around * -pivot;
  return around;
}

Transform Item::global() const {
  Transform all = local();
  bool apart = layer_number() > 0;  // a layer does not move with its parents
  for (Node* n = parent(); n && !apart; n = n->parent()) {
    if (auto* item = n->as_item()) all = item->local() * all, apart = item->layer_number() > 0;
  }
  return all;
}

bool Item::shown() const {
  if (!in_tree() || !visible) return false;
  for (Node* n = parent(); n; n = n->parent()) if (auto* item = n->as_item(); item && !item->visible) return false;
  return true;
}
