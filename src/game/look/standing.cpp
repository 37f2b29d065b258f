#include "game/look/standing.h"
#include "game/look/ornaments.h"

namespace {

constexpr double PALE = 0.55;

// All that only shows something; buttons have a disabled look of their own.
template <class Each> void each_shown(Control& thing, Each&& change) {
  for (const auto& child : thing.children()) {
    Item* item = child->gone() ? nullptr : child->as_item();
    if (item && !dynamic_cast<Button*>(item)) change(*item);
  }
}

// Less than half of its colour is left, and the shade of evening lies on it.
Material asleep() {
  static const Material made = Material::of("asleep", "", R"(
    vec3 grey = vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114)));
    return vec4(mix(grey, color.rgb, 0.45) * vec3(0.86, 0.83, 1.0) + vec3(0.05, 0.04, 0.09), color.a * 0.8);)");
  return made;
}

}  // namespace

void mark_taken(Control& thing, Vec2 mark, float radius) {
  each_shown(thing, [](Item& item) { item.tint.a *= float(PALE); });
  tick(thing, mark, radius);
}

void mark_locked(Control& thing, Vec2 mark, float radius) {
  constexpr const char* LOCK = "assets/ui/imagegen_v0769/base/lock.png";
  each_shown(thing, [](Item& item) {
    if (auto* picture = dynamic_cast<PictureArea*>(&item); picture && !picture->material) picture->material = asleep();
    else item.tint.a *= float(PALE);
  });
  PictureArea& lock = thing.add<PictureArea>(pictures::load(LOCK));
  lock.place(Rect(mark, Vec2()).grown(radius));
  lock.shadow = rgb(0x2a1d3c, 0.34);
}
