#include "engine/canvas/animation.h"
#include "base/format.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/picture_source.h"

FrameClip FrameClip::load(std::string_view pattern, int first, int last, double per_second, bool loop) {
  FrameClip clip{{}, per_second, loop};
  for (int number = first; number <= last; number++) {
    std::string path = format::fill(pattern, number);
    if (!pictures::has(path)) continue;
    clip.frames.push_back(pictures::load(path));
    if (GpuTexture::alive()) pictures::request(path);  // each is read before its turn comes
  }
  return clip;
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

void AnimatedPicture::play(std::string_view clip) {
  clip_ = clip;
  age_ = 0;
  playing_ = true;
  show_frame(0);
}
void AnimatedPicture::pause() { playing_ = false; }
void AnimatedPicture::resume() { playing_ = true; }
void AnimatedPicture::stop() {
  playing_ = false;
  age_ = 0;
  show_frame(0);
}

void AnimatedPicture::show_frame(int frame) {
  frame_ = frame;
  redraw();
}

void AnimatedPicture::update(double seconds) {
  const FrameClip* clip = playing_ && frames ? frames->clip(clip_) : nullptr;
  if (!clip) return;
  age_ += seconds * speed;
  int frame = clip->frame(age_);
  if (frame != frame_) show_frame(frame);
  if (clip->loop || age_ * clip->per_second < double(clip->frames.size())) return;
  playing_ = false;
  finished.emit();
}

const Picture* AnimatedPicture::current() const {
  const FrameClip* clip = frames ? frames->clip(clip_) : nullptr;
  return clip && !clip->frames.empty() ? &clip->frames[size_t(std::min(frame_, int(clip->frames.size()) - 1))] : nullptr;
}

void AnimatedPicture::draw(Canvas& canvas) {
  const Picture* picture = current();
  if (!picture) return;
  Vec2 size = picture->size();
  canvas.picture(*picture, {centred ? -size / 2 : Vec2(), size}, WHITE, Canvas::STRETCH, mirrored);
}
