#include "engine/controls/panel.h"

void Panel::draw(Canvas& canvas) { canvas.box(style, {Vec2(), size}); }

Vec2 FittedPanel::content_size() const {
  Vec2 all;
  Sides room = style->room();
  float width = std::max(size.x, least->x) - room.left - room.right;
  for (const auto& node : children()) {
    Control* c = node->as_control();
    if (!c || !c->visible || c->gone()) continue;
    if (width > 0) c->size.x = width;  // so that wrapped texts know how high they are
    Vec2 least = c->minimum();
    all = {std::max(all.x, least.x), std::max(all.y, least.y)};
  }
  return all + Vec2(room.left + room.right, room.top + room.bottom);
}

void FittedPanel::lay_out_children() {
  Sides room = style->room();
  Rect inside{room.left, room.top, size.x - room.left - room.right, size.y - room.top - room.bottom};
  for (const auto& node : children()) if (Control* c = node->as_control()) c->place(inside);
}

void ColorArea::draw(Canvas& canvas) { canvas.rect({Vec2(), size}, color); }

void PictureArea::draw(Canvas& canvas) {
  if (!*picture) return;
  if (shadow->a > 0) canvas.picture(picture, {PICTURE_SHADOW, size}, shadow, fit, mirrored);
  canvas.picture(picture, {Vec2(), size}, WHITE, fit, mirrored);
}
