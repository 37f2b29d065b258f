// Where a picture differs from the one that was shown last, in squares: only there is it drawn anew. Without a graphics card every pixel
// has its price, and most of a page stands still.
#pragma once
#include <algorithm>
#include <cstdint>
#include <functional>
#include <vector>
#include "base/geometry.h"

class Damage {
 public:
  // Some that lie side by side: columns and rows, without `right` and `bottom` themselves. Small, as every quad of a picture has them.
  struct Squares { uint8_t left = 0, right = 0, top = 0, bottom = 0; };

  // Of a picture of that size. Squares begin with its first row, the top or the lowest one, so that each covers whole pixels of a smaller copy.
  // `around`: so far around what has changed the picture differs, too.
  void begin(Vec2 size, bool top_first, float around = 0);  // all of it, when it was another size before
  void clear() { std::fill(rows_.begin(), rows_.end(), 0), parts_.clear(); }

  bool same_squares(const Damage& other) const { return size_ == other.size_ && around_ == other.around_; }
  Squares squares(Rect pixels) const;

  void add(Squares there) {
    const uint64_t columns = bits(there);
    for (size_t row = there.top; row < there.bottom; row++) rows_[row] |= columns;
  }
  void add(const Damage& other) { std::transform(rows_.begin(), rows_.end(), other.rows_.begin(), rows_.begin(), std::bit_or()); }
  bool has(Squares there) const {
    const uint64_t columns = bits(there);
    for (size_t row = there.top; row < there.bottom; row++) if (columns & ~rows_[row]) return false;
    return true;
  }
  void add_all() { std::fill(rows_.begin(), rows_.end(), every_); }
  void add_near(const Damage& other, float reach, Rect within);  // what lies so near to the other's, as far as it lies there

  bool any() const;
  double share() const;                          // of the whole picture
  const std::vector<Rect>& parts();              // cover it and no pixel twice; good until the next call

 private:
  static uint64_t bits(int from, int to) { return from < to ? (~uint64_t(0) >> (64 - (to - from))) << from : 0; }
  static uint64_t bits(Squares there) { return bits(there.left, there.right); }

  Vec2 size_, last_;                             // last_: so many columns and rows
  float side_ = 32, around_ = 0, lift_ = 0;      // lift_: so much of the first row of squares lies above the picture
  uint64_t every_ = 0;                           // a row in which all is
  std::vector<uint64_t> rows_;                   // a bit for each square, from the left
  std::vector<Rect> parts_;
};
