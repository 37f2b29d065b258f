// What fingers do on the screen, told as what a mouse would do. The first one is the pointer: it presses, holds and drags, and it can
// rest where a mouse hovers or presses its right button. Others only tap, so that one can play with two thumbs.
#pragma once
#include <vector>
#include "engine/system/input.h"

class Pointing;
class Tree;

class Fingers {
 public:
  Fingers(Tree& tree, Pointing& pointing) : tree_(tree), pointing_(pointing) {}

  void take(InputEvent event);                 // TOUCH_DOWN, TOUCH_MOVE, TOUCH_UP or TOUCH_CANCEL
  void rest();                                 // a frame has passed
  void forget() { down_.clear(); }             // the window has lost them
  bool any() const { return !down_.empty(); }
  bool reads() const;

 private:
  struct Finger {
    // RESTS: has not moved yet, and may go on to read a tip or to press with the right button.
    enum Doing { RESTS, MOVES, READS, PRESSED_RIGHT, TAPS };
    int number = 0;
    Vec2 from;                                 // where it came down
    double since = 0;                          // and when
    Doing doing = MOVES;
    Vec2 beside = {};                          // from where it touches to what it means
    bool presses = true;                       // when it lifts: not after it has read more than a name
  };
  Finger* find(int number);
  void come(const InputEvent& event);
  void follow(Finger& finger, const InputEvent& event);
  void point(const Finger& finger, const InputEvent& event);
  void tap(const Finger& finger, InputEvent event);

  Tree& tree_;
  Pointing& pointing_;
  std::vector<Finger> down_;
};
