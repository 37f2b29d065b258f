// The ranking as the server tells it.
#include <gtest/gtest.h>
#include "base/json.h"
#include "game/hub/places.h"
#include "game/look/seen_rows.h"
#include "game/rules/player_profile.h"
#include "stage/town.h"

namespace {

struct LeaderboardPage : testing::Test {
  Town town;
  Stage& stage = town.stage;

  void show(const Value& entries) {
    town.server.wire.on("/score", [reply = dict_of("entries", entries)](auto&) { return LoopbackServer::Answer{.body = json::write(reply)}; });
    places::open(town.game, "leaderboard");
    ASSERT_TRUE(stage.wait_for([this] { return stage.has("LeaderboardList"); }));
    stage.run(0.3);
  }
};

}  // namespace

TEST_F(LeaderboardPage, of_any_length_builds_what_is_seen_and_tells_who_somebody_is) {
  Value entries = Value::list();
  for (int i = 1; i <= 1000; i++) entries.push(dict_of("name", "Player " + std::to_string(i), "uid", std::to_string(10'000'000 + i), "hero_id", "jane", "damage", 1e6 - i));
  show(entries);
  SeenRows& rows = stage.get<SeenRows>("LeaderboardRows");
  ASSERT_EQ(rows.count(), 997);
  rows.set_offset(rows.range());
  stage.run();
  EXPECT_TRUE(stage.has("LeaderboardRow_1000"));
  EXPECT_FALSE(stage.has("LeaderboardRow_4"));
  for (const char* person : {"LeaderboardRow_1000", "LeaderboardPerson_2"}) {
    stage.press(person);
    ASSERT_TRUE(stage.wait_for([this] { return stage.has("PlayerCardPage"); })) << person;
    stage.key(Key::ESCAPE);
    stage.run(0.5);
    EXPECT_TRUE(!stage.has("PlayerCardPage") && stage.has("LeaderboardList")) << person;
  }
}

TEST_F(LeaderboardPage, shows_the_player_among_the_best_three_at_once) {
  town.give([](Value& state) { state.set("display_name", "Mali"); });
  town.sign_in();
  show(list_of(dict_of("name", "Somchai", "damage", 3000), dict_of("name", "Kanya", "damage", 2000), dict_of("name", " MALI", "damage", 1000)));
  ASSERT_TRUE(stage.has("LeaderboardOwnPlace"));
  const Vec2 marked = stage.get<Panel>("LeaderboardOwnPlace").on_screen().middle();
  EXPECT_TRUE(stage.get<Panel>("LeaderboardPodium_3").on_screen().has(marked));
}

TEST_F(LeaderboardPage, stays_usable_whatever_the_server_says) {
  const std::string endless(5000, 'W');
  show(list_of(7, Value(), dict_of("name", endless, "hero_id", endless, "damage", 1e300, "tag", 4), Value::dict(), dict_of("name", 5, "damage", "much"), dict_of("uid", endless), dict_of("damage", -1e300)));
  for (const char* person : {"LeaderboardPerson_1", "LeaderboardPerson_2", "LeaderboardRow_4"}) {
    stage.press(person);
    stage.run(0.3);
    if (stage.has("PlayerCardPage")) stage.key(Key::ESCAPE);
    stage.run(0.3);
  }
  stage.press("LeaderboardBack");
  EXPECT_FALSE(town.game.modal);
}

TEST_F(LeaderboardPage, shows_the_player_alone_where_nobody_can_say_how_strong_others_are) {
  town.give([](Value& state) { state.set("display_name", "Mali"); });
  town.sign_in();
  show(Value::list());
  town.server.fault({.path = "/score", .kind = Fault::REFUSE});
  town.server.wire.on("/score", [](auto&) { return LoopbackServer::Answer{.status = 500, .body = R"({"error": "Storage unavailable"})"}; });
  stage.press("CP");
  EXPECT_TRUE(stage.wait_for([this] { return stage.shows("Mali"); }));
}
