#include "stage/sounds.h"
#include <cmath>
#include <cstdint>
#include <cstdlib>
#include "base/files.h"
#include "base/maths.h"
#include "base/package.h"

namespace {

template <class N> void put(std::string& bytes, N number) { bytes.append(reinterpret_cast<const char*>(&number), sizeof number); }

}  // namespace

std::string sounds::wav(double hertz, double seconds, double loudness, int rate) {
  uint32_t frames = uint32_t(std::lround(seconds * rate));
  std::string bytes = "RIFF";
  put(bytes, uint32_t(36 + frames * 2));
  bytes += "WAVEfmt ";
  put(bytes, uint32_t(16)), put(bytes, uint16_t(1)), put(bytes, uint16_t(1)), put(bytes, uint32_t(rate)), put(bytes, uint32_t(rate * 2)), put(bytes, uint16_t(2)), put(bytes, uint16_t(16));
  bytes += "data";
  put(bytes, frames * 2);
  for (uint32_t i = 0; i < frames; i++) put(bytes, int16_t(std::lround(std::sin(maths::TURN * hertz * i / rate) * loudness * 32767)));
  return bytes;
}

Clip sounds::tone(double hertz, double seconds, double loudness, int rate) {
  std::string name = "tone_" + std::to_string(hertz) + "_" + std::to_string(seconds) + "_" + std::to_string(loudness) + ".wav";
  files::save(files::user("tones/" + name), wav(hertz, seconds, loudness, rate));
  package::mount(files::user("tones"), package::Where::OVER);
  return Clip::load(name);
}

Clip sounds::music(double hertz, double seconds, double loudness, int rate) {
  files::save(files::user("tones/music.wav"), wav(hertz, seconds, loudness, rate));
  std::string command = "oggenc -Q -o '" + files::user("tones/music.ogg") + "' '" + files::user("tones/music.wav") + "'";
  if (std::system(command.c_str()) != 0) return {};
  package::mount(files::user("tones"), package::Where::OVER);
  return Clip::load("music.ogg");
}
