// The chat during a run: a small button, and a box over the field as long as the player wants it. Closed it is nothing but that
// button, with a red dot when somebody has whispered. Enter opens it, and writes there.
#pragma once
#include <optional>
#include "engine/controls/button.h"

class Game;

class RunChat : public Control {
 public:
  RunChat(Game& game, int64_t& seen);              // seen: the newest whisper that was, also before this was built anew
  static int64_t newest_whisper();                 // of others; 0: none

 protected:
  void enter() override;
  void leave() override;
  void update(double seconds) override;

 private:
  bool take_key(const InputEvent& event);
  void open(bool to_write);
  void close();
  void look_for_whispers();

  Game& game_;
  Button* button_;
  Item* dot_;
  Control* room_;                                // for the box
  Handle<Control> box_;
  std::optional<bool> camps_;                    // whether the camp's chat was open, while this one is
  int ticks_ = 0, changes_ = -1;
  int64_t& seen_;
  int64_t newest_ = 0;
};
