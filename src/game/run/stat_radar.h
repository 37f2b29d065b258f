// A hero's six stats as one shape in a hexagon: the further it reaches, the stronger. Drawn once.
#pragma once
#include <array>
#include "engine/controls/control.h"
#include "game/rules/stat_ledger.h"

class StatRadar : public Control {
 public:
  static constexpr std::array<Stat, 6> AXES = {Stat::MAX_HP, Stat::DEF, Stat::CRIT, Stat::INT, Stat::DEX, Stat::STR};  // clockwise, from the top
  using Shares = std::array<double, 6>;                // of each axis; 1 fills it
  StatRadar(const Shares& shares, Color tint, int print = 12) : shares_(shares), tint_(tint), print_(print) {}

 protected:
  void draw(Canvas& canvas) override;

 private:
  Vec2 corner(size_t axis, double share) const;
  std::array<Vec2, 6> ring(double share) const;
  float radius() const;
  Shares shares_;
  Color tint_;
  int print_;                                          // how large the names are
};
