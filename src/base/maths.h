// The small sums that the whole game shares, with the edges said out loud.
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

class Value;

namespace maths {

constexpr double PI = 3.14159265358979323846;
constexpr double TURN = 2 * PI;

template <class T> constexpr T clamp(T n, T least, T most) { return n < least ? least : n > most ? most : n; }
template <class T> constexpr T mix(T a, T b, T weight) { return a + (b - a) * weight; }
constexpr double smoothstep(double from, double to, double n) {
  double t = from == to ? (n < from ? 0.0 : 1.0) : clamp((n - from) / (to - from), 0.0, 1.0);
  return t * t * (3 - 2 * t);
}
inline double fract(double n) { return n - std::floor(n); }
// Noise from a number: the same for the same number, everywhere.
inline double sine_hash(double n) { return fract(std::sin(n) * 43758.5453); }
// One step from a number toward another, never past it.
constexpr double toward(double n, double to, double step) { return n < to ? std::min(n + step, to) : std::max(n - step, to); }

// The remainder that is never negative: an index that walks round in both directions.
constexpr int64_t wrap(int64_t n, int64_t size) { return size <= 0 ? 0 : (n % size + size) % size; }
inline double wrap(double n, double size) { double r = std::fmod(n, size); return r < 0 ? r + size : r; }

// A real as a whole number: cut toward zero and held within 64 bits; 0 when it is none.
int64_t cut(double n);
// To the nearest whole, halves away from zero.
inline int64_t round(double n) { return cut(std::round(n)); }
inline int64_t floor(double n) { return cut(std::floor(n)); }
inline int64_t ceil(double n) { return cut(std::ceil(n)); }
inline double snap(double n, double step) { return step == 0 ? n : std::floor(n / step + 0.5) * step; }

// Equal but for rounding: 0.1 + 0.2 and 0.3.
inline bool near(double a, double b) {
  if (a == b) return true;
  return std::abs(a - b) < std::max(1e-5 * std::abs(a), 1e-5);
}

// Is it a whole number within bounds, whichever kind it is stored as? Flags and texts are not.
bool is_whole(const Value& value, int64_t least = 0, int64_t most = 1'000'000'000'000);

}  // namespace maths
