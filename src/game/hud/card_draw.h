// The three field cards of a draw, over the field while the fight goes on; and the button that calls for one.
#pragma once
#include <vector>
#include "game/hud/hud_look.h"
#include "game/hud/steps_aside.h"

class CardDraw : public Control {
 public:
  CardDraw(Game& game, const HudColours& colours);

 protected:
  void update(double seconds) override;

 private:
  void build();
  void add_buttons(float row);
  void take(size_t card, const Button& button);
  Game& game_;
  const HudColours& colours_;
  std::vector<size_t> shown_;
  int refreshes_ = -1;                                 // left: the same cards may come again
  bool on_ = false, seen_ = false;                     // a boss's entrance hides them for a moment
  StepsAside steps_;
  double there_ = 0;                                   // 1: all of it, without the field's light
};

// Two cards in a light of their own, and their price: it shows when a card can be paid.
class ChooseCard : public Control {
 public:
  explicit ChooseCard(Game& game);

 protected:
  void update(double seconds) override;

 private:
  void draw_light(Canvas& canvas) const;
  Game& game_;
  Control* stage_;
  Button* button_;
  Drawing* light_;
  PictureArea* cards_[2];
  Panel* price_;
  double clock_ = 0, near_ = 0;
  double rests_ = 0;                                   // while something else gives more
};
