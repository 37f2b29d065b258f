// The bag of gear at the right side of the items, upgrade and reroll pages: 64 tiles on a page, tabs for bought pages and
// what overflows, a filter, an order by combat power, and "Sort". It builds only the page that is shown and turns it by itself;
// which one, and in which order, holds for all these pages until the game ends.
//
// A press on a tile is the page's own; a right press or a long touch opens the piece, and every tile can be dragged.
#pragma once
#include <functional>
#include <string>
#include <vector>
#include "game/hub/game.h"

struct BagUse {
  std::function<void(const std::string& uid)> choose;        // a tile was pressed; online this runs again with the answer
  std::function<void(const std::string& uid)> hovered = {};  // the pointer came to a tile; empty: it left
  std::string chosen = {};                                   // this piece is marked
  std::string slot = {};                                     // only gear for it
  bool hides_held = false;                                   // neither what is worn nor what other presets keep
  float high = 0;                                            // on a small window: the tiles scroll, and what lies below them is as high as a fingertip
};

class GearBag : public Control {
 public:
  static constexpr float CELL = 60, PITCH = 64.5, FOOT = 42;
  static constexpr Vec2 SIZE{8 * PITCH - 4.5, 8 * PITCH + 5 + FOOT};

  GearBag(Game& game, BagUse use);
  void show();                                               // anew, as the player's record has it now
  static void to_first_page();                               // for who opens a page with a bag from elsewhere

 protected:
  void enter() override;
  void update(double seconds) override;

 private:
  std::vector<std::string> listed() const;
  void add_tiles(const std::vector<std::string>& uids);
  void add_tile(const std::string& uid, Rect at);
  void add_tabs(int tabs, int bought, size_t pieces);
  void add_orders(const std::vector<Value>& pieces);
  void turn_to(int page);

  Game& game_;
  const BagUse use_;
  const float foot_, foot_top_;                              // of the row below the tiles
  Node* tiles_ = nullptr;
  bool waits_for_power_ = false;                             // the order by power is still being worked out
};
