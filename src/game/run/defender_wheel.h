// The player's heroes as cards in a gentle arc that turns like a carousel, with those they do not own yet at its end. The card
// in the middle stands large in a light of its own.
//
// The wheel only turns and tells which card it faces; what that means is the business of its page.
#pragma once
#include <optional>
#include <string>
#include <vector>
#include "base/signal.h"
#include "engine/controls/control.h"
#include "engine/tree/tween.h"

class Game;

class DefenderWheel : public Control {
 public:
  DefenderWheel(Game& game, Rect at);

  void fill(std::vector<std::string> heroes, const std::string& facing);  // at once; the first one when `facing` is not among them
  const std::vector<std::string>& heroes() const { return heroes_; }
  int facing() const { return facing_; }                // or turning to
  void turn(int step);                                  // 1: to the next card, -1: to the one before; round and round
  void turn_to(int which);                              // the shorter way
  Signal<int> faced;                                    // as soon as it begins to turn there
  bool turned_under_pointer();                          // and the pointer has not moved since: nobody points at what lies there now

 protected:
  bool input(const InputEvent& event) override;

 private:
  struct Place {
    Control* slot;
    Item* light;                                        // behind the card, while it is in the middle
    Item* card;
    bool owned;
  };
  Place add_card(int which);
  double offset(int which) const;                       // how many cards it stands beside the middle
  void arrange(double position);

  Game& game_;
  Item *cards_, *sun_;
  std::vector<std::string> heroes_;
  std::vector<Place> places_;
  double position_ = 0;                                 // which card stands in the middle; between two while it turns
  int facing_ = 0;
  std::optional<Tween> turning_;
  std::optional<Vec2> pointer_rests_;                   // there, since it last turned
};
