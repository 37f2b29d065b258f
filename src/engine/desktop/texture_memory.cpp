// Without a graphics card the driver keeps textures in the program's own memory. The system hands that out as it is first touched, which for
// a whole atlas takes several frames; so threads touch it beside the game, and it is ready when the driver asks for it.
#include <sys/mman.h>
#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstdlib>
#include <thread>
#include <utility>
#include <vector>
#include "engine/system/platform.h"

#ifndef __has_feature
#define __has_feature(x) 0
#endif

namespace {

constexpr size_t PIECE = 2 << 20;                // by default it comes in pieces of 4 KB, which takes ten times as long
constexpr size_t THREADS = 4;

std::atomic<bool> driver_asks = false;           // else it has memory of its own

char* new_memory(size_t size, size_t alignment) {
  const bool large = size >= PIECE;
  if (large && size % PIECE > PIECE / 2) size += PIECE - size % PIECE;
  char* const made = static_cast<char*>(aligned_alloc(large ? std::max(alignment, PIECE) : alignment, size));
  if (made && large) madvise(made, size / PIECE * PIECE, MADV_HUGEPAGE);
  return made;
}

class Fetched {
 public:
  ~Fetched() { drop(); }

  bool has(size_t size) {
    if (size != size_) fetch(size);
    return touching_ == 0;
  }

  char* take(size_t size) {
    if (size != size_) return nullptr;
    threads_.clear();                            // they come to their end first
    size_ = 0;
    return std::exchange(memory_, nullptr);
  }

  void drop() { std::free(take(size_)); }

 private:
  void fetch(size_t size) {
    drop();
    memory_ = new_memory(size, PIECE);
    size_ = size;
    const size_t pieces = memory_ ? size / PIECE : 0;
    touching_ = THREADS;
    for (size_t i = 0; i < THREADS; i++) {
      threads_.emplace_back([this, from = memory_ + pieces * i / THREADS * PIECE, to = memory_ + pieces * (i + 1) / THREADS * PIECE] {
        for (char* piece = from; piece < to; piece += PIECE) *piece = 0;
        touching_--;
      });
    }
  }

  char* memory_ = nullptr;
  size_t size_ = 0;
  std::atomic<size_t> touching_ = 0;
  std::vector<std::jthread> threads_;
};

thread_local Fetched* fetched = nullptr;         // on the thread that draws; others ask for memory, too

}  // namespace

// In place of the C library's own, for the whole program: here the driver asks for textures.
#if defined(__GLIBC__) && !__has_feature(address_sanitizer) && !__has_feature(thread_sanitizer)
extern "C" int posix_memalign(void** memory, size_t alignment, size_t size) {
  if (alignment % sizeof(void*) || alignment & (alignment - 1) || !alignment) return EINVAL;
  if (size >= PIECE) driver_asks = true;
  char* made = fetched && alignment <= PIECE ? fetched->take(size) : nullptr;
  if (!made) made = new_memory(size, alignment);
  if (!made) return ENOMEM;
  *memory = made;
  return 0;
}
#endif

namespace platform {

bool has_memory_for_texture(size_t bytes) {
  static Fetched memory;
  fetched = &memory;
  return !driver_asks || memory.has(bytes);
}

void texture_is_made() {
  if (fetched) fetched->drop();
}

}  // namespace platform
