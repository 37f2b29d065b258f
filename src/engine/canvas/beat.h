// What sways, flickers and glints does so thirty times a second, all of it in the same frame: in the next one there is nothing
// to draw, which halves the work where no graphics card does it, and spares batteries. What is large and slow looks the same with
// fifteen or five; several of those take turns.
#pragma once
#include <cmath>
#include <cstdint>
#include <utility>
#include "base/clocks.h"
#include "base/frame.h"

class Beat {
 public:
  explicit Beat(int per_second = 30, double later = 0) : per_second_(per_second), later_(later) {}  // later: by a share of a beat
  bool due() {
    const int64_t now = int64_t(clocks::running() * per_second_ - later_);
    return std::exchange(last_, now) != now;
  }

 private:
  int per_second_;             // a part of thirty
  double later_;
  int64_t last_ = -1;
};

// Colours that run through all hues are slower still. True in the frames in which they go on; `seconds` is how long this one lasts.
inline bool hues_go_on(double seconds) {
  constexpr double STEP = 0.06;
  return std::floor(frame::time() / STEP) != std::floor((frame::time() - seconds) / STEP);
}
