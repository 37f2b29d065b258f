#include "game/farm/garden_light.h"
#include <cmath>
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/surface.h"
#include "game/farm/living.h"
#include "game/look/day_cycle.h"
#include "game/look/light.h"
#include "game/look/mirrored_sides.h"
#include "game/rules/game_clock.h"

namespace garden_light {
namespace {

constexpr Rect CANVAS{0, 0, 1280, 720};
constexpr Vec2 PAINTED{1600, 900};                     // the greenhouse, as it was painted
constexpr int SLOWLY = 3, FLICKERS = 10;               // pictures a second

struct Phase { std::string_view id; Hour hour; };
constexpr Phase PHASES[] = {
    //            tint                 shadow length sun    lamp   edge   moon
    {"predawn",   {{0.58, 0.64, 0.80}, 0.35f, 1.2f,  0,     0.9f,  0.34f, 0.24f}},
    {"morning",   {{1.00, 0.91, 0.80}, 0.85f, 1.5f,  0.8f,  0.2f,  0.20f}},
    {"noon",      {{1.00, 1.00, 0.98}, 1,     1,     1,     0.12f, 0.18f}},
    {"afternoon", {{1.00, 0.95, 0.85}, 0.9f,  1.3f,  0.9f,  0.2f,  0.20f}},
    {"evening",   {{1.00, 0.82, 0.68}, 0.75f, 2,     0.55f, 0.7f,  0.26f}},
    {"dusk",      {{0.72, 0.68, 0.86}, 0.45f, 1.6f,  0,     0.95f, 0.32f, 0.14f}},
    {"night",     {{0.45, 0.52, 0.72}, 0.3f,  1.2f,  0,     1,     0.36f, 0.34f}},
};
constexpr const Hour& NOON = PHASES[2].hour;

constexpr Vec2 LANTERNS[] = {{492, 80}, {75, 320}, {944, 130}, {1178, 242}, {1146, 576}};

// The beams of sun lay haze over the picture: it starts out deeper.
Material by_day() {
  return Material::of("greenhouse_day", "", R"(
    vec3 c = (color.rgb - 0.62) * 1.14 + 0.60;
    return vec4(mix(vec3(dot(c, vec3(0.299, 0.587, 0.114))), c, 1.22), color.a);)");
}

Material by_night(const Hour& hour) {
  return Material::of("greenhouse_night", "vec4 night = vec4(0.45, 0.52, 0.72, 1.0); float lamp = 1.0; float moonlight = 0.34", R"(
    vec2 at = uv * vec2(1280.0, 720.0);
    vec2 d = (at - vec2(640.0, 400.0)) / vec2(420.0, 300.0);
    float moon = moonlight * exp(-2.0 * dot(d, d)), warm = 0.0;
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
    return vec4(c * (night.rgb + warm * vec3(0.60, 0.32, -0.10) + moon * vec3(0.72, 0.86, 1.0)), color.a);)").set("night", hour.tint).set("lamp", hour.lamp).set("moonlight", hour.moon);
}

void draw_shade(Canvas& canvas, const Hour& hour, const std::vector<Rect>& beds) {
  for (const Rect& bed : beds) soft_spot(canvas, bed.place() + Vec2(73 + 7 * hour.length, 64 + 5 * hour.length), {86 + 5 * hour.length, 26}, EARTH.alpha(0.62 * hour.shadow));
}

// Of leaves above the glass, which the wind moves.
void draw_leaves(Canvas& canvas, const Hour& hour, double clock) {
  for (int k = 0; k < 14; k++) {
    const Vec2 place(250 + (197 * k) % 820 + 16 * std::sin(0.25 * clock + 1.7 * k), 190 + (131 * k) % 430 + 9 * std::cos(0.2 * clock + 2.3 * k));
    soft_spot(canvas, place, Vec2(70 + (53 * k) % 70, 34 + (29 * k) % 34), Color(0.05, 0.09, 0.04, 0.13 * hour.shadow * (0.6 + 0.4 * std::sin(0.5 * clock + k))));
  }
}

void draw_lanterns(Canvas& canvas, const MirroredSides& house, const Hour& hour, double clock) {
  int k = 0;
  for (const Vec2 lantern : LANTERNS) {
    const double flicker = 1 + 0.06 * std::sin(7 * clock + 3 * k) + 0.04 * std::sin(13.3 * clock + k);
    house.wherever_seen(lantern, [&](Vec2 lamp) {
      soft_spot(canvas, lamp, Vec2(84, 84) * flicker, Color(1, 0.62, 0.24, 0.4 * hour.lamp * flicker));
      soft_spot(canvas, lamp, {24, 24}, Color(1, 0.84, 0.5, 0.6 * hour.lamp));
    });
    k++;
  }
  soft_spot(canvas, {470, 205}, {98, 38}, Color(1, 0.78, 0.48, 0.2 * std::max(hour.lamp, 0.3f)));  // through the door's panes
}

constexpr Color WARM{1, 0.94, 0.74};

// Strongest along its middle: a beam has no edge.
void draw_beams(Canvas& canvas, const Hour& hour, double clock) {
  for (int k = 0; k < 3; k++) {
    const float x = 150 + 270 * float(k) + 26 * std::sin(0.07f * float(clock) + float(k)), wide = 92 + 22 * float(k),
        strong = 0.12f * hour.sun * (0.7f + 0.3f * std::sin(0.3f * float(clock + 1) + 2 * float(k)));
    for (bool right : {false, true}) {
      const float edge = right ? x + wide : x, foot = right ? x + 430 + 1.7f * wide : x + 430;
      const Vec2 corners[] = {{edge, -20}, {x + wide / 2, -20}, {x + 430 + 0.85f * wide, 740}, {foot, 740}};
      const Color colors[] = {WARM.alpha(0), WARM.alpha(1.6 * strong), WARM.alpha(0), WARM.alpha(0)};
      canvas.polygon(corners, colors);
    }
  }
}

void draw_dust(Canvas& canvas, const Hour& hour, double clock) {
  for (int k = 0; k < 18; k++) {
    const double travel = maths::fract(clock * (0.012 + std::fmod(0.37 * k, 0.02)) + 0.173 * k);
    const Vec2 place(180 + (211 * k) % 760 + 120 * travel + 6 * std::sin(0.6 * clock + k), 60 + 520 * travel);
    canvas.disc(place, 1.1f + float(std::fmod(0.7 * k, 1)), WARM.alpha(0.32 * hour.sun * std::sin(maths::PI * travel)));
  }
}

}  // namespace

const Hour& now() {
  const std::string_view id = day_cycle::phase_at(game_clock::now());
  for (const Phase& phase : PHASES) if (phase.id == id) return phase.hour;
  return NOON;
}

Color at(Vec2 place, const Hour& hour) {
  if (hour.sun > 0) return hour.tint;
  auto pool = [place](Vec2 middle, Vec2 half) {
    const Vec2 away = (place - middle) / half;
    return std::exp(-2 * double(away.x * away.x + away.y * away.y));
  };
  double warm = 0;
  for (const Vec2 lantern : LANTERNS) warm += pool(lantern + Vec2(0, 34), {210, 150});
  warm = std::min(warm, 1.0) * hour.lamp;
  const double moon = hour.moon * pool({640, 400}, {420, 300});
  return {hour.tint.r + 0.6 * warm + 0.72 * moon, hour.tint.g + 0.32 * warm + 0.86 * moon, hour.tint.b - 0.1 * warm + moon, 1};
}

void add_house(Node& garden, const Hour& hour) {
  Surface& once = garden.add<Surface>(PAINTED, Surface::ONCE);  // in the light of this hour: worked out once, not with every frame
  PictureArea& house = once.add<PictureArea>(pictures::load("assets/farm/v088/greenhouse.png"), Canvas::STRETCH);
  house.place({Vec2(), PAINTED});
  if (hour.sun > 0) house.tint = hour.tint;
  house.material = hour.sun > 0 ? by_day() : by_night(hour);
  ColorArea& edge = once.add<ColorArea>(Color(0.04, 0.05, 0.09, hour.edge));  // shade toward the edges of the picture
  edge.place({-200, -112.5f, 2000, 1125});
  edge.material = Material::of("greenhouse_edge", "", "return vec4(color.rgb, color.a * smoothstep(0.31, 0.5, length(uv - 0.5)));");
  PictureArea& painted = named("GreenhouseBackground", garden.add<PictureArea>(once.picture(), Canvas::STRETCH));
  painted.place(CANVAS);
  MirroredSides& sides = garden.add<MirroredSides>(painted, MirroredSides::WIDE, SkyAndGround::HOUSE);
  sides.put_at(0);
  garden.add<Living>([hour](Canvas& canvas, double clock) { draw_leaves(canvas, hour, clock); }, Blend::NORMAL, SLOWLY);
  garden.add<Living>([&sides, hour](Canvas& canvas, double clock) { draw_lanterns(canvas, sides, hour, clock); }, Blend::ADD, FLICKERS);
}

void add_shade(Node& beds, const Hour& hour, std::vector<Rect> places) {
  beds.add<Drawing>([hour, places = std::move(places)](Canvas& canvas) { draw_shade(canvas, hour, places); });
}

void add_air(Node& garden, const Hour& hour) {
  if (hour.sun == 0) return;
  garden.add<Living>([hour](Canvas& canvas, double clock) { draw_beams(canvas, hour, clock); }, Blend::ADD, SLOWLY);
  garden.add<Living>([hour](Canvas& canvas, double clock) { draw_dust(canvas, hour, clock); }, Blend::ADD);
}

}  // namespace garden_light
