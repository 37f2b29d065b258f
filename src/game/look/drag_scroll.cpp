#include "game/look/drag_scroll.h"
#include <cmath>
#include "base/clocks.h"
#include "engine/tree/tree.h"

namespace {

constexpr int64_t MADE_UP_MS = 150;  // so long after a finger the mouse events made from it may still come
constexpr int NO_FINGER = -1;
constexpr Vec2 NOWHERE{-1e6, -1e6};

bool is_slider(const Control* control) { return control && control->kind() == "Slider"; }

// Fields, sliders and the bars of lists take their presses themselves. A finger on a slider may still mean the list.
bool takes_presses(const Control& control, bool mouse) {
  for (std::string_view kind : {"TextField", "TextArea", "Bar"}) if (control.kind() == kind) return true;
  if (is_slider(&control)) return mouse;
  return control.kind() == "Scroll" && !dynamic_cast<const Scroll*>(&control);
}

// The innermost list at a point that has something to scroll. None where a control wants the press for itself; a mouse
// also leaves alone what it can drag away.
Scroll* list_at(const Tree& tree, Vec2 at, bool mouse) {
  for (Control* control = tree.under(at); control; control = control->above<Control>()) {
    if (takes_presses(*control, mouse) || (mouse && !control->drag_data(control->to_own(at)).is_none())) return nullptr;
    if (auto* list = dynamic_cast<Scroll*>(control); list && list->scrolls()) return list;
  }
  return nullptr;
}

InputEvent as_mouse(InputEvent::Kind kind, Vec2 at) {
  InputEvent event;
  event.kind = kind;
  event.at = at;
  if (kind != InputEvent::MOVE) event.button = PointerButton::LEFT;
  return event;
}

}  // namespace

void DragScroll::enter() {
  tree().watch_input(*this, [this](const InputEvent& event) { return watch(event); });
}

// True: the event goes no further.
bool DragScroll::watch(const InputEvent& event) {
  using E = InputEvent;
  if (replaying_) return false;
  if (event.made_from_touch) return event.finger == blocked_finger_ && clocks::running_ms() < emulated_block_until_;
  switch (event.kind) {
    case E::PRESS: case E::RELEASE: case E::MOVE: return mouse(event);
    case E::TOUCH_DOWN: case E::TOUCH_MOVE: case E::TOUCH_UP: case E::TOUCH_CANCEL: return touch(event);
    case E::FOCUS_LOST: let_go(); return false;
    default: return false;
  }
}

void DragScroll::touch_button(Button* button) {
  if (touched_) touched_->touched = false;
  touched_ = Handle<Button>(button);
  if (button) button->touched = true;
}

void DragScroll::let_go() {
  touch_button(nullptr);
  target_ = {};
  dragging_ = slides_ = false;
  touch_index_ = NO_FINGER;
}

void DragScroll::take(Scroll& list, const InputEvent& event) {
  target_ = list;
  origin_ = event.at;
  initial_ = list.offset();
  down_ = event;
  dragging_ = false;
  Control* under = tree().under(event.at);
  auto* button = dynamic_cast<Button*>(under);
  while (under && !button && under->pointer == Pointer::PASS) {
    under = under->above<Control>();
    button = dynamic_cast<Button*>(under);
  }
  touch_button(button && !button->disabled ? button : nullptr);
}

bool DragScroll::mouse(const InputEvent& event) {
  using E = InputEvent;
  if (touch_index_ != NO_FINGER) return false;
  if (event.kind == E::PRESS && event.button == PointerButton::LEFT) {
    Scroll* list = list_at(tree(), event.at, true);
    if (list) take(*list, event);
    else let_go();
    return list;
  }
  if (!target_) return false;
  if (event.kind == E::MOVE) {
    scroll_to(event.at);
    return true;
  }
  if (event.kind != E::RELEASE || event.button != PointerButton::LEFT) return false;
  bool click = !dragging_;
  let_go();
  InputEvent release = event;
  release.at = down_.at;  // a hand that trembles over the edge of a button has still pressed it
  if (click) replay({down_, release});
  return true;
}

bool DragScroll::touch(const InputEvent& event) {
  using E = InputEvent;
  if (event.kind == E::TOUCH_DOWN) {
    if (touch_index_ != NO_FINGER) return false;
    Scroll* list = list_at(tree(), event.at, false);
    if (!list) emulated_block_until_ = 0;  // a quick tap beside the list: its own mouse events count
    if (!list) return false;
    take(*list, event);
    touch_index_ = event.finger;
  } else if (event.finger != touch_index_) {
    return false;
  }
  if (!target_) {
    touch_index_ = NO_FINGER;
    return false;
  }
  blocked_finger_ = event.finger;
  emulated_block_until_ = clocks::running_ms() + MADE_UP_MS;
  if (event.kind == E::TOUCH_MOVE) move_finger(event.at);
  if (event.kind != E::TOUCH_UP && event.kind != E::TOUCH_CANCEL) return true;
  const bool slides = slides_, click = !slides && !dragging_ && event.kind == E::TOUCH_UP;
  let_go();
  const InputEvent release = as_mouse(E::RELEASE, event.at), lifted = as_mouse(E::MOVE, NOWHERE);  // else a pointer would seem to rest there
  if (click) replay({as_mouse(E::MOVE, event.at), as_mouse(E::PRESS, event.at), release, lifted});
  if (slides) replay({release, lifted});
  return true;
}

// A finger that begins on a slider moves it sideways, and the list up and down.
void DragScroll::move_finger(Vec2 at) {
  const Vec2 moved = at - origin_;
  const bool begins = !dragging_ && !slides_ && moved.length() > THRESHOLD * tree().point();
  if (begins && std::abs(moved.x) > std::abs(moved.y) && is_slider(tree().under(origin_))) {
    slides_ = true;
    replay({as_mouse(InputEvent::MOVE, origin_), as_mouse(InputEvent::PRESS, origin_)});
  }
  if (slides_) replay({as_mouse(InputEvent::MOVE, at)});
  else scroll_to(at);
}

void DragScroll::scroll_to(Vec2 at) {
  Vec2 moved = at - origin_;
  dragging_ = dragging_ || moved.length() > THRESHOLD * tree().point();
  if (!dragging_) return;
  touch_button(nullptr);
  Vec2 own = target_->global().inverse().turn(moved);
  target_->set_offset({std::round(initial_.x - own.x), std::round(initial_.y - own.y)});
}

void DragScroll::replay(std::initializer_list<InputEvent> events) {
  replaying_ = true;
  Handle<DragScroll> living(*this);  // a press may end the whole game
  Tree& tree = this->tree();
  for (const InputEvent& event : events) tree.send(event);
  if (living) replaying_ = false;
}
