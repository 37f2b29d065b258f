// The run's shop: three offers for silver, and when they change. The other three places stay locked.
#pragma once
#include <array>
#include "game/hud/hud_look.h"

class ShopRing;
struct ShopItem;

class ShopBox : public Control {
 public:
  ShopBox(Game& game, const HudColours& colours);

 protected:
  void update(double seconds) override;

 private:
  struct Facts {
    const ShopItem* item = nullptr;
    bool sold = false, can_buy = false, too_dear = false, full = false;  // full: no more of it in this run
    bool operator==(const Facts&) const = default;
  };
  struct Offer { Button* button; PictureArea *icon, *coin; Label* price; Drawing* tick; Facts shown; };
  void add_offer(Panel& body, size_t place);
  void add_reroll(Panel& body);
  Facts facts(size_t place) const;
  static Text tip_of(const Facts& now);
  static Text price_of(const Facts& now);              // or why there is none
  void show(Offer& offer, const Facts& now);
  void show_clock();

  Game& game_;
  const HudColours& colours_;
  std::array<Offer, 3> offers_;
  ShopRing* ring_;
  Button* reroll_;
  Label *cost_, *clock_;
  int shown_cost_ = -1, shown_seconds_ = -1;
  double settles_ = 0;                                 // the goods have just changed: nobody buys what they haven't seen
};
