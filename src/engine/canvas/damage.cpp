#include "engine/canvas/damage.h"
#include <algorithm>
#include <bit>
#include <cmath>

namespace {

constexpr float SIDE = 32;                       // pixels; software renderers work in squares of 64
constexpr int MOST_COLUMNS = 64, MOST_ROWS = 255;

}  // namespace

void Damage::begin(Vec2 size, bool top_first, float around) {
  around_ = around;
  if (size == size_) return;
  size_ = size;
  side_ = SIDE * std::max({1.0f, std::ceil(size.x / (SIDE * MOST_COLUMNS)), std::ceil(size.y / (SIDE * MOST_ROWS))});
  const int columns = std::max(1, int(std::ceil(size.x / side_))), rows = std::max(1, int(std::ceil(size.y / side_)));
  lift_ = top_first ? 0 : float(rows) * side_ - size.y;
  every_ = bits(0, columns);
  last_ = {columns, rows};
  rows_.assign(size_t(rows), every_);
}

Damage::Squares Damage::squares(Rect pixels) const {
  if (!(pixels.width > 0 && pixels.height > 0)) return {};
  const float one = 1 / side_, top = pixels.y + lift_;
  const auto square = [one](float at, float last) { return std::min(std::max(at * one, 0.0f), last); };
  const auto behind = [&square](float at, float last) {
    const float end = square(at, last);
    const int whole = int(end);
    return uint8_t(whole + (float(whole) < end));
  };
  return {uint8_t(int(square(pixels.x - around_, last_.x))), behind(pixels.right() + around_, last_.x), uint8_t(int(square(top - around_, last_.y))), behind(top + pixels.height + around_, last_.y)};
}

void Damage::add_near(const Damage& other, float reach, Rect within) {
  const int away = int(std::ceil(reach / side_)), last = int(rows_.size()) - 1;
  const Squares there = squares(within);
  for (int row = there.top; row < there.bottom; row++) {
    uint64_t near = 0;
    for (int i = std::max(0, row - away); i <= std::min(last, row + away); i++) near |= other.rows_[size_t(i)];
    const uint64_t hit = near;
    for (int i = 1; i <= std::min(away, MOST_COLUMNS - 1); i++) near |= hit << i | hit >> i;
    rows_[size_t(row)] |= near & bits(there);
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
      left &= ~bits(from, to);
      const float x = float(from) * side_, width = std::min(size_.x, float(to) * side_) - x;
      const auto above = std::find_if(parts_.begin() + std::ptrdiff_t(open), parts_.end(), [&](const Rect& part) { return part.x == x && part.width == width && part.bottom() == top; });
      if (above != parts_.end()) above->height = bottom - above->y;
      else parts_.push_back({x, top, width, bottom - top});
    }
    while (open < begun && parts_[open].bottom() < bottom) open++;
  }
  return parts_;
}
