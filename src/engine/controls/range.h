// Values along a line: a Slider to set one, a Bar to show one.
#pragma once
#include "engine/canvas/box_style.h"
#include "engine/controls/control.h"

class Slider : public Control {
 public:
  Slider(double least, double most, double value, double step = 1);
  double least, most, step;
  Shown<bool> editable{*this, true};
  double value() const { return value_; }
  void set_value(double value);         // tells nobody
  Signal<double> changed;
  std::string_view kind() const override { return "Slider"; }
  void press_cancelled() override;

 protected:
  void draw(Canvas& canvas) override;
  bool input(const InputEvent& event) override;
  Vec2 content_size() const override;

 private:
  double value_;
  bool dragging_ = false;
};

class Bar : public Control {
 public:
  explicit Bar(double most = 100) { this->most = most; }
  Shown<double> value{*this, 0.0}, most{*this, 100.0};
  Shown<bool> busy{*this, false};       // something is going on, nobody knows how long
  Shown<BoxStyle> track{*this, BoxStyle::none()}, filled{*this, BoxStyle::none()};
  std::string_view kind() const override { return "Bar"; }

 protected:
  void draw(Canvas& canvas) override;
  void update(double seconds) override;

 private:
  double phase_ = 0;
};
