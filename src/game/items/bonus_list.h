// What the player's gear, sets, collection, gems, talents and guild add together, stat by stat. With a piece of gear under the
// pointer it shows what they would add with that piece worn, and colours what changes. A press on a row tells where it comes from.
#pragma once
#include <string>
#include "engine/controls/scroll.h"
#include "game/hub/game.h"
#include "game/rules/equipment_stats.h"

class BonusList : public Scroll {
 public:
  BonusList(Game& game, Rect at);
  void compare(const std::string& uid);        // empty: as it is

 protected:
  void enter() override;
  void update(double seconds) override;

 private:
  void build();
  float add_row(const stat_table::Row& row, float y, const equipment_stats::Totals& totals);
  float add_sources(const stat_table::Row& row, float y);

  Game& game_;
  const equipment_stats::Totals now_;
  std::string candidate_, open_;
  bool outdated_ = false;                      // built again with the next frame, however often the pointer moved in this one
};
