// The extra fights that one can call into a mission, as round buttons with their charges; and how far the ladder of wood has been
// climbed, with the way out of a level that is too hard. The rules stand in fight/challenges.h.
#pragma once
#include <vector>
#include "engine/controls/button.h"
#include "engine/controls/label.h"
#include "engine/controls/panel.h"

class CooldownPie;
class Game;

class ChallengeButtons : public Control {
 public:
  explicit ChallengeButtons(Game& game);

 protected:
  void update(double seconds) override;

 private:
  struct One {
    Button* button;
    PictureArea* icon;
    CooldownPie* wait;
    Label* count;
    Item* crown;                                       // the next level is a boss
    struct Facts {
      int count = -1;                                  // charges, or the wood's level
      bool later = false, in_vain = false;             // it is not open yet; it would pay nothing any more
      bool operator==(const Facts&) const = default;
    } shown;
  };
  void build();
  void add_invitation();
  void show(size_t which);
  bool is_quiet();
  Game& game_;
  std::vector<One> all_;
  Control* invitation_ = nullptr;
  double hurt_at_ = 0;                                 // the last time, in that of the mission
};

class WoodStatus : public Control {
 public:
  explicit WoodStatus(Game& game);

 protected:
  void update(double seconds) override;

 private:
  Game& game_;
  Panel* pill_;
  Label* level_;
  Button* cancel_;
  int shown_ = -1;
};
