// An evening of fights and pages, drawn as on a screen: what they took is given back.
//
//   EVENING_MINUTES=60 EVENING_TELL=1 build/test/tests/test_evening --gtest_filter='Memory*'    an hour, and what it takes on the way
//   EVENING_SCREEN=1 …                                            the same in a window and in real time: memory by the minute, long frames
#include <gtest/gtest.h>
#include <malloc.h>
#include <cstdio>
#include <cstdlib>
#include <optional>
#include "base/edition.h"
#include "evening/a_year_later.h"
#include "evening/watch.h"
#include "stage/scratch.h"

namespace {

constexpr double MINUTE = 60;

// How much there is, and how much of it is in use: the rest is kept by the C library.
void tell(const Player& player, double began, const char* what) {
  if (!std::getenv("EVENING_TELL")) return;
  const struct mallinfo2 heap = mallinfo2();
  std::printf("%5.1f min  %4d MB, %4d in use  %s\n", (player.device.played() - began) / MINUTE, Watch::megabytes(), int((heap.uordblks + heap.hblkhd) / 1'000'000), what);
  std::fflush(stdout);
}

void draw(Player& player) { player.device.stage().app.capture(player.device.stage().tree().size()); }

// Sits in the camp until all has gone that is only kept for a while: one picture in each frame, and here a second has four.
int at_rest(Player& player, bool shown) {
  for (int second = 0; second < int(6 * MINUTE); second++) {
    player.hand.wait(1, shown ? 1.0 / 60 : 0.25);
    if (!shown) draw(player);
  }
  return Watch::megabytes();
}

}  // namespace

TEST(Memory, is_given_back_when_pages_and_fights_have_gone) {
  constexpr int MOST_MORE = 100;
  if (scratch::slowdown() > 1) GTEST_SKIP() << "the sanitizers keep what is given back";
  const double minutes = double(scratch::asked_for("EVENING_MINUTES", 6));
  Player player(nullptr);
  ASSERT_TRUE(player.sit_down());
  a_year_later(player);
  std::optional<Watch> watch;
  if (scratch::asked_for("EVENING_SCREEN", 0)) watch.emplace(player);
  const bool shown = watch && watch->shown();
  edition().threads = shown;                             // in real time pictures are read beside the game, as they are for players
  if (!shown && player.device.stage().app.capture({16, 16}).empty()) GTEST_SKIP() << "nothing can be drawn here";
  player.hand.done = [&player, shown] { if (!shown) draw(player); };
  const int first = at_rest(player, shown);
  const double began = player.device.played();
  tell(player, began, "the first minute");
  for (size_t i = 0; player.device.played() - began < minutes * MINUTE; i++) {
    const Wish& wish = all_wishes()[i % all_wishes().size()];
    player.pursue(i % 3 ? wish.name : "a mission");
    tell(player, began, wish.name);
  }
  const int last = at_rest(player, shown);
  tell(player, began, "at rest again");
  if (watch) watch->tell();
  EXPECT_LE(last, first + MOST_MORE) << "MB; in the first minute it took " << first;
}
