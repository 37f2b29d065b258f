#include "game/look/hero_light.h"

namespace {

// Where the figure ends a little further on, light comes around it: a wide glow, a thin bright line, and a faint one behind.
Material warm_rim() {
  static const Material made = Material::of("warm_rim", "float warmth = 1.0", R"(
    float glow = 1.0 - picture(uv + vec2(20.0, -8.0) * texel, 4.0).a;
    float line = 1.0 - picture(uv + vec2(6.0, -2.0) * texel, 2.0).a;
    float behind = 1.0 - picture(uv - vec2(7.0, 0.0) * texel, 3.0).a;
    vec3 light = vec3(1.0, 0.615, 0.29) * (0.5 * glow + 0.16 * behind) + vec3(1.0, 0.88, 0.63) * 0.55 * line;
    return vec4(color.rgb + light * warmth, color.a);
  )");
  return made;
}

struct Hour { std::string_view phase; Color tint; float warmth; };
constexpr Hour DARK_HOURS[] = {
    {"night", {0.8f, 0.71f, 0.88f}, 1},
    {"predawn", {0.8f, 0.71f, 0.88f}, 0.8f},
    {"dusk", {1, 0.88f, 0.86f}, 0.45f},
    {"evening", {1, 0.88f, 0.86f}, 0.3f},
};

}  // namespace

void light_hero(PictureArea& hero, std::string_view phase) {
  hero.tint = WHITE;
  hero.material = {};
  for (const Hour& hour : DARK_HOURS) {
    if (hour.phase != phase) continue;
    hero.tint = hour.tint;
    hero.material = warm_rim().copy().set("warmth", hour.warmth);
  }
}
