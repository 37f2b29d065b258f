// Puts together what the speakers play. It runs beside the game, called by the sound device whenever that needs more,
// so music does not stop when a frame takes long. What both sides touch is guarded by one lock, held only briefly.
// Private to sound/ and its tests.
#pragma once
#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

namespace mixer {

constexpr int RATE = 48000;       // frames a second, each a left and a right sample
constexpr size_t BLOCK = 512;     // frames made at a time

// Where a voice's samples come from, one after another. Frames are stereo, at the clip's own rate.
class Reader {
 public:
  virtual ~Reader() = default;
  virtual size_t read(float* out, size_t frames) = 0;  // fewer only at the clip's end
  virtual void seek(size_t frame) = 0;
};

struct Bus {
  std::string name;
  std::shared_ptr<Bus> to;        // none: the speakers
  float level = 1;                // as a factor
  bool muted = false;
  float ceiling = 0;              // 0: no limiter

  float heard = 1;                // the level reached so far: changes run over a block, so that nothing clicks
  float held_down = 1;            // by the limiter
  std::vector<float> sum;
};

struct Playing {
  std::unique_ptr<Reader> reader;
  std::shared_ptr<Bus> bus;
  size_t frames = 0;              // of the clip
  int rate = RATE;
  double at = 0;                  // in frames of the clip
  float level = 1, pitch = 1;
  bool loop = false, stopping = false, over = false;

  float heard = -1;               // below 0: not begun, so the first block starts at full level
  std::vector<float> window;      // samples read ahead; `at` lies between its second and third frame
  double within = 0;
};

class Mixer {
 public:
  std::atomic<bool> silent = false;         // all plays on, unheard
  std::mutex lock;                // for everything below
  std::vector<std::shared_ptr<Playing>> playing;
  std::vector<std::shared_ptr<Bus>> buses;  // each before the one it sends to

  void sort_buses();
  void mix(float* out, size_t frames);      // called with the lock held
  void skip(double seconds);                // time goes on without a device
  std::function<void(const float* sound, size_t frames)> recorder;  // gets what is played then; none: nothing is mixed

 private:
  void mix_block(float* out, size_t frames);
  void add(Playing& voice, size_t frames);
  void record(double seconds);
  double owed_ = 0;                         // frames, until a whole one has passed
};
Mixer& current();

}  // namespace mixer
