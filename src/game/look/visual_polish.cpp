#include "game/look/visual_polish.h"
#include "base/maths.h"
#include "base/options.h"
#include "engine/canvas/surface.h"

namespace {

bool on(std::string_view extra) { return options::get(extra).flag(); }

// Bright places shine onto what surrounds them, as soft light: it lifts colours and never burns them out.
Material glow_material() {
  return Material::of("polish_glow", "", R"(
    const float INTENSITY = 0.55, STRENGTH = 0.9, THRESHOLD = 0.9;
    vec3 scene = screen(vec2(0.0)).rgb, light = vec3(0.0);
    float all = 0.0;
    for (int ring = 0; ring < 4; ring++) for (int i = 0; i < 8; i++) {
      float angle = (float(i) + 0.5 * float(ring)) * 0.785398, weight = exp(-0.45 * float(ring));
      vec3 near = screen(vec2(cos(angle), sin(angle)) * (3.0 + 7.0 * float(ring))).rgb;
      light += near * smoothstep(THRESHOLD, 1.0, max(near.r, max(near.g, near.b))) * weight;
      all += weight;
    }
    light = clamp(light / all * INTENSITY * STRENGTH * 2.0, 0.0, 1.0);
    return vec4(scene + light * (sqrt(scene) - scene), 1.0);)");
}

class Glow : public Item {
 protected:
  void enter() override {
    constexpr float EVERYWHERE = 8000;
    z = 1;  // as high as the world again
    add<ScreenCopy>();
    add<Drawing>([](Canvas& canvas) { canvas.rect({-EVERYWHERE, -EVERYWHERE, 2 * EVERYWHERE, 2 * EVERYWHERE}, WHITE); }).material = glow_material();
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

VisualPolish::VisualPolish(Game& game) : game_(game) {
  name = NAME;
  z = -1;
}

void VisualPolish::update(double) {
  Node* glow = child(GLOW);
  if (on("glow") && !glow) named(GLOW, add<Glow>());
  if (!on("glow") && glow) glow->remove();
  bool shadows = on("foot_shadows");
  if (shadows || had_shadows_) redraw();
  had_shadows_ = shadows;
}

void VisualPolish::draw(Canvas& canvas) {
  if (!on("foot_shadows")) return;
  constexpr float FLAT = 0.3f, CORE = 0.65f;
  Transform to_own = global().inverse();
  for (const auto& enemy : game_.scene.enemies) {
    Object* object = enemy.any().object();
    auto* caster = dynamic_cast<CastsFootShadow*>(object);
    auto* item = dynamic_cast<Item*>(object);
    if (!caster || !item || !item->shown()) continue;
    Transform place = item->global();
    FootShadow shadow = foot_shadow(caster->footprint(), place.right.length() / global().right.length());
    canvas.push(Transform::of(to_own * place.origin, 0, {1, FLAT}));
    canvas.disc({}, shadow.width, BLACK.alpha(shadow.opacity));
    canvas.disc({}, shadow.width * CORE, BLACK.alpha(shadow.opacity * 0.6));
    canvas.pop();
  }
}
