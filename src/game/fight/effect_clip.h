// A moving picture of a skill: which files it is made of, how fast it runs, and which of its pixels stands on the point where it
// shows. One constant each, beside the functions that draw them, in the file of the hero whose skill it is; the hero's row
// (crafts.h) lists them, so that a loading screen has them ready before the first cast. They leave with the hero.
//   const EffectClip BUSH{.files = "assets/vfx/rose_bush/bush_%02d.png", .last = 36, .scale = 0.5, .foot = {145, 226}};
//   BUSH.draw(canvas, sight.at, sight.age);
#pragma once
#include <span>
#include "engine/canvas/animation.h"

class Canvas;

struct EffectClip {
  const char* files;            // numbered; or one sheet, when it has columns
  int first = 0, last = 0;
  int columns = 0, rows = 0;
  double per_second = 24;
  bool loop = false;
  bool gaps = false;            // shows also when some of its files are missing
  float scale = 1;
  Vec2 foot;                    // in the pixels of a frame; none: its middle
  const EffectClip* instead = nullptr;  // shows in its place while its own pictures are missing
  mutable FrameClip shown = {}; // read when it is first asked for

  const FrameClip& frames() const;
  const FrameClip& unread() const;  // the same for who reads its files himself: the first who asks for frames() has all of them read
  const EffectClip& there() const { return instead && frames().frames.empty() ? instead->there() : *this; }
  bool missing() const { return there().frames().frames.empty(); }  // then bare_shapes.h has something plainer
  double seconds() const { return frames().seconds(); }
  const Picture& at(double age) const { return there().frames().at(age); }

  // `stretch` squashes or mirrors it, about the point on which it stands.
  void draw(Canvas& canvas, Vec2 on, double age, double opacity = 1, double angle = 0, Vec2 stretch = {1, 1}) const;
  void draw_frame(Canvas& canvas, int frame, Vec2 on, double opacity = 1, double angle = 0, Vec2 stretch = {1, 1}) const;
};

namespace effect_clips {

std::vector<std::string> files(std::span<const EffectClip* const> clips);
void let_go(std::span<const EffectClip* const> clips);

}  // namespace effect_clips
