// A raid over its field: until the boss comes a countdown, then the clock and what the hero has dealt, with every half second's gain.
#pragma once
#include "engine/controls/label.h"
#include "engine/controls/panel.h"

class Game;

class RaidPanel : public Control {
 public:
  explicit RaidPanel(Game& game);

 protected:
  void update(double seconds) override;

 private:
  void add_countdown();
  void add_score();
  void count_down();
  void tell_score();
  void show_gain(double gain);

  Game& game_;
  Panel* countdown_;
  Label* number_;
  Control* dealt_;
  Panel* clock_;
  Label *time_, *score_, *rate_;
  int64_t counted_ = -1, seconds_ = -1;                // as they are shown
  double shown_ = -1;
  double gained_at_ = 0, gained_from_ = 0;             // the last gain: when, and what was dealt by then
};
