// How many pixels a moving scene gets: fewer where frames are slow for some seconds, more again where there is room.
#include <gtest/gtest.h>
#include "engine/canvas/sharpness.h"

namespace {

float play(Sharpness& sharpness, double seconds, double frame) {
  float fine = 1;
  for (double t = 0; t < seconds; t += frame) fine = sharpness.after(frame);
  return fine;
}

// Seconds until it is finer again.
double until_finer(Sharpness& sharpness) {
  const float before = sharpness.after(0);
  double t = 0;
  for (; t < 400 && sharpness.after(1.0 / 60) <= before; t += 1.0 / 60) {}
  return t;
}

}  // namespace

TEST(Sharpness, falls_while_frames_are_slow_and_comes_back_when_there_is_room) {
  Sharpness sharpness;
  EXPECT_EQ(play(sharpness, 60, 1.0 / 30), 1);           // quick enough for everybody
  EXPECT_EQ(play(sharpness, 0.4, 0.1), 1) << "a moment";
  for (int i = 0; i < 20; i++) EXPECT_EQ(sharpness.after(3), 1) << "a page that was read is no slow frame";
  const float less = play(sharpness, 2, 0.06);
  EXPECT_LT(less, 1);
  EXPECT_LT(play(sharpness, 10, 0.06), less);
  const float least = play(sharpness, 60, 0.2);
  EXPECT_GE(least, 0.5f);
  EXPECT_EQ(play(sharpness, 60, 1.0 / 35), least) << "no room for more";
  EXPECT_EQ(play(sharpness, 60, 1.0 / 60), 1);
}

TEST(Sharpness, falls_at_once_where_a_short_scene_would_be_over_before_that) {
  Sharpness sharpness;
  EXPECT_EQ(play(sharpness, 0.5, 0.15), 1) << "what is seen for the first time";
  EXPECT_EQ(play(sharpness, 0.3, 1.0 / 60), 1);
  EXPECT_EQ(play(sharpness, 1, 0.1), 0.5f);
}

TEST(Sharpness, tries_less_often_what_was_too_much) {
  Sharpness sharpness;
  play(sharpness, 5, 0.06);
  const double first = until_finer(sharpness);
  play(sharpness, 3, 0.06);
  const double second = until_finer(sharpness);
  play(sharpness, 3, 0.06);
  EXPECT_GT(second, 1.5 * first);
  EXPECT_GT(until_finer(sharpness), 1.5 * second);
}
