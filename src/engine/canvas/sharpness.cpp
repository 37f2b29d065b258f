#include "engine/canvas/sharpness.h"
#include <algorithm>
#include <iterator>

namespace {

constexpr float LEVELS[] = {1, 0.75f, 0.5f};
constexpr double LOOKS_AT = 2;                   // seconds
constexpr double SLOW = 27, QUICK = 45;          // frames a second
constexpr double CRAWLS = 0.075;                 // seconds that a frame takes: a short scene would be over before its frames are counted
constexpr int AT_MOST = 6;                       // of them in a row
constexpr double PAUSE = 0.5;                    // a frame that took longer was none: something was read, or nobody looked
constexpr double TOO_SOON = 12, LONGEST = 300;   // seconds: so quickly after a step it was one too many; the longest patience

}  // namespace

void Sharpness::step(int by) {
  level_ += by;
  quick_ = 0;
  if (by > 0 && since_finer_ < TOO_SOON) patience_ = std::min(2 * patience_, LONGEST);
  if (by < 0) since_finer_ = 0;
}

float Sharpness::after(double seconds) {
  if (seconds > PAUSE) return LEVELS[level_];
  frames_++;
  watched_ += seconds;
  since_finer_ += seconds;
  crawling_ = seconds > CRAWLS ? crawling_ + 1 : 0;
  const int lowest = int(std::size(LEVELS)) - 1;
  const bool crawls = crawling_ >= AT_MOST && level_ < lowest;
  if (watched_ < LOOKS_AT && !crawls) return LEVELS[level_];
  const double rate = frames_ / watched_;
  quick_ = rate > QUICK ? quick_ + watched_ : 0;
  if (crawls) step(lowest - level_);
  else if (rate < SLOW && level_ < lowest) step(1);
  else if (quick_ >= patience_ && level_ > 0) step(-1);
  frames_ = 0;
  watched_ = 0;
  return LEVELS[level_];
}
