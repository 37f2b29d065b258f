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
struct Body {
  Vec2 at;
  float width;
  Enemy* enemy;
  Vec2 pushed;
  int around = 0;
  // Where it would like to go: away from those around it, and else back to its own place.
  Vec2 wish() const { return around ? pushed / around : -enemy->aside; }
};
ModuleState<std::vector<Body>> crowd;

// Each two push each other apart by the same.
void push(std::vector<Body>& bodies) {
  for (size_t i = 0; i < bodies.size(); i++) {
    Body& far = bodies[i];
    for (size_t k = i + 1; k < bodies.size() && bodies[k].at.y - far.at.y < DEEP; k++) {
      Body& near = bodies[k];
      const Vec2 apart = near.at - far.at;
      const float close = 1 - apart.y / DEEP;
      const float lacks = close * WIDE * (far.width + near.width) - std::abs(apart.x);
      if (lacks <= 0) continue;
      const Vec2 way(apart.x >= 0 ? lacks : -lacks, close * UP_OR_DOWN);
      near.pushed += way, near.around++;
      far.pushed -= way, far.around++;
    }
  }
}

// Whoever was let out of these bounds before comes back at their leisure.
float within(float to, float before, float least, float most, float back) { return maths::clamp(to, std::min(least, before + back), std::max(most, before - back)); }

}  // namespace

void make(Game& game, const Entrance& entrance, double frame_seconds) {
  const double time = std::min(frame_seconds, LONGEST);
  std::vector<Body>& bodies = *crowd;
  bodies.clear();
  for (Enemy& enemy : game.fight.enemies) if (!enemy.boss) bodies.push_back({enemy.seen_at(), enemy.breed->size.x, &enemy, {}});
  std::sort(bodies.begin(), bodies.end(), [](const Body& a, const Body& b) { return a.at.y != b.at.y ? a.at.y < b.at.y : a.enemy->serial < b.enemy->serial; });
  push(bodies);
  for (const Body& body : bodies) {
    Enemy& enemy = *body.enemy;
    const Vec2 out = entrance::way_out(entrance, enemy);
    const bool hurries = entrance.on() && out != Vec2(), stops = entrance.stops(enemy);
    const Vec2 way = (hurries ? out * 2 : body.wish() + out) * std::min(1.0, GIVES_WAY * time);
    Vec2 to = enemy.aside + way * std::min(1.0, (hurries ? HURRIES : PACE) * time / std::max(0.001f, way.length()));
    if (stops) to.x += float(enemy.speed * time);
    const bool far = hurries || stops;
    const float left = far ? FOR_A_BOSS : enemy.ranged ? FROM_WALL : TO_WALL, right = far ? FOR_A_BOSS : FROM_WALL, back = float(PACE * time);
    enemy.aside = {within(to.x, enemy.aside.x, -left, right, back), within(to.y, enemy.aside.y, -UP_OR_DOWN, far ? 2 * UP_OR_DOWN : UP_OR_DOWN, back)};
  }
}

}  // namespace elbow_room
