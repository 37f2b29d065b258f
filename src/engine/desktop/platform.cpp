#include "engine/system/platform.h"
#include <malloc.h>
#include <sys/mman.h>
#include <cerrno>
#include <chrono>
#include <cstdlib>
#include <thread>
#include "engine/system/machine.h"
#include "engine/system/sdl_window.h"

#ifndef __has_feature
#define __has_feature(x) 0
#endif

constexpr size_t PIECE = 2 << 20;

// In place of the C library's own, for the whole program. Without a graphics card the driver keeps textures in memory that it asks for
// here. The system hands that out as it is first touched, by default in pieces of 4 KB: 4,000 for one layer of the atlas, which takes
// longer than a frame has. In pieces of 2 MB it is done in no time.
#if defined(__GLIBC__) && !__has_feature(address_sanitizer) && !__has_feature(thread_sanitizer)
extern "C" int posix_memalign(void** memory, size_t alignment, size_t size) {
  if (alignment % sizeof(void*) || alignment & (alignment - 1) || !alignment) return EINVAL;
  const bool large = size >= PIECE;
  if (large && size % PIECE > PIECE / 2) size += PIECE - size % PIECE;
  void* const made = aligned_alloc(large ? std::max(alignment, PIECE) : alignment, size);
  if (!made) return ENOMEM;
  if (large) madvise(made, size / PIECE * PIECE, MADV_HUGEPAGE);
  *memory = made;
  return 0;
}
#endif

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
