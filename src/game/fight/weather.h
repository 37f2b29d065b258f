// What moves in the air over a battlefield: rain and far lightning at the harbour, leaves before the school, petals at the
// hospital, dust in the desert's sun. It follows from the clock alone, is there to be looked at, and touches nothing.
#pragma once
#include <string>

class Canvas;

class Weather {
 public:
  void choose(const std::string& map);               // by the name of its folder; a place without weather has still air
  void advance(double seconds) { time_ += seconds; }
  void draw_sky(Canvas& canvas) const;               // behind all figures
  void draw(Canvas& canvas) const;                   // before them

  struct Kind;

 private:
  const Kind* kind_ = nullptr;
  double time_ = 0;
};
