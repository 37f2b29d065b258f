#include "game/look/canvas_layer.h"
#include "game/look/pages.h"

CanvasLayer::CanvasLayer(int number) : Layer(number), canvas_(&add<Control>()) { canvas_->size = Pages::CANVAS; }

void CanvasLayer::enter() {
  tree().resized.connect(*this, [this] { fit(); });
  fit();
}

void CanvasLayer::fit() {
  Rect place = Rect(Vec2(), tree().size()).fit(Pages::CANVAS);
  canvas_->position = place.place();
  canvas_->scale = place.size() / Pages::CANVAS;
}
