// A text of the run's documents whose numbers stand beside it in the same record, so that players read the numbers that work:
//   "ATK +{atk}% for {duration} seconds."             a bonus to a stat; what a percent sign follows is a share
//   "{Count} strong monsters carry Wood."             spelled out
//   "{regen_value/duration}% every second"            one by the other
#pragma once
#include <string>
#include "base/locale.h"
#include "base/value.h"

struct RunText {
  std::string words;
  Value record;
  Text text() const;
};
