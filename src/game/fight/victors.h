// What the monsters do once the bunker has fallen: those on their way come running, and whoever stands at the wall strikes at
// what is left of it or leaps for joy. These are copies of them, for the battlefield alone. The fight's own stay as they were
// when it ended, whether somebody looks or not.
#pragma once
#include <vector>
#include "game/fight/enemies.h"

class Victors {
 public:
  void advance(const Game& game, bool won_by_them, double seconds);
  const std::vector<Enemy>& all() const { return all_; }  // empty as long as the fight's own are to be seen

 private:
  std::vector<Enemy> all_;
};
