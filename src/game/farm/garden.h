// The garden: sixteen beds in a greenhouse behind the camp. Crops grow by the game's clock, also while it is closed.
#pragma once
#include <string>
#include <vector>
#include "game/farm/garden_bed.h"

class PictureArea;
class Scroll;

class Garden : public Control {
 public:
  explicit Garden(Game& game);
  static void open(Game& game);                        // over the camp
  static Garden* of(const Game& game);                 // the open one
  static void stand_behind(Game& game);                // the page just opened belongs to the garden, and leads back there
  static void show_beneath(Game& game);                // is there, whatever page is open
  void plant_next(const std::string& crop);            // which seed goes into empty beds
  const std::string& seed() const { return seed_; }

 protected:
  void enter() override;
  void leave() override;
  void update(double seconds) override;

 private:
  void build();
  void build_frame();
  void add_profile(const Control* before);
  void add_purse();
  void add_notices();
  void add_dock();
  void add_tray();
  void add_chip(Node& strip, const std::string& crop, float x);
  void refresh();
  void hide_camp();
  void step_back(bool away);
  bool covers_beds(const Control& modal) const;        // then they cost nothing
  void tend(int plot);
  void touch(int plot);
  bool plant(int plot);
  bool harvest(int plot, const std::string& crop);
  Value facts() const;

  Game& game_;
  std::string seed_ = "carrot";
  Value shown_;                                        // what the frame around the beds says
  const void* hour_ = nullptr;                         // in whose light all stands
  bool away_ = false;                                  // a page lies over it
  std::vector<Handle<Item>> camp_;                     // hidden meanwhile
  std::vector<Handle<Node>> camp_rests_, rests_;       // what stands still because nobody sees it: there, and here while it is away
  int level_ = 0;                                      // that its bar shows
  Control *work_ = nullptr, *frame_ = nullptr, *moves_ = nullptr;  // the beds and who tends them; panels and buttons; what flies
  Item* glass_ = nullptr;
  PictureArea* rose_ = nullptr;
  Scroll* strip_ = nullptr;
  std::vector<GardenBed*> beds_;
  Control* notices_[2];
  Label* counts_[2];
};
