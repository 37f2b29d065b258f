#include "stage/flashes.h"
#include <algorithm>
#include <cmath>

namespace {

constexpr float CHANGE = 0.1f, BRIGHT = 0.8f;
constexpr size_t MOST = 6;                       // turns in a second: three up and three down

float luminance(const uint8_t* pixel) {
  constexpr float SHARE[] = {0.2126f, 0.7152f, 0.0722f};
  float sum = 0;
  for (int i = 0; i < 3; i++) {
    const float c = float(pixel[i]) / 255;
    sum += SHARE[i] * (c <= 0.04045f ? c / 12.92f : std::pow((c + 0.055f) / 1.055f, 2.4f));
  }
  return sum;
}

}  // namespace

void Flashes::see(const Image& frame, double at) {
  const int wide = frame.width(), high = frame.height();
  places_.resize(size_t(wide) * size_t(high));
  std::vector<int> above(size_t(wide + 1) * size_t(high + 1));  // flashing places above and to the left of each
  for (int y = 0; y < high; y++) {
    for (int x = 0; x < wide; x++) {
      Place& place = places_[size_t(y * wide + x)];
      const float light = luminance(frame.row(y) + x * 4);
      // Between two turns only the farthest that the light went counts.
      place.low = std::min(place.low, light);
      place.high = std::max(place.high, light);
      const bool rises = place.way <= 0 && light - place.low >= CHANGE && place.low < BRIGHT;
      const bool falls = place.way >= 0 && place.high - light >= CHANGE && light < BRIGHT;
      if (rises || falls) {
        place.way = rises ? 1 : -1;
        place.low = place.high = light;
        place.turns.push_back(at);
      }
      while (!place.turns.empty() && place.turns.front() <= at - 1) place.turns.pop_front();
      const size_t here = size_t((y + 1) * (wide + 1) + x + 1), row = size_t(wide + 1);
      above[here] = above[here - 1] + above[here - row] - above[here - row - 1] + (place.turns.size() > MOST);
    }
  }
  const int w = wide / 3, h = high / 3;
  auto count = [&](int x, int y) { return above[size_t(y * (wide + 1) + x)]; };
  worst_ = std::max(worst_, double(count(wide, high)) / (wide * high));
  for (int y = h; y <= high; y++)
    for (int x = w; x <= wide; x++) worst_near_ = std::max(worst_near_, double(count(x, y) - count(x - w, y) - count(x, y - h) + count(x - w, y - h)) / (w * h));
}
