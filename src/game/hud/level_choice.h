// A new level: one of three stats grows. The panel stands over the hero's numbers and covers nothing of the fight. Where it is a small
// window the words take two lines, and only one panel has room: the sweets' goes first.
#pragma once
#include "game/hud/hud_look.h"
#include "game/hud/hud_room.h"

class LevelChoice : public Control {
 public:
  static constexpr hud_room::Two<Vec2> LOWER_LEFT{{16, 552}, {8, 540}};  // on what stands below
  LevelChoice(Game& game, const HudColours& colours);

  static bool comes_first(const Game& game);           // several levels wait: nothing else that can be had gives as much

 protected:
  void update(double seconds) override;

 private:
  void build();
  void show_waiting();
  void shine(double seconds);
  void draw_light(Canvas& canvas) const;
  void add_row(size_t place);
  void take(size_t place);
  Game& game_;
  const HudColours& colours_;
  int level_ = -1;                                     // whose offers are shown
  size_t waiting_ = 0;                                 // levels whose choice comes after this one
  Label* more_ = nullptr;
  Drawing* light_ = nullptr;                           // the more wait, the brighter
  double clock_ = 0, bright_ = 0, stirs_ = 0;
};

// Sweets: one of three swaps between attributes. It stands above the other choice.
class CandyChoice : public Control {
 public:
  CandyChoice(Game& game, const HudColours& colours);

 protected:
  void update(double seconds) override;

 private:
  void build();
  Game& game_;
  const HudColours& colours_;
  int eaten_ = -1;
};
