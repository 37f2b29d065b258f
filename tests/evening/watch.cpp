#include "evening/watch.h"
#include <malloc.h>
#include <sys/resource.h>
#include <unistd.h>
#include <chrono>
#include <cstdio>
#include <fstream>
#include <thread>
#include "base/clocks.h"
#include "stage/scratch.h"

namespace {

constexpr double LONG = 33, TOO_LONG = 50;  // milliseconds

using Clock = std::chrono::steady_clock;
double since(Clock::time_point moment) { return std::chrono::duration<double, std::milli>(Clock::now() - moment).count(); }

// Memory that the game's own thread has touched for the first time, ever: the system takes its time to hand it out.
double new_megabytes() {
  rusage usage{};
  getrusage(RUSAGE_THREAD, &usage);
  return double(usage.ru_minflt) * double(sysconf(_SC_PAGESIZE)) / 1e6;
}

}  // namespace

int Watch::megabytes() {
  long all = 0, here = 0;
  std::ifstream("/proc/self/statm") >> all >> here;
  return int(here * sysconf(_SC_PAGESIZE) / 1'000'000);
}

Watch::Watch(Player& player) : player_(player), began_(player.device.played()) {
  Stage& stage = player.device.stage();
  shown_ = stage.app.open("Trelvo");
  stage.frame = [this](double seconds) { frame(seconds); };
}

std::string Watch::now() const {
  char minutes[16];
  std::snprintf(minutes, sizeof minutes, "%5.1f min", (player_.device.played() - began_) / 60);
  return minutes;
}

// As long as it would take on a screen, so that what is read beside the game comes as early as it would there.
void Watch::frame(double seconds) {
  const Clock::time_point began = Clock::now();
  const double worked = clocks::worked(), touched = new_megabytes();
  App& app = player_.device.stage().app;
  const size_t textures = app.renderer()->texture_bytes();
  app.frame(seconds);
  const double took = since(began), own = (clocks::worked() - worked) * 1000;
  const Renderer::Costs& costs = app.renderer()->costs();
  frames_++;
  drawn_ += !costs.resting;
  long_ += took > LONG;
  too_long_ += took > TOO_LONG;
  own_too_long_ += own > TOO_LONG;
  longest_ = std::max(longest_, took);
  longest_own_ = std::max(longest_own_, own);
  if (own > LONG) {                                // beside busy neighbours all of them take long
    std::printf("%s  %4.0f ms, of which %3.0f worked: %3.0f for vertices, %3.0f to send pixels; %.1f MB of new memory%s  (%s)\n", now().c_str(), took,
                own, costs.own_ms, costs.sending_ms, new_megabytes() - touched,
                app.renderer()->texture_bytes() != textures ? ", the atlas changes its size" : "", player_.diary.latest().c_str());
  }
  each_minute();
  if (scratch::asked_for("EVENING_SCREEN", 1) < 2) std::this_thread::sleep_until(began + std::chrono::duration<double>(seconds));
}

void Watch::each_minute() {
  const int minute = int((player_.device.played() - began_) / 60);
  if (std::exchange(minute_, minute) == minute) return;
  const struct mallinfo2 heap = mallinfo2();
  std::printf("%s  %d MB, %d of them asked for; the atlas has %d; %d frames, %d drawn\n", now().c_str(), megabytes(), int((heap.uordblks + heap.hblkhd) / 1'000'000),
              int(player_.device.stage().app.renderer()->texture_bytes() / 1'000'000), frames_, drawn_);
  std::fflush(stdout);
}

void Watch::tell() const {
  std::printf("%d of %d frames were drawn; %d took more than %.0f ms, %d more than %.0f, the longest %.0f\n", drawn_, frames_, long_, LONG, too_long_, TOO_LONG, longest_);
  std::printf("%d had more than %.0f ms of work of their own, the longest %.0f\n", own_too_long_, TOO_LONG, longest_own_);
}
