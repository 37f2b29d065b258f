// Each SR, SSR or UR card has a moment for itself, one after the other, over the whole screen: what plays before it, then the
// card, until the player goes on. A page of drawn cards has one of these and stays as it is until `finished`.
#pragma once
#include <deque>
#include <string>
#include <vector>
#include "engine/controls/button.h"
#include "game/gacha/card_show.h"
#include "game/gacha/cutscene.h"

class RevealCard;

class Celebration : public Control {
 public:
  explicit Celebration(Game& game, std::string clip = Cutscene::ORB);  // joins the open page's layer, above it

  void enqueue(const RevealCard& card, const Text& name);  // others than those three, and one that was there before, are left out
  void get_ready() { cutscene_->get_ready(); }  // one of those three is going to be opened
  bool busy() const { return busy_; }           // until the last of them was seen
  Signal<> finished;

 protected:
  void update(double seconds) override;

 private:
  void advance();
  void read_ahead();
  void show();
  void go_on();

  Game& game_;
  const std::string clip_;
  std::deque<ShownCard> waiting_;
  std::vector<uint64_t> known_;
  ShownCard card_;
  Later<Picture> sky_;                          // what plays before the card lets go of it in the moment in which the card comes
  Cutscene* cutscene_;
  Button* next_;
  Handle<CardShow> now_;
  bool busy_ = false, first_ = true, ripe_ = false;
};
