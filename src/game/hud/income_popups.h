// What comes in, beside the counters where it is kept: a small picture now and then, and an amount when a whole bundle arrives. What
// trickles in all the time is seen in the counter alone.
#pragma once
#include <array>
#include <vector>
#include "engine/canvas/picture.h"
#include "engine/controls/control.h"
#include "game/fight/gains/run_economy.h"

class Game;

class IncomePopups : public Control {
 public:
  explicit IncomePopups(Game& game);

 protected:
  void update(double seconds) override;
  void draw(Canvas& canvas) override;                  // the pictures

 private:
  struct Watched { Currency currency; Vec2 at; Picture picture; double seen = 0, rests = 0; };
  struct Rising { const Picture* picture; Vec2 at; double age; };
  struct Words { Text text; Vec2 at; double age; int size; const Picture* icon; };
  void watch(Watched& one, double seconds);
  void say(Text words, Vec2 at, int size, const Picture* icon = nullptr);
  void draw_words(Canvas& canvas) const;
  Game& game_;
  std::array<Watched, 2> watched_;
  int64_t learned_;
  std::vector<Rising> pictures_;
  std::vector<Words> words_;
  Drawing* above_;                                     // all that stands beside it, so that amounts can be read
};
