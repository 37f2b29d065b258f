// Where players write how others shall call them. While somebody is signed in it says whether that name is free, after each
// pause in the writing.
#pragma once
#include "engine/controls/field.h"
#include "game/look/pages.h"

class Game;

class NameField : public Control {
 public:
  NameField(Game& game, const std::string& name, float wide);

  std::string written() const;                  // without blanks around it
  bool usable() const { return usable_; }       // as far as anybody knows
  bool checking() const { return checking_; }
  Signal<> changed;                             // what was written, or what is known of it
  Signal<> entered;                             // with Enter, whatever is known by then
  Signal<> submitted;                           // the same, once it is known whether the name is free
  void submit();                                // the same for a button
  void begin_writing();                         // behind what stands there
  bool cuts = false;                            // a name that is too long cannot even be written

 private:
  void check_soon();
  Task check();
  void say(Text words, Color ink);

  Game& game_;
  TextField* field_;
  Label* status_;
  int timer_ = 0;
  bool usable_ = true, checking_ = false, submits_ = false;
};
