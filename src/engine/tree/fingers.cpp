#include "engine/tree/fingers.h"
#include <algorithm>
#include "base/frame.h"
#include "engine/tree/pointing.h"
#include "engine/tree/tree.h"

namespace {

constexpr int FIRST = 0;
constexpr double LONG_TOUCH = 0.5;     // seconds
constexpr float TREMBLE = 1 / 90.0f;   // of the height: a finger that moves less still rests
constexpr float TAPS_WITHIN = 12;      // points that another finger may move and still taps

double now() { return frame::time() + frame::behind(); }

}  // namespace

Fingers::Finger* Fingers::find(int number) {
  const auto found = std::find_if(down_.begin(), down_.end(), [number](const Finger& finger) { return finger.number == number; });
  return found == down_.end() ? nullptr : &*found;
}

bool Fingers::reads() const {
  return std::any_of(down_.begin(), down_.end(), [](const Finger& finger) { return finger.doing == Finger::READS; });
}

// Watchers see fingers as they are. What a finger does then is told from what it was when the event came: it may change the scene.
void Fingers::take(InputEvent event) {
  if (event.kind == InputEvent::TOUCH_DOWN) come(event);
  const bool lifted = event.kind == InputEvent::TOUCH_UP || event.kind == InputEvent::TOUCH_CANCEL;
  if (Finger* known = find(event.finger)) follow(*known, event);
  const Finger finger = find(event.finger) ? *find(event.finger) : Finger{.number = event.finger};
  if (lifted) std::erase_if(down_, [&event](const Finger& one) { return one.number == event.finger; });
  if (finger.doing == Finger::PRESSED_RIGHT) return;                             // it has done its work
  if (finger.doing == Finger::READS && !finger.presses && lifted) {
    event.kind = InputEvent::TOUCH_CANCEL;                                       // what it has read is not pressed
    pointing_.leave();
  }
  if (tree_.seen(event)) return;
  if (finger.number == FIRST) point(finger, event);
  else if (finger.doing == Finger::TAPS && event.kind == InputEvent::TOUCH_UP) tap(finger, event);
}

void Fingers::come(const InputEvent& event) {
  std::erase_if(down_, [&event](const Finger& one) { return one.number == event.finger; });
  const bool first = event.finger == FIRST;
  if (!first) for (Finger& other : down_) if (other.doing == Finger::RESTS) other.doing = Finger::MOVES;  // two want something else
  down_.push_back({event.finger, event.at, now(), first ? Finger::RESTS : Finger::TAPS});
}

void Fingers::follow(Finger& finger, const InputEvent& event) {
  const float moved = event.at.distance(finger.from);
  const bool reads = finger.doing == Finger::READS;
  const double stayed = frame::time() - finger.since;  // for certain: a slow frame is no long touch
  if (finger.doing == Finger::TAPS && (moved >= TAPS_WITHIN * tree_.point() || stayed >= LONG_TOUCH)) finger.doing = Finger::MOVES;
  if (event.kind != InputEvent::TOUCH_MOVE || moved < tree_.size().y * TREMBLE || (!reads && finger.doing != Finger::RESTS)) return;
  finger.doing = Finger::MOVES;
  if (!reads) return;
  pointing_.leave();
  if (!finger.presses) pointing_.forgo();
}

// Controls get the mouse events that come of the first one.
void Fingers::point(const Finger& finger, const InputEvent& event) {
  using E = InputEvent;
  InputEvent mouse = event;
  mouse.at = event.at + finger.beside;
  mouse.made_from_touch = true;
  mouse.button = PointerButton::LEFT;
  mouse.kind = event.kind == E::TOUCH_DOWN ? E::PRESS : event.kind == E::TOUCH_MOVE ? E::MOVE : E::RELEASE;
  if (event.kind == E::TOUCH_CANCEL) pointing_.let_go();
  else tree_.send(mouse);
  if (event.kind == E::TOUCH_UP || event.kind == E::TOUCH_CANCEL) return pointing_.leave();
  if (Finger* still = event.kind == E::TOUCH_DOWN ? find(FIRST) : nullptr) still->beside = pointing_.reached;
}

// Who plays with two thumbs presses with one before the other has left the screen. What that one holds or reads stays in its hand.
void Fingers::tap(const Finger& finger, InputEvent event) {
  const Control* held = pointing_.pressed();
  if ((held && tree_.under(finger.from) == held) || !pointing_.dragged().is_none()) return;
  const Pointing::Grip grip = pointing_.put_aside();
  event.at = finger.from;  // a hand that trembles over the edge of a button has still pressed it
  event.made_from_touch = true;
  event.button = PointerButton::LEFT;
  event.kind = InputEvent::PRESS;
  tree_.send(event);
  event.at += pointing_.reached;
  event.kind = InputEvent::RELEASE;
  tree_.send(event);
  pointing_.take_up(grip);
}

void Fingers::rest() {
  Finger* finger = find(FIRST);
  if (!finger || finger->doing != Finger::RESTS || now() - finger->since < LONG_TOUCH || pointing_.holds_step()) return;
  finger->doing = Finger::MOVES;
  const InputEvent press{.kind = InputEvent::PRESS, .at = finger->from, .button = PointerButton::RIGHT, .made_from_touch = true};
  const Handle<Control> touched(tree_.under(press.at));
  if (pointing_.offer(touched.get(), press)) {
    const InputEvent taken{.kind = InputEvent::TOUCH_CANCEL, .at = press.at};
    if (!tree_.seen(taken)) point({}, taken);  // no press with the left button comes of it
    if (Finger* still = find(FIRST)) still->doing = Finger::PRESSED_RIGHT;
  } else if (const Control* told = touched ? touched->with_tip(press.at) : nullptr) {
    if (Finger* still = find(FIRST)) still->doing = Finger::READS, still->presses = told->tip_names;
    pointing_.at = press.at;
    pointing_.look();
  }
}
