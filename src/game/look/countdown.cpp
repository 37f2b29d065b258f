#include "game/look/countdown.h"
#include <algorithm>
#include "base/duration.h"
#include "base/frame.h"
#include "base/maths.h"
#include "engine/controls/label.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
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

Text time_left(int64_t seconds) {
  constexpr int64_t HOUR = 3600, DAY = 24 * HOUR;
  if (seconds >= DAY) return fill(both("%d d %d h", "%d วัน %d ชม."), seconds / DAY, seconds % DAY / HOUR);
  return exact(duration::hours(seconds));
}

Panel& clock_pill_ground(Node& parent, Rect at) {
  constexpr Color CREAM = rgb(0xfff6de), RIM = rgb(0xeed49a), BRASS = rgb(0xc9923a), HANDS = warm_glass::BROWN;
  const float middle = at.height / 2, face = at.height * 0.28f;
  Panel& ground = slip(parent, at, CREAM, middle, RIM, 1);
  ground.drawn.connect([=](Canvas& canvas) {
    const Vec2 heart{middle + 2, middle};
    canvas.disc(heart, face, BRASS);
    canvas.disc(heart, face * 0.76f, WHITE);
    canvas.line(heart, heart - Vec2(0, face * 0.5f), face * 0.2f, HANDS);
    canvas.line(heart, heart + Vec2(face * 0.36f, face * 0.18f), face * 0.2f, HANDS);
  });
  return ground;
}

Label& clock_pill(Pages& game, Node& parent, Rect at, double until, std::function<Text(int64_t)> words, Action at_end) {
  const float left = clock_pill_margin(at.height);
  Label& label = game.label(clock_pill_ground(parent, at), Text(), {left, 0, at.width - left - 8, at.height}, int(at.height * 0.48f)).aligned(Across::LEFT);
  label.set_font(ui_fonts::bold());
  label.ellipsis = true;
  countdown(label, until, words ? std::move(words) : time_left, std::move(at_end));
  thai_wrap::fit(label, label.text_size, 9, 1);
  return label;
}
