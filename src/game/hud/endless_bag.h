// In an endless run the shop makes room for a bag: the monster cards that have dropped, by tier. Each new one is told beside it, and
// a strip on the upper edge says how many kills still pay today.
#pragma once
#include <array>
#include <vector>
#include "engine/controls/label.h"
#include "game/hud/hud_look.h"

class Game;

class EndlessBag : public Control {
 public:
  EndlessBag(Game& game, const HudColours& colours);

 protected:
  void update(double seconds) override;

 private:
  struct Bar { Panel* fill; Label* count; };
  struct Note { Control* card; double left; };
  void build_bag();
  void build_strip();
  void count();
  void show_today();
  void tell(size_t card, bool slides);
  void place_notes();
  void age_notes(double seconds);

  Game& game_;
  const HudColours& colours_;
  Label* total_;
  std::array<Bar, 4> bars_;
  Panel* used_;
  Label *today_, *more_;
  std::vector<Note> notes_;                            // the oldest first
  size_t told_ = 0, counted_ = size_t(-1);             // of the run's cards
  int64_t used_shown_ = -1;
};
