#include "game/fight/effect_clip.h"
#include "base/format.h"
#include "engine/canvas/canvas.h"

const FrameClip& EffectClip::frames() const {
  if (!shown.frames.empty()) return shown;
  shown = columns ? FrameClip::cut(pictures::load(files), columns, rows, per_second, loop) : FrameClip::load(files, first, last, per_second, loop);
  if (columns && size_t(last) + 1 < shown.frames.size() && last > 0) shown.frames.resize(size_t(last) + 1);  // the last cells of a sheet can be empty
  return shown;
}

void EffectClip::draw(Canvas& canvas, Vec2 on, double age, double opacity, double angle, Vec2 stretch) const {
  draw_frame(canvas, frames().frame(age), on, opacity, angle, stretch);
}

void EffectClip::draw_frame(Canvas& canvas, int frame, Vec2 on, double opacity, double angle, Vec2 stretch) const {
  const std::vector<Picture>& all = frames().frames;
  if (all.empty() || opacity <= 0) return;
  const Picture& picture = all[size_t(std::clamp(frame, 0, int(all.size()) - 1))];
  const Vec2 size = picture.size(), stands = foot == Vec2() ? size / 2 : foot;
  canvas.push(Transform::of(on, angle, stretch * scale));
  canvas.picture(picture, {-stands, size}, WHITE.alpha(std::min(1.0, opacity)));
  canvas.pop();
}

namespace effect_clips {

std::vector<std::string> files(std::span<const EffectClip* const> clips) {
  std::vector<std::string> all;
  for (const EffectClip* clip : clips) {
    if (clip->columns) all.push_back(clip->files);
    else for (int number = clip->first; number <= clip->last; number++) all.push_back(format::fill(clip->files, number));
  }
  std::erase_if(all, [](const std::string& file) { return !pictures::has(file); });
  return all;
}

void let_go(std::span<const EffectClip* const> clips) {
  for (const EffectClip* clip : clips) clip->shown = {};
}

}  // namespace effect_clips
