#include "engine/system/platform.h"
#include <chrono>
#include <thread>
#include "engine/system/machine.h"
#include "engine/system/sdl_window.h"

namespace platform {
namespace {

constexpr double SHORT_OF_THE_SCREEN = 0.9;  // of a period: a swap that waits by itself is never made late

// Holds frames apart when no swap does it: at rest, without a display, or with a driver that does not wait for the screen.
class Pace {
 public:
  void wait(double period) {
    next_ = std::max(next_ + std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(period)), Clock::now());
    std::this_thread::sleep_until(next_);
  }

 private:
  using Clock = std::chrono::steady_clock;
  Clock::time_point next_ = Clock::now();
};

}  // namespace

void begin(Tree&) {}

int each_frame(std::function<bool()> next) {
  Pace pace;
  while (!machine::asked_to_quit()) {
    const bool shown = next();
    pace.wait((shown ? SHORT_OF_THE_SCREEN : 1) / sdl_window::refresh_rate());
  }
  return *machine::asked_to_quit();
}

}  // namespace platform
