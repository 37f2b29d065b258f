#include "game/look/icon_trim.h"
#include <map>
#include "base/module_state.h"

namespace icon_trim {
namespace {

constexpr double FULL = 0.92;  // an icon that fills so much of its width and height stays as it is

ModuleState<std::map<std::string, Picture>> known;

Picture cut(const Picture& picture, double margin) {
  Image pixels = picture.image();
  if (pixels.empty()) return picture;
  Rect used = pixels.opaque_bounds(), all{0, 0, pixels.width(), pixels.height()};
  if (used.empty() || (used.width >= FULL * all.width && used.height >= FULL * all.height)) return picture;
  double side = std::max(used.width, used.height) * (1 + 2 * margin);
  Rect square{used.middle() - Vec2(side, side) / 2, Vec2(side, side)};
  return picture.part(square.within(all));
}

}  // namespace

Picture trimmed(const Picture& picture, double margin) {
  if (!picture || !pictures::here(picture.path())) return picture;
  auto [entry, first] = known->try_emplace(picture.path());
  if (first) entry->second = cut(picture, margin);
  return entry->second;
}

}  // namespace icon_trim
