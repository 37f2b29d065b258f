#include "game/gacha/gate.h"
#include <algorithm>
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "engine/tree/tween.h"
#include "game/look/light.h"
#include "game/look/motion.h"
#include "game/look/painted_window.h"
#include "game/look/warm_glass.h"

namespace {

struct Tones { const char* folder; Color dusk, rose, glow, rim, rays, core, shade; float light; };
constexpr Tones EVENING = {"assets/ui/altar/light/", rgb(0x33206a, 0.72), rgb(0x8a3f8a, 0), rgb(0xffc27a, 0.75), rgb(0xff7ab0, 0), rgb(0xffd9a0, 0.6), rgb(0xffe9a8), rgb(0x2b1238, 0.7), 0.86f};
constexpr Tones NIGHT = {"assets/ui/altar/dark/", rgb(0x140d3c, 0.85), rgb(0x2a1a5e, 0.35), rgb(0x6a7cff, 0.55), rgb(0x7a3fd0, 0), rgb(0x9fd4ff, 0.4), rgb(0xa9e4ff), rgb(0x0a0620, 0.8), 0.55f};
const Tones& tones() { return warm_glass::DARK ? NIGHT : EVENING; }

constexpr Rect HOLE{-118, -136, 236, 272}, RING{-218, -176, 436, 382};  // around the heart
constexpr float FOOT = 180;                       // below it the gate stands on the ground

Rect around(Vec2 heart, Rect part, float size) { return {heart + part.place() * size, part.size() * size}; }

Material turning_light() {
  return Material::of("gate_light", "float turn = 0.0; float white = 0.0", R"(
    vec2 q = (uv - 0.5) * 2.0;
    float r = length(q), a = turn + time * 0.35 + 1.6 * (1.0 - r);
    vec2 s = vec2(q.x * cos(a) - q.y * sin(a), q.x * sin(a) + q.y * cos(a)) * 0.5 + 0.5;
    return vec4(mix(picture(s).rgb * 1.08, vec3(1.0), white) * color.rgb, 1.0 - smoothstep(0.9, 0.99, r));)").copy();
}

}  // namespace

Gate::Gate(Rect at, Vec2 middle, float times) : heart(middle), size_(times) {
  place(at);
  clips = true;
  clip_radius = RADIUS;
  add_sky();
  add_ring();
  add_stars();
}

void Gate::add_sky() {
  const Tones& tone = tones();
  painted_window(*this, {Vec2(), size}, "assets/ui_bg/portrait_08.jpg", {0.5, 0.3}, {.radius = RADIUS, .rim = 0, .zoom = 1.15f, .colour = 1.2f, .light = tone.light});
  add<Drawing>([this, &tone](Canvas& canvas) {
    canvas.gradient({0, 0, size.x, size.y * 0.58f}, tone.dusk, tone.dusk, tone.rose, tone.rose);
    for (int i = 0; i < 40; i++) canvas.disc({size.x * maths::sine_hash(i + 2), size.y * 0.48 * maths::sine_hash(i + 66)}, float(0.7 + 1.2 * maths::sine_hash(i + 9)), rgb(0xfff3e0, 0.8));
    canvas.glow(heart, 300 * size_, tone.glow, tone.rim);
    soft_spot(canvas, heart + Vec2(0, FOOT * size_), Vec2(270, 26) * size_, tone.shade);
  });
  sunlight(*this, {Vec2(), size}, heart, tone.rays, {20, 420 * size_, 0.5f});
}

void Gate::add_ring() {
  const Tones& tone = tones();
  light_ = &add<PictureArea>(pictures::load(std::string(tone.folder) + "vortex.png"), Canvas::STRETCH);
  light_->place(around(heart, HOLE, size_));
  light_->material = turning_light();
  core_ = &add<Drawing>([this, &tone](Canvas& canvas) { canvas.glow(heart, 116 * size_, WHITE.alpha(0.95), tone.core.alpha(0)); });
  add<PictureArea>(pictures::load(std::string(tone.folder) + "arch.png"), Canvas::STRETCH).place(around(heart, RING, size_));
}

// Four of them, one after the other.
void Gate::add_stars() {
  constexpr struct { Vec2 at; int size; } STARS[] = {{{-137, -98}, 14}, {{133, -108}, 17}, {{-117, 104}, 10}, {{123, 100}, 12}};
  for (int i = 0; i < int(std::size(STARS)); i++) {
    Drawing& shine = named("FusionSparkle" + std::to_string(i), add<Drawing>([size = STARS[i].size * size_](Canvas& canvas) { star(canvas, {}, size, rgb(0xfffbe0)); }));
    shine.position = heart + STARS[i].at * size_;
    if (!motion::on()) continue;
    shine.tint.a = 0.15f;
    tween(shine).wait(0.45 * i).fade(shine, 1, 1.3, Ease::SINE_BOTH).fade(shine, 0.15, 1.3, Ease::SINE_BOTH).loop();
  }
}

void Gate::spin(double share) {
  constexpr double TURNS = 2;
  light_->material.set("turn", TURNS * maths::TURN * share * share).set("white", 0.9 * share * share * share);
}

void Gate::dim(double share) {
  tint = WHITE.mix(rgb(0x6f659c), share);
  core_->tint = WHITE.alpha(1 - 0.9 * share);
}
