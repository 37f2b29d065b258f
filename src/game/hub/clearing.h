// The clearing where the camp stands, in the light of the hour. It is what the main scene shows while there is no lobby:
// the picture with the player's hero, the clock, and the way to the menu.
#pragma once
#include "game/hub/game.h"

class Clearing : public Control {
 public:
  explicit Clearing(Game& game) : game_(game) { name = "Clearing"; }
  static std::string picture_now();

 protected:
  void enter() override;

 private:
  void add_hero();
  Game& game_;
};
