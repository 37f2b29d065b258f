// The garden: sixteen beds in a greenhouse behind the camp. Crops grow by the game's clock, also while it is closed.
#pragma once
#include <string>
#include <vector>
#include "game/farm/garden_bed.h"

class GardenFrame;
class PictureArea;
class PlayerProfile;

class Garden : public Control {
 public:
  explicit Garden(Game& game);
  static void open(Game& game);                        // over the camp
  static Garden* of(const Game& game);                 // the open one
  static void stand_behind(Game& game);                // the page just opened belongs to the garden, and leads back there
  static void show_beneath(Game& game);                // is there, whatever page is open
  void plant_next(const std::string& crop);            // which seed goes into empty beds
  const std::string& seed() const;

 protected:
  void enter() override;
  void leave() override;
  void update(double seconds) override;

 private:
  void build();
  void refresh();
  void hide_camp();
  void step_back(bool away);
  bool covers_beds(const Control& modal) const;        // then they cost nothing
  struct Deed { int plot = 0; std::string command, crop; };  // of farm_rules; none where a bed only grows
  static Deed asked_for(const PlayerProfile& profile, int plot, const std::string& seed);
  static void carry_out(Game& game, Garden* here, const Deed& deed);
  void tend(int plot);
  void show(const Deed& deed);
  void offer(int plot);
  void buy(int plot);
  void show_harvest(int plot, const std::string& crop);

  Game& game_;
  const void* hour_ = nullptr;                         // in whose light all stands
  bool away_ = false;                                  // a page lies over it
  std::vector<Handle<Item>> camp_;                     // hidden meanwhile
  std::vector<Handle<Node>> camp_rests_, rests_;       // what stands still because nobody sees it: there, and here while it is away
  GardenFrame* frame_ = nullptr;
  Control *work_ = nullptr, *moves_ = nullptr;         // the beds and who tends them; what flies
  Item* glass_ = nullptr;
  PictureArea* rose_ = nullptr;
  Picture at_work_;                                    // she returns to it at once
  std::vector<GardenBed*> beds_;
};
