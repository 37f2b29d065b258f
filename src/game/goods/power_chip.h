// The number that rates a hero, on a small card that explains it. While a piece of gear is under the pointer it also says
// what wearing that would change.
#pragma once
#include <string>
#include "game/hub/game.h"

class PowerChip : public Panel {
 public:
  enum class Of { STRONGEST, SHOWN, FIGHTER };  // why it is this hero
  PowerChip(Game& game, std::string hero, Of why, int64_t wanted = 0);
  void preview(const std::string& uid);        // of the player's gear; empty: none
  const std::string& hero() const { return hero_; }
  int64_t power() const { return power_; }

 protected:
  std::string tip_text(Vec2 at) const override;

 private:
  friend PowerChip& power_chip(Game&, Node&, Rect, const std::string&);
  friend PowerChip& final_power_chip(Game&, Node&, Rect, const std::string&, int64_t);
  Game& game_;
  const std::string hero_;
  const Of why_;
  const int64_t wanted_, power_;
  Label *change_ = nullptr, *wish_ = nullptr;  // "+20"; what the stage asks for stands there while no piece is looked at
  mutable std::string explained_;              // worked out when somebody asks
};

// Of the hero that the page is about; without one, of the player's strongest.
PowerChip& power_chip(Game& game, Node& parent, Rect at, const std::string& hero = "");
// Of who is about to fight, against what the stage asks for; `wanted` 0: it asks for nothing.
PowerChip& final_power_chip(Game& game, Node& parent, Rect at, const std::string& hero, int64_t wanted);
