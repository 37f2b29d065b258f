#include "game/look/hero_assets.h"
#include <algorithm>
#include "base/maths.h"
#include "base/module_state.h"
#include "base/written.h"
#include "engine/canvas/spare_memory.h"
#include "game/rules/hero_manifest.h"

namespace {

constexpr const char* CHANNELS[] = {"portrait", "field"};
constexpr double SAVER_SCALE = 0.65;

ModuleState<std::map<std::string, Later<Picture>>> asked_ahead;  // by path

Vec2 canvas_of(const Value& channel, bool saver) {
  const Value& size = channel["canvas"];
  if (size.size() != 2) return {};
  const double scale = saver ? SAVER_SCALE : 1;
  return {maths::round(size[0].real() * scale), maths::round(size[1].real() * scale)};
}

Picture frame_at(const std::vector<Picture>& frames, int place, const Picture& fallback) {
  return place == hero_manifest::STILL ? fallback : frames[size_t(place)];
}

std::optional<HeroAssets::Face> read_face(const Value& face) {
  if (face.size() < 3) return std::nullopt;
  return HeroAssets::Face{{face[0].real(), face[1].real()}, float(face[2].real() * maths::PI / 180), face[3].flag()};
}

}  // namespace

bool HeroAssets::read(const std::string& manifest_path) {
  path = manifest_path;
  small = hero_manifest::saver();
  textures_.clear();
  faces_.clear();
  warnings.clear();
  const Value document = hero_manifest::read(manifest_path);
  if (document.is_none()) {
    errors = {"Invalid hero visual manifest"};
    return false;
  }
  manifest = document;
  auto found = hero_manifest::check(manifest);
  warnings = std::move(found.warnings);
  errors = std::move(found.errors);
  for (const char* channel : CHANNELS) for (const std::string& name : hero_manifest::clips(channel)) read_clip(channel, name);
  drop_unused();
  return errors.empty();
}

void HeroAssets::read_clip(const std::string& channel, const std::string& name) {
  const Value record = clip(channel, name);
  const std::vector<std::string> sources = hero_manifest::clip_sources(channel, record);
  if (sources.empty()) return;
  const bool saver = hero_manifest::is_saver_copy(sources[0]), overlay = record.has("overlay_center");
  const Vec2 canvas = canvas_of(manifest[channel], saver);
  const bool trims = channel == "field" && !overlay && manifest["field"]["trim_rect"].size() == 4;

  std::vector<Picture>& frames = textures_[channel][name];
  Vec2 first_size;
  for (const std::string& path : sources) {
    if (!pictures::has(path)) continue;  // the manifest's check has told of it
    const Picture picture = fetch(path);
    if (!picture) {
      errors.push_back("Not a texture: " + path);
      continue;
    }
    const Vec2 size = picture.size();
    if (first_size == Vec2()) first_size = size;
    if (size != first_size) errors.push_back("Inconsistent frame canvas: " + path);
    if (!overlay && (canvas == Vec2() || size != canvas)) errors.push_back("Frame does not match channel canvas: " + path);
    frames.push_back(trims ? trimmed(picture, path, saver) : picture);
    if (const auto face = read_face(record["faces"][frames.size() - 1])) faces_.emplace_back(frames.back(), *face);
  }
}

// The part of a field frame in which the hero is ever seen. It is given in pixels of the full-size frames.
Picture HeroAssets::trimmed(const Picture& picture, const std::string& path, bool saver) {
  const Rect part = written::area(manifest["field"]["trim_rect"]);
  const Vec2 size = picture.size(), full = saver ? canvas_of(manifest["field"], false) : size;
  if (part.x < 0 || part.y < 0 || part.right() > full.x || part.bottom() > full.y) errors.push_back("Trim outside frame canvas: " + path);
  const Vec2 scale = saver && full != Vec2() ? size / full : Vec2(1, 1);
  return picture.part({part.place() * scale, part.size() * scale});
}

// ---- which frame shows ----

const std::vector<Picture>& HeroAssets::textures(std::string_view channel, std::string_view clip) const {
  static const std::vector<Picture> none;
  const auto clips = textures_.find(channel);
  if (clips == textures_.end()) return none;
  const auto frames = clips->second.find(clip);
  return frames == clips->second.end() ? none : frames->second;
}

Picture HeroAssets::frame(std::string_view channel, std::string_view name, double elapsed, const Picture& fallback) const {
  const auto& frames = textures(channel, name);
  return frame_at(frames, hero_manifest::frame(clip(channel, name), int(frames.size()), elapsed), fallback);
}

Picture HeroAssets::fitted_frame(std::string_view channel, std::string_view name, double progress, const Picture& fallback) const {
  const auto& frames = textures(channel, name);
  return frame_at(frames, hero_manifest::fitted_frame(int(frames.size()), progress), fallback);
}

Picture HeroAssets::posed_frame(std::string_view channel, std::string_view name, double progress, const Picture& fallback) const {
  const auto& frames = textures(channel, name);
  return frame_at(frames, hero_manifest::posed_frame(clip(channel, name), int(frames.size()), progress), fallback);
}

HeroAssets::Blend HeroAssets::reload_sample(double progress, const Picture& fallback) const {
  const auto& frames = textures("field", "reload");
  const auto places = hero_manifest::reload_sample(clip("field", "reload"), int(frames.size()), progress);
  const Picture first = frame_at(frames, places.first, fallback);
  if (!places.blends) return {first, {}, 0};
  return {first, frame_at(frames, places.second, fallback), places.weight};
}

std::optional<HeroAssets::Face> HeroAssets::face_in(const Picture& frame) const {
  for (const auto& [known, face] : faces_) if (known == frame) return face;
  return std::nullopt;
}

// ---- ahead of time ----

void HeroAssets::prefetch(const std::string& manifest_path, size_t most) {
  const Value manifest = hero_manifest::read(manifest_path);
  for (const char* channel : CHANNELS) {
    for (const std::string& name : hero_manifest::clips(channel)) {
      for (const std::string& path : hero_manifest::clip_sources(channel, manifest[channel]["clips"][name])) {
        if (asked_ahead->size() >= most) return;
        if (!asked_ahead->count(path) && !pictures::in_memory(path) && pictures::has(path)) asked_ahead->emplace(path, pictures::request(path));
      }
    }
  }
}

std::vector<std::string> HeroAssets::prefetched() {
  std::vector<std::string> paths;
  for (const auto& [path, picture] : *asked_ahead) paths.push_back(path);
  return paths;
}

bool HeroAssets::prefetching() {
  return std::any_of(asked_ahead->begin(), asked_ahead->end(), [](const auto& one) { return !one.second.ready(); });
}

Picture HeroAssets::fetch(const std::string& path) {
  const auto it = asked_ahead->find(path);
  if (it == asked_ahead->end()) return pictures::load(path);
  const Later<Picture> ahead = it->second;
  asked_ahead->erase(it);
  if (ahead.ready()) spare_memory::forget(path);  // it is taken here
  return ahead.ready() ? ahead.value() : pictures::load(path);
}

void HeroAssets::drop_unused() {
  std::erase_if(*asked_ahead, [](const auto& one) {
    if (one.second.ready()) spare_memory::forget(one.first);
    return one.second.ready();
  });
}
