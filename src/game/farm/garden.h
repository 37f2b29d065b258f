// The garden: sixteen beds in a greenhouse behind the camp. Crops grow by the game's clock, also while it is closed.
#pragma once
#include <string>
#include <vector>
#include "game/farm/garden_bed.h"

class Garden : public Control {
 public:
  explicit Garden(Game& game);
  static void open(Game& game);                        // over the camp
  void plant_next(const std::string& crop);            // which seed goes into empty beds

 protected:
  void enter() override;

 private:
  void build();
  void add_profile();
  void add_purse();
  void add_notices();
  void add_dock();
  void add_tray();
  void refresh();
  void touch(int plot);
  void answer(int plot, const Text& words);            // what a touch has brought, over its bed

  Game& game_;
  std::string seed_ = "carrot";
  Value seeds_;                                        // as they are shown
  std::vector<GardenBed*> beds_;
  Control* notices_[2];
  Label* counts_[2];
};
