#include "game/fight/sparks.h"
#include "base/maths.h"
#include "engine/canvas/animation.h"
#include "engine/canvas/canvas.h"
#include "game/fight/bare_shapes.h"
#include "game/fight/fight.h"
#include "game/fight/show.h"
#include "game/hub/game.h"
#include "game/look/light.h"

namespace sparks {
namespace {

constexpr float ARC = 95;                 // how high thrown things fly
constexpr Color FLAME = rgb(0xff9a3a), POWDER = rgb(0xffc65a), EMBER = rgb(0xfff0b0), SOOT = rgb(0x2b1238), SAND = rgb(0xfff1d8);
constexpr Color CLOD = rgb(0x8a5a4a), ECHOES = rgb(0xa8e8ff);

// ---- hits ----

// Each sheet is cut when it is first drawn.
void draw_sheet(Canvas& canvas, const Sight& spark, const FrameClip& sheet, float width) {
  const size_t cell = size_t(std::min(7.0, spark.progress() * 8));
  if (cell >= sheet.frames.size()) return;  // its picture is missing
  const Picture& frame = sheet.frames[cell];
  if (frame) canvas.sprite(frame, Transform::of(spark.at, 0, Vec2(1, 1) * width / frame.size().x), WHITE.alpha(std::min(1.0, (1 - spark.progress()) * 5)));
}

// Loaded when they are first asked for.
const FrameClip& headshots() { static const FrameClip frames = FrameClip::cut(::pictures::load("assets/vfx/headshot_v1.png"), 4, 2); return frames; }
const FrameClip& criticals() { static const FrameClip frames = FrameClip::cut(::pictures::load("assets/vfx/critical_v1.png"), 4, 2); return frames; }
const FrameClip& combos() { static const FrameClip frames = FrameClip::cut(::pictures::load("assets/vfx/combo_v1.png"), 4, 2); return frames; }

// Of the three that there are, the finest that is not missing.
const FrameClip& bursts() {
  constexpr double SECONDS = 0.8;
  static const FrameClip frames = [] {
    const FrameClip fine = FrameClip::load("assets/vfx/grenade_v6/f%02d.png", 0, 14, 15 / SECONDS, false);
    fine.read_ahead();
    if (!fine.frames.empty()) return fine;
    const FrameClip plain = FrameClip::cut(::pictures::load("assets/vfx/grenade_v2.png"), 4, 4, 16 / SECONDS, false);
    return plain.frames.empty() ? FrameClip::cut(::pictures::load("assets/vfx/grenade_v1.png"), 4, 2, 8 / SECONDS, false) : plain;
  }();
  return frames;
}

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

// ---- shots ----

const Picture& muzzle_flash() { static const Picture picture = ::pictures::load("assets/vfx/v0846/muzzle_flash.png"); return picture; }

const SightKind MUZZLE{Depth::TOP, 0.085, [](Canvas& canvas, const Sight& flash) {
  const double left = 1 - flash.progress();
  soft_dot(canvas, flash.at, Vec2(46, 46), rgb(0xffd27a, 0.6 * left));
  canvas.push(Transform::of(flash.at, flash.to.angle(), Vec2(0.85 + 0.4 * flash.chance(1), 0.8 + 0.5 * flash.chance(2))));
  canvas.picture(muzzle_flash(), Rect{-4, -14, 56, 28}, WHITE.alpha(left));
  canvas.pop();
}};
const SightKind SMOKE{Depth::AIR, 0.5, [](Canvas& canvas, const Sight& smoke) {
  const double t = smoke.progress();
  const Vec2 drift = smoke.to * float(18 * t) - Vec2(0, 16 * t);
  soft_dot(canvas, smoke.at + drift, Vec2(1, 1) * float(7 + 13 * t), WHITE.alpha(0.22 * (1 - t)));
}};

// ---- blasts ----
// Their fire stands behind those whom it strikes, and only small flames before them: so a crowd keeps its faces.

constexpr float BEHIND = 0.42f;           // of the radius

const SightKind BURST{Depth::STANDING, 0.8, [](Canvas& canvas, const Sight& burst) {
  const Picture& frame = bursts().at(burst.age);
  if (!frame) return bare_shapes::explosion(canvas, burst.at, burst.size, burst.progress());
  const Vec2 size = frame.size() * (burst.size * 2.9f / frame.size().x), ground = burst.at + Vec2(0, BEHIND * burst.size);
  canvas.picture(frame, {ground - size * Vec2(0.5, 0.807), size}, WHITE, Canvas::STRETCH, burst.seed % 2);
}};
const SightKind FLASH{Depth::AIR, 0.13, [](Canvas& canvas, const Sight& flash) {
  const double left = 1 - flash.progress();
  soft_dot(canvas, flash.at, Vec2(1.5, 1.15) * flash.size, EMBER.alpha(0.75 * left * left));
}};
const SightKind SHOCK{Depth::GROUND, 0.42, [](Canvas& canvas, const Sight& shock) {
  const double t = shock.progress(), out = 1 - (1 - t) * (1 - t);
  canvas.push(Transform::of(shock.at, 0, {1, 0.4}));
  canvas.ring({}, float(shock.size * (0.3 + 1.15 * out)), float(26 * (1 - t) + 2), EMBER.alpha(0.85 * (1 - t)));
  canvas.pop();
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
const SightKind DEBRIS{Depth::AIR, 0.8, [](Canvas& canvas, const Sight& debris) {
  const float t = debris.age;
  for (int i = 0; i < 7; i++) {
    const Vec2 thrown = Vec2::at_angle(-maths::PI * (0.14 + 0.72 * debris.chance(i)), debris.size * float(2 + 1.6 * debris.chance(i + 20)));
    const float side = float(7 + 6 * debris.chance(i + 40)), seen = float(std::min(1.0, (1 - debris.progress()) * 3));
    canvas.push(Transform::of(debris.at + thrown * t + Vec2(0, 560 * t * t), t * (9 + 6 * debris.chance(i + 60)) * (i % 2 ? 1 : -1)));
    canvas.rect({-side / 2, -side / 2, side, side * 0.8f}, CLOD.darker(0.35).alpha(seen));
    canvas.rect({-side / 2, -side / 2, side * 0.8f, side * 0.5f}, CLOD.alpha(seen));
    canvas.pop();
  }
}};

struct Flare { float x, y, size, later; };
constexpr Flare RIM[] = {{-0.66f, 0.16f, 0.32f, 0.06f}, {0.08f, 0.32f, 0.36f, 0.02f}, {0.72f, 0.12f, 0.3f, 0.09f}};  // in radii, seconds

// ---- around the hero ----
// Rings of light rise, brighter before them than behind.
const SightKind SURGE{Depth::AIR, 0.8, [](Canvas& canvas, const Sight& surge) {
  const double t = surge.progress(), seen = std::min(1.0, (1 - t) * 2);
  const Color light = Color::hsv(surge.to.x, 0.6, 1);
  soft_dot(canvas, surge.at - Vec2(0, 50), {100, 120}, light.alpha(0.2 * seen));  // their face shows through
  for (int i = 0; i < 3; i++) {
    const double rise = 1.5 * t - 0.18 * i, bright = std::sin(maths::PI * maths::clamp(rise, 0.0, 1.0));
    if (bright <= 0) continue;
    canvas.push(Transform::of(surge.at - Vec2(0, 165 * rise), 0, {1, 0.3}));
    canvas.arc({}, float(64 + 16 * bright), maths::PI, maths::TURN, 5, light.alpha(0.4 * bright));
    canvas.arc({}, float(64 + 16 * bright), 0, maths::PI, 13, light.alpha(0.8 * bright));
    canvas.arc({}, float(64 + 16 * bright), 0.1, maths::PI - 0.1, 5, WHITE.alpha(0.9 * bright));
    canvas.pop();
  }
  for (int i = 0; i < 9; i++) {
    const double rise = t * (0.7 + 0.6 * surge.chance(i));
    const Vec2 at = surge.at + Vec2(150 * surge.chance(i + 20) - 75, 20 - 200 * rise);
    soft_dot(canvas, at, {8, 8}, light.alpha(0.7 * seen));
    canvas.disc(at, 2.4f, WHITE.alpha(seen));
  }
}};

const SightKind ECHO{Depth::AIR, 0.4, [](Canvas& canvas, const Sight& echo) {
  for (int i = 0; i < 2; i++) {
    const double t = echo.progress() * 1.3 - 0.3 * i;
    if (t <= 0 || t >= 1) continue;
    canvas.ring(echo.at, float(10 + 40 * t), float(6 * (1 - t) + 1), ECHOES.alpha(0.9 * (1 - t)));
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
  if (!show::skill_effects()) return;
  show::sight(game, MUZZLE, at, direction);
  show::sight(game, SMOKE, at + direction * 10, direction);
  show::gleam(game, at + Vec2(100, 62), POWDER.alpha(0.4), 100, 0.09);
}

void chip(Game& game, Vec2 at, Vec2 direction) { show::sight(game, CHIP, at, direction); }

void hit(Game& game, Vec2 at, bool critical, bool headshot) {
  const SightKind& kind = critical && headshot ? COMBO : headshot ? HEADSHOT : CRITICAL;
  show::sight(game, kind, at - Vec2(0, headshot ? 18 : 0));
}

void echo(Game& game, Vec2 at) { show::sight(game, ECHO, at); }

void explosion(Game& game, Vec2 ground, double radius, double wait) {
  if (!show::skill_effects()) return;
  auto burst = [&](Vec2 at, double size, double later) { show::sight(game, BURST, at - Vec2(0, BEHIND * size), {}, size, wait + later); };
  show::sight(game, SCORCH, ground, {}, radius * 0.9, wait);
  show::sight(game, SHOCK, ground, {}, radius, wait);
  burst(ground, radius, 0);
  for (const Flare& flare : RIM) burst(ground + Vec2(flare.x, flare.y) * radius, flare.size * radius, flare.later);
  show::sight(game, FLASH, ground - Vec2(0, 0.4 * radius), {}, radius, wait);
  show::sight(game, DEBRIS, ground - Vec2(0, 20), {}, radius, wait);
  embers(game, ground, radius, wait);
}

void embers(Game& game, Vec2 at, double radius, double wait) {
  if (!show::skill_effects()) return;
  show::sight(game, EMBERS, at - Vec2(0, 10), {}, radius, wait);
  show::gleam(game, at, FLAME.alpha(0.95), radius * 2.4, 0.45, wait);
}

void surge(Game& game, double hue) {
  if (show::skill_effects()) show::sight(game, SURGE, game.fight.hero.seat, {hue, 0});
}

void dust(Game& game, Vec2 feet, double width, double wait) { show::sight(game, DUST, feet, {}, width, wait); }

void great_fall(Game& game, Vec2 feet, double height) {
  show::shake(game, 0.45, 6);
  show::gleam(game, feet, SAND.alpha(0.9), height * 1.8, 0.5);
  show::sight(game, EMBERS, feet - Vec2(0, height * 0.4), {}, height);
  for (double wait : {0.12, 0.34}) dust(game, feet, height * (1.2 + wait), wait);
}

std::vector<Picture> pictures() {
  std::vector<Picture> all = {muzzle_flash()};
  for (const FrameClip* clip : {&headshots(), &criticals(), &combos(), &bursts()}) all.insert(all.end(), clip->frames.begin(), clip->frames.end());
  return all;
}

std::vector<std::string> files() {
  std::vector<std::string> all = {"assets/vfx/bullet.png"};
  for (const Picture& picture : pictures()) if (all.back() != picture.path()) all.push_back(picture.path());
  return all;
}

Vec2 on_arc(Vec2 from, Vec2 to, double way) { return from.mix(to, way) - Vec2(0, std::sin(maths::PI * std::min(1.0, way)) * ARC); }

void draw_thrown(Canvas& canvas, Vec2 from, Vec2 to, double way, Color body, Color trail) {
  if (!show::skill_effects()) return;
  const Vec2 at = on_arc(from, to, way), fuse = Vec2::at_angle(maths::TURN * (2 * way - 0.3));
  soft_dot(canvas, from.mix(to, way) + Vec2(0, 6), {15, 5}, SOOT.alpha(0.4));
  for (int i = 7; i > 0; i--) {
    const double back = way - 0.03 * i;
    if (back > 0) soft_dot(canvas, on_arc(from, to, back), Vec2(1, 1) * float(17 - 1.6 * i), trail.faded(1 - i / 8.0));
  }
  canvas.disc(at, 11.5f, SOOT);
  canvas.disc(at, 9.5f, body);
  canvas.disc(at + Vec2(2.6, -3.4), 3, WHITE.alpha(0.5));
  canvas.line(at + fuse * 8, at + fuse * 14, 4, rgb(0xe5d79a));
  soft_dot(canvas, at + fuse * 17, {11, 11}, POWDER.alpha(0.9));
  canvas.disc(at + fuse * 16, 2.6f, EMBER);
}

}  // namespace sparks
