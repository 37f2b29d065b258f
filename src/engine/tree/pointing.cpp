#include "engine/tree/pointing.h"
#include <algorithm>
#include "base/clocks.h"
#include "engine/controls/button.h"
#include "engine/tree/tree.h"

namespace {

constexpr float DRAG_BEGINS = 6;     // points that a press may move before it is a drag
constexpr double TWICE = 0.4;        // seconds in which a finger taps twice
constexpr int PREVIEW_LAYER = 102;   // what is dragged is seen above pages and their tooltips
constexpr double FIRST_STEP = 0.4, NEXT_STEP = 0.07;  // seconds for which a button that repeats is held
constexpr float REACH = 1 / 50.0f;   // of the height: so far beside a button a finger still means it

}  // namespace

void Pointing::note(const InputEvent& event) {
  using E = InputEvent;
  if (event.kind == E::PRESS || event.kind == E::RELEASE || event.kind == E::MOVE) at = event.at;
  if (event.kind == E::PRESS) reached = {};
  if (event.kind == E::PRESS || event.kind == E::RELEASE) held_[int(event.button)] = event.kind == E::PRESS;
}

void Pointing::take(const InputEvent& event) {
  switch (event.kind) {
    case InputEvent::PRESS: return press(event);
    case InputEvent::RELEASE: return release(event);
    case InputEvent::MOVE: return move(event);
    default: offer(under(event.at), event);
  }
}

bool Pointing::holds() const {
  return !dragged_.is_none() || std::any_of(std::begin(held_), std::end(held_), [](bool one) { return one; });
}

// ---- what lies under it ----

namespace {

struct Found { Control* control = nullptr; int layer = 0, z = 0; };

// The way goes through the tree as drawing does; among those that hold the point the one drawn last wins.
void search(Item& item, Vec2 root_point, Vec2 point, int layer, int z, Found& found) {
  Control* control = item.as_control();
  if (!item.visible || item.gone() || (!control && item.children().empty())) return;
  if (int number = item.layer_number()) layer = number, z = 0, point = root_point;
  Transform place = item.local();
  if (place.right.cross(place.down) == 0) return;  // squashed to nothing
  Vec2 own = place.inverse() * point;
  z = item.z_absolute ? item.z : z + item.z;
  bool inside = item.bounds().has(own);
  if (control && control->pointer != Pointer::IGNORE && inside && (layer > found.layer || (layer == found.layer && z >= found.z) || !found.control)) found = {control, layer, z};
  if (item.clips && !inside) return;
  for (size_t i = 0; i < item.children().size(); i++) if (Item* child = item.children()[i]->as_item()) search(*child, root_point, own, layer, z, found);
}

}  // namespace

Control* Pointing::under(Vec2 point) const {
  Found found;
  search(tree_.root(), point, point, 0, 0, found);
  return found.control;
}

Control* Pointing::hovered() const {
  for (Control* c : under_) if (!c->gone()) return c;
  return nullptr;
}

Cursor Pointing::cursor() const {
  for (Control* c : under_) if (!c->gone() && c->cursor != Cursor::ARROW) return c->cursor;
  return Cursor::ARROW;
}

void Pointing::look() {
  std::vector<Handle<Control>> now = std::exchange(looked_, {});
  bool ends = false;
  for (Control* c = dragged_.is_none() ? under(at) : nullptr; c && !ends; c = c->above<Control>()) {
    if (c->pointer == Pointer::IGNORE) continue;
    now.emplace_back(*c);
    ends = c->pointer == Pointer::STOP;
  }
  // A listener may remove what stands here; that is taken out of the list then, so it is searched anew each time.
  for (;;) {
    auto it = std::find_if(under_.begin(), under_.end(), [&](Control* c) { return std::find(now.begin(), now.end(), c) == now.end(); });
    if (it == under_.end()) break;
    Control& left = **it;
    under_.erase(it);
    left.redraw();
    left.pointer_left.emit();
  }
  for (auto& control : now) {
    if (!control || std::find(under_.begin(), under_.end(), control.get()) != under_.end()) continue;
    under_.push_back(control.get());
    control->redraw();
    control->pointer_entered.emit();
  }
  auto place = [&](Control* c) { return std::find(now.begin(), now.end(), c) - now.begin(); };
  std::sort(under_.begin(), under_.end(), [&](Control* a, Control* b) { return place(a) < place(b); });
  now.clear();
  looked_ = std::move(now);
}

void Pointing::forget(Control& control) { if (std::erase(under_, &control)) control.pointer_left.emit(); }

void Pointing::leave() {
  at = NOWHERE;
  look();
}

void Pointing::forgo() { if (Control* button = button_of(pressed_.get())) button->press_cancelled(); }

// What turns grey beneath a finger has been let go of, and so has what a page has come over: by the time that it is ready again, or
// that the finger lifts, it may mean another thing.
void Pointing::let_go_of_lost() {
  Button* button = button_of(pressed_.get());
  if (!button || !button->held()) return;
  const bool covered = button->bounds().has(button->to_own(at)) && button_of(under(at)) != button;
  if (button->disabled || covered) static_cast<Control*>(button)->press_cancelled();
}

void Pointing::frame_ends() {
  look();
  let_go_of_lost();
  go_on();
  if (clicked_.button) clicked_.gone_in = frame::number() + 1;
}

// ---- holding down what repeats ----

void Pointing::hold_same() {
  Button* same = button_of(under(at));
  if (!same || same->name.empty() || same->name != steps_.button || !same->repeats || same->disabled) {
    steps_ = {};
    return;
  }
  pressed_ = Handle<Control>(*same);
  pressed_at_ = at;
  offer(same, {.kind = InputEvent::PRESS, .at = at, .button = PointerButton::LEFT});
}

void Pointing::go_on() {
  if (!held(PointerButton::LEFT)) steps_ = {};
  if (holds_step() && !pressed_) hold_same();
  Button* button = button_of(pressed_.get());
  if (!button || !button->repeats || !button->held()) return;
  const double now = clocks::running();
  if (!holds_step()) steps_ = {button->name, now + FIRST_STEP};
  if (now < steps_.next || button->rests || !button->bounds().has(button->to_own(at))) return;
  steps_.next = now + NEXT_STEP;
  steps_.taken = true;
  button->press();
}

// To a control and on through its parents, until one takes it. The pointer stops where a control says so; the wheel
// and keys go on, so that a list scrolls also over its buttons.
bool Pointing::offer(Control* control, const InputEvent& event) {
  bool pointer = event.kind == InputEvent::PRESS || event.kind == InputEvent::RELEASE || event.kind == InputEvent::MOVE;
  for (Handle<Control> now(control); now;) {
    Handle<Control> next(now->above<Control>());
    bool ends = pointer && now->pointer == Pointer::STOP, through = pointer && now->pointer == Pointer::IGNORE;
    if (!through && now->take(event)) return true;
    if (ends) return false;
    now = next;
  }
  return false;
}

// ---- pressing ----

// From where a finger touches to the nearest button, if there is one within its reach.
Vec2 Pointing::way_to_button(Vec2 from) const {
  const float reach = tree_.size().y * REACH;
  for (float far : {reach / 2, reach}) {
    for (Vec2 side : {Vec2(0, -1), Vec2(1, 0), Vec2(0, 1), Vec2(-1, 0), Vec2(0.7, -0.7), Vec2(0.7, 0.7), Vec2(-0.7, 0.7), Vec2(-0.7, -0.7)}) {
      const auto* button = dynamic_cast<Button*>(under(from + side * far));
      if (button && !button->disabled) return side * far;
    }
  }
  return {};
}

// Who clicks twice, or goes on clicking, means one thing. When the first click has changed the page, another button may lie there by now.
// Whoever presses while that page is still being drawn means what they see, however long it takes.
bool Pointing::means_what_has_gone(Control* target, const InputEvent& event) {
  const float near = 2 * REACH * tree_.size().y;
  target = button_of(target);
  const double now = clocks::running();
  const bool soon = now - clicked_.when < TWICE && (event.made_from_touch || clicked_.missed);
  const bool further = event.twice || (event.at.distance(clicked_.at) < near && (soon || !frame::seen(clicked_.gone_in)));
  if (further && clicked_.any && !clicked_.button && target && target->name != clicked_.name) {
    clicked_.when = now;
    return clicked_.missed = true;
  }
  clicked_ = {Handle<Control>(target), target ? target->name : "", target != nullptr, event.at, now, frame::number() + 1};
  return false;
}

// A press elsewhere ends writing; other controls keep the keyboard until another takes it. A grey button would do nothing with it.
void Pointing::move_keyboard(Control* target) {
  if (const Button* button = button_of(target); button && button->disabled) target = nullptr;
  while (target && !target->focusable) target = target->above<Control>();
  if (target || (tree_.focus() && tree_.focus()->cursor == Cursor::TEXT)) tree_.set_focus(target);
}

void Pointing::press(const InputEvent& event) {
  look();
  Control* target = under(event.at);
  if (event.button == PointerButton::LEFT && means_what_has_gone(target, event)) return;
  const Vec2 beside = event.made_from_touch && !dynamic_cast<Button*>(target) ? way_to_button(event.at) : Vec2();
  if (event.button == PointerButton::LEFT) {
    pressed_ = Handle<Control>(target);
    pressed_at_ = event.at;
    steps_ = {};
    may_drag_ = target;
    for (Control* c = target; c; c = c->above<Control>()) c->press_begins();
    move_keyboard(target);
  }
  if (offer(target, event) || beside == Vec2()) return;
  // A fingertip is larger than many a button: where nothing wanted its press, it means the button beside it.
  InputEvent meant = event;
  meant.at += beside;
  press(meant);
  reached = beside;
}

void Pointing::release(const InputEvent& event) {
  if (event.button == PointerButton::LEFT && !dragged_.is_none()) return finish_drag(event.at);
  const bool taken = event.button == PointerButton::LEFT && std::exchange(steps_, {}).taken;
  if (Control* stepped = taken ? button_of(pressed_.get()) : nullptr) stepped->press_cancelled();
  // The one that was pressed hears of it, wherever the pointer is now. When it is gone nobody does: what has taken its
  // place was not pressed.
  Handle<Control> target = event.button == PointerButton::LEFT ? std::exchange(pressed_, {}) : Handle<Control>(under(event.at));
  may_drag_ = false;
  offer(target.get(), event);
  look();
}

void Pointing::move(const InputEvent& event) {
  if (!dragged_.is_none()) {
    if (preview_) static_cast<Layer*>(preview_->parent())->position = event.at;
    return;
  }
  if (pressed_ && may_drag_ && event.at.distance(pressed_at_) > DRAG_BEGINS * tree_.point()) {
    may_drag_ = false;
    if (begin_drag(event.at)) return;
  }
  look();
  offer(pressed_ ? pressed_.get() : under(event.at), event);
}

void Pointing::let_go() {
  if (pressed_) pressed_->press_cancelled();
  pressed_ = {};
  steps_ = {};
  std::fill(std::begin(held_), std::end(held_), false);
  if (!dragged_.is_none()) finish_drag(NOWHERE);
}

// ---- dragging ----

bool Pointing::begin_drag(Vec2 at) {
  for (Control* c = pressed_.get(); c; c = c->pointer == Pointer::PASS ? c->above<Control>() : nullptr) {
    Value data = c->drag_data(c->to_own(pressed_at_));
    if (data.is_none()) continue;
    Own<Control> preview = c->drag_preview();
    pressed_->press_cancelled();
    pressed_ = {};
    dragged_ = std::move(data);
    if (preview) {
      Layer& layer = tree_.root().add<Layer>(PREVIEW_LAYER);
      layer.name = "DragPreview";
      preview_ = *preview;
      layer.adopt(Own<Node>(preview.release()));
      layer.position = at;
    }
    look();
    return true;
  }
  return false;
}

void Pointing::finish_drag(Vec2 at) {
  Value data = dragged_;
  if (preview_) preview_->parent()->remove();
  Handle<Control> target(drop_target(at, data));
  dragged_ = {};
  if (target) target->drop(data, target->to_own(at));
  tree_.drag_ended.emit();
  look();
}

Control* Pointing::drop_target(Vec2 at, const Value& data) const {
  for (Control* c = under(at); c; c = c->above<Control>()) if (c->accepts(data, c->to_own(at))) return c;
  return nullptr;
}

// ---- while another finger taps ----

Pointing::Grip Pointing::put_aside() { return {std::exchange(pressed_, {}), pressed_at_, at, may_drag_, held(PointerButton::LEFT), std::exchange(steps_, {})}; }

// It is still in the hand, unless a page has come over it.
void Pointing::take_up(const Grip& grip) {
  const Control* top = under(grip.pressed_at);
  const bool covered = grip.pressed && top && top != grip.pressed.get() && !grip.pressed->is_below(*top);
  if (covered) grip.pressed->press_cancelled();
  pressed_ = covered ? Handle<Control>() : grip.pressed;
  pressed_at_ = grip.pressed_at;
  may_drag_ = grip.may_drag && !covered;
  held_[int(PointerButton::LEFT)] = grip.held;
  steps_ = covered ? Steps() : grip.steps;
  at = grip.at;
  look();
}
