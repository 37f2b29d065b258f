#include "game/fight/elbow_room.h"
#include <algorithm>
#include "base/maths.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"

namespace elbow_room {
namespace {

constexpr float DEEP = 58, WIDE = 0.34f;        // they hide each other when their feet are so near: pixels, and a share of both bodies' width
constexpr float TO_WALL = 14, FROM_WALL = 46;   // pixels; who strikes the wall must reach it
constexpr float UP_OR_DOWN = 16;
constexpr float GIVES_WAY = 4, PACE = 55;       // how eagerly; pixels a second, so that nobody jumps
constexpr double LONGEST = 0.05;                // seconds, of a frame

// Where it would like to stand, from where it is: away from those around it, and else back at its own place.
Vec2 wish(const Fight& fight, const Enemy& one) {
  Vec2 pushed;
  int around = 0;
  for (const Enemy& other : fight.enemies) {
    const Vec2 apart = one.seen_at() - other.seen_at();
    const float near = 1 - std::abs(apart.y) / DEEP;
    if (near <= 0 || other.boss || &other == &one) continue;
    const float lacks = near * WIDE * (one.breed->size.x + other.breed->size.x) - std::abs(apart.x);
    if (lacks <= 0) continue;
    const bool first = one.serial > other.serial;
    around++;
    pushed += {apart.x > 0 || (apart.x == 0 && first) ? lacks : -lacks, (apart.y > 0 || (apart.y == 0 && first) ? near : -near) * UP_OR_DOWN};
  }
  return around ? pushed / around : -one.aside;
}

}  // namespace

void make(Game& game, double frame_seconds) {
  const double time = std::min(frame_seconds, LONGEST);
  for (Enemy& one : game.fight.enemies) {
    if (one.boss) continue;
    const Vec2 way = wish(game.fight, one) * std::min(1.0, GIVES_WAY * time);
    one.aside += way * std::min(1.0, PACE * time / std::max(0.001f, way.length()));
    one.aside.x = maths::clamp(one.aside.x, one.ranged ? -FROM_WALL : -TO_WALL, FROM_WALL);
    one.aside.y = maths::clamp(one.aside.y, -UP_OR_DOWN, UP_OR_DOWN);
  }
}

}  // namespace elbow_room
