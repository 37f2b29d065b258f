#include "engine/canvas/animation.h"
#include "base/format.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/picture_source.h"

FrameClip FrameClip::load(std::string_view pattern, int first, int last, double per_second, bool loop, bool gaps) {
  FrameClip clip{{}, per_second, loop};
  for (int number = first; number <= last; number++) {
    std::string path = format::fill(pattern, number);
    const bool there = pictures::has(path);
    if (!there && !gaps) return {{}, per_second, loop};
    if (!there) continue;
    clip.frames.push_back(pictures::load(path));
  }
  return clip;
}

void FrameClip::read_ahead() const {
  if (GpuTexture::alive()) for (const Picture& frame : frames) pictures::request(frame.path());
}

FrameClip FrameClip::cut(const Picture& sheet, int columns, int rows, double per_second, bool loop) {
  FrameClip clip{{}, per_second, loop};
  Vec2 cell = sheet.size() / Vec2(columns, rows);
  for (int i = 0; sheet && i < columns * rows; i++) clip.frames.push_back(sheet.part({Vec2(i % columns, i / columns) * cell, cell}));
  return clip;
}

int FrameClip::frame(double age) const {
  int64_t count = int64_t(frames.size()), now = maths::floor(age * per_second);
  return int(loop ? maths::wrap(now, count) : maths::clamp<int64_t>(now, 0, std::max<int64_t>(count - 1, 0)));
}

const Picture& FrameClip::at(double age) const {
  static const Picture none;
  return frames.empty() ? none : frames[size_t(frame(age))];
}

const FrameClip* FrameSet::clip(std::string_view name) const {
  auto it = clips.find(name);
  return it == clips.end() || it->second.frames.empty() ? nullptr : &it->second;
}
