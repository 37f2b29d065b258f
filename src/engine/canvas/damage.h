// Where a picture differs from the one that was shown last, in squares: only there is it drawn anew. Without a graphics card every pixel
// has its price, and most of a page stands still.
#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>
#include "base/geometry.h"

class Damage {
 public:
  // Of a picture of that size. Squares begin with its first row, the top or the lowest one, so that each covers whole pixels of a smaller copy.
  // `around`: so far around what has changed the picture differs, too.
  void begin(Vec2 size, bool top_first, float around = 0);  // all of it, when it was another size before
  void clear() { std::fill(rows_.begin(), rows_.end(), 0); }

  void add(Rect pixels);
  void add_all() { std::fill(rows_.begin(), rows_.end(), every_); }
  void add_near(const Damage& other, float reach, Rect within);  // what lies so near to the other's, as far as it lies there

  bool any() const;
  bool is_all() const { return std::all_of(rows_.begin(), rows_.end(), [this](uint64_t row) { return row == every_; }); }
  double share() const;                          // of the whole picture
  const std::vector<Rect>& parts();              // cover it and no pixel twice; good until the next call

 private:
  struct Span { int from, to; };                 // squares; `to` is the one behind the last
  Span columns(Rect pixels) const;
  Span rows(Rect pixels) const;
  static uint64_t bits(Span columns);

  Vec2 size_;
  float side_ = 32, around_ = 0, lift_ = 0;      // lift_: so much of the first row of squares lies above the picture
  uint64_t every_ = 0;                           // a row in which all is
  std::vector<uint64_t> rows_;                   // a bit for each square, from the left
  std::vector<Rect> parts_;
};
