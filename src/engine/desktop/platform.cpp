#include "engine/system/platform.h"
#include <malloc.h>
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

// Pictures are large, and come and go with their pages. By itself the C library soon takes them for what is always needed, and keeps
// their memory; so it is told from which size on the system gets everything back at once.
void begin(Tree&) {
#ifdef __GLIBC__
  constexpr int LARGE = 1 << 18, KEPT = 4 << 20;  // bytes; what is smaller comes and goes in every frame that shows something new
  mallopt(M_MMAP_THRESHOLD, LARGE);
  mallopt(M_TRIM_THRESHOLD, KEPT);
#endif
}

void give_back_memory() {
#ifdef __GLIBC__
  malloc_trim(0);
#endif
}

int each_frame(std::function<bool()> next) {
  Pace pace;
  while (!machine::asked_to_quit()) {
    const bool shown = next();
    pace.wait((shown ? SHORT_OF_THE_SCREEN : 1) / sdl_window::refresh_rate());
  }
  return *machine::asked_to_quit();
}

}  // namespace platform
