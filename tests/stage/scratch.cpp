#include "stage/scratch.h"
#include <atomic>
#include <cstdlib>
#include <filesystem>
#include <new>
#include <gtest/gtest.h>
#include <unistd.h>
#include "base/clocks.h"
#include "base/edition.h"
#include "base/files.h"
#include "base/journal.h"
#include "base/module_state.h"
#include "base/random.h"

#ifndef __has_feature
#define __has_feature(x) 0
#endif
#if __has_feature(address_sanitizer) || __has_feature(thread_sanitizer)
#define SANITIZED 1
#include <sanitizer/allocator_interface.h>
#else
#define SANITIZED 0
#endif

// Counts every request for memory. The sanitizers have a door for that and keep their own checks.
static std::atomic<size_t> asked = 0;  // also by threads that read pictures
#if SANITIZED
static const int COUNTING = __sanitizer_install_malloc_and_free_hooks([](const volatile void*, size_t) { asked++; }, [](const volatile void*) {});
#else
void* operator new(size_t size) {
  asked++;
  if (void* memory = std::malloc(size ? size : 1)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
#endif

namespace scratch {
namespace {

std::vector<std::string> lines;

class EachTest : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    journal::listen([](std::string_view line) { lines.emplace_back(line); });
    AnyModuleState::reset_all();
    edition().signs_in = false;             // whatever server runs on this machine
    loose_random().seed(1);
    clocks::drive(START);
    for (const char* name : {"LANG", "TRELVO_HOME"}) ::unsetenv(name);  // as a test before has left them
    ::setenv("SDL_AUDIODRIVER", "dummy", 1);  // sounds play as always, and nobody hears them
    folder_ = std::filesystem::temp_directory_path() / ("trelvo-test-" + std::to_string(::getpid()));
    std::filesystem::remove_all(folder_);  // of a program that was killed, and had the same number
    std::filesystem::create_directories(folder_);
    files::set_user_folder(folder_);
  }
  void OnTestEnd(const testing::TestInfo& test) override {
    if (test.result()->Failed()) for (const std::string& line : lines) std::fprintf(stderr, "journal: %s\n", line.c_str());
    lines.clear();
    journal::listen(nullptr);
    std::error_code ignored;
    std::filesystem::remove_all(folder_, ignored);
  }
  std::filesystem::path folder_;
};

const bool LISTENING = (testing::UnitTest::GetInstance()->listeners().Append(new EachTest), true);

}  // namespace

size_t allocations() { return asked; }
double slowdown() { return SANITIZED ? 5 : 1; }

int often(int times) { return slowdown() > 1 ? times / 20 : times; }

uint64_t asked_for(const char* name, uint64_t otherwise) {
  const char* value = std::getenv(name);
  return value ? std::strtoull(value, nullptr, 10) : otherwise;
}

bool said(std::string_view words) {
  for (const std::string& line : lines) if (line.find(words) != std::string::npos) return true;
  return false;
}

}  // namespace scratch
