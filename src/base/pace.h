// How much of a long piece of work fits into a frame, learned from the frames before: as much as makes none of them half as long again.
// What is seen meanwhile goes on moving, and a slow machine does not wait for its next frame with nothing to do.
#pragma once
#include <algorithm>
#include <cstddef>

class Pace {
 public:
  explicit Pace(size_t least) : least_(least), count_(least) {}
  size_t count() const { return count_; }         // parts of the work that are due in this frame

  void frame_took(double seconds) {
    constexpr double A_LITTLE = 0.004;            // seconds that it may take in any case
    quickest_ = std::min(quickest_, seconds);
    count_ = seconds < 1.5 * quickest_ + A_LITTLE ? count_ * 2 : std::max(least_, count_ / 2);
  }

 private:
  size_t least_, count_;
  double quickest_ = 1;
};
