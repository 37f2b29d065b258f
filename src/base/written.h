// Points, areas and bounded numbers as documents hold them: [x, y], [x, y, width, height].
#pragma once
#include <cmath>
#include <vector>
#include "base/geometry.h"
#include "base/value.h"

namespace written {

inline Vec2 point(const Value& list) { return {list[0].real(), list[1].real()}; }
inline Rect area(const Value& list) { return {list[0].real(), list[1].real(), list[2].real(), list[3].real()}; }
inline std::vector<double> reals(const Value& list) {    // a number alone is a list of one
  std::vector<double> all;
  if (list.is_number()) all.push_back(list.real());
  for (const Value& one : list.items()) all.push_back(one.real());
  return all;
}
inline bool within(const Value& number, double least, double most) {
  return number.is_number() && std::isfinite(number.real()) && number.real() >= least && number.real() <= most;
}

}  // namespace written
