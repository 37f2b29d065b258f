#include "game/look/ui_backdrop.h"
#include <vector>
#include "base/clocks.h"
#include "base/format.h"
#include "base/random.h"
#include "game/look/day_cycle.h"
#include "game/rules/game_clock.h"

namespace ui_backdrop {
namespace {

Material material(Vec2 size, float radius, float wash) {
  return Material::of("ui_backdrop", "vec2 rect_size = vec2(100.0); float radius = 18.0; float wash = 0.0; float foot = 0.0", R"(
    float d = beyond_box((uv - 0.5) * rect_size, rect_size, radius);
    vec3 c = mix(color.rgb, vec3(1.0), wash * (1.0 - 0.7 * clamp(uv.x, 0.0, 1.0)));
    c = mix(c, vec3(1.0), 0.96 * foot * smoothstep(1.0 - foot - 0.12, 1.0 - 0.45 * foot, uv.y));
    c = mix(c, vec3(1.0), 0.8 * clamp(1.5 - abs(d + 1.0), 0.0, 1.0));
    float soft = clamp(pixel.x * rect_size.x, 0.0001, 1.0);
    return vec4(c, color.a * clamp(0.5 - d / soft, 0.0, 1.0));)")
      .set("rect_size", size).set("radius", radius).set("wash", wash);
}

// The middle of the picture, in the proportions of its place.
Picture covering(const Picture& picture, Vec2 place) {
  Vec2 size = picture.size(), scale = size / place;
  Vec2 part = place * std::min(scale.x, scale.y);
  return picture.part({(size - part) / 2, part});
}

struct Portraits { std::string_view phase; std::vector<int> numbers; };
const Portraits PORTRAITS[] = {
    {"predawn", {8, 7}}, {"morning", {9, 6}}, {"noon", {1, 5}}, {"afternoon", {10, 5}},
    {"evening", {2}},    {"dusk", {4, 2}},    {"night", {3, 8, 7}},
};

std::string existing(std::string path) { return pictures::has(path) ? path : std::string(); }

}  // namespace

PictureArea* add(Node& parent, Rect at, const std::string& path, float radius, float wash) {
  if (!pictures::has(path)) return nullptr;
  PictureArea& backdrop = named(NAME, parent.add<PictureArea>(covering(pictures::load(path), at.size()), Canvas::STRETCH));
  backdrop.place(at);
  backdrop.material = material(at.size(), radius, wash);
  return &backdrop;
}

std::string gacha_path() { return std::string(DIR) + "gacha_04.jpg"; }

std::string portrait_path() {
  double now = game_clock::now();
  size_t hour = size_t(clocks::date(int64_t(now) + clocks::GAME_ZONE).hour);
  int number = 1;
  for (const Portraits& of_phase : PORTRAITS) if (of_phase.phase == day_cycle::phase_at(now)) number = of_phase.numbers[hour % of_phase.numbers.size()];
  return DIR + format::fill("portrait_%02d.jpg", number);
}

std::string stage_path(std::string_view stage, int variant, bool small) {
  if (variant <= 0) variant = int(loose_random().whole(1, 3));
  return existing(std::string(STAGE_DIR) + std::string(stage) + "_" + std::to_string(variant) + (small ? "_s.jpg" : ".jpg"));
}

std::string boss_path(std::string_view stage, bool small) {
  return existing(std::string(STAGE_DIR) + "boss_" + std::string(stage) + (small ? "_s.jpg" : ".jpg"));
}

}  // namespace ui_backdrop
