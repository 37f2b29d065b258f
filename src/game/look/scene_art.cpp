#include "game/look/scene_art.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"

namespace scene_art {

Rect used_rect(const Picture& picture) {
  Image pixels = picture.image();
  if (pixels.empty()) return {};
  Rect used = pixels.opaque_bounds();
  Vec2 size = picture.size(), scale = size / Vec2(pixels.width(), pixels.height());
  if (scale == Vec2(1, 1)) return used;
  return {maths::round(used.x * scale.x), maths::round(used.y * scale.y), maths::round(used.width * scale.x), maths::round(used.height * scale.y)};
}

Picture cutout(const std::string& file, const std::string& root, const Value& bounds) {
  Picture picture = pictures::load(root + file);
  if (!picture) return picture;
  if (bounds.size() != 4) return picture.part(used_rect(picture));
  return picture.part({bounds[0].whole(), bounds[1].whole(), bounds[2].whole(), bounds[3].whole()});
}

Own<Item> foreground(const Picture& picture, std::span<const Vec2> outline, Vec2 canvas) {
  std::vector<Vec2> points(outline.begin(), outline.end()), places;
  for (Vec2 point : points) places.push_back(point / canvas);
  return make<Drawing>([picture, points, places](Canvas& c) { c.polygon(points, places, picture); });
}

}  // namespace scene_art
