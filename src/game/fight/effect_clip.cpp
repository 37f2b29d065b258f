#include "game/fight/effect_clip.h"
#include "base/format.h"
#include "engine/canvas/canvas.h"

const FrameClip& EffectClip::frames() const {
  if (shown.frames.empty() && !unread().frames.empty() && !columns) shown.read_ahead();
  return shown;
}

const FrameClip& EffectClip::unread() const {
  if (!shown.frames.empty()) return shown;
  shown = columns ? FrameClip::cut(pictures::load(files), columns, rows, per_second, loop) : FrameClip::load(files, first, last, per_second, loop, gaps);
  if (columns && size_t(last) + 1 < shown.frames.size() && last > 0) shown.frames.resize(size_t(last) + 1);  // the last cells of a sheet can be empty
  return shown;
}

void EffectClip::draw(Canvas& canvas, Vec2 on, double age, double opacity, double angle, Vec2 stretch) const {
  const EffectClip& clip = there();
  clip.draw_frame(canvas, clip.frames().frame(age), on, opacity, angle, stretch);
}

void EffectClip::draw_frame(Canvas& canvas, int frame, Vec2 on, double opacity, double angle, Vec2 stretch) const {
  const std::vector<Picture>& all = frames().frames;
  if (all.empty() && instead) return instead->draw(canvas, on, frame / per_second, opacity, angle, stretch);
  if (all.empty() || opacity <= 0) return;
  const Picture& picture = all[size_t(std::clamp(frame, 0, int(all.size()) - 1))];
  const Vec2 size = picture.size(), stands = foot == Vec2() ? size / 2 : foot;
  canvas.push(Transform::of(on, angle, stretch * scale));
  canvas.picture(picture, {-stands, size}, WHITE.alpha(std::min(1.0, opacity)));
  canvas.pop();
}

namespace effect_clips {

namespace {

void add_files(std::vector<std::string>& all, const EffectClip& clip) {
  const size_t before = all.size();
  auto add = [&all](std::string file) { if (pictures::has(file)) all.push_back(std::move(file)); };
  if (clip.columns) add(clip.files);
  else for (int number = clip.first; number <= clip.last; number++) add(format::fill(clip.files, number));
  if (!clip.gaps && all.size() < before + (clip.columns ? 1 : size_t(clip.last - clip.first + 1))) all.resize(before);
  if (all.size() == before && clip.instead) add_files(all, *clip.instead);
}

}  // namespace

std::vector<std::string> files(std::span<const EffectClip* const> clips) {
  std::vector<std::string> all;
  for (const EffectClip* clip : clips) add_files(all, *clip);
  return all;
}

void let_go(std::span<const EffectClip* const> clips) {
  for (const EffectClip* clip : clips) for (; clip; clip = clip->instead) clip->shown = {};
}

}  // namespace effect_clips
