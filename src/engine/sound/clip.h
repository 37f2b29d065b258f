// What a clip holds; private to sound/.
#pragma once
#include "engine/sound/mixer.h"
#include "engine/sound/sound.h"

struct Clip::Source {
  std::string path;
  int rate = 0, channels = 0;
  size_t frames = 0;
  std::vector<int16_t> samples;  // of a WAV
  std::string packed;            // an OGG as it lies in the package; each voice unpacks it while it plays
};

namespace clips {
std::unique_ptr<mixer::Reader> reader(std::shared_ptr<Clip::Source> source);
}
