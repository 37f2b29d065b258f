// The run's bag: six places for potions, vouchers and sweets. A press or a key uses one; they can be dragged from place to place.
// What heals stirs while little is left of the wall.
#pragma once
#include <array>
#include "game/hud/hud_look.h"

struct ShopItem;

class BagBox : public Control {
 public:
  BagBox(Game& game, const HudColours& colours);

 protected:
  void update(double seconds) override;

 private:
  struct Facts {
    const ShopItem* item = nullptr;
    int count = -1;
    bool usable = false, rests = false;
    bool operator==(const Facts&) const = default;
  };
  struct Slot { Button* button; Drawing* light; PictureArea* icon; Label* count; Panel* key; Facts shown; };
  void add_slot(Panel& body, size_t place);
  void show(Slot& slot, const Facts& now);
  void stir(Slot& slot);
  Game& game_;
  const HudColours& colours_;
  std::array<Slot, 6> slots_;
};
