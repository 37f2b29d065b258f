#include "game/fight/ground.h"
#include "base/maths.h"

// Above the first point its x counts, below the last point that one's, and between two the line from one to the other.
double Ground::stop_x(double y, bool boss) const {
  double x = stop_line.front().x;
  for (size_t i = 1; i < stop_line.size() && y > stop_line[i - 1].y; i++) {
    const Vec2 from = stop_line[i - 1], to = stop_line[i];
    x = maths::mix(double(from.x), double(to.x), std::min(1.0, (y - from.y) / std::max(0.001f, to.y - from.y)));
  }
  return x + (boss ? boss_offset : 0);
}
