#include "game/look/sky_and_ground.h"
#include "engine/controls/panel.h"
#include "game/look/game_canvas.h"

namespace {

constexpr const char* INPUTS =
    "sampler2D scene; vec4 seen = vec4(0.0, 0.0, 1.0, 1.0); vec2 size = vec2(1280.0, 400.0); float beside = 200.0; float clouds = 1.0; float bright = 3.0; float path = 0.0; float over = 0.0";
constexpr float OVERLAP = 1;  // of both with the scene, or a seam would shine through
constexpr float OVER = 44;    // so far the first dune rises before a battlefield, whose wall would end in the air

// The colours along an edge of the scene, the wider mixed the further away from it; and small things strewn at random, one to a cell.
const std::string SHARED = R"(
    #define ROW(u, v) texture(scene, seen.xy + vec2(1.0 - abs(1.0 - abs(u)), v) * seen.zw).rgb
    #define RANDOM(p) fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453)
    #define WITHIN(r, soft, far) (1.0 - smoothstep(r - soft, r + soft, far))
    #define PUFF(x, y, r) WITHIN(r, 2.0, length(from - vec2(x, y)))
    float along = uv.x * size.x - beside;)";

Material sky() {
  return Material::of("scene_sky", INPUTS, SHARED + R"(
    float away = (1.0 - uv.y) * size.y;
    vec3 near = vec3(0.0);
    vec4 air = vec4(0.0);
    for (int i = 0; i < 13; i++) {
      float place = (float(i) - 6.0) / 6.0;
      near += ROW(along / 1280.0 + place * (0.001 + away * 0.0012), 0.002) / 13.0;
      vec3 one = ROW(0.5 + 0.46 * place, 0.002);
      air += vec4(one, 1.0) * pow(dot(one, vec3(0.3, 0.5, 0.2)) + 0.02, bright);
    }
    vec3 open = air.rgb / air.a;
    vec3 high = open * mix(vec3(0.5, 0.56, 0.72), vec3(0.5, 0.76, 1.02), smoothstep(0.3, 0.75, open.g));
    vec3 shown = mix(mix(near, open, smoothstep(0.0, 90.0, away)), high, smoothstep(20.0, 620.0, away));
    const vec2 ROOM = vec2(430.0, 170.0);  // of one cloud
    vec2 sky = vec2(along, away - 50.0) / ROOM;
    sky.x += 0.37 * floor(sky.y) + 0.2;
    vec2 field = floor(sky);
    float large = 0.7 + 1.1 * RANDOM(field + 1.9);
    vec2 from = ((fract(sky) - 0.5) * ROOM - vec2(180.0, 60.0) * (vec2(RANDOM(field + 2.2), RANDOM(field + 8.8)) - 0.5)) / large;
    float cloud = max(max(PUFF(4.0, 2.0, 25.0), PUFF(-29.0, -6.0, 17.0)), max(PUFF(33.0, -5.0, 18.0), PUFF(58.0, -12.0, 10.0)));
    cloud *= smoothstep(-19.0, -14.0, from.y) * step(0.45, RANDOM(field + 5.3)) * step(0.0, field.y) * clouds * (0.35 + 0.4 * smoothstep(0.2, 0.7, open.g));
    shown = mix(shown, mix(open, vec3(1.0, 0.99, 0.95), 0.15 + 0.55 * smoothstep(0.25, 0.7, open.g)) * (0.93 + 0.003 * from.y), cloud);
    vec2 cell = floor(vec2(along, away) / 44.0), within = fract(vec2(along, away) / 44.0) - 0.5;
    float luck = RANDOM(cell), far = length(within - 0.6 * (vec2(RANDOM(cell + 3.1), RANDOM(cell + 7.7)) - 0.5)) * 44.0;
    float star = (1.0 - cloud) * WITHIN(0.8 + luck, 0.6, far) * step(0.62, luck) * WITHIN(0.31, 0.11, open.g) * smoothstep(20.0, 160.0, away);
    return vec4((shown + star * 0.6) * color.rgb, color.a);)");
}

// It comes towards the eye: what runs along it grows wider.
Material floor() {
  return Material::of("scene_floor", INPUTS, SHARED + R"(
    float away = uv.y * size.y, nearer = 1.0 + away / 420.0, across = (along - 640.0) / nearer;
    vec3 near = vec3(0.0);
    for (int i = 0; i < 13; i++) near += ROW((640.0 + across) / 1280.0 + (float(i) - 6.0) * (0.0002 + away * 0.000016), 0.998) / 13.0;
    vec2 at = vec2(across / 34.0, 9.0 * log(nearer)), cell = floor(at), within = fract(at) - 0.5;
    float luck = RANDOM(cell), far = length((within - 0.5 * (vec2(RANDOM(cell + 3.1), RANDOM(cell + 7.7)) - 0.5)) * vec2(1.0, 1.5));
    float strewn = WITHIN(0.04 + 0.1 * luck, 0.02, far) * step(0.55, luck) * smoothstep(6.0, 60.0, away);
    vec3 shown = near * mix(1.0, 0.6, smoothstep(0.0, 760.0, away)) * (1.0 + strewn * (luck > 0.78 ? 0.16 : -0.14));
    return vec4(shown * color.rgb, color.a);)");
}

// Hills in the scene's colours, each before the foot of the one behind, with the light on its ridge. Before a battlefield they are
// dunes: its wall does not go on, but ends behind the first. In a clearing the path winds over them.
Material hills() {
  return Material::of("scene_hills", INPUTS, SHARED + R"(
    float away = uv.y * size.y, across = (along - 640.0) / (1.0 + away / 420.0);
    float below = -1.0, high = 1.0, which = 0.0, behind = -1.0;
    for (int i = 0; i < 7; i++) {
      float n = float(i), larger = pow(1.62, n), waves = 15.0 * sin(across / 187.0 + n * 2.4) + 6.0 * sin(across / 61.0 + n * 4.1);
      float under = away - 74.0 * (larger - 1.0) - 22.0 - (1.0 + 0.42 * n) * waves;
      if (under > 0.0) { behind = below / high; below = under; high = 57.0 * larger; which = n; }
    }
    #define SLOPE(down) mix(mix(foot, ridge, 0.74), mix(foot, ridge, 0.12), pow(clamp(down, 0.0, 1.0), 0.8))
    vec3 shown = ROW(along / 1280.0, 0.998), before = shown, foot = vec3(0.0), ridge = vec3(0.0);
    float edge = clamp(below / (pixel.y * size.y), 0.0, 1.0);
    if (below > 0.0) {
      float here = 0.5 + (across + path * 46.0 * sin(1.3 * which + below / high)) / 1280.0;
      for (int i = 0; i < 9; i++) {
        float place = mix(0.46 + 0.055 * float(i), here + (float(i) - 4.0) * 0.006, path);
        foot += ROW(place, 0.998) / 9.0;
        ridge += ROW(place, 0.7 + 0.02 * mod(float(i), 3.0)) / 9.0;
      }
      ridge = mix(ridge, foot * vec3(1.5, 1.45, 1.3) + 0.02, path);
      foot *= 1.0 - 0.3 * path;
      if (behind > 0.0) before = SLOPE(behind);
      shown = SLOPE(below / high);
      shown = mix(shown, mix(ridge, vec3(1.0, 0.98, 0.9), 0.5 - 0.35 * path), 0.45 * (1.0 - smoothstep(1.5 + which * 0.8, 4.0 + which * 1.6, below)));
      vec2 at = vec2(across / 34.0, below / (17.0 + 6.0 * which) + 17.0 * which), cell = floor(at);
      float luck = RANDOM(cell), far = length((fract(at) - 0.5 - 0.5 * (vec2(RANDOM(cell + 3.1), RANDOM(cell + 7.7)) - 0.5)) * vec2(1.0, 0.55));
      shown *= 1.0 + WITHIN(0.03 + 0.08 * luck, 0.015, far) * step(0.6, luck) * smoothstep(6.0, 14.0, below) * (luck > 0.8 ? 0.16 : -0.14);
    }
    if (behind < 0.0 && away < over) color.a *= edge;  // the scene itself is seen behind it
    else shown = mix(before, shown, edge);
    return vec4(shown * mix(1.0, 0.65, smoothstep(0.0, 900.0, away - over)) * color.rgb, color.a);)");
}

}  // namespace

SkyAndGround::SkyAndGround(float beside, Scene kind)
    : beside_(beside), over_(kind == BATTLEFIELD ? OVER : 0), sky_(&add<ColorArea>(WHITE)), ground_(&add<ColorArea>(WHITE)) {
  sky_->material = sky().set("clouds", kind == HOUSE ? 0 : 1).set("bright", kind == BATTLEFIELD ? -9 : 3);
  ground_->material = kind == HOUSE ? floor() : hills().set("path", kind == CLEARING ? 1 : 0).set("over", over_);
  visible = false;
}

void SkyAndGround::enter() {
  tree().resized.connect(*this, [this] { fit(); });
  fit();
}

void SkyAndGround::follow(const Picture& scene, Rect seen) {
  if (scene_ == scene) return;
  scene_ = scene;
  for (ColorArea* area : {sky_, ground_}) area->material.set("scene", scene).set("seen", seen);
  fit();
}

void SkyAndGround::fit() {
  if (!in_tree()) return;
  const float free = game_canvas::in_window(tree()).y / game_canvas::unit(tree());
  visible = scene_ && free > 0;
  const float wide = game_canvas::SIZE.x + 2 * beside_;
  sky_->place({-beside_, -free, wide, free + OVERLAP});
  ground_->place({-beside_, game_canvas::SIZE.y - OVERLAP - over_, wide, free + OVERLAP + over_});
  for (ColorArea* area : {sky_, ground_}) area->material.set("size", area->size).set("beside", beside_);
}
