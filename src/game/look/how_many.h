// How many seeds, how many portions, how many boxes? A field for a whole number between a step down and a step up: by 1, with
// Ctrl by 10, with Shift by 100. The page says how many can be had at this moment, and may set the number in other ways as well.
#pragma once
#include <functional>
#include "engine/controls/field.h"
#include "game/look/pages.h"

class HowMany : public Control {
 public:
  HowMany(Pages& game, Rect at, std::function<int64_t()> limit);

  int64_t count() const { return written_ && wanted_ <= limit_() ? wanted_ : 0; }  // 0: what is written cannot be had
  int64_t wanted() const { return wanted_; }                                       // the last number written, had or not
  int64_t limit() const { return limit_(); }
  void set(int64_t count);                     // held within 1 and the limit
  // For an action that runs again with the server's answer, by when the page may have gone: how many were asked for.
  std::function<int64_t()> asked_for();
  Signal<> changed;

  bool leaps = true;                           // held keys make larger steps
  bool corrects = false;                       // what cannot be had becomes what can, when the player has written it
  TextField* field;
  Button *less, *more;

 private:
  void move_by(int64_t by);
  void read();
  std::function<int64_t()> limit_;
  int64_t wanted_ = 1;
  bool written_ = true;
};
