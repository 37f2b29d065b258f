// The run's silver, blood and wood, and what they buy at one press: stronger attributes for blood, and a look at the cards that were
// drawn.
#pragma once
#include <array>
#include "game/hud/hud_look.h"

class UpgradePulse;

class Purse : public Control {
 public:
  Purse(Game& game, const HudColours& colours);

 protected:
  void update(double seconds) override;

 private:
  struct Upgrade {                                     // as its tile shows it
    int level = -1;
    bool ready = false, done = false;
    bool waits = false;                                // for what gives more
    bool operator==(const Upgrade&) const = default;
  };
  void add_upgrade();
  void add_cards();
  void add_money();
  void show(const Upgrade& now);

  Game& game_;
  const HudColours& colours_;
  Button* upgrade_;
  UpgradePulse* pulse_;
  Panel* badge_;
  Label *level_, *title_, *price_;
  Upgrade shown_;
  std::array<Label*, 3> money_;
  std::array<int64_t, 3> held_{-1, -1, -1};
};
