#include "game/fight/sparks.h"
#include "base/maths.h"
#include "engine/canvas/animation.h"
#include "engine/canvas/canvas.h"
#include "game/fight/show.h"

namespace sparks {
namespace {

// Each sheet is cut when it is first drawn.
void draw_sheet(Canvas& canvas, const Sight& spark, const FrameClip& sheet, float width) {
  const Picture& frame = sheet.frames[size_t(std::min(7, int(spark.progress() * 8)))];
  if (frame) canvas.sprite(frame, Transform::of(spark.at, 0, Vec2(1, 1) * width / frame.size().x), WHITE.alpha(std::min(1.0, (1 - spark.progress()) * 5)));
}
FrameClip sheet(const char* file) { return FrameClip::cut(pictures::load(file), 4, 2); }

const SightKind HEADSHOT{Depth::AIR, 0.4, [](Canvas& canvas, const Sight& spark) {
  static const FrameClip frames = sheet("assets/vfx/headshot_v1.png");
  draw_sheet(canvas, spark, frames, 70);
}};
const SightKind CRITICAL{Depth::AIR, 0.4, [](Canvas& canvas, const Sight& spark) {
  static const FrameClip frames = sheet("assets/vfx/critical_v1.png");
  draw_sheet(canvas, spark, frames, 96);
}};
const SightKind COMBO{Depth::AIR, 0.52, [](Canvas& canvas, const Sight& spark) {
  static const FrameClip frames = sheet("assets/vfx/combo_v1.png");
  draw_sheet(canvas, spark, frames, 96);
}};

const SightKind MUZZLE{Depth::TOP, 0.085, [](Canvas& canvas, const Sight& flash) {
  static const Picture picture = pictures::load("assets/vfx/v0846/muzzle_flash.png");
  canvas.glow(flash.at, 46, rgb(0xffd27a, 0.55), rgb(0xffb04a, 0));
  canvas.push(Transform::of(flash.at, flash.to.angle()));
  canvas.picture(picture, Rect{-4, -14, 56, 28}, WHITE.alpha(1 - flash.progress()));
  canvas.pop();
}};

const SightKind EXPLOSION{Depth::AIR, 0.45, [](Canvas& canvas, const Sight& burst) {
  const double t = burst.progress();
  for (int i = 0; i < 7; i++) {
    const Vec2 puff = burst.at + Vec2::at_angle(i * maths::TURN / 7, burst.size * t * 0.5);
    canvas.disc(puff, float((1 - t) * 24 + 3), Color(1.0, 0.65 + 0.2 * t, 0.25, 1 - t));
  }
  canvas.ring(burst.at, std::max(2.0f, burst.size * float(t)), 3, Color(1.0, 0.9, 0.65, 1 - t));
}};

}  // namespace

void hit(Game& game, Vec2 at, bool critical, bool headshot) {
  const SightKind& kind = critical && headshot ? COMBO : headshot ? HEADSHOT : CRITICAL;
  show::sight(game, kind, at - Vec2(0, headshot ? 18 : 0));
}

void muzzle(Game& game, Vec2 at, Vec2 direction) { show::sight(game, MUZZLE, at, direction); }
void explosion(Game& game, Vec2 at, double radius) { show::sight(game, EXPLOSION, at, {}, radius); }

}  // namespace sparks
