#include "base/maths.h"
#include "base/value.h"

namespace maths {

int64_t cut(double n) { return Value(n).whole(); }

bool is_whole(const Value& value, int64_t least, int64_t most) {
  if (!value.is_number() || (value.kind() == Value::REAL && (!std::isfinite(value.real()) || value.real() != std::floor(value.real())))) return false;
  return value.real() >= double(least) && value.real() <= double(most);
}

}  // namespace maths
