// The heroes that a draw can give, as a turning ring of their rarest cards: the one in front is large and sharp, those farther
// back are small and out of focus. It turns by itself; the player drags it, presses a card, an arrow, or the arrow keys.
#pragma once
#include <vector>
#include "engine/controls/panel.h"

class Pages;

class CardRing : public Control {
 public:
  static constexpr Vec2 CARD{180, 255};

  void configure(Pages& game, const Value& pool);  // ids of heroes; once it has its size
  void advance(int step = 1);                   // turns it by so many cards

  double position() const { return position_; } // in cards: 2 is the third one in front

 protected:
  void update(double seconds) override;
  bool input(const InputEvent& event) override;
  void press_cancelled() override { let_go(false); }

 private:
  double around(double offset) const;           // the shorter way round, in cards
  void add_arrow(Pages& game, bool right);
  void arrange();
  void let_go(bool chooses);
  int card_at(Vec2 place) const;                // the nearest one there, or -1

  std::vector<PictureArea*> cards_;
  std::vector<Material> behind_;                // of each, while it is
  double position_ = 0, target_ = 0, rested_ = 0;
  bool held_ = false, moved_ = false;
  float held_at_ = 0, held_target_ = 0;
  Vec2 pointer_;
};
