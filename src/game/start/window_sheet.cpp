#include "game/start/window_sheet.h"

Task appear_part_by_part(Node&, Item& whole) {
  std::vector<Handle<Item>> parts;
  for (const auto& child : whole.children()) if (Item* part = child->as_item(); part && part->visible) parts.emplace_back(*part);
  for (auto& part : parts) part->visible = false;
  co_await frame_drawn();  // to make them was enough for one frame
  for (auto& part : parts) {
    if (!part) continue;
    part->visible = true;
    co_await frame_drawn();
  }
}

void WindowSheet::enter() {
  tree().resized.connect(*this, [this] { fit(); });
  fit();
}

void WindowSheet::fit() {
  Vec2 window = tree().size();
  float factor = std::min(window.x / UNITS.x, window.y / UNITS.y);
  page_->scale = {factor, factor};
  page_->size = window / factor;
}
