/*
 * Runs the picture frame by frame and passes input to whoever wants it. advance() goes through
 * tweens, node updates, the queue of the frame's end, removals and layout, in that order, so each
 * stage sees what the ones before it changed. send() gives touches to the fingers, lets watchers
 * swallow other events, and passes what is left to the pointer or to the control with the focus.
 * Both work on the state in Inside, which lives longer than the root.
 */
#include "engine/tree/tree.h"
#include <algorithm>
#include "engine/controls/control.h"
#include "engine/tree/fingers.h"
#include "engine/tree/pointing.h"
#include "engine/tree/tween.h"

namespace {
struct InputWatch { AnyHandle owner; Tree::Watcher look; };
}  // namespace

// Members are built in the order they stand here, so pointing exists before fingers is given it.
struct Tree::Inside {
  explicit Inside(Tree& tree) : pointing(tree), fingers(tree, pointing) {}

  std::vector<InputWatch> watchers, key_watchers;
  Handle<Item> scene;
  Control* focus = nullptr;  // it is told when it goes, and cleared then
  bool shift = false, ctrl = false, alt = false;
  Pointing pointing;
  Fingers fingers;
  double whole_until = 0;
  double frame_rate = 60;
  uint64_t redraws = 0;

  // Told once a second, as the mean of all its frames: a number that flickers between two has itself drawn.
  void count_frame(double seconds) {
    // Four frames of 0.25 s bring counted_ to 1, so the rate becomes 4 / 1 = 4 and both sums start
    // again at 0.
    frames_++;
    counted_ += seconds;
    if (counted_ < 1) return;
    frame_rate = std::exchange(frames_, 0) / std::exchange(counted_, 0);
  }

 private:
  int frames_ = 0;
  double counted_ = 0;
};

Tree::Tree(Vec2 size) : inside_(std::make_unique<Inside>(*this)), root_(make<Item>()), size_(size) {
  root_->name = "Root";
  root_->enter_branch(*this);
  locale::changed().connect(*root_, [] { controls::restyle(); });
}

// The members still stand while this body runs, so controls that leave the branch can still reach
// inside_.
Tree::~Tree() {
  root_->forget_branch();
  root_->end_tasks();
  root_->leave_branch();
  nodes::bury();
}

Item* Tree::scene() const { return inside_->scene.get(); }

void Tree::change_scene(Own<Item> scene) {
  // std::function needs a callable that can be copied, so the scene waits in a shared holder until
  // the builder moves it out.
  auto held = std::make_shared<Own<Item>>(std::move(scene));
  change_scene([held] { return std::move(*held); });
}

void Tree::change_scene(std::function<Own<Item>()> build) {
  at_frame_end(*root_, [this, build = std::move(build)] {
    // The old scene goes even if build() then gives nothing; the tree is left without one in that
    // case.
    if (inside_->scene) inside_->scene->remove_now();
    Own<Item> scene = build();
    if (!scene) return;
    // The handle has to be taken before release(), after which scene no longer points to the item.
    inside_->scene = *scene;
    root_->adopt(Own<Node>(scene.release()), 0);  // beneath what outlives scenes
  });
}

void Tree::resize(Vec2 size, float point) {
  if (size == size_ && point == point_) return;
  size_ = size;
  point_ = point;
  // Layout comes before the signal, so listeners of resized find the new sizes and places.
  lay_out();
  resized.emit();
}

// ---- frames ----

void Tree::advance(double seconds) {
  inside_->count_frame(seconds);
  inside_->fingers.rest();
  frame::begin(seconds);
  tweens::advance(seconds);
  auto update = [seconds](auto& self, Node& node) -> void {
    // Counts by index, since a step may add children and move the list. The frame number is
    // stamped before the step, so a node that changes its parent during the walk is not stepped
    // twice in a frame.
    for (size_t i = 0; i < node.children_.size(); i++) {
      Node& child = *node.children_[i];
      if (child.gone() || std::exchange(child.updated_, frame::number()) == frame::number()) continue;
      child.step(seconds);
      self(self, child);
    }
  };
  update(update, *root_);
  frame::finish();
  // Burying waits until the walk and the queue are through, and layout then deals with what
  // remains.
  nodes::bury();
  lay_out();
  inside_->pointing.frame_ends();
}

// Parents come first, because a control's size is the room of its children. A plain item passes
// its own room on, and a layer starts again from the size of the root. Hidden controls are laid
// out too, but are told that they are not seen.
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

void Tree::show_whole() {
  constexpr double A_MOMENT = 0.35;  // on a busy machine; no longer, or keys would press what nobody has seen. What is late comes by itself
  inside_->whole_until = frame::time() + frame::behind() + A_MOMENT;
}
bool Tree::shows_whole() const { return frame::time() < inside_->whole_until; }

double Tree::frame_rate() const { return inside_->frame_rate; }
uint64_t Tree::redraws() const { return inside_->redraws; }
void Tree::count_redraw() { inside_->redraws++; }

// ---- input ----

void Tree::watch_input(const Object& owner, Watcher watcher) { inside_->watchers.push_back({AnyHandle(owner), std::move(watcher)}); }
void Tree::watch_keys(const Object& owner, Watcher watcher) { inside_->key_watchers.push_back({AnyHandle(owner), std::move(watcher)}); }

Vec2 Tree::pointer() const { return inside_->pointing.at; }
bool Tree::held(PointerButton button) const { return inside_->pointing.held(button); }
bool Tree::touched() const { return inside_->pointing.holds() || inside_->fingers.any(); }
bool Tree::holds_step() const { return inside_->pointing.holds_step(); }
bool Tree::holds(HeldKey key) const { return key == HeldKey::SHIFT ? inside_->shift : key == HeldKey::CTRL ? inside_->ctrl : inside_->alt; }
Control* Tree::under(Vec2 point) const { return inside_->pointing.under(point); }
Control* Tree::hovered() const { return inside_->pointing.hovered(); }
bool Tree::finger_reads() const { return inside_->fingers.reads(); }
Cursor Tree::cursor() const { return inside_->pointing.cursor(); }
const Value& Tree::dragged() const { return inside_->pointing.dragged(); }

Control* Tree::focus() const { return inside_->focus && !inside_->focus->gone() ? inside_->focus : nullptr; }

// The new focus is stored before anybody is told, as a listener may move it again. If it does, the
// checks below keep this call from announcing a control that no longer has it.
void Tree::set_focus(Control* control) {
  if (control == inside_->focus) return;
  Control* old = std::exchange(inside_->focus, control);
  if (old) old->redraw(), old->focus_changed.emit(false);
  if (control && inside_->focus == control) control->redraw(), control->focus_changed.emit(true);
  if (inside_->focus == control) focus_changed.emit(control);
}

void Tree::forget_control(Control& control) {
  inside_->pointing.forget(control);
  // The leaving control still hears that it lost the focus, so it must be alive during this call.
  if (inside_->focus == &control) set_focus(nullptr);
}

namespace {

// True when one of them took the event. The list may grow while it is walked; the dead are dropped.
bool shown_to(std::vector<InputWatch>& watchers, const InputEvent& event, bool latest_first) {
  std::erase_if(watchers, [](const InputWatch& w) { return !w.owner.object(); });
  // Walks a copy: a watcher added by another one first hears the next event. Owners are asked for
  // again below, since an earlier watcher may have ended them.
  auto now = watchers;
  if (latest_first) std::reverse(now.begin(), now.end());
  for (auto& watch : now) if (watch.owner.object() && watch.look(event)) return true;
  return false;
}

}  // namespace

bool Tree::seen(const InputEvent& event) { return shown_to(inside_->watchers, event, false); }

void Tree::send(const InputEvent& event) {
  using E = InputEvent;
  Pointing& pointing = inside_->pointing;
  inside_->shift = event.shift, inside_->ctrl = event.ctrl, inside_->alt = event.alt;
  if (event.kind == E::TOUCH_DOWN || event.kind == E::TOUCH_MOVE || event.kind == E::TOUCH_UP || event.kind == E::TOUCH_CANCEL) return inside_->fingers.take(event);
  // Comes before the watchers, so that pointer() and held() already tell them the state after this
  // event.
  pointing.note(event);
  if (seen(event)) {
    // A swallowed release never gets to take(), so the pointer of the lifted finger is sent away
    // here. Otherwise it would stay where the finger was.
    if (event.made_from_touch && event.kind == E::RELEASE) pointing.at = Pointing::NOWHERE;
    return;
  }
  switch (event.kind) {
    case E::PRESS: case E::RELEASE: case E::MOVE: case E::WHEEL: return pointing.take(event);
    case E::FOCUS_LOST:
      inside_->fingers.forget();
      return pointing.let_go();
    case E::FOCUS_GAINED: return;
    default:
      // Only a key going down that the focus did not use gets to the key watchers.
      if (!pointing.offer(focus(), event) && event.kind == E::KEY_DOWN) shown_to(inside_->key_watchers, event, true);
  }
}
