// What sways, flickers and glints does so thirty times a second, all of it in the same frame: in the next one there is nothing
// to draw, which halves the work where no graphics card does it, and spares batteries. What is slow looks the same with fifteen, such as
// all that glows and breathes on a page, or with five when it is large; several of those take turns.
#pragma once
#include <cmath>
#include <cstdint>
#include <utility>
#include "base/frame.h"

class Beat {
 public:
  explicit Beat(int per_second = 30, double later = 0) : per_second_(per_second), later_(later) {}  // later: by a share of a beat
  bool due() {
    const int64_t now = int64_t(frame::time() * per_second_ - later_);
    return std::exchange(last_, now) != now;
  }

 private:
  int per_second_;             // a part of thirty
  double later_;
  int64_t last_ = -1;
};

// Colours that run through all hues are slow, too. True in the frames in which they go on; `seconds` is how long this one lasts.
inline bool hues_go_on(double seconds) {
  constexpr double PER_SECOND = 15;
  return std::floor(frame::time() * PER_SECOND) != std::floor((frame::time() - seconds) * PER_SECOND);
}
