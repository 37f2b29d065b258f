#include "evening/recorder.h"
#include <algorithm>
#include <cmath>
#include <vector>
#include "engine/sound/mixer.h"

namespace {

constexpr uint32_t ENOUGH = 600 * mixer::RATE * 4;  // bytes: ten minutes of a kind

// Of a WAV file with two channels of 16 bits.
struct Header {
  char riff[4] = {'R', 'I', 'F', 'F'};
  uint32_t rest;
  char wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
  uint32_t of_format = 16;
  uint16_t kind = 1, channels = 2;
  uint32_t rate = mixer::RATE, bytes_a_second = mixer::RATE * 4;
  uint16_t frame = 4, bits = 16;
  char data[4] = {'d', 'a', 't', 'a'};
  uint32_t bytes;
  explicit Header(uint32_t sound) : rest(36 + sound), bytes(sound) {}
};

}  // namespace

void Recorder::listen() {
  mixer::current().recorder = [this](const float* sound, size_t frames) { take_down(sound, frames); };
}

void Recorder::take_down(const float* sound, size_t frames) {
  if (moment.empty()) return;
  auto [known, first] = files_.try_emplace(moment);
  File& to = known->second;
  if (first) {
    to.file = std::fopen((folder_ + "/" + moment + ".wav").c_str(), "wb");
    if (to.file) std::fseek(to.file, sizeof(Header), SEEK_SET);
  }
  if (!to.file || to.bytes > ENOUGH) return;
  std::vector<int16_t> samples(frames * 2);
  std::transform(sound, sound + frames * 2, samples.begin(), [](float sample) { return int16_t(std::lround(sample * 32767)); });
  to.bytes += uint32_t(std::fwrite(samples.data(), 1, samples.size() * 2, to.file));
}

Recorder::~Recorder() {
  mixer::current().recorder = nullptr;
  for (auto& [name, to] : files_) {
    if (!to.file) continue;
    const Header header(to.bytes);
    std::rewind(to.file);
    std::fwrite(&header, sizeof header, 1, to.file);
    std::fclose(to.file);
  }
}
