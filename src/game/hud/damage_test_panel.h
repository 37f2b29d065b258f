// The damage test over its field: until the boss comes a countdown, then what the hero has dealt.
#pragma once
#include "engine/controls/label.h"
#include "engine/controls/panel.h"
#include "game/fight/damage_test.h"

class Game;

class DamageTestPanel : public Control {
 public:
  explicit DamageTestPanel(Game& game);

 protected:
  void update(double seconds) override;

 private:
  void count_down(const DamageTest& test);
  Game& game_;
  Control* countdown_;
  Label *title_, *number_, *note_;
  Panel* dealt_;
  Label* score_;
  int64_t shown_ = -1;                                 // of the countdown
};
