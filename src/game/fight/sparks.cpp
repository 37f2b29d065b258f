#include "game/fight/sparks.h"
#include "base/maths.h"
#include "base/options.h"
#include "engine/canvas/animation.h"
#include "engine/canvas/canvas.h"
#include "game/fight/show.h"
#include "game/look/light.h"

namespace sparks {
namespace {

constexpr float ARC = 95;                 // how high thrown things fly
constexpr Color FLAME = rgb(0xff9a3a), POWDER = rgb(0xffc65a), EMBER = rgb(0xfff0b0), SOOT = rgb(0x2b1238), SAND = rgb(0xfff1d8);

bool effects() { return options::get("skill_effects").flag(true); }

// ---- hits ----

// Each sheet is cut when it is first drawn.
void draw_sheet(Canvas& canvas, const Sight& spark, const FrameClip& sheet, float width) {
  const Picture& frame = sheet.frames[size_t(std::min(7, int(spark.progress() * 8)))];
  if (frame) canvas.sprite(frame, Transform::of(spark.at, 0, Vec2(1, 1) * width / frame.size().x), WHITE.alpha(std::min(1.0, (1 - spark.progress()) * 5)));
}

// Loaded when they are first asked for.
const FrameClip& headshots() { static const FrameClip frames = FrameClip::cut(::pictures::load("assets/vfx/headshot_v1.png"), 4, 2); return frames; }
const FrameClip& criticals() { static const FrameClip frames = FrameClip::cut(::pictures::load("assets/vfx/critical_v1.png"), 4, 2); return frames; }
const FrameClip& combos() { static const FrameClip frames = FrameClip::cut(::pictures::load("assets/vfx/combo_v1.png"), 4, 2); return frames; }
const FrameClip& bursts() { static const FrameClip frames = FrameClip::load("assets/vfx/grenade_v6/f%02d.png", 0, 14, 15 / 0.8, false); return frames; }

const SightKind HEADSHOT{Depth::AIR, 0.4, [](Canvas& canvas, const Sight& spark) {
  draw_sheet(canvas, spark, headshots(), 70);
}};
const SightKind CRITICAL{Depth::AIR, 0.4, [](Canvas& canvas, const Sight& spark) {
  draw_sheet(canvas, spark, criticals(), 96);
}};
const SightKind COMBO{Depth::AIR, 0.52, [](Canvas& canvas, const Sight& spark) {
  draw_sheet(canvas, spark, combos(), 96);
}};

// A few splinters fly on where the shot went.
const SightKind CHIP{Depth::AIR, 0.16, [](Canvas& canvas, const Sight& chip) {
  const double t = chip.progress(), out = 1 - (1 - t) * (1 - t);
  soft_dot(canvas, chip.at, Vec2(1, 1) * float(13 - 6 * t), SAND.alpha(0.9 * (1 - t)));
  for (int i = 0; i < 4; i++) {
    const Vec2 way = Vec2::at_angle(chip.to.angle() + (chip.chance(i) - 0.5) * 2.6);
    const float far = float(out * (12 + 16 * chip.chance(i + 9)));
    canvas.line(chip.at + way * (far * 0.55f), chip.at + way * far, 2.2f, (i % 2 ? EMBER : POWDER).alpha(1 - t));
  }
}};

const SightKind BLOOD{Depth::AIR, 0.73, [](Canvas& canvas, const Sight& splash) {
  static const FrameClip frames = FrameClip::load("assets/heroes/john/v1010/fx/blood_%02d.png", 0, 21, 30, false);
  canvas.picture(frames.at(splash.age), {splash.at - Vec2(115, 115), Vec2(230, 230)}, WHITE.alpha(maths::clamp((1 - splash.progress()) * 4, 0.0, 1.0)), Canvas::STRETCH, splash.seed % 2);
}};

// ---- shots ----

const SightKind MUZZLE{Depth::TOP, 0.085, [](Canvas& canvas, const Sight& flash) {
  static const Picture picture = ::pictures::load("assets/vfx/v0846/muzzle_flash.png");
  const double left = 1 - flash.progress();
  soft_dot(canvas, flash.at, Vec2(46, 46), rgb(0xffd27a, 0.6 * left));
  canvas.push(Transform::of(flash.at, flash.to.angle(), Vec2(0.85 + 0.4 * flash.chance(1), 0.8 + 0.5 * flash.chance(2))));
  canvas.picture(picture, Rect{-4, -14, 56, 28}, WHITE.alpha(left));
  canvas.pop();
}};
const SightKind SMOKE{Depth::AIR, 0.5, [](Canvas& canvas, const Sight& smoke) {
  const double t = smoke.progress();
  const Vec2 drift = smoke.to * float(18 * t) - Vec2(0, 16 * t);
  soft_dot(canvas, smoke.at + drift, Vec2(1, 1) * float(7 + 13 * t), WHITE.alpha(0.22 * (1 - t)));
}};

// ---- blasts ----

const SightKind BURST{Depth::AIR, 0.8, [](Canvas& canvas, const Sight& burst) {
  const Picture& frame = bursts().at(burst.age);
  if (!frame) return;
  const Vec2 size = frame.size() * (burst.size * 2.31f / frame.size().x);
  canvas.picture(frame, {burst.at - size * Vec2(0.5, 0.807), size});
}};
const SightKind SCORCH{Depth::GROUND, 2.4, [](Canvas& canvas, const Sight& scorch) {
  const double seen = std::min({1.0, scorch.age / 0.1, (1 - scorch.progress()) * 1.6});
  soft_dot(canvas, scorch.at, Vec2(1.05, 0.36) * scorch.size, SOOT.alpha(0.5 * seen));
}};
const SightKind EMBERS{Depth::AIR, 0.9, [](Canvas& canvas, const Sight& fire) {
  const float t = fire.age;
  for (int i = 0; i < 12; i++) {
    const Vec2 thrown = Vec2::at_angle(-maths::PI * (0.08 + 0.84 * fire.chance(i)), fire.size * float(1.4 + 2.2 * fire.chance(i + 20)));
    const Vec2 at = fire.at + thrown * t + Vec2(0, 330 * t * t);
    const float size = float(1.2 + 2.2 * fire.chance(i + 40));
    const double seen = std::min(1.0, (1 - fire.progress()) * 2);
    soft_dot(canvas, at, Vec2(1, 1) * size * 3.6f, FLAME.alpha(0.6 * seen));
    canvas.disc(at, size, EMBER.alpha(seen));
  }
}};

// ---- dust ----

const SightKind DUST{Depth::GROUND, 0.55, [](Canvas& canvas, const Sight& dust) {
  const double t = dust.progress(), out = 1 - std::pow(1 - t, 3);
  for (int i = 0; i < 7; i++) {
    const double side = i / 3.0 - 1 + 0.2 * (dust.chance(i) - 0.5);
    const Vec2 at = dust.at + Vec2(side * dust.size * (0.3 + 0.42 * out), -(4 + 10 * dust.chance(i + 9)) * out);
    soft_dot(canvas, at, Vec2(1.25, 0.9) * float((0.09 + 0.09 * out) * dust.size + 3), SAND.alpha(0.62 * (1 - t)));
  }
}};

}  // namespace

void muzzle(Game& game, Vec2 at, Vec2 direction) {
  if (!effects()) return;
  show::sight(game, MUZZLE, at, direction);
  show::sight(game, SMOKE, at + direction * 10, direction);
  show::gleam(game, at + Vec2(100, 62), POWDER.alpha(0.4), 100, 0.09);
}

void chip(Game& game, Vec2 at, Vec2 direction) { show::sight(game, CHIP, at, direction); }

void hit(Game& game, Vec2 at, bool critical, bool headshot) {
  const SightKind& kind = critical && headshot ? COMBO : headshot ? HEADSHOT : CRITICAL;
  show::sight(game, kind, at - Vec2(0, headshot ? 18 : 0));
}

void explosion(Game& game, Vec2 at, double radius, double wait) {
  if (!effects()) return;
  show::sight(game, SCORCH, at, {}, radius * 0.9, wait);
  show::sight(game, BURST, at, {}, radius, wait);
  embers(game, at, radius, wait);
}

void embers(Game& game, Vec2 at, double radius, double wait) {
  if (!effects()) return;
  show::sight(game, EMBERS, at - Vec2(0, 10), {}, radius, wait);
  show::gleam(game, at, FLAME.alpha(0.95), radius * 2.4, 0.45, wait);
}

void blood(Game& game, Vec2 at) { show::sight(game, BLOOD, at); }

void dust(Game& game, Vec2 feet, double width, double wait) { show::sight(game, DUST, feet, {}, width, wait); }

void great_fall(Game& game, Vec2 feet, double height) {
  show::shake(game, 0.45, 6);
  show::gleam(game, feet, SAND.alpha(0.9), height * 1.8, 0.5);
  show::sight(game, EMBERS, feet - Vec2(0, height * 0.4), {}, height);
  for (double wait : {0.12, 0.34}) dust(game, feet, height * (1.2 + wait), wait);
}

std::vector<Picture> pictures() {
  std::vector<Picture> all;
  for (const FrameClip* clip : {&headshots(), &criticals(), &combos(), &bursts()}) all.insert(all.end(), clip->frames.begin(), clip->frames.end());
  return all;
}

std::vector<std::string> files() {
  std::vector<std::string> all = {"assets/vfx/v0846/muzzle_flash.png", "assets/vfx/bullet.png"};
  for (const Picture& picture : pictures()) if (all.back() != picture.path()) all.push_back(picture.path());
  return all;
}

void draw_thrown(Canvas& canvas, Vec2 from, Vec2 to, double way, Color body) {
  if (!effects()) return;
  const Vec2 ground = from.mix(to, way), at = ground - Vec2(0, std::sin(maths::PI * way) * ARC);
  const Vec2 fuse = Vec2::at_angle(maths::TURN * (2 * way - 0.3));
  soft_dot(canvas, ground + Vec2(0, 14), Vec2(12, 4), SOOT.alpha(0.4));
  canvas.disc(at, 8.5f, SOOT);
  canvas.disc(at, 7, body);
  canvas.disc(at + Vec2(2, -2.4), 2.2f, WHITE.alpha(0.5));
  canvas.line(at + fuse * 6, at + fuse * 11, 3, rgb(0xe5d79a));
}

}  // namespace sparks
