// Clips for tests: plain tones, loaded like any sound of the game.
#pragma once
#include <string>
#include "engine/sound/sound.h"

namespace sounds {
std::string wav(double hertz, double seconds, double loudness, int rate = 44100);  // the bytes of the file
Clip tone(double hertz, double seconds, double loudness, int rate = 44100);   // a WAV
Clip music(double hertz, double seconds, double loudness, int rate = 44100);  // an OGG; an empty one when nothing here can write them
}  // namespace sounds
