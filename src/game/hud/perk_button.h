// How many monsters have fallen since the last perk. When there are enough, it burns, and leads to the three on offer.
#pragma once
#include "game/hud/hud_look.h"
#include "game/hud/steps_aside.h"

class PerkButton : public Control {
 public:
  PerkButton(Game& game, const HudColours& colours);

 protected:
  void update(double seconds) override;

 private:
  Game& game_;
  const HudColours& colours_;
  Button *button_, *call_;
  Drawing* fire_;
  Label* count_;
  int shown_ = -1;
  double clock_ = 0;
};

// The three on offer. Folded away, they wait.
class PerkChoice : public Control {
 public:
  PerkChoice(Game& game, const HudColours& colours);

 protected:
  void update(double seconds) override;

 private:
  void build();
  void add_card(Node& board, size_t place);
  Game& game_;
  const HudColours& colours_;
  bool open_ = false;
  StepsAside steps_;
};
