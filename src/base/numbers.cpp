// The bodies of maths.h, random.h, color.h and geometry.h that are too long for a header.
#include <cmath>
#include <limits>
#include <random>
#include "base/color.h"
#include "base/geometry.h"
#include "base/maths.h"
#include "base/module_state.h"
#include "base/random.h"
#include "base/value.h"

namespace maths {

int64_t cut(double n) { return Value(n).whole(); }

bool is_whole(const Value& value, int64_t least, int64_t most) {
  if (!value.is_number() || (value.kind() == Value::REAL && (!std::isfinite(value.real()) || value.real() != std::floor(value.real())))) return false;
  return value.real() >= double(least) && value.real() <= double(most);
}

}  // namespace maths

namespace {
constexpr uint64_t PCG_STEP = 6364136223846793005u, PCG_STREAM = 1442695040888963407u;
ModuleState<Random> loose;
}  // namespace

void Random::seed(uint64_t seed) {
  state_ = 0;
  bits();
  state_ += seed;
  bits();
}

void Random::randomise() {
  std::random_device device;
  seed(uint64_t(device()) << 32 | device());
}

uint32_t Random::bits() {
  uint64_t old = state_;
  state_ = old * PCG_STEP + PCG_STREAM;
  auto mixed = uint32_t(((old >> 18) ^ old) >> 27);
  auto turn = uint32_t(old >> 59);
  return mixed >> turn | mixed << (-turn & 31);
}

double Random::unit() {
  uint64_t high = bits() >> 5, low = bits() >> 6;  // 53 bits, all that a double holds below 1
  return double(high * 67108864 + low) / 9007199254740992.0;
}

int64_t Random::whole(int64_t from, int64_t to) {
  if (to <= from) return from;
  uint64_t span = uint64_t(to) - uint64_t(from) + 1;
  auto draw = [&] { return span <= 0xFFFFFFFFu && span ? uint64_t(bits()) : uint64_t(bits()) << 32 | bits(); };
  if (!span) return int64_t(draw());
  uint64_t all = span <= 0xFFFFFFFFu ? uint64_t(1) << 32 : 0;  // 0 stands for 2^64
  uint64_t uneven = (all - span) % span;                      // the first few would be likelier than the rest
  for (;;) if (uint64_t n = draw(); n >= uneven) return int64_t(uint64_t(from) + n % span);
}

Random& loose_random() { return *loose; }

Color Color::hsv(double hue, double saturation, double value, double opacity) {
  double h = maths::fract(hue) * 6;
  auto channel = [&](double shift) {
    double k = std::fmod(shift + h, 6.0);
    return value - value * saturation * maths::clamp(std::min(k, 4 - k), 0.0, 1.0);
  };
  return {channel(5), channel(3), channel(1), opacity};
}

Color Color::from_text(std::string_view s, Color otherwise) {
  if (!s.empty() && s[0] == '#') s.remove_prefix(1);
  if (s.size() != 6 && s.size() != 8) return otherwise;
  uint64_t n = 0;
  for (char c : s) {
    int digit = c >= '0' && c <= '9' ? c - '0' : c >= 'a' && c <= 'f' ? c - 'a' + 10 : c >= 'A' && c <= 'F' ? c - 'A' + 10 : -1;
    if (digit < 0) return otherwise;
    n = n << 4 | uint64_t(digit);
  }
  return s.size() == 6 ? rgb(uint32_t(n)) : rgb(uint32_t(n >> 8), double(n & 255) / 255);
}

std::string Color::hex() const {
  static constexpr char HEX[] = "0123456789abcdef";
  std::string s;
  for (float channel : {r, g, b}) {
    auto n = unsigned(maths::clamp(std::round(double(channel) * 255), 0.0, 255.0));
    s += HEX[n >> 4];
    s += HEX[n & 15];
  }
  return s;
}

Vec2 geometry::nearest_on_segment(Vec2 point, Vec2 from, Vec2 to) {
  Vec2 way = to - from;
  float length = way.dot(way);
  return length == 0 ? from : from + way * maths::clamp((point - from).dot(way) / length, 0.0f, 1.0f);
}
