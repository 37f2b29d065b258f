// A number that documents give once, or for each wave of a mission. Later waves go on with the last.
#pragma once
#include <algorithm>
#include <vector>
#include "base/written.h"

class ByWave {
 public:
  ByWave(double all) : numbers_{all} {}
  ByWave(const Value& written, double otherwise) : numbers_(written::reals(written)) {
    if (numbers_.empty()) numbers_ = {otherwise};
  }
  double operator[](int wave) const { return numbers_[std::min(size_t(wave), numbers_.size() - 1)]; }
  void operator*=(double times) { for (double& number : numbers_) number *= times; }

 private:
  std::vector<double> numbers_;
};
