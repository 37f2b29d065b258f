#include "game/fight/visual_polish.h"
#include "base/maths.h"
#include "base/options.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/surface.h"

namespace {

bool on(std::string_view extra) { return options::get(extra).flag(); }

// Bright places shine onto what surrounds them, as soft light: it lifts colours and never burns them out. It is so soft that a small
// copy of the screen is enough to look for it, with a few dozen looks around each of its pixels.
constexpr float REACH = 46;

Material light_around() {
  return Material::of("polish_light", "float reach = 46.0", R"(
    const float INTENSITY = 0.55, STRENGTH = 0.9, THRESHOLD = 0.9, LOOKS = 32.0;
    vec3 scene = screen(vec2(0.0)).rgb, light = vec3(0.0);
    float all = 0.0;
    for (float i = 0.5; i < LOOKS; i += 1.0) {
      float away = sqrt(i / LOOKS), weight = exp(-3.0 * away * away), angle = i * 2.399963;
      vec3 there = screen(vec2(cos(angle), sin(angle)) * away * reach).rgb;
      light += there * smoothstep(THRESHOLD - 0.35, 0.93, max(there.r, max(there.g, there.b))) * weight;
      all += weight;
    }
    light = min(light / all * INTENSITY * STRENGTH * 13.0, 1.0);
    return vec4(light * (sqrt(scene) - scene), 1.0);)").set("reach", REACH);
}

class Glow : public Item {
 protected:
  void enter() override {
    constexpr float EVERYWHERE = 8000;
    z = 1;  // as high as the world again
    ScreenCopy& copy = add<ScreenCopy>();
    copy.blur = 6;
    copy.through = light_around();
    copy.looks_around = REACH;
    auto& light = add<Drawing>([](Canvas& canvas) { canvas.rect({-EVERYWHERE, -EVERYWHERE, 2 * EVERYWHERE, 2 * EVERYWHERE}, WHITE); });
    light.material = Material::of("polish_glow", "", "return vec4(screen(vec2(0.0)).rgb, 1.0);");
    light.blend = Blend::ADD;
  }
};

}  // namespace

FootShadow foot_shadow(const Footprint& foot, double scale) {
  constexpr double WIDTH = 0.42, OPACITY = 0.32, HIGH = 160, LEAST = 0.4;
  double alpha = foot.spawn_total > 0 ? 1 - maths::clamp(foot.spawn_left / foot.spawn_total, 0.0, 1.0) : 1;
  if (foot.dying) alpha /= 2;
  double shrink = maths::clamp(1 - foot.lift / HIGH, LEAST, 1.0);
  return {float(foot.art_size.x * std::abs(scale) * WIDTH * shrink), OPACITY * alpha * shrink};
}

VisualPolish::VisualPolish() {
  name = NAME;
  z = -1;
}

void VisualPolish::update(double) {
  Node* glow = child(GLOW);
  if (on("glow") && !glow) named(GLOW, add<Glow>());
  if (!on("glow") && glow) glow->remove();
}
