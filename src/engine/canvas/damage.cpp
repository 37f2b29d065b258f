#include "engine/canvas/damage.h"
#include <algorithm>
#include <bit>
#include <cmath>

namespace {

constexpr float SIDE = 32;                       // pixels; software renderers work in squares of 64
constexpr int MOST_COLUMNS = 64;

}  // namespace

void Damage::begin(Vec2 size, bool top_first, float around) {
  around_ = around;
  if (size == size_) return;
  size_ = size;
  side_ = SIDE * std::max(1.0f, std::ceil(size.x / (SIDE * MOST_COLUMNS)));
  const int columns = std::max(1, int(std::ceil(size.x / side_))), rows = std::max(1, int(std::ceil(size.y / side_)));
  lift_ = top_first ? 0 : float(rows) * side_ - size.y;
  every_ = bits({0, columns});
  rows_.assign(size_t(rows), every_);
}

uint64_t Damage::bits(Span columns) {
  const int count = columns.to - columns.from;
  return count <= 0 ? 0 : (~uint64_t(0) >> (64 - count)) << columns.from;
}

Damage::Span Damage::columns(Rect pixels) const {
  const float last = float(std::bit_width(every_));
  return {int(std::clamp(std::floor(pixels.x / side_), 0.0f, last)), int(std::clamp(std::ceil(pixels.right() / side_), 0.0f, last))};
}

Damage::Span Damage::rows(Rect pixels) const {
  const float last = float(rows_.size());
  return {int(std::clamp(std::floor((pixels.y + lift_) / side_), 0.0f, last)), int(std::clamp(std::ceil((pixels.bottom() + lift_) / side_), 0.0f, last))};
}

void Damage::add(Rect pixels) {
  if (!(pixels.width > 0 && pixels.height > 0)) return;
  if (around_ > 0) pixels = pixels.grown(around_);
  const uint64_t there = bits(columns(pixels));
  const Span down = rows(pixels);
  for (int row = down.from; row < down.to; row++) rows_[size_t(row)] |= there;
}

void Damage::add_near(const Damage& other, float reach, Rect within) {
  const int squares = int(std::ceil(reach / side_)), last = int(rows_.size()) - 1;
  const uint64_t there = bits(columns(within));
  const Span down = rows(within);
  for (int row = down.from; row < down.to; row++) {
    uint64_t near = 0;
    for (int i = std::max(0, row - squares); i <= std::min(last, row + squares); i++) near |= other.rows_[size_t(i)];
    const uint64_t hit = near;
    for (int i = 1; i <= std::min(squares, MOST_COLUMNS - 1); i++) near |= hit << i | hit >> i;
    rows_[size_t(row)] |= near & there;
  }
}

bool Damage::any() const {
  return std::any_of(rows_.begin(), rows_.end(), [](uint64_t row) { return row != 0; });
}

double Damage::share() const {
  int count = 0;
  for (uint64_t row : rows_) count += std::popcount(row);
  return double(count) / double(std::popcount(every_) * int(rows_.size()));
}

// Runs of squares; one that goes on below in the same way grows downward.
const std::vector<Rect>& Damage::parts() {
  parts_.clear();
  size_t open = 0;                               // the first of those that end with the row above
  for (size_t row = 0; row < rows_.size(); row++) {
    const size_t begun = parts_.size();
    const float top = std::max(0.0f, float(row) * side_ - lift_), bottom = std::min(size_.y, float(row + 1) * side_ - lift_);
    for (uint64_t left = rows_[row]; left;) {
      const int from = std::countr_zero(left), to = from + std::countr_one(left >> from);
      left &= ~bits({from, to});
      const float x = float(from) * side_, width = std::min(size_.x, float(to) * side_) - x;
      const auto above = std::find_if(parts_.begin() + std::ptrdiff_t(open), parts_.end(), [&](const Rect& part) { return part.x == x && part.width == width && part.bottom() == top; });
      if (above != parts_.end()) above->height = bottom - above->y;
      else parts_.push_back({x, top, width, bottom - top});
    }
    while (open < begun && parts_[open].bottom() < bottom) open++;
  }
  return parts_;
}
