#include "game/fight/maps/wall_mask.h"
#include <algorithm>
#include <cmath>
#include "base/maths.h"
#include "base/written.h"

namespace wall_mask {
namespace {

constexpr double THINNEST = 2, THICKEST = 100;       // of a brush
constexpr double STAMPS = 0.3;                       // of its radius, from one to the next

// A pixel belongs to whatever covers its middle.
void fill(Image& mask, int y, double from, double to, bool erase) {
  const int first = std::max(0, int(std::ceil(from - 0.5))), last = std::min(WIDTH, int(std::ceil(to - 0.5)));
  if (first < last) std::fill(mask.row(y) + first * 4, mask.row(y) + last * 4, uint8_t(erase ? 0 : 255));
}

void fill_outline(Image& mask, const std::vector<Vec2>& outline) {
  std::vector<double> crossings;
  for (int y = 0; y < HEIGHT; y++) {
    const double scan = y + 0.5;
    crossings.clear();
    for (size_t i = 0; i < outline.size(); i++) {
      const Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
      if ((a.y <= scan && scan < b.y) || (b.y <= scan && scan < a.y)) crossings.push_back(a.x + (scan - a.y) * (b.x - a.x) / (b.y - a.y));
    }
    std::sort(crossings.begin(), crossings.end());
    for (size_t i = 0; i + 1 < crossings.size(); i += 2) fill(mask, y, crossings[i], crossings[i + 1], false);
  }
}

void stamp(Image& mask, double x, double y, double radius, bool erase) {
  const int last = std::min(HEIGHT, int(std::ceil(y + radius)));
  for (int row = std::max(0, int(std::floor(y - radius))); row < last; row++) {
    const double down = row + 0.5 - y, half = std::sqrt(std::max(0.0, radius * radius - down * down));
    fill(mask, row, x - half, x + half, erase);
  }
}

}  // namespace

bool valid(const Value& strokes) {
  if (!strokes.is_list() || strokes.size() > MOST_STROKES) return false;
  size_t points = 0;
  for (const Value& stroke : strokes.items()) {
    const Value& path = stroke["points"];
    if (stroke["erase"].kind() != Value::FLAG || !written::within(stroke["radius"], THINNEST, THICKEST) || !path.is_list() || path.empty()) return false;
    points += path.size();
    if (points > MOST_POINTS) return false;
    for (const Value& point : path.items()) if (!point.is_list() || point.size() != 2 || !written::within(point[0], 0, WIDTH) || !written::within(point[1], 0, HEIGHT)) return false;
  }
  return true;
}

bool has_area(const Value& map) {
  if (!map["parapet_outline"].empty()) return true;
  for (const Value& stroke : map["boundary_strokes"].items()) if (!stroke["erase"].flag(true)) return true;
  return false;
}

void segment(Image& mask, Vec2 from, Vec2 to, double radius, bool erase) {
  const int steps = std::max(1, int(std::ceil(from.distance(to) / std::max(1.0, STAMPS * radius))));
  for (int i = 0; i <= steps; i++) {
    const double way = double(i) / steps;
    stamp(mask, maths::mix(double(from.x), double(to.x), way), maths::mix(double(from.y), double(to.y), way), radius, erase);
  }
}

Image paint(const Value& map) {
  Image mask(WIDTH, HEIGHT);
  std::vector<Vec2> outline;
  for (const Value& point : map["parapet_outline"].items()) outline.push_back(written::point(point));
  if (outline.size() >= 3) fill_outline(mask, outline);
  for (const Value& stroke : map["boundary_strokes"].items()) {
    const Value& path = stroke["points"];
    const double radius = stroke["radius"].real();
    for (size_t i = 0; i < path.size(); i++) segment(mask, written::point(path[i ? i - 1 : 0]), written::point(path[i]), radius, stroke["erase"].flag());
  }
  return mask;
}

Material upload(const Image& mask) {
  return Material::of("battlefield_wall", "sampler2D wall", "return vec4(color.rgb, color.a * texture(wall, uv).a);").set("wall", Picture(mask));
}

}  // namespace wall_mask
