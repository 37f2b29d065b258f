// The pointer: where it is, what lies under it, what it has pressed and what it drags. A mouse moves it, or the first finger on the
// screen, which does what a mouse would: see Fingers.
#pragma once
#include <string>
#include <vector>
#include "engine/controls/control.h"

class Tree;

class Pointing {
 public:
  static constexpr Vec2 NOWHERE{-1e6, -1e6};  // where the pointer of a lifted finger is
  explicit Pointing(Tree& tree) : tree_(tree) {}

  void note(const InputEvent& event);         // where it is and what is held, before anybody hears of the event
  void take(const InputEvent& event);         // PRESS, RELEASE, MOVE or WHEEL
  bool offer(Control* control, const InputEvent& event);
  void let_go();                              // the window has lost it
  void leave();                               // it is nowhere now
  void forgo();                               // what it holds can still be dragged, but letting go is no press any more
  void look();                                // whoever has come under it, or lies there no more, hears so
  void forget(Control& control);              // that goes
  void frame_ends();

  Control* under(Vec2 point) const;
  Control* hovered() const;
  Cursor cursor() const;
  Control* pressed() const { return pressed_.get(); }
  const Value& dragged() const { return dragged_; }
  bool held(PointerButton button) const { return held_[int(button)]; }
  bool holds() const;                         // anything, with any button
  bool holds_step() const { return steps_.next > 0; }

  Vec2 at;
  Vec2 reached;                               // from where a fingertip pressed last to the button that it meant

  // The button that repeats and is held down. Its press may build the page anew: then the hand holds the one of that name there.
  struct Steps {
    std::string button;
    double next = 0;       // when it is pressed again
    bool taken = false;    // it has been, so letting go of it is no press any more
  };

  // What the hand holds, while another finger taps.
  struct Grip {
    Handle<Control> pressed;
    Vec2 pressed_at, at;
    bool may_drag = false, held = false;
    Steps steps;
  };
  Grip put_aside();
  void take_up(const Grip& grip);

 private:
  // The button that was pressed last.
  struct Clicked {
    Handle<Control> button;
    std::string name;
    bool any = false;
    Vec2 at;
    double when = 0;
    uint64_t gone_in = 0;  // the first frame without it
    bool missed = false;   // the press after it meant it too, and it was gone
  };
  void press(const InputEvent& event);
  void release(const InputEvent& event);
  void move(const InputEvent& event);
  void move_keyboard(Control* target);
  void let_go_of_lost();
  void go_on();
  void hold_same();
  bool means_what_has_gone(Control* target, const InputEvent& event);
  Vec2 way_to_button(Vec2 from) const;
  bool begin_drag(Vec2 at);
  void finish_drag(Vec2 at);
  Control* drop_target(Vec2 at, const Value& data) const;

  Tree& tree_;
  // The hovered control and the parents it passes the pointer to. They say when they go, so none of them is ever no more.
  std::vector<Control*> under_;
  std::vector<Handle<Control>> looked_;  // empty; kept, so that no frame asks for memory
  Handle<Control> pressed_, preview_;
  Vec2 pressed_at_;
  bool held_[4] = {}, may_drag_ = false;
  Value dragged_;
  Clicked clicked_;
  Steps steps_;
};
