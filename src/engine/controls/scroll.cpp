#include "engine/controls/scroll.h"
#include <cmath>
#include "base/maths.h"
#include "engine/canvas/canvas.h"

namespace {
constexpr float SMALLEST_THUMB = 24;
}  // namespace

Scroll::Scroll(bool down, bool across) {
  this->down = down, this->across = across;
  pointer = Pointer::PASS;
  clips = true;
  content_ = &add<Control>();
  content_->name = "Content";
}

Vec2 Scroll::range() const {
  return {across ? std::max(0.0f, content_->size.x - size.x) : 0.0f, down ? std::max(0.0f, content_->size.y - size.y) : 0.0f};
}

void Scroll::set_offset(Vec2 offset) {
  wanted_ = {std::round(std::max(0.0f, offset.x)), std::round(std::max(0.0f, offset.y))};
  move_to_wanted();
}

void Scroll::move_to_wanted() {
  Vec2 most = range(), to = {std::min(wanted_.x, std::floor(most.x)), std::min(wanted_.y, std::floor(most.y))};
  content_->position = -to;
  if (to == offset_) return;
  offset_ = to;
  if (bars_) bars_->redraw();
  scrolled.emit();
}

void Scroll::show(const Control& child) {
  Vec2 at = content_->to_own(child.to_global({})), to = offset_;
  if (at.y + child.size.y > offset_.y + size.y) to.y = at.y + child.size.y - size.y;
  if (at.y < to.y) to.y = at.y;
  if (at.x + child.size.x > offset_.x + size.x) to.x = at.x + child.size.x - size.x;
  if (at.x < to.x) to.x = at.x;
  set_offset(to);
}

Vec2 Scroll::content_size() const { return {across ? 0 : content_->minimum().x, down ? 0 : content_->minimum().y}; }

void Scroll::lay_out_children() {
  // A direction that does not scroll is as wide as the view; the other keeps what was set, or what it needs.
  Vec2 need = content_->minimum();
  if (!across) content_->size.x = size.x;
  if (!down) content_->size.y = size.y;
  content_->size = {std::max(content_->size.x, need.x), std::max(content_->size.y, need.y)};
  if (Vec2 now = range(); now != last_range_) {
    last_range_ = now;
    if (bars_) bars_->redraw();
    range_changed.emit();
  }
  move_to_wanted();  // an offset asked for before the content had its size holds now
}

Rect Scroll::thumb(bool vertical) const {
  float view = vertical ? size.y : size.x, all = vertical ? content_->size.y : content_->size.x, most = vertical ? range().y : range().x;
  float length = all > 0 ? maths::clamp(view * view / all, SMALLEST_THUMB, view) : view;
  float at = most > 0 ? (vertical ? offset_.y : offset_.x) / most * (view - length) : 0;
  return vertical ? Rect(size.x - bar_width, at, float(bar_width), length) : Rect(at, size.y - bar_width, length, float(bar_width));
}

class Scroll::Bars : public Control {
 public:
  explicit Bars(Scroll& scroll) : scroll_(scroll) { cover_parent(); }

 protected:
  void draw(Canvas& canvas) override {
    for (bool vertical : {true, false}) {
      if (!scroll_.bar_shown(vertical)) continue;
      Rect at = scroll_.thumb(vertical), track = vertical ? Rect(at.x, 0, at.width, size.y) : Rect(0, at.y, size.x, at.height);
      canvas.box(scroll_.themed_style("track"), track);
      canvas.box(scroll_.themed_style(scroll_.held_ == (vertical ? BAR_DOWN : BAR_ACROSS) ? "thumb_held" : "thumb"), at);
    }
  }

 private:
  Scroll& scroll_;
};

bool Scroll::bar_shown(bool vertical) const {
  if (!(vertical ? *down : *across) || bar == NEVER) return false;
  return bar == ALWAYS || (vertical ? range().y : range().x) > 0;
}

void Scroll::enter() {
  if (!bars_) bars_ = &add<Bars>(*this);
}

bool Scroll::input(const InputEvent& event) {
  using E = InputEvent;
  if (event.kind == E::WHEEL) {
    Vec2 most = range(), to = offset_;
    bool sideways = most.y <= 0 || event.shift;
    if (sideways) to.x -= event.wheel * wheel_step; else to.y -= event.wheel * wheel_step;
    to.x += event.wheel_across * wheel_step;
    if (most == Vec2()) return false;
    set_offset(to);
    return true;
  }
  if (event.button == PointerButton::LEFT && event.kind == E::PRESS) {
    Vec2 at = to_own(event.at);
    for (bool vertical : {true, false}) {
      if (!bar_shown(vertical)) continue;
      Rect thumb = this->thumb(vertical), track = vertical ? Rect(thumb.x, 0, thumb.width, size.y) : Rect(0, thumb.y, size.x, thumb.height);
      if (!track.has(at)) continue;
      held_ = vertical ? BAR_DOWN : BAR_ACROSS;
      grip_ = thumb.has(at) ? at - thumb.place() : thumb.size() / 2;
      drag_bar(at);
      return true;
    }
  }
  if (event.kind == E::MOVE && held_) return drag_bar(to_own(event.at)), true;
  if (event.kind == E::RELEASE && held_) return press_cancelled(), true;
  return false;
}

void Scroll::drag_bar(Vec2 at) {
  bool vertical = held_ == BAR_DOWN;
  Rect thumb = this->thumb(vertical);
  Vec2 to = offset_, most = range();
  float room = vertical ? size.y - thumb.height : size.x - thumb.width;
  if (room <= 0) return;
  if (vertical) to.y = (at.y - grip_.y) / room * most.y; else to.x = (at.x - grip_.x) / room * most.x;
  set_offset(to);
}

void Scroll::press_cancelled() {
  held_ = NOTHING;
  if (bars_) bars_->redraw();
}
