#include "game/gacha/flipbook.h"
#include <map>
#include "base/format.h"
#include "base/frame.h"
#include "base/maths.h"
#include "base/module_state.h"
#include "base/random.h"
#include "engine/canvas/picture_limits.h"

namespace flipbook {
namespace {

constexpr const char* FOLDER = "assets/vfx/gacha/";

struct Clip {
  std::vector<Picture> frames;
  double asked = 0;
};
ModuleState<std::map<std::string, Clip>> clips;

std::vector<Picture> read(const std::string& clip) {
  std::vector<Picture> all;
  for (int i = 0;; i++) {
    const std::string file = FOLDER + clip + format::fill("/f%02d.jpg", i);
    if (!pictures::has(file)) return all;
    all.push_back(pictures::load(file));
    pictures::request(file);                    // its pixels, before it is shown
  }
}

}  // namespace

const std::vector<Picture>& frames(const std::string& clip) {
  auto known = clips->find(clip);
  if (known == clips->end()) known = clips->emplace(clip, Clip{read(clip)}).first;
  known->second.asked = frame::time();
  return known->second.frames;
}

void warm_up() { for (const char* clip : {BURST, FLICKER, HALO}) frames(clip); }
void tidy() { std::erase_if(*clips, [](const auto& clip) { return frame::time() - clip.second.asked > picture_limits::FILM_KEPT; }); }

}  // namespace flipbook

namespace {

constexpr double RATE = 24;                     // frames a second

Material light() {
  return Material::of("flipbook", "vec3 ink = vec3(1.0); float dyed = 0.0", R"(
    float r = length(uv - 0.5) * 2.0, white = min(min(color.r, color.g), color.b), most = max(max(color.r, color.g), color.b);
    vec3 shown = mix(color.rgb, ink * (most - white * white) + white * white, dyed);
    return vec4(shown, color.a * (1.0 - smoothstep(0.35, 0.98, r)));)");
}

}  // namespace

Flipbook::Flipbook(std::string clip, Mode mode) : PictureArea({}, Canvas::STRETCH), clip_(std::move(clip)), mode_(mode), its_turn_(loose_random().chance(0.5)) {
  name = "GachaFx_" + clip_;
  blend = Blend::ADD;
  material = light();
  visible = false;
}

void Flipbook::dye(Color ink) { material.set("ink", ink).set("dyed", 1); }

void Flipbook::enter() { show(0); }

void Flipbook::play() {
  age_ = 0;
  playing_ = visible = true;
  show(0);
}

void Flipbook::stop() { playing_ = visible = false; }

void Flipbook::show(size_t frame) {
  const std::vector<Picture>& all = flipbook::frames(clip_);
  if (frame < all.size()) picture = all[frame];
}

void Flipbook::update(double seconds) {
  if (!playing_) return;
  age_ += seconds;
  if (clip_ == flipbook::FLICKER && (its_turn_ = !its_turn_)) return;  // several at once, on cards beside each other: each in every second frame
  const int64_t count = int64_t(flipbook::frames(clip_).size()), due = maths::floor(age_ * RATE);
  if (mode_ == ONCE) return due < count ? show(size_t(due)) : stop();
  const int64_t round = mode_ == LOOP ? count : std::max<int64_t>(1, 2 * count - 2), now = maths::wrap(due, round);
  show(size_t(now < count ? now : round - now));
}
