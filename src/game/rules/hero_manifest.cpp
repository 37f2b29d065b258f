#include "game/rules/hero_manifest.h"
#include <algorithm>
#include "base/edition.h"
#include "base/format.h"
#include "base/maths.h"
#include "base/options.h"
#include "base/package.h"
#include "base/text.h"

namespace hero_manifest {
namespace {

constexpr const char* FULL_ROOT = "assets/heroes/";
constexpr const char* SAVER_ROOT = "assets/heroes_lite/";

// The clips of each channel, those that every hero needs first.
const std::vector<std::string> PORTRAIT = {"idle", "blink", "cheer", "beaten", "worried", "clenched", "relieved"};
const std::vector<std::string> FIELD = {
  "idle", "blink", "fire", "reload", "cast",
  "cheer", "beaten", "buff", "aura", "fire_b", "fire_c", "fire_d", "skill1", "skill2", "skill1_b", "skill2_b", "heal_aura", "rage", "spread", "fire_gold", "shield",
  "rage_aura", "berserk_aura", "overdrive_aura", "laser_raise", "laser_hold", "laser_lower", "laser_ins1", "laser_ins2", "laser_ins3", "mood"};

// A clip's own timings, when they tell where each of its frames begins and where the last one ends.
bool has_timings(const Value& clip, int frames) { return int(clip["pose_starts"].size()) == frames + 1; }

// The place of the last start that the progress has reached; -1 before the first.
int reached(const Value& starts, double progress) {
  int place = int(starts.size()) - 1;
  while (place >= 0 && starts[place].real() > progress) place--;
  return place;
}

void check_clip(const std::string& channel, const std::string& name, const Value& clip, bool required, Findings& found) {
  auto error = [&](std::string words) { found.errors.push_back(std::move(words)); };
  const int frames = int(clip["frames"].size());
  if (frames == 0) {
    if (required) found.warnings.push_back(channel + "/" + name + ": final frames pending");
    return;
  }
  if (!(clip["fps"].real() > 0)) error(channel + "/" + name + " has invalid FPS");
  if (clip.has("pose_starts")) {
    if (!has_timings(clip, frames)) error("Pose timings must include every frame and return to idle");
    double before = -1;
    for (const auto& start : clip["pose_starts"].items()) {
      if (start.real() <= before || start.real() < 0 || start.real() > 1) error("Pose timings must increase within normalized reload duration");
      before = start.real();
    }
  }
  for (const auto& path : clip_sources(channel, clip)) if (!package::has(path)) error("Missing frame: " + path);
}

}  // namespace

std::vector<std::string> clips(const std::string& channel) { return channel == "field" ? FIELD : PORTRAIT; }
int required_clips(const std::string& channel) { return channel == "field" ? 5 : 2; }

bool saver() { return edition().web || edition().phone || options::get("hero_quality").text() == "saver"; }
bool is_saver_copy(const std::string& path) { return text::begins(path, SAVER_ROOT); }

std::vector<std::string> clip_sources(const std::string& channel, const Value& clip) {
  std::vector<std::string> full, lite;
  for (const auto& frame : clip["frames"].items()) full.push_back(frame.text());
  if (channel != "field" || clip.has("overlay_center") || !saver()) return full;
  for (const auto& path : full) {
    const std::string copy = SAVER_ROOT + path.substr(std::min(path.size(), std::string(FULL_ROOT).size()));
    if (!text::begins(path, FULL_ROOT) || !package::has(copy)) return full;  // a clip is shown in one size
    lite.push_back(copy);
  }
  return lite;
}

Value read(const std::string& path) {
  const Value manifest = package::document(path);
  return manifest.is_dict() && manifest["schema_version"].real() == 1 ? manifest : Value();
}

Findings check(const Value& manifest) {
  Findings found;
  if (manifest["schema_version"].real() != 1) {
    found.errors.push_back("Invalid hero visual manifest");
    return found;
  }
  for (const char* channel : {"portrait", "field"}) {
    const auto names = clips(channel);
    for (size_t i = 0; i < names.size(); i++)
      check_clip(channel, names[i], manifest[channel]["clips"][names[i]], int(i) < required_clips(channel), found);
  }
  const auto& poses = manifest["full_body"]["poses"];
  for (const auto& pose : poses.items()) {
    const auto& file = pose["file"].text();
    if (file.empty()) found.warnings.push_back("Showcase pose pending: " + pose["id"].id());
    else if (!package::has(file)) found.errors.push_back("Missing showcase pose: " + file);
  }
  if (poses.size() < 3) found.warnings.push_back("At least three showcase poses required");
  const auto& card = manifest["card"]["file"].text();
  if (card.empty()) found.warnings.push_back("Final card art pending; use UI card with portrait");
  else if (!package::has(card)) found.errors.push_back("Missing card artwork");
  if (manifest["status"].text() == "final" && !found.warnings.empty()) found.errors.push_back("Final package cannot contain missing clips or poses");
  return found;
}

int frame(const Value& clip, int frames, double elapsed) {
  if (frames <= 0) return STILL;
  const int64_t place = maths::floor(std::max(0.0, elapsed) * std::max(0.0, clip["fps"].real()) + 1e-9);
  return int(clip["loop"].flag() ? place % frames : std::min<int64_t>(place, frames - 1));
}

int fitted_frame(int frames, double progress) {
  return frames <= 0 ? STILL : std::min(int(maths::clamp(progress, 0.0, 1.0) * frames), frames - 1);
}

int posed_frame(const Value& clip, int frames, double progress) {
  if (frames <= 0) return STILL;
  if (!has_timings(clip, frames)) return fitted_frame(frames, progress);
  const int place = reached(clip["pose_starts"], maths::clamp(progress, 0.0, 1.0));
  return place == frames ? STILL : std::max(0, place);
}

Blend reload_sample(const Value& clip, int frames, double progress) {
  const double held = maths::clamp(progress, 0.0, 1.0);
  if (frames <= 0) return {STILL, STILL, 0, false};
  if (has_timings(clip, frames)) {
    const int place = reached(clip["pose_starts"], held);
    return {place == frames ? STILL : place, STILL, 0, false};
  }
  // The frames are spread with the still picture at both ends, and each melts into the next.
  const double at = held * (frames + 1);
  const int step = std::min(int(at), frames);
  return {step == 0 ? STILL : step - 1, step == frames ? STILL : step, maths::smoothstep(0.35, 1, at - step), true};
}

}  // namespace hero_manifest
