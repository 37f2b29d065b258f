/*
 * Measures how much of a picture flashes. see() takes the frames in the order of their times and
 * averages the light of each square place; flashes() keeps the turns of that place over the last
 * second. The worst shares, of the whole frame and of any window a third as wide and high, stay
 * from frame to frame.
 */
#include "stage/flashes.h"
#include <algorithm>
#include <array>
#include <cmath>

namespace {

constexpr float CHANGE = 0.1f, BRIGHT = 0.8f;
constexpr size_t MOST = 6;                       // turns in a second: three up and three down

float luminance(const uint8_t* pixel) {
  static const auto light = [] {
    std::array<float, 256> all{};
    for (size_t i = 0; i < all.size(); i++) {
      const float c = float(i) / 255;
      all[i] = c <= 0.04045f ? c / 12.92f : std::pow((c + 0.055f) / 1.055f, 2.4f);
    }
    return all;
  }();
  return 0.2126f * light[pixel[0]] + 0.7152f * light[pixel[1]] + 0.0722f * light[pixel[2]];
}

}  // namespace

// Between two turns only the farthest that the light went counts.
bool Flashes::flashes(Place& place, float light, double at) const {
  place.low = std::min(place.low, light);
  place.high = std::max(place.high, light);
  // The darker end must lie below BRIGHT: 0.5 to 0.65 is a turn, 0.82 to 0.95 is none. The way
  // keeps one long rise from counting twice.
  const bool rises = place.way <= 0 && light - place.low >= CHANGE && place.low < BRIGHT;
  const bool falls = place.way >= 0 && place.high - light >= CHANGE && light < BRIGHT;
  if (rises || falls) {
    place.way = rises ? 1 : -1;
    place.low = place.high = light;
    place.turns.push_back(at);
  }
  while (!place.turns.empty() && place.turns.front() <= at - 1) place.turns.pop_front();
  // The seventh turn within a second is the first that counts as flashing.
  return place.turns.size() > MOST;
}

void Flashes::see(const Image& frame, double at) {
  std::array<std::array<int, WIDE + 1>, HIGH + 1> above{};  // flashing places above and to the left of each
  for (int y = 0; y < HIGH; y++) {
    for (int x = 0; x < WIDE; x++) {
      float light = 0;
      for (int i = 0; i < SIDE * SIDE; i++) light += luminance(frame.row(y * SIDE + i / SIDE) + (x * SIDE + i % SIDE) * 4);
      const bool now = flashes(places_[size_t(y * WIDE + x)], light / (SIDE * SIDE), at);
      // A running sum over the rectangle up to here; the corner that both neighbours contain is
      // taken off once.
      above[size_t(y + 1)][size_t(x + 1)] = above[size_t(y)][size_t(x + 1)] + above[size_t(y + 1)][size_t(x)] - above[size_t(y)][size_t(x)] + now;
    }
  }
  constexpr int NEAR_WIDE = WIDE / 3, NEAR_HIGH = HIGH / 3;
  auto count = [&above](int x, int y) { return above[size_t(y)][size_t(x)]; };
  worst_ = std::max(worst_, double(count(WIDE, HIGH)) / (WIDE * HIGH));
  for (int y = NEAR_HIGH; y <= HIGH; y++) {
    for (int x = NEAR_WIDE; x <= WIDE; x++) {
      // Four corners give the count of a window without going through its places again.
      const int near = count(x, y) - count(x - NEAR_WIDE, y) - count(x, y - NEAR_HIGH) + count(x - NEAR_WIDE, y - NEAR_HIGH);
      worst_near_ = std::max(worst_near_, double(near) / (NEAR_WIDE * NEAR_HIGH));
    }
  }
}
