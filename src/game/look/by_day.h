// Pages name their colours by day. In a dark theme a pale fill becomes its own shade on dark paper, and a deep ink its own
// light, so every page is written once.
#pragma once
#include "game/look/warm_glass.h"

Color dyed(Color fill);  // of a surface; strong colours stay: bars, badges and medals are the same by night
Color inked(Color ink);  // of words on paper or glass
Color lit(Color ink);    // of words on a coloured row, which need more light

// What is built while one of these lives is built by day, in the light theme of the same tone: halls that are bright in
// every theme, cards at the pointer.
class ByDay {
 public:
  ByDay();
  ByDay(const ByDay&) = delete;
  ~ByDay();

 private:
  warm_glass::Palette before_;
};
