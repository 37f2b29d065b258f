// Points, areas and bounded numbers as documents hold them: [x, y], [x, y, width, height].
#pragma once
#include <cmath>
#include "base/geometry.h"
#include "base/value.h"

namespace written {

inline Vec2 point(const Value& list) { return {list[0].real(), list[1].real()}; }
inline Rect area(const Value& list) { return {list[0].real(), list[1].real(), list[2].real(), list[3].real()}; }
inline bool within(const Value& number, double least, double most) {
  return number.is_number() && std::isfinite(number.real()) && number.real() >= least && number.real() <= most;
}

}  // namespace written
