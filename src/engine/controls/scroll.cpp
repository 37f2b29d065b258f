/*
 * Moves a larger content behind a clipping view, by wheel, by dragging a bar or by code. All of
 * these end in set_offset(), which notes the wanted offset; move_to_wanted() holds it within
 * range(), shifts the content, sets the fading edges and emits scrolled when the offset changed.
 * Layout first sizes the content, then places the bars, and then applies the wanted offset, since
 * bars and limits both depend on the content's size.
 */
#include "engine/controls/scroll.h"
#include <cmath>
#include "base/maths.h"
#include "engine/canvas/canvas.h"

namespace {

constexpr float SMALLEST_THUMB = 24;
constexpr float FADE = 18;  // over which rows vanish at an edge behind which there are more

// Down and across are the same thing along another line.
using Side = float Vec2::*;
constexpr Side ACROSS = &Vec2::x, DOWN = &Vec2::y;

}  // namespace

// ---- what is seen through the window ----

class Scroll::Content : public Control {
 protected:
  // Counts only visible containers; without one the result is zero, and lay_out_children() then
  // leaves the size that was set by hand.
  Vec2 content_size() const override {
    Vec2 all;
    for (const auto& node : children()) {
      Control* c = node->as_control();
      if (!c || !c->holds_children() || !c->visible || c->gone()) continue;
      Vec2 end = c->position + c->minimum();
      all = {std::max(all.x, end.x), std::max(all.y, end.y)};
    }
    return all;
  }
};

// ---- the bar at one side: a track with a thumb to drag ----

class Scroll::Track : public Control {
 public:
  Track(Scroll& scroll, Side along) : scroll_(scroll), along_(along) { name = "ScrollBar", pointer = Pointer::STOP; }

  void place_at_edge() {
    bool down = along_ == DOWN, scrolls = down ? scroll_.down : scroll_.across;
    visible = scrolls && scroll_.bar != NEVER && (scroll_.bar == ALWAYS || scroll_.range().*along_ > 0);
    float width = scroll_.bar_width;
    place(down ? Rect(scroll_.size.x - width, 0, width, scroll_.size.y) : Rect(0, scroll_.size.y - width, scroll_.size.x, width));
  }
  std::string_view kind() const override { return "Scroll"; }

 protected:
  void draw(Canvas& canvas) override {
    canvas.box(themed_style("track"), {Vec2(), size});
    canvas.box(themed_style(held_ ? "thumb_held" : hovered() ? "thumb_hover" : "thumb"), thumb());
  }

  bool input(const InputEvent& event) override {
    using E = InputEvent;
    float at = to_own(event.at).*along_;
    if (event.kind == E::PRESS && event.button == PointerButton::LEFT) {
      Rect now = thumb();
      held_ = true;
      grip_ = now.has(to_own(event.at)) ? at - now.place().*along_ : now.size().*along_ / 2;  // beside it: its middle jumps there
    } else if (event.kind == E::RELEASE && held_) {
      press_cancelled();
      return true;
    } else if (event.kind != E::MOVE || !held_) {
      return false;
    }
    Vec2 to = scroll_.offset();
    float room = size.*along_ - thumb().size().*along_;
    // The reverse of thumb(): a track of 200 with a thumb of 50 and a range of 600 turns 75 into
    // 75 / 150 * 600 = 300. set_offset() catches what lies outside.
    if (room > 0) to.*along_ = (at - grip_) / room * scroll_.range().*along_;
    scroll_.set_offset(to);
    redraw();
    return true;
  }
  void press_cancelled() override { held_ = false, redraw(); }

 private:
  Rect thumb() const {
    float view = size.*along_, all = scroll_.content().size.*along_, most = scroll_.range().*along_;
    // A view of 200 on content of 800 gives 50. The lower bound never exceeds the view, so a very
    // short bar still has valid limits.
    float length = all > 0 ? maths::clamp(view * view / all, std::min(SMALLEST_THUMB, view), view) : view;
    float at = most > 0 ? scroll_.offset().*along_ / most * (view - length) : 0;
    return along_ == DOWN ? Rect(0, at, size.x, length) : Rect(at, 0, length, size.y);
  }

  Scroll& scroll_;
  Side along_;
  float grip_ = 0;
  bool held_ = false;
};

// ---- the window ----

Scroll::Scroll(bool down, bool across) {
  this->down = down, this->across = across;
  pointer = Pointer::PASS;
  clips = true;
  content_ = &add<Content>();
  content_->name = "Content";
}

void Scroll::enter() {  // last, so that they lie above whatever was added until now
  // Both bars are made together, the down one last, so this check covers the other too, here and
  // elsewhere.
  if (track_down_) return;
  track_across_ = &add<Track>(*this, ACROSS);
  track_down_ = &add<Track>(*this, DOWN);
}

Vec2 Scroll::range() const {
  return {across ? std::max(0.0f, content_->size.x - size.x) : 0.0f, down ? std::max(0.0f, content_->size.y - size.y) : 0.0f};
}

float Scroll::width_beside_bar() const {
  constexpr float GAP = 4;
  bool barred = down && bar != NEVER && (bar == ALWAYS || range().y > 0);
  return size.x - (barred ? bar_width + GAP : 0);
}

void Scroll::set_offset(Vec2 offset) {
  // Only the lower limit is applied here; the upper one waits for move_to_wanted(), as the content
  // may not have its size yet.
  wanted_ = {std::round(std::max(0.0f, offset.x)), std::round(std::max(0.0f, offset.y))};
  move_to_wanted();
}

void Scroll::move_to_wanted() {
  Vec2 most = range(), to = {std::min(wanted_.x, std::floor(most.x)), std::min(wanted_.y, std::floor(most.y))};
  content_->position = -to;
  const Vec2 more = most - to;
  // Top, right, bottom, left. Each fade grows with what is hidden behind it: scrolled down by 5,
  // the top fades over 5, and from 18 on over 18.
  clip_fade = {std::min(to.y, FADE), std::min(more.x, FADE), std::min(more.y, FADE), std::min(to.x, FADE)};
  if (to == offset_) return;
  offset_ = to;
  if (track_down_) track_down_->redraw(), track_across_->redraw();
  scrolled.emit();
}

void Scroll::show(const Control& child) {
  Vec2 at = content_->to_own(child.to_global({})), foot = content_->to_own(child.to_global(child.size)), to = offset_;
  for (Side along : {ACROSS, DOWN}) {
    to.*along = std::max(to.*along, foot.*along - size.*along);
    // Comes second, so the start wins for a child larger than the view: 250 to 400 in a view of
    // 100 goes to 300, then back to 250.
    to.*along = std::min(to.*along, at.*along);
  }
  set_offset(to);
}

Vec2 Scroll::content_size() const { return {across ? 0 : content_->minimum().x, down ? 0 : content_->minimum().y}; }

void Scroll::lay_out_children() {
  // A direction that does not scroll is as wide as the view; the other is what its containers need, or what was set.
  if (!down) content_->size.y = size.y;
  Vec2 need = content_->minimum();
  for (Side along : {ACROSS, DOWN}) if (need.*along > 0 && (along == DOWN ? down : across)) content_->size.*along = need.*along;
  // After the height, which decides whether a bar takes room beside the content.
  if (!across) content_->size.x = width_beside_bar();
  Vec2 now = range();
  bool changed = now != last_range_;
  last_range_ = now;
  if (track_down_) track_down_->place_at_edge(), track_across_->place_at_edge();
  move_to_wanted();   // an offset asked for before the content had its size holds now
  wanted_ = offset_;  // and later changes of the size do not bring it back
  if (changed && track_down_) track_down_->redraw(), track_across_->redraw();
}

bool Scroll::input(const InputEvent& event) {
  if (event.kind != InputEvent::WHEEL || !scrolls()) return false;
  Vec2 most = range(), to = offset_;
  bool sideways = most.y <= 0 || event.shift;
  (sideways ? to.x : to.y) -= event.wheel * wheel_step;
  to.x += event.wheel_across * wheel_step;
  // Cut here too, or wanted_ would keep the surplus and the page would jump on once the content
  // grows.
  set_offset({std::min(to.x, most.x), std::min(to.y, most.y)});
  return true;
}
