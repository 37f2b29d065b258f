// How long to wait before a server is asked once more for what it has not answered: a little longer each time, and a good while
// when it has said that it is asked too often.
#pragma once
#include <algorithm>
#include "base/value.h"

class GrowingPause {
 public:
  // Seconds. `reply` is its last word, if it had one.
  double next(const Value& reply = {}) {
    constexpr double LONGEST = 60, LEFT_ALONE = 30;
    constexpr int64_t TOO_OFTEN = 429;
    if (reply["http_status"].whole() == TOO_OFTEN) seconds_ = std::max(seconds_, LEFT_ALONE);
    const double now = seconds_;
    seconds_ = std::min(LONGEST, 2 * seconds_);
    return now;
  }

 private:
  double seconds_ = 3;
};
