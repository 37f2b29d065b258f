// The field cards in their slots, above the shop. One that leaves for the inventory does so with a light.
#pragma once
#include <vector>
#include "engine/controls/scroll.h"
#include "game/hud/hud_look.h"
#include "game/hud/hud_room.h"

class CardStrip : public Control {
 public:
  static constexpr hud_room::Two<Vec2> LOWER_RIGHT{{1268, 552}, {1274, 542}};
  CardStrip(Game& game, const HudColours& colours);

 protected:
  void update(double seconds) override;

 private:
  void build();
  void add_slot(Node& body, size_t place);
  Game& game_;
  const HudColours& colours_;
  Panel* body_ = nullptr;
  Handle<Scroll> more_;                                // around the slots, when there are more than have room
  std::vector<size_t> shown_;
  int capacity_ = -1;
  bool drawing_ = false;
  struct Count { Label* label; size_t card; int shown; };
  std::vector<Count> counts_;                          // of those that still have to see kills
};

// Over the slot that a card has left.
class CardLeaves : public Control {
 public:
  CardLeaves(Game& game, Rect slot, size_t card);

 protected:
  void update(double seconds) override;
  void draw(Canvas& canvas) override;

 private:
  Item* ghost_;
  double age_ = 0;
};
