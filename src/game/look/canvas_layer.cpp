#include "game/look/canvas_layer.h"
#include "game/hub/game.h"

CanvasLayer::CanvasLayer(int number) : Layer(number), canvas_(&add<Control>()) { canvas_->size = Game::CANVAS; }

void CanvasLayer::enter() {
  tree().resized.connect(*this, [this] { fit(); });
  fit();
}

void CanvasLayer::fit() {
  Rect place = Rect(Vec2(), tree().size()).fit(Game::CANVAS);
  canvas_->position = place.place();
  canvas_->scale = place.size() / Game::CANVAS;
}
