#include "stage/stage.h"
#include <algorithm>
#include <chrono>
#include <cmath>
#include <thread>
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "base/edition.h"
#include "base/text.h"
#include "engine/controls/button.h"
#include "engine/controls/field.h"
#include "engine/controls/label.h"
#include "engine/controls/scroll.h"
#include "engine/system/window.h"
#include "server/loopback_server.h"

std::string written_on(const Control& control) {
  if (auto* button = dynamic_cast<const Button*>(&control)) return button->text->shown();
  if (auto* label = dynamic_cast<const Label*>(&control)) return label->text->shown();
  if (auto* rich = dynamic_cast<const RichLabel*>(&control)) return text::without_tags(rich->text->shown());
  if (auto* field = dynamic_cast<const TextField*>(&control)) return field->text();
  return {};
}

Stage::Stage(Vec2 window) {
  edition().display = false;
  Window::current().set_size(window);
  tree().resize(window);
}
Stage::~Stage() = default;

void Stage::run(double seconds) {
  for (int frames = std::max(1, int(std::round(seconds / FRAME))); frames > 0; frames--) {
    clocks::advance(FRAME);
    frame(FRAME);
    LoopbackServer::poll_all();
  }
}

Image Stage::picture(Vec2 pixels) {
  const Vec2 window = tree().size();
  Image seen = app.capture(pixels);
  Window::current().set_size(window);                  // drawing has opened another one
  return seen;
}

bool Stage::wait_for(const std::function<bool()>& come_about) {
  auto until = std::chrono::steady_clock::now() + std::chrono::minutes(1);
  while (!come_about()) {
    if (std::chrono::steady_clock::now() > until) return false;
    run();
    std::this_thread::sleep_for(std::chrono::microseconds(500));
  }
  return true;
}

// ---- finding ----

void Stage::fail(const Spot& spot, const std::string& why) {
  std::string what = !spot.name_.empty() ? spot.name_ : spot.control_ ? spot.control_->name : "the control";
  std::string sentence = "\"" + what + "\" " + why;
  ADD_FAILURE_AT(spot.file_ ? spot.file_ : __FILE__, spot.line_) << sentence;
  throw testing::AssertionException(testing::TestPartResult(testing::TestPartResult::kFatalFailure, spot.file_, spot.line_, sentence.c_str()));
}

Control* Stage::visible(std::string_view name) {
  Control *named = nullptr, *captioned = nullptr;
  tree().root().each([&](Node& node) {
    Control* control = node.as_control();
    if (!control || named || !control->shown()) return;
    if (control->name == name) named = control;
    else if (!captioned && dynamic_cast<Button*>(control) && written_on(*control) == name) captioned = control;
  });
  return named ? named : captioned;
}

Control& Stage::find(const Spot& spot) {
  if (spot.control_) return *spot.control_;
  if (spot.name_.empty()) fail(spot, "is gone");
  if (Control* control = visible(spot.name_)) return *control;
  fail(spot, tree().root().find(spot.name_) ? "is hidden" : "is not there");
}

bool Stage::has(std::string_view name) { return visible(name); }

bool Stage::shows(std::string_view words) {
  bool found = false;
  tree().root().each([&](Node& node) {
    Control* control = node.as_control();
    found = found || (control && control->shown() && text::contains(written_on(*control), words));
  });
  return found;
}

Vec2 Stage::place(const Spot& spot, bool through_children) {
  if (spot.name_.empty() && !spot.control_.any().was_set()) return spot.point_;
  Control& control = find(spot);
  if (!control.shown()) fail(spot, "is hidden");
  bool scrolled = false;
  for (Scroll* list = control.above<Scroll>(); list; list = list->above<Scroll>()) {
    Vec2 before = list->offset();
    list->show(control);
    scrolled |= list->offset() != before;
  }
  if (scrolled) run();
  if (auto* button = dynamic_cast<Button*>(&control); button && button->disabled) fail(spot, "is disabled");
  Vec2 at = control.to_global(control.size / 2);
  Control* top = tree().under(at);
  for (Control* c = top; c; c = c->pointer == Pointer::PASS ? c->above<Control>() : nullptr) if (c == &control) return at;
  if (through_children && top && top->is_below(control)) return at;
  if (control.pointer == Pointer::IGNORE) fail(spot, "lets the pointer through");
  fail(spot, !top ? "lies outside of what can be seen" : "is covered by \"" + (top->name.empty() ? std::string(top->kind()) : top->name) + "\"");
}

// ---- doing ----

InputEvent Stage::pointer(InputEvent::Kind kind, Vec2 at, With with) {
  InputEvent event;
  event.kind = kind, event.at = at, event.button = with.button, event.twice = with.twice;
  event.shift = with.shift, event.ctrl = with.ctrl, event.alt = with.alt;
  return event;
}

void Stage::press(Spot spot, With with) {
  Vec2 at = place(spot);
  send(pointer(InputEvent::MOVE, at, {PointerButton::NONE}));
  send(pointer(InputEvent::PRESS, at, with));
  run(with.seconds);
  with.twice = false;
  send(pointer(InputEvent::RELEASE, at, with));
  run();
}

void Stage::hover(Spot spot) {
  send(pointer(InputEvent::MOVE, place(spot), {PointerButton::NONE}));
  run();
}

void Stage::drag(Spot from, Spot to) {
  Vec2 begin = place(from), end = place(to);
  send(pointer(InputEvent::MOVE, begin, {PointerButton::NONE}));
  send(pointer(InputEvent::PRESS, begin, {}));
  for (int i = 1; i <= 8; i++) {
    send(pointer(InputEvent::MOVE, begin.mix(end, i / 8.0), {PointerButton::NONE}));
    run();
  }
  send(pointer(InputEvent::RELEASE, end, {}));
  run();
}

void Stage::wheel(Spot spot, float steps) {
  InputEvent event = pointer(InputEvent::WHEEL, place(spot, true), {PointerButton::NONE});
  event.wheel = steps;
  send(event);
  run();
}

void Stage::key(Key key, With with) {
  InputEvent event = pointer(InputEvent::KEY_DOWN, tree().pointer(), with);
  event.button = PointerButton::NONE;
  event.key = key;
  send(event);
  event.kind = InputEvent::KEY_UP;
  send(event);
  run();
}

void Stage::type(std::string_view typed) {
  if (!dynamic_cast<TextField*>(tree().focus())) fail(std::string(typed), "cannot be written: no field has the keyboard");
  for (size_t at = 0; at < typed.size();) {
    size_t from = at;
    text::next(typed, at);
    InputEvent event;
    event.kind = InputEvent::TYPED;
    event.text = typed.substr(from, at - from);
    send(event);
  }
  run();
}
