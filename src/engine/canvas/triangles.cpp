#include "engine/canvas/triangles.h"

namespace triangles {
namespace {

float turn(Vec2 a, Vec2 b, Vec2 c) { return (b - a).cross(c - b); }

bool inside(Vec2 p, Vec2 a, Vec2 b, Vec2 c) { return turn(a, b, p) >= 0 && turn(b, c, p) >= 0 && turn(c, a, p) >= 0; }

}  // namespace

const std::vector<uint16_t>& fill(std::span<const Vec2> outline) {
  static std::vector<uint16_t> corners, left;  // shapes that change in every frame ask for no memory
  corners.clear(), left.clear();
  float area = 0;
  for (size_t i = 0; i < outline.size(); i++) area += outline[i].cross(outline[(i + 1) % outline.size()]);
  for (size_t i = 0; i < outline.size(); i++) left.push_back(uint16_t(area >= 0 ? i : outline.size() - 1 - i));
  corners.reserve(outline.size() * 3);
  auto at = [&](size_t i) { return outline[left[i % left.size()]]; };

  // Cut off one ear after another: a corner that turns outward and holds no other point.
  size_t i = 0, tried = 0;
  while (left.size() > 3 && tried <= left.size()) {
    size_t n = left.size(), before = (i + n - 1) % n, after = (i + 1) % n;
    Vec2 a = at(before), b = at(i), c = at(after);
    bool ear = turn(a, b, c) >= 0;
    for (size_t k = 0; ear && k + 3 < n; k++) {
      Vec2 p = at(i + 2 + k);
      if (p != a && p != b && p != c && inside(p, a, b, c)) ear = false;
    }
    if (!ear) {
      i = after;
      tried++;
      continue;
    }
    corners.insert(corners.end(), {left[before], left[i], left[after]});
    left.erase(left.begin() + long(i));
    i = i % left.size();
    tried = 0;
  }
  // An outline that crosses itself leaves a rest without ears; a fan covers it as well as anything.
  for (size_t k = 1; k + 1 < left.size(); k++) corners.insert(corners.end(), {left[0], left[k], left[k + 1]});
  return corners;
}

}  // namespace triangles
