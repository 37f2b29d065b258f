#include "engine/canvas/animation.h"
#include <cmath>
#include "engine/canvas/canvas.h"

const FrameClip* FrameSet::clip(std::string_view name) const {
  auto it = clips.find(name);
  return it == clips.end() || it->second.frames.empty() ? nullptr : &it->second;
}

void AnimatedPicture::play(std::string_view clip) {
  clip_ = clip;
  at_ = 0;
  playing_ = true;
  show_frame(0);
}
void AnimatedPicture::pause() { playing_ = false; }
void AnimatedPicture::resume() { playing_ = true; }
void AnimatedPicture::stop() {
  playing_ = false;
  at_ = 0;
  show_frame(0);
}

void AnimatedPicture::show_frame(int frame) {
  frame_ = frame;
  redraw();
}

void AnimatedPicture::update(double seconds) {
  const FrameClip* clip = playing_ && frames ? frames->clip(clip_) : nullptr;
  if (!clip) return;
  at_ += seconds * speed * clip->per_second;
  int count = int(clip->frames.size()), frame = int(at_);
  bool over = !clip->loop && frame >= count;
  frame = clip->loop ? frame % count : std::min(frame, count - 1);
  if (frame != frame_) show_frame(frame);
  if (!over) return;
  playing_ = false;
  finished.emit();
}

const Picture* AnimatedPicture::current() const {
  const FrameClip* clip = frames ? frames->clip(clip_) : nullptr;
  return clip ? &clip->frames[size_t(std::min(frame_, int(clip->frames.size()) - 1))] : nullptr;
}

void AnimatedPicture::draw(Canvas& canvas) {
  const Picture* picture = current();
  if (!picture) return;
  Vec2 size = picture->size();
  canvas.picture(*picture, {centred ? -size / 2 : Vec2(), size}, WHITE, Canvas::STRETCH, mirrored);
}
