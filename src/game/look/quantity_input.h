// How many? A field for a whole number between a step down and a step up. The page says how many can be had at this moment, and
// may set the number in other ways as well.
#pragma once
#include <functional>
#include "engine/controls/field.h"
#include "game/look/pages.h"

class QuantityInput : public Control {
 public:
  QuantityInput(Pages& game, Rect at, std::function<int64_t()> limit, int digits = 4);

  int64_t count() const;                            // 0: what is written cannot be had
  int64_t wanted() const { return wanted_; }        // the last number written, had or not
  int64_t limit() const { return limit_(); }
  void set(int64_t count);                          // held within 1 and the limit
  // For an action that runs again with the server's answer, by when the page may have gone: how many were asked for.
  std::function<int64_t()> asked_for();
  Signal<> changed;

  bool leaps = false;                               // a step is 10 with Ctrl, 100 with Shift
  bool holds = false;                               // whoever writes more than there is has written all of it
  bool corrects = false;                            // what cannot be had becomes what can, when the player has written it
  Handle<Button> next;                              // where Enter leads from the field; it presses nothing yet, for the number may have been corrected
  TextField* field;

 private:
  void move_by(int64_t by);
  void read();
  std::function<int64_t()> limit_;
  int64_t wanted_ = 1;
  Button *less_, *more_;
};

namespace quantity_input {

// A row of them, with "Max" behind it. `changed` gets the count whenever it changes, and once now.
QuantityInput& build(Pages& game, Node& parent, Vec2 at, int64_t limit, std::function<void(int64_t)> changed);

}  // namespace quantity_input
