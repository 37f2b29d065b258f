#include "engine/sound/mixer.h"
#include <algorithm>
#include <cmath>

namespace mixer {
namespace {

constexpr float ATTACK = 0.08f, RELEASE = 1.0f / (0.12f * RATE);  // of the limiter, for each frame

// Never louder than the ceiling: the level follows the peaks smoothly, and what is too quick for it is cut.
void limit(Bus& bus, size_t frames) {
  for (size_t i = 0; i < frames; i++) {
    float *s = &bus.sum[i * 2], peak = std::max(std::abs(s[0]), std::abs(s[1])), most = peak > bus.ceiling ? bus.ceiling / peak : 1;
    bus.held_down += (most - bus.held_down) * (most < bus.held_down ? ATTACK : RELEASE);
    for (int side = 0; side < 2; side++) s[side] = std::clamp(s[side] * bus.held_down, -bus.ceiling, bus.ceiling);
  }
}

// A smooth curve through four samples; `t` lies between the two in the middle.
float between(float a, float b, float c, float d, float t) {
  return b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
}

// At least so many frames in the window: from the clip, round and round, or silence behind its end.
void fill(Playing& voice, size_t frames) {
  size_t have = voice.window.size() / 2;
  if (have >= frames) return;
  voice.window.resize(frames * 2);
  bool again = false;
  while (have < frames) {
    size_t got = voice.reader->read(&voice.window[have * 2], frames - have);
    have += got;
    if (got) again = false;
    if (have == frames) break;
    if (!voice.loop || again) break;
    voice.reader->seek(0);
    again = true;  // a clip without any samples ends the second time
  }
  std::fill(voice.window.begin() + std::ptrdiff_t(have * 2), voice.window.end(), 0.0f);
}

void advance(Playing& voice, double frames) {
  voice.at += frames;
  if (voice.at < double(voice.frames)) return;
  if (voice.loop && voice.frames > 0) voice.at = std::fmod(voice.at, double(voice.frames));
  else voice.at = double(voice.frames), voice.over = true;
}

}  // namespace

void Mixer::sort_buses() {
  auto depth = [](const Bus* bus) { int n = 0; for (; bus->to; bus = bus->to.get()) n++; return n; };
  std::stable_sort(buses.begin(), buses.end(), [&](const auto& a, const auto& b) { return depth(a.get()) > depth(b.get()); });
}

void Mixer::add(Playing& voice, size_t frames) {
  double step = double(voice.rate) / RATE * voice.pitch;
  float to = voice.stopping ? 0 : voice.level, from = voice.heard < 0 ? to : voice.heard, slope = (to - from) / float(frames);
  if (voice.window.empty()) voice.window.assign(2, 0.0f);  // the silence before the first sample
  fill(voice, size_t(voice.within + step * double(frames)) + 4);
  float* sum = voice.bus->sum.data();
  for (size_t i = 0; i < frames; i++) {
    double place = voice.within + step * double(i);
    const float* w = &voice.window[size_t(place) * 2];
    float t = float(place - std::floor(place)), level = from + slope * float(i);
    sum[i * 2] += between(w[0], w[2], w[4], w[6], t) * level;
    sum[i * 2 + 1] += between(w[1], w[3], w[5], w[7], t) * level;
  }
  double moved = voice.within + step * double(frames);
  size_t gone = size_t(moved);
  voice.window.erase(voice.window.begin(), voice.window.begin() + std::ptrdiff_t(gone * 2));
  voice.within = moved - double(gone);
  voice.heard = to;
  advance(voice, step * double(frames));
  voice.over |= voice.stopping;
}

void Mixer::mix_block(float* out, size_t frames) {
  for (auto& bus : buses) bus->sum.assign(BLOCK * 2, 0.0f);
  for (auto& voice : playing) add(*voice, frames);
  std::erase_if(playing, [](const auto& voice) { return voice->over; });
  std::fill(out, out + frames * 2, 0.0f);
  for (auto& bus : buses) {
    float to = bus->muted || (silent && !bus->to) ? 0 : bus->level, slope = (to - bus->heard) / float(frames), level = bus->heard;
    for (size_t i = 0; i < frames; i++, level += slope) bus->sum[i * 2] *= level, bus->sum[i * 2 + 1] *= level;
    bus->heard = to;
    if (bus->ceiling > 0) limit(*bus, frames);
    float* into = bus->to ? bus->to->sum.data() : out;
    for (size_t i = 0; i < frames * 2; i++) into[i] += bus->sum[i];
  }
  for (size_t i = 0; i < frames * 2; i++) out[i] = std::clamp(out[i], -1.0f, 1.0f);
}

void Mixer::mix(float* out, size_t frames) {
  for (; frames > 0; ) {
    size_t now = std::min(frames, BLOCK);
    mix_block(out, now);
    out += now * 2;
    frames -= now;
  }
}

void Mixer::record(double seconds) {
  owed_ += seconds * RATE;
  std::vector<float> sound(size_t(owed_) * 2);
  owed_ -= std::floor(owed_);
  mix(sound.data(), sound.size() / 2);
  recorder(sound.data(), sound.size() / 2);
}

void Mixer::skip(double seconds) {
  if (recorder) return record(seconds);
  for (auto& voice : playing) {
    advance(*voice, seconds * voice->rate * double(voice->pitch));
    voice->over |= voice->stopping;
  }
  std::erase_if(playing, [](const auto& voice) { return voice->over; });
}

}  // namespace mixer
