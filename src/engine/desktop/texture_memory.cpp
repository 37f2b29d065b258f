// Without a graphics card the driver keeps textures in the program's own memory. The system hands that out as it is first touched, which for
// a whole atlas takes several frames; so threads touch it beside the game, and it is ready when the driver asks for it.
#include <malloc.h>
#include <sys/mman.h>
#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstdlib>
#include <system_error>
#include <thread>
#include <utility>
#include <vector>
#include "engine/system/platform.h"

#ifndef __has_feature
#define __has_feature(x) 0
#endif

namespace {

constexpr size_t PIECE = 2 << 20;                // by default it comes in pages, which takes ten times as long
constexpr size_t PAGE = 4 << 10;
constexpr size_t LARGE = 32 << 20;               // more than one thread hands out within a frame
constexpr size_t THREADS = 4;

std::atomic<bool> driver_asks = false;           // as far as anybody can tell: others ask for much at once, too

char* new_memory(size_t size, size_t alignment) {
  const bool large = size >= PIECE;
  if (large && size % PIECE > PIECE / 2) size += PIECE - size % PIECE;
  char* const made = static_cast<char*>(memalign(large ? std::max(alignment, PIECE) : alignment, size));
  if (made && large) madvise(made, size / PIECE * PIECE, MADV_HUGEPAGE);
  return made;
}

class Fetched {
 public:
  ~Fetched() { drop(); }

  bool has(size_t size) {
    if (size != size_) fetch(size);
    return offered_ = touched_ == threads_.size();
  }

  char* take(size_t size) {
    if (size != size_) return nullptr;
    for (std::jthread& thread : threads_) thread.join();  // to its end: one that is merely let go stops half-way, and the driver touches the rest
    threads_.clear();
    size_ = 0;
    offered_ = false;
    return std::exchange(memory_, nullptr);
  }

  void drop() {
    for (std::jthread& thread : threads_) thread.request_stop();
    std::free(take(size_));
  }

  bool offered() const { return offered_; }      // and not taken

 private:
  void fetch(size_t size) {
    drop();
    memory_ = new_memory(size, PIECE);
    size_ = size;
    touched_ = 0;
    const size_t pieces = memory_ ? size / PIECE : 0;
    try {
      for (size_t i = 0; i < THREADS; i++) touch(memory_ + pieces * i / THREADS * PIECE, memory_ + pieces * (i + 1) / THREADS * PIECE);
    } catch (const std::system_error&) {}        // no more threads for us: the driver touches the rest
  }

  void touch(char* from, char* to) {
    threads_.emplace_back([this, from, to](const std::stop_token& dropped) {
      for (char* page = from; page < to && !dropped.stop_requested(); page += PAGE) *page = 0;  // not every system has larger pieces
      touched_++;
    });
  }

  char* memory_ = nullptr;
  size_t size_ = 0;
  bool offered_ = false;
  std::atomic<size_t> touched_ = 0;              // by so many threads
  std::vector<std::jthread> threads_;
};

thread_local Fetched* fetched = nullptr;         // on the thread that draws; others ask for memory, too
bool has_its_own = false;                        // the driver, for textures: it did not take what was there

}  // namespace

// In place of the C library's own, for the whole program: here the driver asks for textures.
#if defined(__GLIBC__) && !__has_feature(address_sanitizer) && !__has_feature(thread_sanitizer)
extern "C" int posix_memalign(void** memory, size_t alignment, size_t size) {
  if (alignment % sizeof(void*) || alignment & (alignment - 1) || !alignment) return EINVAL;
  if (size >= PIECE) driver_asks = true;
  char* made = nullptr;
  if (fetched && alignment <= PIECE) {
    if (size >= LARGE && !has_its_own) fetched->has(size);  // nobody knew of it before: the threads share it now
    made = fetched->take(size);
  }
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
  return !driver_asks || has_its_own || memory.has(bytes);
}

void texture_is_made() {
  if (!fetched) return;
  has_its_own |= fetched->offered();
  fetched->drop();
}

}  // namespace platform
