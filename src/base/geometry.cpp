#include "base/geometry.h"
#include "base/maths.h"

namespace geometry {

Vec2 nearest_on_segment(Vec2 point, Vec2 from, Vec2 to) {
  Vec2 way = to - from;
  float length = way.dot(way);
  return length == 0 ? from : from + way * maths::clamp((point - from).dot(way) / length, 0.0f, 1.0f);
}

Line rounded_outline(Rect rect, float radius) {
  constexpr int PIECES = 8;  // of a corner
  float r = maths::clamp(radius, 0.0f, std::min(rect.width, rect.height) / 2);
  const Vec2 corners[] = {{rect.right() - r, rect.y + r}, {rect.right() - r, rect.bottom() - r}, {rect.x + r, rect.bottom() - r}, {rect.x + r, rect.y + r}};
  Line line;
  for (int corner = 0; corner < 4; corner++) {
    for (int i = 0; i <= PIECES; i++) line.push_back(corners[corner] + Vec2::at_angle((corner - 1 + double(i) / PIECES) * maths::PI / 2, r));
  }
  line.push_back(line[0]);
  return line;
}

float length(std::span<const Vec2> line) {
  float all = 0;
  for (size_t i = 1; i < line.size(); i++) all += line[i - 1].distance(line[i]);
  return all;
}

Line evenly(std::span<const Vec2> line, int count) {
  Line points;
  if (line.size() < 2 || count < 1) return points;
  float step = length(line) / float(count), covered = 0;
  for (size_t i = 1; i < line.size(); i++) {
    float piece = line[i - 1].distance(line[i]);
    while (int(points.size()) < count && float(points.size()) * step <= covered + piece) {
      points.push_back(line[i - 1].mix(line[i], piece > 0 ? (float(points.size()) * step - covered) / piece : 0));
    }
    covered += piece;
  }
  return points;
}

}  // namespace geometry
