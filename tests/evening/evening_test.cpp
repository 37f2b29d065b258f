// Evenings of play, by hand: each from the start of the game, through its controls only, at hundreds of times real time. Whatever
// the player meets is looked at after each step (checks.h); a fault is told with the story that led there and a picture of the moment.
//
//   EVENING_DAYS=14 build/test/tests/test_evening --gtest_filter='*weeks*'       as long as one likes, one evening after the other
//   EVENING_SEED=7  another player with other tastes        EVENING_STEPS=5000    how much the curious press
//   EVENING_TELL=1  the whole story as it happens           EVENING_CURVE=x.csv   how they get on (curve.h)
//   EVENING_TROUBLE=5  of a hundred presses meet a broken line to the server
#include <gtest/gtest.h>
#include <cstdlib>
#include <optional>
#include "base/clocks.h"
#include "base/package.h"
#include "evening/a_year_later.h"
#include "evening/curiosity.h"
#include "evening/curve.h"
#include "evening/neighbours.h"
#include "evening/player.h"
#include "stage/fate.h"
#include "stage/scratch.h"

namespace {

// Where somebody plays, and in which language.
struct Place { const char *name, *language; bool online; };
void PrintTo(const Place& place, std::ostream* out) { *out << place.name; }
std::string name_of(const testing::TestParamInfo<Place>& info) { return info.param.name; }

struct Evening : testing::TestWithParam<Place> {
  Evening() {
    fate::decide(seed);
    if (!GetParam().online) return;
    server.emplace();
    server->service.random.seed(seed);
    server->service.news = package::home("src/server/news.json");
    neighbours::move_in(server->service);
  }
  void expect_all(std::initializer_list<const char*> wishes) { for (const char* wish : wishes) EXPECT_TRUE(player().pursue(wish)) << wish; }
  Player& player() {
    if (player_) return *player_;
    player_.emplace(server ? &*server : nullptr, Player::Who{.seed = seed, .language = GetParam().language, .friends_name = server ? neighbours::names(server->service)[0] : ""});
    player_->troubled = double(scratch::asked_for("EVENING_TROUBLE", 0)) / 100;
    return *player_;
  }

  const uint64_t seed = scratch::asked_for("EVENING_SEED", 1);
  const testing::ScopedTrace again{__FILE__, __LINE__, "EVENING_SEED=" + std::to_string(seed)};
  std::optional<StandIn> server;

 private:
  std::optional<Player> player_;
};

constexpr Place ENGLISH{"in_english", "en", true}, THAI{"in_thai", "th", true}, OFFLINE{"without_a_server", "en", false};

}  // namespace

using FirstEvening = Evening;
TEST_P(FirstEvening, brings_a_newcomer_everywhere) {
  ASSERT_TRUE(player().sit_down());
  expect_all({"a mission", "better gear", "new cards", "something from the shop", "a stronger card", "the collection", "a garden", "quest rewards", "the pass"});
  if (server) expect_all({"a gift code", "the calendar", "a word with others", "a guild", "another language", "to sign out"});
}
INSTANTIATE_TEST_SUITE_P(Plays, FirstEvening, testing::Values(ENGLISH, THAI, OFFLINE), name_of);

using LaterEvening = Evening;
TEST_P(LaterEvening, has_everything_to_offer) {
  ASSERT_TRUE(player().sit_down());
  a_year_later(player());
  expect_all({"other letters", "other colours", "a boss", "better gear", "stronger gear", "rarer cards", "a talent", "gems", "a meal", "achievements", "a new look", "the ranking", "an endless run"});
  if (server) expect_all({"the mail", "a bargain", "to sell something", "a treat for Cash", "to write a letter", "a friend", "the world boss"});
}
INSTANTIATE_TEST_SUITE_P(Plays, LaterEvening, testing::Values(ENGLISH, THAI, OFFLINE), name_of);

using CuriousEvening = Evening;
TEST_P(CuriousEvening, meets_no_defect) {
  ASSERT_TRUE(player().sit_down());
  a_year_later(player());
  player().troubled = double(scratch::asked_for("EVENING_TROUBLE", 2)) / 100;
  Curiosity(player()).explore(int(scratch::asked_for("EVENING_STEPS", 400)));
}
INSTANTIATE_TEST_SUITE_P(Plays, CuriousEvening, testing::Values(ENGLISH, THAI, OFFLINE), name_of);

// Each hero has skills, colours and a display of their own.
using Heroes = Evening;
TEST_P(Heroes, all_fight) {
  const int64_t fights = scratch::asked_for("EVENING_FIGHTS", 0);
  if (!fights) GTEST_SKIP() << "EVENING_FIGHTS says how many";
  ASSERT_TRUE(player().sit_down());
  a_year_later(player());
  for (int64_t i = 0; i < fights; i++) EXPECT_TRUE(player().pursue("a mission"));
}
INSTANTIATE_TEST_SUITE_P(Plays, Heroes, testing::Values(ENGLISH, THAI, OFFLINE), name_of);

// Every evening some of what they want, as they like; the rest of the day the device lies in a pocket.
using Weeks = Evening;
TEST_P(Weeks, of_evenings) {
  const int64_t days = int64_t(scratch::asked_for("EVENING_DAYS", 0));
  if (!days) GTEST_SKIP() << "EVENING_DAYS says how many";
  std::optional<Curve> curve;
  for (int64_t day = 0; day < days && !HasFatalFailure(); day++) {
    ASSERT_TRUE(player().sit_down()) << "day " << day;
    if (const char* file = std::getenv("EVENING_CURVE"); file && !curve) curve.emplace(player(), file);
    const double began = player().device.played();
    for (const Wish& wish : all_wishes()) {
      if (!player().taste.chance(wish.daily)) continue;
      const bool came_true = player().pursue(wish.name);
      if (curve) curve->note(wish.name, came_true);
    }
    const double evening = player().device.played() - began;
    player().leave();
    if (server) neighbours::trade(server->service);
    clocks::advance(clocks::DAY - evening);
  }
}
INSTANTIATE_TEST_SUITE_P(Plays, Weeks, testing::Values(ENGLISH, THAI, OFFLINE), name_of);
