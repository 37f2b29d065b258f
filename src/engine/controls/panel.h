// Surfaces and pictures.
#pragma once
#include "engine/canvas/canvas.h"
#include "engine/controls/control.h"

class Panel : public Control {
 public:
  explicit Panel(BoxStyle style = BoxStyle::none()) { this->style = style; }
  Shown<BoxStyle> style{*this};
  std::string_view kind() const override { return "Panel"; }

 protected:
  void draw(Canvas& canvas) override;
};

// A panel as large as what it holds; its children are set inside its margins.
class FittedPanel : public Panel {
 public:
  using Panel::Panel;
  bool holds_children() const override { return true; }

 protected:
  Vec2 content_size() const override;
  void lay_out_children() override;
};

class ColorArea : public Control {
 public:
  explicit ColorArea(Color color) { this->color = color; }
  Shown<Color> color{*this};

 protected:
  void draw(Canvas& canvas) override;
};

constexpr Vec2 PICTURE_SHADOW{1.1, 1.7};  // how far a picture's shadow lies to the right and below

// Keeps its own size whatever the picture's.
class PictureArea : public Control {
 public:
  explicit PictureArea(Picture picture = {}, Canvas::Fit fit = Canvas::CONTAIN) { this->picture = std::move(picture), this->fit = fit; }
  Shown<Picture> picture{*this};
  Shown<Canvas::Fit> fit{*this, Canvas::CONTAIN};
  Shown<bool> mirrored{*this, false};
  Shown<Color> shadow{*this, CLEAR};        // of the picture's own shape

 protected:
  void draw(Canvas& canvas) override;
};
