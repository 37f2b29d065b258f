#include "game/fight/elbow_room.h"
#include <algorithm>
#include <vector>
#include "base/maths.h"
#include "base/module_state.h"
#include "game/fight/entrance.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"

namespace elbow_room {
namespace {

constexpr float DEEP = 58, WIDE = 0.34f;        // they hide each other when their feet are so near: pixels, and a share of both bodies' width
constexpr float TO_WALL = 14, FROM_WALL = 46;   // pixels; who strikes the wall must reach it
constexpr float UP_OR_DOWN = 16;
constexpr float GIVES_WAY = 4, PACE = 55;       // how eagerly; pixels a second, so that nobody jumps
constexpr double LONGEST = 0.05;                // seconds, of a frame
constexpr float FOR_A_BOSS = 96, HURRIES = 210; // the same two, while it makes its entrance

// From far to near, so that each looks only at those around it.
struct Body { Vec2 at; float width; Enemy* enemy; };
ModuleState<std::vector<Body>> crowd;

// Where it would like to go: away from those around it, and else back to its own place.
Vec2 wish(const std::vector<Body>& bodies, size_t place) {
  const Body& one = bodies[place];
  Vec2 pushed;
  int around = 0;
  const auto meet = [&](const Body& other, float nearer) {
    const Vec2 apart = one.at - other.at;
    const float near = 1 - std::abs(apart.y) / DEEP;
    const float lacks = near * WIDE * (one.width + other.width) - std::abs(apart.x);
    if (lacks <= 0) return;
    around++;
    pushed += Vec2(apart.x > 0 || (apart.x == 0 && nearer > 0) ? lacks : -lacks, nearer * near * UP_OR_DOWN);
  };
  for (size_t i = place; i-- > 0 && one.at.y - bodies[i].at.y < DEEP;) meet(bodies[i], 1);
  for (size_t i = place + 1; i < bodies.size() && bodies[i].at.y - one.at.y < DEEP; i++) meet(bodies[i], -1);
  return around ? pushed / around : -one.enemy->aside;
}

// Whoever was let out of these bounds before comes back at their leisure.
float within(float to, float before, float least, float most, float back) { return maths::clamp(to, std::min(least, before + back), std::max(most, before - back)); }

}  // namespace

void make(Game& game, const Entrance& entrance, double frame_seconds) {
  const double time = std::min(frame_seconds, LONGEST);
  std::vector<Body>& bodies = *crowd;
  bodies.clear();
  for (Enemy& enemy : game.fight.enemies) if (!enemy.boss) bodies.push_back({enemy.seen_at(), enemy.breed->size.x, &enemy});
  std::sort(bodies.begin(), bodies.end(), [](const Body& a, const Body& b) { return a.at.y != b.at.y ? a.at.y < b.at.y : a.enemy->serial < b.enemy->serial; });
  for (size_t i = 0; i < bodies.size(); i++) {
    Enemy& enemy = *bodies[i].enemy;
    const Vec2 out = entrance::way_out(entrance, enemy);
    const bool hurries = entrance.on() && out != Vec2(), stops = entrance.stops(enemy);
    const Vec2 way = (hurries ? out * 2 : wish(bodies, i) + out) * std::min(1.0, GIVES_WAY * time);
    Vec2 to = enemy.aside + way * std::min(1.0, (hurries ? HURRIES : PACE) * time / std::max(0.001f, way.length()));
    if (stops) to.x += float(enemy.speed * time);
    const bool far = hurries || stops;
    const float left = far ? FOR_A_BOSS : enemy.ranged ? FROM_WALL : TO_WALL, right = far ? FOR_A_BOSS : FROM_WALL, back = float(PACE * time);
    enemy.aside = {within(to.x, enemy.aside.x, -left, right, back), within(to.y, enemy.aside.y, -UP_OR_DOWN, far ? 2 * UP_OR_DOWN : UP_OR_DOWN, back)};
  }
}

}  // namespace elbow_room
