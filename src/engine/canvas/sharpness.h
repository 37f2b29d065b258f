// How finely a scene is drawn that is always in motion. Where its frames stay slow for some seconds, or crawl for a moment, it gets fewer
// pixels, and more again once there has been room for a while. When that was too much, the next try comes later.
#pragma once

class Sharpness {
 public:
  float after(double seconds);   // a frame that took so long: pixels for each of the window's, across as well as down

 private:
  void step(int by);

  int level_ = 0, frames_ = 0, crawling_ = 0;  // crawling: frames in a row
  double watched_ = 0;           // seconds in which those frames were drawn
  double quick_ = 0;             // seconds in a row that were
  double patience_ = 10, since_finer_ = 1e9;
};
