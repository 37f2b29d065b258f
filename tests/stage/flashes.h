// Counts flashes as people with photosensitive epilepsy have to be kept from them (WCAG 2.3.1): a pair of changes, up and
// down, by a tenth of the brightest light or more, the darker of the two below 0.8. More than three in one second over a
// quarter of what is seen may trigger a seizure. A test shows it every other frame, drawn small.
#pragma once
#include <deque>
#include <vector>
#include "engine/canvas/picture.h"

class Flashes {
 public:
  static constexpr Vec2 STAMP{320, 180};         // so large are the frames to be drawn
  static constexpr double HARMFUL = 0.25;

  void see(const Image& frame, double at);       // seconds
  double worst() const { return worst_; }        // the largest share of the picture that flashed more than three times in one second
  double worst_near() const { return worst_near_; }  // the same within a ninth of the picture, as much as the eye sees at once from close by

 private:
  static constexpr int SIDE = 5, WIDE = 64, HIGH = 36;  // places, each of so many pixels: words that shake are no flash
  struct Place { float low = 2, high = -1; int way = 0; std::deque<double> turns; };
  bool flashes(Place& place, float light, double at) const;
  std::vector<Place> places_{size_t(WIDE * HIGH)};
  double worst_ = 0, worst_near_ = 0;
};
