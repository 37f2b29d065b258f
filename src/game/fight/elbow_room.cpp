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
    const bool hides_boss = out != Vec2();
    const Vec2 way = (hides_boss ? out * 2 : wish(bodies, i)) * std::min(1.0, GIVES_WAY * time);
    Vec2& aside = enemy.aside;
    const Vec2 before = aside;
    aside += way * std::min(1.0, (hides_boss ? HURRIES : PACE) * time / std::max(0.001f, way.length()));
    if (entrance.stops(enemy)) aside.x += float(enemy.speed * time);
    const float most = entrance.on() ? FOR_A_BOSS : 0, back = float(PACE * time);  // afterwards they come back at their leisure
    const Vec2 least{std::min(-std::max(most, enemy.ranged ? FROM_WALL : TO_WALL), before.x + back), std::min(-std::max(0.0f, UP_OR_DOWN), before.y + back)};
    aside.x = maths::clamp(aside.x, least.x, std::max(std::max(most, FROM_WALL), before.x - back));
    aside.y = maths::clamp(aside.y, least.y, std::max(most > 0 ? 2 * UP_OR_DOWN : UP_OR_DOWN, before.y - back));
  }
}

}  // namespace elbow_room
