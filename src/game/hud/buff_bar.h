// What works on the hero now, above their skills: a round picture for each, with the seconds, shots or pieces that are left of it.
// Under the pointer it says what it does.
#pragma once
#include <vector>
#include "engine/controls/control.h"
#include "game/fight/buffs.h"

class Game;

class BuffBar : public Control {
 public:
  explicit BuffBar(Game& game);

 protected:
  void update(double seconds) override;

 private:
  class Icon;
  void follow_list();
  void arrange();

  Game& game_;
  std::vector<Buff> now_;
  std::vector<Icon*> icons_;
};
