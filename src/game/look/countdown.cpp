#include "game/look/countdown.h"
#include <algorithm>
#include "base/frame.h"
#include "base/maths.h"
#include "engine/controls/label.h"
#include "game/rules/game_clock.h"

namespace {

constexpr const char* LATEST = "countdown";  // mark on the label: the number of the count that it shows

int64_t whole_seconds_left(double until) { return std::max<int64_t>(0, maths::ceil(until - game_clock::now())); }

Task count(Label& label, int64_t number, double until, std::function<Text(int64_t)> words, Action at_end) {
  for (int64_t left = whole_seconds_left(until); left > 0;) {
    // The clock is asked again for every second: the server may have set it right meanwhile.
    double until_next = until - game_clock::now() - double(left - 1);
    co_await seconds(std::min(until_next, 1.0));
    if (label.marks[LATEST].whole() != number) co_return;
    left = whole_seconds_left(until);
    label.text = words(left);
  }
  at_end();
}

}  // namespace

void countdown(Label& label, double until, std::function<Text(int64_t seconds)> words, Action at_end) {
  int64_t number = label.marks[LATEST].whole() + 1, left = whole_seconds_left(until);
  label.marks.set(LATEST, number);
  label.text = words(left);
  if (left > 0) count(label, number, until, std::move(words), std::move(at_end));
}
