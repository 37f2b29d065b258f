// How somebody gets on: after each wish a line of what they have and can do, as a table for whoever looks after the balance.
//   EVENING_CURVE=/tmp/curve.csv
#pragma once
#include <fstream>
#include "evening/player.h"

class Curve {
 public:
  Curve(Player& player, const std::string& file);
  void note(const std::string& wish, bool came_true);

 private:
  Player& player_;
  std::ofstream table_;
  double began_;
};
