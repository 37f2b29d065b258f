// The greenhouse as a place: its picture in the light of an hour, lanterns, sun, shade. The garden and every page opened from it stand in it.
#pragma once
#include <cmath>
#include "base/text.h"
#include "sketches/art_kit.h"

namespace art {

inline const std::string KIT = "assets/farm/v088/kit/", CROPS = "assets/farm/v088/crops/", FOODS = "assets/farm/v088/foods/";

struct Hour { Color tint; float shadow, length, sun, lamp, edge; };
inline constexpr Hour NOON{{1, 1, 0.98f}, 1, 1, 1, 0.12f, 0.18f}, NIGHT{{0.45f, 0.52f, 0.72f}, 0.3f, 1.2f, 0, 1, 0.36f};
inline constexpr Color EARTH{0.1f, 0.07f, 0.05f};

inline Rect plot_rect(int n) { return {337 + (n % 4) * 153, 223 + (n / 4) * 95, 146, 95}; }


// After sunset lanterns do not lie on the picture like fog: they take the night's colour away where they shine.
// The same sum twice: for the greenhouse in its shader, for beds, plants and figures as a tint.
inline constexpr Vec2 LANTERNS[] = {{492, 80}, {75, 320}, {944, 130}, {1178, 242}, {1146, 576}};
inline Color light_at(Vec2 at, const Hour& hour) {
  if (hour.sun > 0) return hour.tint;
  auto pool = [at](Vec2 middle, Vec2 half) { Vec2 d = (at - middle) / half; return std::exp(-2 * (d.x * d.x + d.y * d.y)); };
  float warm = 0, moon = 0.34f * pool({640, 400}, {420, 300});
  for (Vec2 lantern : LANTERNS) warm += pool(lantern + Vec2(0, 34), {210, 150});
  warm = std::min(warm, 1.0f) * hour.lamp;
  return {hour.tint.r + 0.60f * warm + 0.72f * moon, hour.tint.g + 0.32f * warm + 0.86f * moon, hour.tint.b - 0.10f * warm + 1.0f * moon, 1};
}

// Everything behind the plots: picture, their shadows, leaf shade, then the lanterns' light.
inline void ground(Game& game, const Hour& hour) {
  PictureArea& house = game.picture(game, "assets/farm/v088/greenhouse.png", {0, 0, 1280, 720}, true);
  if (hour.sun > 0) {
    house.tint = hour.tint;
    house.material = Material::of("greenhouse_day", "", R"(
      vec3 c = (color.rgb - 0.62) * 1.14 + 0.60;  // the beams of sun lay haze over it: it starts out deeper
      return vec4(mix(vec3(dot(c, vec3(0.299, 0.587, 0.114))), c, 1.22), color.a);)");
  } else house.material = Material::of("greenhouse_night", "vec3 night = vec3(0.45, 0.52, 0.72); float lamp = 1.0", R"(
    vec2 at = uv * vec2(1280.0, 720.0);
    vec2 d = (at - vec2(640.0, 400.0)) / vec2(420.0, 300.0);
    float moon = 0.34 * exp(-2.0 * dot(d, d)), warm = 0.0;
    vec2 lantern[5] = vec2[5](vec2(492.0, 114.0), vec2(75.0, 354.0), vec2(944.0, 164.0), vec2(1178.0, 276.0), vec2(1146.0, 610.0));
    for (int i = 0; i < 5; i++) {
      d = (at - lantern[i]) / vec2(210.0, 150.0);
      warm += exp(-2.0 * dot(d, d));
    }
    warm = min(warm, 1.0) * lamp;
    vec3 c = color.rgb;
    float pane = step(uv.y, 0.245) * smoothstep(0.01, 0.10, c.g - c.r) * smoothstep(0.55, 0.75, c.g);
    c = mix(c, c * vec3(0.34, 0.42, 0.74), pane);  // outside it is night as well
    c = mix(c, c * c * 1.12, 0.5);                 // by night shade is deeper
    return vec4(c * (night + warm * vec3(0.60, 0.32, -0.10) + moon * vec3(0.72, 0.86, 1.0)), color.a);)");
  game.add<Drawing>([hour](Canvas& canvas) {
    for (int n = 0; n < 16; n++) soft_spot(canvas, plot_rect(n).place() + Vec2(73 + 7 * hour.length, 64 + 5 * hour.length), {86 + 5 * hour.length, 26}, EARTH.alpha(0.62 * hour.shadow));
    for (int k = 0; k < 14; k++) {
      Vec2 at(250 + (197 * k) % 820 + 16 * std::sin(1.7 * k), 190 + (131 * k) % 430 + 9 * std::cos(2.3 * k));
      soft_spot(canvas, at, Vec2(70 + (53 * k) % 70, 34 + (29 * k) % 34), Color(0.05f, 0.09f, 0.04f, 0.13f * hour.shadow * (0.6f + 0.4f * std::sin(float(k)))));
    }
  });
  game.add<Drawing>([hour](Canvas& canvas) {
    for (Vec2 lantern : LANTERNS) {
      soft_spot(canvas, lantern, {84, 84}, Color(1, 0.62f, 0.24f, 0.40f * hour.lamp));
      soft_spot(canvas, lantern, {24, 24}, Color(1, 0.84f, 0.5f, 0.6f * hour.lamp));
    }
    soft_spot(canvas, {470, 205}, {98, 38}, Color(1, 0.78f, 0.48f, 0.2f * std::max(hour.lamp, 0.3f)));
  }).blend = Blend::ADD;
}

// In front of them: beams of sun with dust in them, and darker corners.
inline void air(Game& game, const Hour& hour) {
  if (hour.sun > 0) game.add<Drawing>([hour](Canvas& canvas) {
    const Color warm(1, 0.94f, 0.74f);
    for (int k = 0; k < 3; k++) {
      float x = 150 + 270 * k + 26 * std::sin(float(k)), w = 92 + 22 * k, strong = 0.12f * hour.sun * (0.7f + 0.3f * std::sin(0.3f + 2 * k));
      for (int side = 0; side < 2; side++) {  // strongest along its middle: a beam has no edge
        float edge = side ? x + w : x, foot = side ? x + 430 + 1.7f * w : x + 430, middle = x + w / 2, middle_foot = x + 430 + 0.85f * w;
        const Vec2 corners[] = {{edge, -20}, {middle, -20}, {middle_foot, 740}, {foot, 740}};
        const Color colors[] = {warm.alpha(0), warm.alpha(1.6 * strong), warm.alpha(0), warm.alpha(0)};
        canvas.polygon(corners, colors);
      }
    }
    for (int k = 0; k < 18; k++) {
      float travel = std::fmod(0.173f * k + 0.02f, 1.0f);
      canvas.disc({180 + (211 * k) % 760 + 120 * travel, 60 + 520 * travel}, 1.1f + std::fmod(0.7f * k, 1.0f), warm.alpha(0.32 * hour.sun * std::sin(3.14159 * travel)));
    }
  }).blend = Blend::ADD;
  ColorArea& edge = game.add<ColorArea>(Color(0.04f, 0.05f, 0.09f, hour.edge));
  edge.place({-160, -90, 1600, 900});
  edge.material = Material::of("greenhouse_edge", "", "return vec4(color.rgb, color.a * smoothstep(0.31, 0.5, length(uv - 0.5)));");
}

// The greenhouse for pages opened from the garden: without plots, softly out of focus behind them.
inline Game& greenhouse(Item& page, std::string_view theme = ui_theme::DEFAULT, const Hour& hour = NOON) {
  page.scale = {1, 1}, page.position = {};
  ui_theme::apply(theme);
  Game& game = page.add<Game>();
  ground(game, hour);
  return game;
}

// A page's sign before its title, where the menu has none for it.
inline void sign(Game& game, Panel& body, const std::string& icon) {
  for (const auto& child : body.children())
    if (Label* title = dynamic_cast<Label*>(child.get())) {
      title->position.x = 74;
      break;
    }
  icon_visual::shadow(game.picture(body, icon, {20, 16, 46, 46}));
}

}  // namespace art
