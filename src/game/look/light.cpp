#include "game/look/light.h"
#include "base/frame.h"
#include "base/maths.h"
#include "engine/canvas/beat.h"

namespace {

// They are soft and turn slowly, and all that they shine on is drawn with them. Where frames are slow there are some without them, for
// whatever else moves.
class Rays : public ColorArea {
 public:
  Rays(Color ink, bool in_motion) : ColorArea(ink), in_motion_(in_motion) {}

 protected:
  void update(double) override {
    constexpr int FRAMES = 3;
    if (!in_motion_ && (++waited_ < FRAMES || !beat_.due())) return;
    waited_ = 0;
    material.set("now", std::fmod(frame::time(), 3600));
  }

 private:
  const bool in_motion_;
  int waited_ = 0;
  Beat beat_{15};
};

}  // namespace

ColorArea& sunlight(Node& parent, Rect at, Vec2 heart, Color ink, const Sunlight& look, Blend blend) {
  constexpr const char* INPUTS = "vec2 rect_size = vec2(100.0); vec2 heart = vec2(50.0); float count = 18.0; float reach = 400.0; float width = 0.5; float prism = 0.0; float turn = 0.1; float now = 0.0";
  constexpr float FARTHEST = 1.1f;              // of their reach: beyond that is none of their light, and nothing to draw
  const Vec2 far = Vec2(look.reach, look.reach) * FARTHEST, middle = at.place() + heart;
  at = at.within({middle - far, far * 2});
  heart = middle - at.place();
  ColorArea& area = parent.add<Rays>(ink, look.in_motion);
  area.place(at);
  area.blend = blend;
  area.material = Material::of("sunlight", INPUTS, R"(
    vec2 p = uv * rect_size - heart;
    float far = length(p) / reach, a = atan(p.y, p.x) / 6.28318, light = 0.0;
    vec3 hue = vec3(0.0);
    for (int layer = 0; layer < 2; layer++) {  // two wheels, turning against each other
      float n = layer == 0 ? count : floor(count * 0.62), s = fract(a + (layer == 0 ? turn : -0.7 * turn) * now * 0.16 + 0.13 * float(layer)) * n;
      float which = floor(s), h = fract(sin(which * 12.9898 + float(layer) * 4.1) * 43758.5453), h2 = fract(h * 57.31);
      float one = 1.0 - smoothstep(0.0, 1.0, abs(fract(s) - 0.5) / (0.5 * clamp(width * (0.55 + 0.9 * h), 0.05, 0.98)));
      one *= pow(clamp(1.0 - far / (0.6 + 0.5 * h2), 0.0, 1.0), 1.3) * (layer == 0 ? 1.0 : 0.75);
      light += one;
      hue += one * clamp(abs(fract(which / n * 3.0 + vec3(0.0, 0.6667, 0.3333)) * 6.0 - 3.0) - 1.0, 0.0, 1.0);
    }
    vec3 shown = mix(color.rgb, mix(hue / max(light, 0.001), vec3(1.0), 0.12), prism);
    return vec4(mix(shown, vec3(1.0), 0.5 * clamp(1.0 - far * 3.0, 0.0, 1.0)), clamp(light * color.a, 0.0, 1.0));)")
    .set("rect_size", at.size()).set("heart", heart).set("count", look.count).set("reach", look.reach)
    .set("width", look.width).set("prism", look.prism).set("turn", look.turn).set("now", std::fmod(frame::time(), 3600));
  return area;
}

void soft_spot(Canvas& canvas, Vec2 middle, Vec2 reach, Color color) {
  canvas.push(Transform::of(middle, 0, reach));
  canvas.glow({}, 1, color, color.alpha(0));
  canvas.pop();
}

void soft_dot(Canvas& canvas, Vec2 middle, Vec2 reach, Color color) {
  static const Picture dot = [] {
    constexpr int SIZE = 64;
    Image image(SIZE, SIZE);
    for (int y = 0; y < SIZE; y++)
      for (int x = 0; x < SIZE; x++) image.set(x, y, WHITE.alpha(1 - maths::smoothstep(0, 1, Vec2(x + 0.5, y + 0.5).distance({SIZE / 2, SIZE / 2}) / (SIZE / 2))));
    return Picture(image);
  }();
  canvas.picture(dot, {middle - reach, reach * 2}, color);
}

void star(Canvas& canvas, Vec2 middle, double size, Color ink) {
  constexpr double WAIST = 0.13, GLOW = 1.1, GLOW_STRENGTH = 0.42;
  const double waist = size * WAIST;
  const Vec2 corners[] = {{0, -size}, {waist, -waist}, {size, 0}, {waist, waist}, {0, size}, {-waist, waist}, {-size, 0}, {-waist, -waist}};
  canvas.glow(middle, float(size * GLOW), ink.faded(GLOW_STRENGTH), ink.alpha(0));
  canvas.push({{1, 0}, {0, 1}, middle});
  canvas.polygon(corners, ink);
  canvas.pop();
}
