#include "engine/tree/tree.h"
#include <algorithm>
#include "base/clocks.h"
#include "engine/controls/button.h"
#include "engine/tree/tween.h"

namespace {
constexpr float DRAG_BEGINS = 6;       // points that a press may move before it is a drag
constexpr Vec2 NOWHERE{-1e6, -1e6};
constexpr double TWICE = 0.4;          // seconds in which a finger taps twice
constexpr int PREVIEW_LAYER = 102;     // what is dragged is seen above pages and their tooltips
constexpr double LONG_TOUCH = 0.5;     // seconds
constexpr float TREMBLE = 1 / 90.0f;   // of the height: a finger that moves less still rests
constexpr float REACH = 1 / 50.0f;     // of the height: so far beside a button a finger still means it
constexpr float TAPS = 12;             // points that another finger may move and still taps
}  // namespace

// The first finger on the screen.
struct Finger {
  enum Doing { NOTHING, RESTS, READS, PRESSED_RIGHT } doing = NOTHING;
  Vec2 at;
  double rested = 0;
  Vec2 beside;  // from where it touches to what it means
};

// One that came while the first was on the screen.
struct OtherFinger {
  int number;
  Vec2 at;
  double since;  // when it came down, as frame::time() counts
};

// The button that was pressed last.
struct Clicked {
  Handle<Control> button;
  std::string name;
  bool any = false;
  Vec2 at;
  double when = 0;
  uint64_t gone_in = 0;  // the first frame without it
  bool missed = false;  // the press after it meant it too, and it was gone
};

struct InputWatch { AnyHandle owner; Tree::Watcher look; };

struct Tree::Inside {
  std::vector<InputWatch> watchers, key_watchers;
  Handle<Item> scene;
  // Both are told when they go, so these are cleared then and never point to what is no more.
  std::vector<Control*> under_pointer;  // the hovered control and the parents it passes the pointer to
  std::vector<Handle<Control>> looked;  // empty; kept, so that no frame asks for memory
  Control* focus = nullptr;
  Handle<Control> pressed;
  Vec2 pressed_at;
  Clicked clicked;
  bool held[4] = {}, shift = false, ctrl = false, alt = false;
  bool may_drag = false;
  Handle<Control> preview;
  Finger finger;
  std::vector<OtherFinger> others;
  double frame_time = 1.0 / 60;
  uint64_t redraws = 0;
};

Tree::Tree(Vec2 size) : inside_(std::make_unique<Inside>()), root_(make<Item>()), size_(size) {
  root_->name = "Root";
  root_->enter_branch(*this);
  locale::changed().connect(*root_, [] { controls::restyle(); });
}

Tree::~Tree() {
  root_->forget_branch();
  root_->end_tasks();
  root_->leave_branch();
  nodes::bury();
}

Item* Tree::scene() const { return inside_->scene.get(); }

void Tree::change_scene(Own<Item> scene) {
  auto held = std::make_shared<Own<Item>>(std::move(scene));
  change_scene([held] { return std::move(*held); });
}

void Tree::change_scene(std::function<Own<Item>()> build) {
  at_frame_end(*root_, [this, build = std::move(build)] {
    if (inside_->scene) inside_->scene->remove_now();
    Own<Item> scene = build();
    if (!scene) return;
    inside_->scene = *scene;
    root_->adopt(Own<Node>(scene.release()), 0);  // beneath what outlives scenes
  });
}

void Tree::resize(Vec2 size, float point) {
  if (size == size_ && point == point_) return;
  size_ = size;
  point_ = point;
  lay_out();
  resized.emit();
}

// ---- frames ----

void Tree::advance(double seconds) {
  inside_->frame_time += (std::max(seconds, 0.001) - inside_->frame_time) * 0.1;
  rest_finger(seconds);
  frame::begin(seconds);
  tweens::advance(seconds);
  auto update = [seconds](auto& self, Node& node) -> void {
    for (size_t i = 0; i < node.children_.size(); i++) {
      Node& child = *node.children_[i];
      if (child.gone() || std::exchange(child.updated_, frame::number()) == frame::number()) continue;
      child.step(seconds);
      self(self, child);
    }
  };
  update(update, *root_);
  frame::finish();
  nodes::bury();
  lay_out();
  look_under_pointer();
  if (inside_->clicked.button) inside_->clicked.gone_in = frame::number() + 1;
}

void Tree::lay_out() {
  controls::Layout layout;
  auto walk = [this](auto& self, Item& item, Vec2 room, bool shown) -> void {
    for (size_t i = 0; i < item.children().size(); i++) {
      Item* child = item.children()[i]->as_item();
      if (!child || child->gone()) continue;
      Control* control = child->as_control();
      bool seen = shown && child->visible;
      if (control) control->lay_out(room), control->note_shown(seen);
      self(self, *child, control ? control->size : child->layer_number() ? size_ : room, seen);
    }
  };
  walk(walk, *root_, size_, root_->visible);
}

double Tree::frame_rate() const { return 1 / inside_->frame_time; }
uint64_t Tree::redraws() const { return inside_->redraws; }
void Tree::count_redraw() { inside_->redraws++; }

// ---- what lies under a point ----

namespace {

struct Found { Control* control = nullptr; int layer = 0, z = 0; };

// The way goes through the tree as drawing does; among those that hold the point the one drawn last wins.
void look(Item& item, Vec2 root_point, Vec2 point, int layer, int z, Found& found) {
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
  for (size_t i = 0; i < item.children().size(); i++) if (Item* child = item.children()[i]->as_item()) look(*child, root_point, own, layer, z, found);
}

}  // namespace

Control* Tree::under(Vec2 point) const {
  Found found;
  look(*root_, point, point, 0, 0, found);
  return found.control;
}

Control* Tree::hovered() const {
  for (Control* c : inside_->under_pointer) if (!c->gone()) return c;
  return nullptr;
}

Cursor Tree::cursor() const {
  for (Control* c : inside_->under_pointer) if (!c->gone() && c->cursor != Cursor::ARROW) return c->cursor;
  return Cursor::ARROW;
}

void Tree::look_under_pointer() {
  std::vector<Handle<Control>> now = std::exchange(inside_->looked, {});
  bool ends = false;
  for (Control* c = dragged_.is_none() ? under(pointer_) : nullptr; c && !ends; c = c->above<Control>()) {
    if (c->pointer == Pointer::IGNORE) continue;
    now.emplace_back(*c);
    ends = c->pointer == Pointer::STOP;
  }
  // A listener may remove what stands here; that is taken out of the list then, so it is searched anew each time.
  auto& before = inside_->under_pointer;
  for (;;) {
    auto it = std::find_if(before.begin(), before.end(), [&](Control* c) { return std::find(now.begin(), now.end(), c) == now.end(); });
    if (it == before.end()) break;
    Control& left = **it;
    before.erase(it);
    left.redraw();
    left.pointer_left.emit();
  }
  for (auto& control : now) {
    if (!control || std::find(before.begin(), before.end(), control.get()) != before.end()) continue;
    before.push_back(control.get());
    control->redraw();
    control->pointer_entered.emit();
  }
  auto place = [&](Control* c) { return std::find(now.begin(), now.end(), c) - now.begin(); };
  std::sort(before.begin(), before.end(), [&](Control* a, Control* b) { return place(a) < place(b); });
  now.clear();
  inside_->looked = std::move(now);
}

void Tree::forget_control(Control& control) {
  if (std::erase(inside_->under_pointer, &control)) control.pointer_left.emit();
  if (inside_->focus == &control) set_focus(nullptr);
}

// ---- input ----

void Tree::watch_input(const Object& owner, Watcher watcher) { inside_->watchers.push_back({AnyHandle(owner), std::move(watcher)}); }
void Tree::watch_keys(const Object& owner, Watcher watcher) { inside_->key_watchers.push_back({AnyHandle(owner), std::move(watcher)}); }

bool Tree::held(PointerButton button) const { return inside_->held[int(button)]; }
bool Tree::holds(HeldKey key) const { return key == HeldKey::SHIFT ? inside_->shift : key == HeldKey::CTRL ? inside_->ctrl : inside_->alt; }

Control* Tree::focus() const { return inside_->focus && !inside_->focus->gone() ? inside_->focus : nullptr; }

void Tree::set_focus(Control* control) {
  if (control == inside_->focus) return;
  Control* old = std::exchange(inside_->focus, control);
  if (old) old->redraw(), old->focus_changed.emit(false);
  if (control && inside_->focus == control) control->redraw(), control->focus_changed.emit(true);
  if (inside_->focus == control) focus_changed.emit(control);
}

void Tree::send(const InputEvent& sent) {
  using E = InputEvent;
  InputEvent event = sent;
  if (!follow_finger(event)) return;
  inside_->shift = event.shift, inside_->ctrl = event.ctrl, inside_->alt = event.alt;
  if (event.kind == E::PRESS || event.kind == E::RELEASE || event.kind == E::MOVE) pointer_ = event.at;
  if (event.kind == E::PRESS || event.kind == E::RELEASE) inside_->held[int(event.button)] = event.kind == E::PRESS;

  if (watched(inside_->watchers, event, false)) {
    if (event.made_from_touch && event.kind == E::RELEASE) pointer_ = NOWHERE;  // a lifted finger is over nothing
    return;
  }
  switch (event.kind) {
    case E::PRESS: press(event); break;
    case E::RELEASE: release(event); break;
    case E::MOVE: move(event); break;
    case E::WHEEL: offer(under(event.at), event); break;
    case E::TOUCH_DOWN: case E::TOUCH_MOVE: case E::TOUCH_UP: case E::TOUCH_CANCEL: touch(event); break;
    case E::FOCUS_LOST:
      inside_->others.clear();
      let_go();
      break;
    case E::FOCUS_GAINED: break;
    default:
      if (!offer(focus(), event) && event.kind == E::KEY_DOWN) watched(inside_->key_watchers, event, true);
  }
}

// True when one of them took the event. The list may grow while it is walked; the dead are dropped.
bool Tree::watched(std::vector<InputWatch>& watchers, const InputEvent& event, bool latest_first) {
  std::erase_if(watchers, [](const InputWatch& w) { return !w.owner.object(); });
  auto now = watchers;
  if (latest_first) std::reverse(now.begin(), now.end());
  for (auto& watch : now) if (watch.owner.object() && watch.look(event)) return true;
  return false;
}

// To a control and on through its parents, until one takes it. The pointer stops where a control says so; the wheel
// and keys go on, so that a list scrolls also over its buttons.
bool Tree::offer(Control* control, const InputEvent& event) {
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

namespace {

// From where a finger touches to the nearest button, if there is one within its reach.
Vec2 way_to_button(const Tree& tree, Vec2 from) {
  const float reach = tree.size().y * REACH;
  for (float far : {reach / 2, reach}) {
    for (Vec2 side : {Vec2(0, -1), Vec2(1, 0), Vec2(0, 1), Vec2(-1, 0), Vec2(0.7, -0.7), Vec2(0.7, 0.7), Vec2(-0.7, 0.7), Vec2(-0.7, -0.7)}) {
      const auto* button = dynamic_cast<Button*>(tree.under(from + side * far));
      if (button && !button->disabled) return side * far;
    }
  }
  return {};
}

// Who clicks twice, or goes on clicking, means one thing. When the first click has changed the page, another button may lie there by now.
// Whoever presses while that page is still being drawn means what they see, however long it takes.
bool means_what_has_gone(Clicked& clicked, Control* target, const InputEvent& event, float near) {
  while (target && !dynamic_cast<Button*>(target)) target = target->above<Control>();
  const double now = clocks::running();
  const bool soon = now - clicked.when < TWICE && (event.made_from_touch || clicked.missed);
  const bool further = event.twice || (event.at.distance(clicked.at) < near && (soon || !frame::seen(clicked.gone_in)));
  if (further && clicked.any && !clicked.button && target && target->name != clicked.name) {
    clicked.when = now;
    return clicked.missed = true;
  }
  clicked = {Handle<Control>(target), target ? target->name : "", target != nullptr, event.at, now, frame::number() + 1};
  return false;
}

}  // namespace

void Tree::press(const InputEvent& event) {
  look_under_pointer();
  Control* target = under(event.at);
  if (event.button == PointerButton::LEFT && means_what_has_gone(inside_->clicked, target, event, 2 * REACH * size_.y)) return;
  if (event.button == PointerButton::LEFT) {
    inside_->pressed = Handle<Control>(target);
    inside_->pressed_at = event.at;
    inside_->may_drag = target;
    Control* focusable = target;
    while (focusable && !focusable->focusable) focusable = focusable->above<Control>();
    // A press elsewhere ends writing; other controls keep the keyboard until another takes it.
    if (focusable || (focus() && focus()->cursor == Cursor::TEXT)) set_focus(focusable);
  }
  if (offer(target, event) || !event.made_from_touch) return;
  // A fingertip is larger than many a button: where nothing wanted its press, it means the button beside it.
  inside_->finger.beside = way_to_button(*this, event.at);
  if (inside_->finger.beside == Vec2()) return;
  InputEvent meant = event;
  meant.at += inside_->finger.beside;
  press(meant);
}

void Tree::release(const InputEvent& event) {
  if (event.button == PointerButton::LEFT && !dragged_.is_none()) return finish_drag(event.at);
  // The one that was pressed hears of it, wherever the pointer is now. When it is gone nobody does: what has taken its
  // place was not pressed.
  Handle<Control> target = event.button == PointerButton::LEFT ? std::exchange(inside_->pressed, {}) : Handle<Control>(under(event.at));
  inside_->may_drag = false;
  offer(target.get(), event);
  look_under_pointer();
}

void Tree::move(const InputEvent& event) {
  if (!dragged_.is_none()) {
    if (inside_->preview) static_cast<Layer*>(inside_->preview->parent())->position = event.at;
    return;
  }
  if (inside_->pressed && inside_->may_drag && event.at.distance(inside_->pressed_at) > DRAG_BEGINS * point_) {
    inside_->may_drag = false;
    if (begin_drag(event.at)) return;
  }
  look_under_pointer();
  offer(inside_->pressed ? inside_->pressed.get() : under(event.at), event);
}

bool Tree::begin_drag(Vec2 at) {
  for (Control* c = inside_->pressed.get(); c; c = c->pointer == Pointer::PASS ? c->above<Control>() : nullptr) {
    Value data = c->drag_data(c->to_own(inside_->pressed_at));
    if (data.is_none()) continue;
    Own<Control> preview = c->drag_preview();
    inside_->pressed->press_cancelled();
    inside_->pressed = {};
    dragged_ = std::move(data);
    if (preview) {
      Layer& layer = root_->add<Layer>(PREVIEW_LAYER);
      layer.name = "DragPreview";
      inside_->preview = *preview;
      layer.adopt(Own<Node>(preview.release()));
      layer.position = at;
    }
    look_under_pointer();
    return true;
  }
  return false;
}

void Tree::finish_drag(Vec2 at) {
  Value data = dragged_;
  if (inside_->preview) inside_->preview->parent()->remove();
  Handle<Control> target(drop_target(at, data));
  dragged_ = {};
  if (target) target->drop(data, target->to_own(at));
  drag_ended.emit();
  look_under_pointer();
}

Control* Tree::drop_target(Vec2 at, const Value& data) const {
  for (Control* c = under(at); c; c = c->above<Control>()) if (c->accepts(data, c->to_own(at))) return c;
  return nullptr;
}

// Fingers are seen by watchers as they are; controls get the mouse events that a platform makes up from the first one, and
// those of the others' taps.
void Tree::touch(const InputEvent& event) {
  if (event.finger != 0) return follow_other(event);
  InputEvent mouse = event;
  mouse.at = event.at + inside_->finger.beside;
  mouse.made_from_touch = true;
  mouse.button = PointerButton::LEFT;
  mouse.kind = event.kind == InputEvent::TOUCH_DOWN ? InputEvent::PRESS : event.kind == InputEvent::TOUCH_MOVE ? InputEvent::MOVE : InputEvent::RELEASE;
  if (event.kind == InputEvent::TOUCH_CANCEL) let_go(); else send(mouse);
  if (event.kind == InputEvent::TOUCH_MOVE || event.kind == InputEvent::TOUCH_DOWN) return;
  pointer_ = NOWHERE;  // a lifted finger is over nothing
  look_under_pointer();
}

// Who plays with two thumbs presses with one before the other has left the screen. Fingers that move or stay want something else.
void Tree::follow_other(const InputEvent& event) {
  auto& others = inside_->others;
  if (event.kind == InputEvent::TOUCH_MOVE) return;
  const auto known = std::find_if(others.begin(), others.end(), [&event](const OtherFinger& other) { return other.number == event.finger; });
  if (event.kind == InputEvent::TOUCH_DOWN) {
    if (known != others.end()) others.erase(known);
    others.push_back({event.finger, event.at, frame::time() + frame::behind()});
    return;
  }
  if (known == others.end()) return;
  const OtherFinger other = *known;
  others.erase(known);
  const bool taps = event.at.distance(other.at) < TAPS * point_ && frame::time() - other.since < LONG_TOUCH;
  const bool held = inside_->pressed && under(other.at) == inside_->pressed.get();  // by the first finger
  if (!taps || held || event.kind != InputEvent::TOUCH_UP || !dragged_.is_none()) return;
  InputEvent mouse = event;
  mouse.at = other.at;  // a hand that trembles over the edge of a button has still pressed it
  tap(mouse);
}

// What the first finger holds or reads stays in its hand, unless a page has come over it.
void Tree::tap(InputEvent mouse) {
  const Handle<Control> pressed = std::exchange(inside_->pressed, {});
  const Vec2 pressed_at = inside_->pressed_at, pointer = pointer_, beside = std::exchange(inside_->finger.beside, {});
  const bool may_drag = inside_->may_drag, held = this->held(PointerButton::LEFT);
  mouse.made_from_touch = true;
  mouse.button = PointerButton::LEFT;
  mouse.kind = InputEvent::PRESS;
  send(mouse);
  mouse.at += inside_->finger.beside;
  mouse.kind = InputEvent::RELEASE;
  send(mouse);
  const Control* top = under(pressed_at);
  const bool covered = pressed && top && top != pressed.get() && !pressed->is_below(*top);
  if (covered) pressed->press_cancelled();
  inside_->pressed = covered ? Handle<Control>() : pressed;
  inside_->pressed_at = pressed_at;
  inside_->may_drag = may_drag && !covered;
  inside_->finger.beside = beside;
  inside_->held[int(PointerButton::LEFT)] = held;
  pointer_ = pointer;
  look_under_pointer();
}

// ---- a finger that rests ----

bool Tree::finger_reads() const { return inside_->finger.doing == Finger::READS; }

// False: it has done its work and is only lifted now.
bool Tree::follow_finger(InputEvent& event) {
  using E = InputEvent;
  Finger& finger = inside_->finger;
  if (event.kind == E::TOUCH_DOWN) {
    if (event.finger == 0) finger = {Finger::RESTS, event.at, -frame::behind()};
    else if (finger.doing == Finger::RESTS) finger.doing = Finger::NOTHING;  // two fingers want something else
    return true;
  }
  bool moves = event.kind == E::TOUCH_MOVE, lifted = event.kind == E::TOUCH_UP || event.kind == E::TOUCH_CANCEL;
  if (event.finger != 0 || (!moves && !lifted)) return true;
  Finger::Doing did = finger.doing;
  if (did == Finger::READS && lifted) event.kind = E::TOUCH_CANCEL;
  bool goes_on = moves && (did == Finger::PRESSED_RIGHT || event.at.distance(finger.at) < size_.y * TREMBLE);
  if (goes_on) return did != Finger::PRESSED_RIGHT;
  finger.doing = Finger::NOTHING;
  if (did == Finger::READS) {
    pointer_ = NOWHERE;
    look_under_pointer();
  }
  return did != Finger::PRESSED_RIGHT;
}

void Tree::rest_finger(double seconds) {
  Finger& finger = inside_->finger;
  if (finger.doing != Finger::RESTS) return;
  finger.rested += seconds;
  if (finger.rested < LONG_TOUCH) return;
  finger.doing = Finger::NOTHING;
  InputEvent press;
  press.kind = InputEvent::PRESS, press.button = PointerButton::RIGHT, press.at = finger.at, press.made_from_touch = true;
  const Handle<Control> touched(under(press.at));
  if (offer(touched.get(), press)) {
    InputEvent lifted;
    lifted.kind = InputEvent::TOUCH_CANCEL, lifted.at = press.at;
    send(lifted);  // no press with the left button comes of it
    finger.doing = Finger::PRESSED_RIGHT;
  } else if (touched && touched->with_tip(press.at)) {
    finger.doing = Finger::READS;
    pointer_ = press.at;
    look_under_pointer();
  }
}

void Tree::let_go() {
  if (inside_->pressed) inside_->pressed->press_cancelled();
  inside_->pressed = {};
  std::fill(std::begin(inside_->held), std::end(inside_->held), false);
  if (!dragged_.is_none()) finish_drag(NOWHERE);
}
