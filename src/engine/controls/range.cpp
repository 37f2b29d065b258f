#include "engine/controls/range.h"
#include <cmath>
#include "base/maths.h"
#include "engine/canvas/canvas.h"

namespace {
constexpr float GRABBER = 22, TRACK = 8;
}  // namespace

Slider::Slider(double least, double most, double value, double step) : least(least), most(most), step(step), value_(value) {
  pointer = Pointer::STOP;
  focusable = true;
}

void Slider::set_value(double value) {
  value = maths::clamp(step > 0 ? least + maths::snap(value - least, step) : value, least, most);
  if (value == value_) return;
  value_ = value;
  redraw();
}

Vec2 Slider::content_size() const { return {0, GRABBER}; }

void Slider::draw(Canvas& canvas) {
  float share = most > least ? float((value_ - least) / (most - least)) : 0, x = share * (size.x - GRABBER), middle = size.y / 2;
  bool lively = (hovered() || dragging_) && editable;
  canvas.box(themed_style("track"), {0, middle - TRACK / 2, size.x, TRACK});
  canvas.box(themed_style(lively ? "filled_hover" : "filled"), {0, middle - TRACK / 2, x + GRABBER / 2, TRACK});
  Rect grabber{x, middle - GRABBER / 2, GRABBER, GRABBER};
  if (Picture picture = themed_picture(lively ? "grabber_hover" : "grabber")) canvas.picture(picture, grabber, editable ? WHITE : WHITE.alpha(0.5));
  else canvas.disc(grabber.middle(), GRABBER / 2, WHITE);
}

void Slider::press_cancelled() {
  dragging_ = false;
  redraw();
}

bool Slider::input(const InputEvent& event) {
  using E = InputEvent;
  if (!editable) return false;
  auto choose = [&](double value) {
    double before = value_;
    set_value(value);
    if (value_ != before) changed.emit(value_);
    return true;
  };
  auto under_pointer = [&] { return least + maths::clamp(double(to_own(event.at).x - GRABBER / 2) / std::max(1.0f, size.x - GRABBER), 0.0, 1.0) * (most - least); };
  if (event.kind == E::PRESS && event.button == PointerButton::LEFT) return dragging_ = true, choose(under_pointer());
  if (event.kind == E::MOVE && dragging_) return choose(under_pointer());
  if (event.kind == E::RELEASE && dragging_) return dragging_ = false, redraw(), true;
  if (event.kind == E::KEY_DOWN && (event.key == Key::LEFT || event.key == Key::RIGHT)) return choose(value_ + (event.key == Key::LEFT ? -step : step));
  return false;
}

void Bar::update(double seconds) {
  if (!busy) return;
  phase_ = maths::fract(phase_ + seconds / 1.6);
  redraw();
}

void Bar::draw(Canvas& canvas) {
  Rect all{Vec2(), size};
  canvas.box(track->drawn ? *track : themed_style("track"), all);
  BoxStyle inside = filled->drawn ? *filled : themed_style("filled");
  if (busy) {  // a piece that runs from side to side
    float width = size.x * 0.3f, x = float((1 - std::cos(phase_ * maths::TURN)) / 2) * (size.x - width);
    return canvas.box(inside, {x, 0, width, size.y});
  }
  float share = most > 0 ? float(maths::clamp(value / most, 0.0, 1.0)) : 0;
  if (share <= 0) return;
  // Round at both ends; a value too small for that shows a part of the round start.
  float width = size.x * share;
  canvas.push_clip({0, 0, width, size.y});
  canvas.box(inside, {0, 0, std::max(width, std::min(size.x, size.y)), size.y});
  canvas.pop_clip();
}
