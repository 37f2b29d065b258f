#include "game/start/window_sheet.h"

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
