#include "game/look/painted_window.h"
#include <algorithm>

namespace {

// Two programs: without a graphics card each step is paid for every pixel, also those that only few windows ask for.
constexpr const char* INPUTS = "vec2 rect_size = vec2(100.0); float radius = 14.0; float rim = 0.9; float colour = 1.0; float light = 1.0; float foot = 0.0; float dusk = 0.0; float from = 0.0; float to = 0.0";
constexpr const char* PAINT = R"(
    float d = beyond_box((uv - 0.5) * rect_size, rect_size, radius);
    vec3 c = mix(vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), color.rgb, colour) * light;
    c = mix(c, vec3(0.11, 0.07, 0.2), foot * smoothstep(0.45, 1.0, uv.y));
    c = mix(c, vec3(0.29, 0.15, 0.42), dusk * (1.0 - smoothstep(0.2, 0.72, uv.x)));
    float here = 1.0;)";
constexpr const char* FADE = R"(
    here = smoothstep(from, to, uv.x);  // on its way out it turns pale in its own hue: white over dark blue would be grey
    here *= here;
    vec3 ground = picture(vec2(0.5, 0.85)).rgb + picture(vec2(0.62, 0.6)).rgb;
    ground /= max(max(ground.r, ground.g), max(ground.b, 0.01));
    c = mix(c, mix(ground, vec3(1.0), 0.3), pow(1.0 - here, 1.4));)";
constexpr const char* CUT = R"(
    c = mix(c, vec3(1.0), rim * clamp(1.5 - abs(d + 1.0), 0.0, 1.0));
    float soft = clamp(pixel.x * rect_size.x, 0.0001, 1.5);
    return vec4(c, color.a * here * clamp(0.5 - d / soft, 0.0, 1.0));)";

Material painted(Vec2 size, const PaintedLook& look) {
  const std::string paint = PAINT;
  Material made = look.to > 0 ? Material::of("painted_window_fades", INPUTS, paint + FADE + CUT) : Material::of("painted_window", INPUTS, paint + CUT);
  return made.set("rect_size", size).set("radius", look.radius).set("rim", look.rim)
      .set("colour", look.colour).set("light", look.light).set("foot", look.foot).set("dusk", look.dusk)
      .set("from", look.from).set("to", look.to);
}

}  // namespace

PictureArea& painted_window(Node& parent, Rect at, const std::string& file, Vec2 focus, const PaintedLook& look) {
  return painted_window(parent, at, pictures::load(file), focus, look);
}

PictureArea& painted_window(Node& parent, Rect at, const Picture& whole, Vec2 focus, const PaintedLook& look) {
  Vec2 size = whole.size(), part = at.size() * std::min(size.x / at.width, size.y / at.height) / look.zoom;
  PictureArea& area = parent.add<PictureArea>(whole.part({(size - part) * focus, part}), Canvas::STRETCH);
  area.place(at);
  area.material = painted(at.size(), look);
  return area;
}
