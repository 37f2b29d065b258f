#include "game/fight/stage_sun.h"
#include <algorithm>
#include <array>
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/picture.h"

namespace {

constexpr Vec2 CANVAS{1280, 720}, WITHIN{1010, 72};    // a point that lies within it on all stages
constexpr float SUNLIT = 0.7f, SMALLEST = 24, LARGEST = 50;  // the brightness by which it is known; its radius

}  // namespace

StageSun StageSun::in(const Image& backdrop) {
  if (backdrop.empty()) return {};
  const Vec2 dots = Vec2(backdrop.width(), backdrop.height()) / CANVAS;
  auto colour = [&](float y) { return backdrop.at(int(WITHIN.x * dots.x), int(y * dots.y)); };
  const Color heart = colour(WITHIN.y);
  if (std::min({heart.r, heart.g, heart.b}) < SUNLIT) return {};
  auto edge = [&colour](float way) {  // where the colour changes most
    float found = 0, most = 0;
    for (float r = SMALLEST; r < LARGEST; r++) {
      const Color in = colour(WITHIN.y + way * (r - 1)), out = colour(WITHIN.y + way * (r + 1));
      const float change = std::abs(in.r - out.r) + std::abs(in.g - out.g) + std::abs(in.b - out.b);
      if (change <= most) continue;
      most = change;
      found = r;
    }
    return found;
  };
  const float up = edge(-1), down = edge(1);
  return {WITHIN + Vec2(0, (down - up) / 2), (up + down) / 2};
}

void StageSun::draw(Canvas& canvas, const Picture& backdrop, Color tint) const {
  constexpr int CORNERS = 40;
  const Color lost{1 - tint.r, 1 - tint.g, 1 - tint.b};
  if (radius <= 0 || lost.r <= 0) return;
  std::array<Vec2, CORNERS> points, places;
  for (size_t i = 0; i < CORNERS; i++) {
    points[i] = at + Vec2::at_angle(maths::TURN * double(i) / CORNERS, radius);
    places[i] = points[i] / CANVAS;
  }
  canvas.glow(at, 2.2f * radius, lost.alpha(0.16), lost.alpha(0));
  canvas.polygon(points, places, backdrop, lost.alpha(0.8));
}
