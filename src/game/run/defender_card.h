// One of the player's heroes on the wheel. A press chooses them; dragged onto the "+" on the wall, they go there at once. Who
// rests the pointer on the card reads who they are.
#pragma once
#include <string>
#include "engine/controls/control.h"

class Game;

class DefenderCard : public Behaviour {                // of the card's picture
 public:
  DefenderCard(Game& game, std::string hero) : game_(game), hero_(std::move(hero)) {}
  static constexpr const char* HERO = "hero_id";       // what a dragged card carries

 protected:
  void attached() override;
  void left() override { hide_lore(); }
  bool input(const InputEvent& event) override;
  void update(double seconds) override;
  Value drag_data(Vec2 at) override;
  Own<Control> drag_preview() override;

 private:
  void show_lore();
  void hide_lore();
  Game& game_;
  const std::string hero_;
  Handle<Control> lore_;
  double until_lore_ = 0;                              // seconds that the pointer still rests; 0: nobody waits
};
