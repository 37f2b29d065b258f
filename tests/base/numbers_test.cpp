#include <gtest/gtest.h>
#include <map>
#include "base/clocks.h"
#include "base/color.h"
#include "base/geometry.h"
#include "base/hashes.h"
#include "base/maths.h"
#include "base/random.h"
#include "stage/scratch.h"

namespace {

// The generator as its author publishes it, with his own first numbers as a check.
struct Reference {
  uint64_t state = 0, stream;
  Reference(uint64_t seed, uint64_t stream_) : stream(stream_) { next(); state += seed; next(); }
  uint32_t next() {
    uint64_t old = state;
    state = old * 6364136223846793005ULL + stream;
    uint32_t mixed = uint32_t(((old >> 18u) ^ old) >> 27u), turn = uint32_t(old >> 59u);
    return (mixed >> turn) | (mixed << ((-turn) & 31));
  }
};

}  // namespace

TEST(Random, is_pcg32) {
  Reference published(42, 54 << 1 | 1);
  for (uint32_t n : {0xa15c02b7u, 0x7b47f409u, 0xba1d3330u, 0x83d2f293u, 0xbfa4784bu, 0xcbed606eu}) ASSERT_EQ(published.next(), n);
  Reference reference(42, 1442695040888963407u);
  Random rng(42);
  for (int i = 0; i < 100; i++) ASSERT_EQ(rng.bits(), reference.next());
}

TEST(Random, its_state_can_be_put_back) {
  Random rng(7);
  rng.unit();
  uint64_t state = rng.state();
  std::vector<int64_t> first, second;
  for (int i = 0; i < 20; i++) first.push_back(rng.whole(-1000, 1000));
  rng.set_state(state);
  for (int i = 0; i < 20; i++) second.push_back(rng.whole(-1000, 1000));
  EXPECT_EQ(first, second);
}

TEST(Random, ranges_are_closed_and_even) {
  Random rng(3);
  std::map<int64_t, int> counts;
  for (int i = 0; i < 30'000; i++) counts[rng.whole(-1, 1)]++;
  ASSERT_EQ(counts.size(), 3u);
  for (auto [n, count] : counts) EXPECT_NEAR(count, 10'000, 400) << n;
  EXPECT_EQ(rng.whole(5, 5), 5);
  EXPECT_EQ(rng.whole(5, 1), 5);
  int negative = 0;
  for (int i = 0; i < 1000; i++) negative += rng.whole(INT64_MIN, INT64_MAX) < 0;
  EXPECT_NEAR(negative, 500, 100);
  for (int i = 0; i < 10'000; i++) {
    double n = rng.unit();
    ASSERT_TRUE(n >= 0 && n < 1);
  }
  EXPECT_FALSE(rng.chance(0));
  EXPECT_TRUE(rng.chance(1));
}

TEST(Random, shuffle_gives_every_order_alike) {
  Random rng(11), same(11);
  std::map<std::vector<int>, int> orders;
  for (int i = 0; i < 12'000; i++) {
    std::vector<int> items{1, 2, 3};
    rng.shuffle(items);
    orders[items]++;
  }
  ASSERT_EQ(orders.size(), 6u);
  for (const auto& [order, count] : orders) EXPECT_NEAR(count, 2000, 250);
  std::vector<int> items{1, 2, 3, 4}, by_hand = items;  // the draws are part of the rules: from the last place down, both ends included
  Random again = same;
  same.shuffle(items);
  for (int64_t i = 3; i > 0; i--) std::swap(by_hand[size_t(i)], by_hand[size_t(again.whole(0, i))]);
  EXPECT_EQ(items, by_hand);
}

TEST(Maths, edges) {
  struct { double n; int64_t round, cut, floor, ceil; } cases[] = {{2.5, 3, 2, 2, 3}, {-2.5, -3, -2, -3, -2}, {0.49999999999999994, 0, 0, 0, 1},
                                                                   {1e30, INT64_MAX, INT64_MAX, INT64_MAX, INT64_MAX}, {std::nan(""), 0, 0, 0, 0}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.n);
    EXPECT_EQ(maths::round(c.n), c.round);
    EXPECT_EQ(maths::cut(c.n), c.cut);
    EXPECT_EQ(maths::floor(c.n), c.floor);
    EXPECT_EQ(maths::ceil(c.n), c.ceil);
  }
  EXPECT_EQ(maths::snap(150, 100), 200);
  EXPECT_EQ(maths::snap(-150, 100), -100);  // halves upward
  EXPECT_EQ(maths::wrap(int64_t(-1), 6), 5);
  EXPECT_EQ(maths::wrap(int64_t(3), 0), 0);
  EXPECT_NEAR(maths::wrap(-0.25, 1.0), 0.75, 1e-12);
  EXPECT_EQ(maths::smoothstep(0.35, 1, 0.2), 0);
  EXPECT_EQ(maths::smoothstep(0, 1, 0.5), 0.5);
  EXPECT_EQ(maths::toward(1, 3, 5), 3);
  EXPECT_EQ(maths::toward(3, 1, 0.5), 2.5);
  EXPECT_TRUE(maths::near(0.1 + 0.2, 0.3));
  EXPECT_FALSE(maths::near(1, 1.001));
}

TEST(Color, texts_and_mixing) {
  EXPECT_EQ(Color::from_text("#299d49"), rgb(0x299d49));
  EXPECT_TRUE(Color::from_text("299d4980").near(rgb(0x299d49, 0.502)));
  EXPECT_EQ(Color::from_text("29 d49", BLACK), BLACK);
  EXPECT_EQ(rgb(0x299d49).hex(), "299d49");
  EXPECT_EQ(Color(1.25, -1, 0.5).hex(), "ff0080");
  EXPECT_TRUE(Color::hsv(1.0 / 3, 1, 1).near({0, 1, 0}));
  EXPECT_TRUE(Color::hsv(-2.0 / 3, 0.5, 1).near({0.5, 1, 0.5}));
  EXPECT_TRUE(BLACK.lighter(0.25).near({0.25, 0.25, 0.25}));
}

TEST(Geometry, a_transform_and_its_inverse_cancel) {
  Transform t = Transform::of({10, 20}, 0.5, {2, 3}) * Transform::of({-3, 4}, -1.2);
  Vec2 p = t.inverse() * (t * Vec2(7, 8));
  EXPECT_NEAR(p.x, 7, 1e-4);
  EXPECT_NEAR(p.y, 8, 1e-4);
  EXPECT_NEAR((Transform::of({}, maths::PI / 2) * Vec2(1, 0)).y, 1, 1e-6);  // clockwise: right turns down
  EXPECT_NEAR(geometry::distance_to_segment({5, 3}, {0, 0}, {4, 0}), std::sqrt(10.0f), 1e-5);
  EXPECT_EQ(geometry::distance_to_segment({3, 4}, {0, 0}, {0, 0}), 5);
  EXPECT_EQ(Rect(10, 0, 200, 50).fit({16, 8}), Rect(60, 0, 100, 50));

  geometry::Line outline = geometry::rounded_outline({10, 10, 40, 20}, 0), places = geometry::evenly(outline, 12);
  EXPECT_EQ(geometry::length(outline), 120);
  ASSERT_EQ(places.size(), 12u);
  EXPECT_EQ(places[1], Vec2(50, 20));
  EXPECT_EQ(places[2], Vec2(50, 30));
  EXPECT_EQ(places[11], Vec2(40, 10));
  EXPECT_NEAR(geometry::length(geometry::rounded_outline({0, 0, 40, 40}, 100)), 40 * maths::PI, 0.3);  // no rounder than a circle
}

TEST(Clocks, dates_there_and_back) {
  using namespace clocks;
  struct { int64_t time; int year, month, day, hour, weekday; } cases[] = {
    {0, 1970, 1, 1, 0, 4}, {951782400, 2000, 2, 29, 0, 2}, {1798740000, 2026, 12, 31, 18, 4}, {-1, 1969, 12, 31, 23, 3}, {4107542400, 2100, 3, 1, 0, 1}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.time);
    Date d = date(c.time);
    EXPECT_EQ(std::vector({d.year, d.month, d.day, d.hour, d.weekday}), std::vector({c.year, c.month, c.day, c.hour, c.weekday}));
    EXPECT_EQ(unix_time(d), c.time);
  }
  EXPECT_EQ(unix_time("2026-12-31T18:00:00.123+07:00"), 1798740000);
  for (const char* bad : {"", "2026-12-31", "2026-13-31T18:00:00", "2026-02-30T18:00:00", "2026-12-31T24:00:00", "yesterday, at noon."}) EXPECT_EQ(unix_time(bad), 0) << bad;
}

TEST(Clocks, follow_a_machine_that_travels) {
  const char* home = getenv("TZ");
  const std::string before = home ? home : "";
  for (const auto& [zone, hour] : {std::pair("UTC0", 12), {"ICT-7", 19}, {"UTC0", 12}}) {
    setenv("TZ", zone, 1);
    EXPECT_EQ(clocks::local_date(clocks::unix_time("2026-09-21T12:00:00")).hour, hour) << zone;
  }
  if (home) setenv("TZ", before.c_str(), 1);
  else unsetenv("TZ");
}

TEST(Clocks, stand_still_until_tests_move_them) {
  EXPECT_EQ(clocks::unix_time(), scratch::START);
  clocks::advance(1.5);
  EXPECT_EQ(clocks::unix_time(), scratch::START + 1.5);
  EXPECT_EQ(clocks::running_ms(), 1500);
  clocks::release();
  EXPECT_NE(clocks::unix_time(), scratch::START + 1.5);
}

TEST(Hashes, digests_and_packed_texts) {
  EXPECT_EQ(hashes::sha256("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
  EXPECT_EQ(hashes::secret_hex(20).size(), 40u);
  EXPECT_NE(hashes::secret_hex(20), hashes::secret_hex(20));
  const unsigned char packed[] = {0x1f, 0x8b, 8, 0, 0, 0, 0, 0, 0, 3, 0x4b, 0x4c, 0x4a, 6, 0, 0xc2, 0x41, 0x24, 0x35, 3, 0, 0, 0};  // "abc"
  std::string_view bytes(reinterpret_cast<const char*>(packed), sizeof packed);
  EXPECT_EQ(hashes::gunzip(bytes), "abc");
  EXPECT_FALSE(hashes::gunzip(bytes, 2));
  EXPECT_FALSE(hashes::gunzip(bytes.substr(0, 15)));
  EXPECT_FALSE(hashes::gunzip("no gzip"));
  EXPECT_FALSE(hashes::gunzip(""));
}
