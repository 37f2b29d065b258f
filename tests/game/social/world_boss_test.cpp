// The page of the world boss, with a server behind it.
#include <gtest/gtest.h>
#include <algorithm>
#include "base/clocks.h"
#include "base/edition.h"
#include "base/text.h"
#include "game/goods/reward_popup.h"
#include "game/rules/player_profile.h"
#include "game/social/social_client.h"
#include "game/social/world_boss_page.h"
#include "stage/town.h"

namespace {

struct WorldBoss : testing::Test {
  Town town;
  Stage& stage = town.stage;

  WorldBoss() { clocks::drive(double(clocks::unix_time("2026-09-21T12:00:00"))); }
  Value by(const char* route, const Value& payload) {
    const std::string token = town.server.service.open_session(town.player(), true);
    return town.server.service.answer({"POST", "/social", token, dict_of("route", route, "payload", payload)}).body["reply"];
  }
  void fight(double damage) { by("/raid/finish", dict_of("run_id", by("/raid/start", dict_of("kind", "world", "hero", "jane"))["run_id"], "damage", damage)); }
  int64_t claims() const {
    const auto& calls = town.server.wire.calls;
    return std::count_if(calls.begin(), calls.end(), [](const auto& call) { return text::contains(call.body, "/world/claim"); });
  }
  bool open() {
    world_boss_page::open(town.game);
    return stage.wait_for([this] { return stage.has("DamageRewards"); });
  }
};

}  // namespace

TEST_F(WorldBoss, gives_what_was_reached_and_stops_where_the_server_refuses) {
  fight(600e6);
  ASSERT_TRUE(open());
  stage.run(1);
  EXPECT_TRUE(stage.shows("600m") && stage.shows("2 / 4 steps"));
  const int64_t crystals = town.game.profile->state["crystals"].whole(), tickets = town.game.profile->state["tickets"].whole();
  town.server.fault({.op = "/world/claim", .kind = Fault::REFUSE, .status = 503});
  stage.press("ClaimDamageRewards");
  ASSERT_TRUE(stage.wait_for([this] { return stage.shows("REQUEST NOT COMPLETED"); }));
  stage.press("Back");
  ASSERT_TRUE(stage.wait_for([this] { return stage.has("ClaimDamageRewards"); }));
  stage.run(0.5);
  stage.press("ClaimDamageRewards");
  ASSERT_TRUE(stage.wait_for([this] { return stage.has("ClaimDamageRewards") && stage.get<Button>("ClaimDamageRewards").disabled; }));
  EXPECT_EQ(town.game.profile->state["crystals"].whole(), crystals + 150);
  EXPECT_EQ(town.game.profile->state["tickets"].whole(), tickets + 3);
  stage.run(4);                                        // the card that says what came in has gone
  stage.press("AttemptReward_0");
  ASSERT_TRUE(town.settled());
  EXPECT_EQ(town.game.profile->state["tickets"].whole(), tickets + 6);
}

TEST_F(WorldBoss, tells_what_came_in_before_a_refusal_and_asks_for_no_more) {
  fight(6e9);
  ASSERT_TRUE(open());
  stage.run(1);
  const int64_t crystals = town.game.profile->state["crystals"].whole();
  town.server.fault({.op = "/world/claim", .kind = Fault::SLOW, .times = 1, .seconds = 0.01});
  town.server.fault({.op = "/world/claim", .kind = Fault::REFUSE, .status = 409, .text = "Already claimed"});
  stage.press("ClaimDamageRewards");
  ASSERT_TRUE(stage.wait_for([this] { return stage.shows("REQUEST NOT COMPLETED"); }));
  EXPECT_EQ(claims(), 2) << "of three";
  EXPECT_EQ(town.game.profile->state["crystals"].whole(), crystals + 50);
  EXPECT_TRUE(stage.has(reward_popup::NAME) && stage.shows("×50"));
}

TEST_F(WorldBoss, pays_an_impatient_hand_once_and_complains_of_nothing) {
  fight(600e6);
  ASSERT_TRUE(open());
  stage.run(1);
  const int64_t crystals = town.game.profile->state["crystals"].whole();
  town.server.fault({.op = "/world/claim", .kind = Fault::SLOW, .times = 2, .seconds = 1});
  for (int presses = 0; presses < 3; presses++) {
    stage.press("ClaimDamageRewards");
    stage.run(0.2);
  }
  stage.run(4);
  EXPECT_EQ(claims(), 2);
  EXPECT_FALSE(stage.shows("REQUEST NOT COMPLETED"));
  EXPECT_EQ(town.game.profile->state["crystals"].whole(), crystals + 150);
}

// Each step is claimed by itself, and each answer takes its time: one card says all that came in.
TEST_F(WorldBoss, shows_its_rewards_at_once_however_slow_the_line_is) {
  for (double seconds : {0.4, 1.5}) {
    SCOPED_TRACE(seconds);
    fight(600e6);
    ASSERT_TRUE(open());
    stage.run(1);
    town.server.fault({.op = "/world/claim", .kind = Fault::SLOW, .times = 2, .seconds = seconds});
    stage.press("ClaimDamageRewards");
    std::vector<std::string> cards;
    for (const double until = clocks::running() + 2 * seconds + 6; clocks::running() < until;) {
      stage.run(0.05);
      const Control* card = town.game.find<Control>(reward_popup::NAME);
      std::string amount = card && !card->marks.has("going") && stage.shows("×150") ? "150" : card ? "less" : "";
      if (cards.empty() ? !amount.empty() : cards.back() != amount) cards.push_back(amount);
    }
    ASSERT_FALSE(cards.empty());
    EXPECT_EQ(cards[0], "150");
    clocks::advance(clocks::DAY);
  }
}

TEST_F(WorldBoss, opens_before_the_eyes_of_whoever_waits_there) {
  clocks::drive(double(clocks::unix_time("2026-09-21T10:59:55")));
  ASSERT_TRUE(open());
  EXPECT_TRUE(stage.get<Button>("WorldBossChallenge").disabled);
  ASSERT_TRUE(stage.wait_for([this] { return stage.has("WorldBossChallenge") && !stage.get<Button>("WorldBossChallenge").disabled; }));
  EXPECT_TRUE(stage.shows("Challenge / 3 left today"));
}

TEST_F(WorldBoss, says_that_nobody_answers_and_comes_with_the_next_try) {
  town.server.fault({.path = "/social", .kind = Fault::LOSE_REQUEST});
  world_boss_page::open(town.game);
  ASSERT_TRUE(stage.wait_for([this] { return stage.has("Retry"); }));
  stage.press("Retry");
  EXPECT_TRUE(stage.wait_for([this] { return stage.has("DamageRewards"); }));
}

TEST_F(WorldBoss, tells_whoever_plays_alone_that_it_is_played_online) {
  town.game.profile = make<PlayerProfile>();
  edition().developer = false;
  world_boss_page::open(town.game);
  EXPECT_TRUE(stage.wait_for([this] { return stage.shows("Available online only"); }));
}
