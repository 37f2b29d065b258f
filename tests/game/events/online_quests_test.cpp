// Quests of who is signed in: the server pays, and pays once.
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "game/hub/places.h"
#include "game/rules/pass_rules.h"
#include "game/rules/progression_rules.h"
#include "stage/town.h"

namespace {
Task renew(OnlineClient& client) { co_await client.renew(); }
}  // namespace

TEST(OnlineQuests, a_claim_pressed_twice_is_paid_once_and_all_are_claimed_in_one_press) {
  Town town;
  town.give([](Value& state) {
    progression_rules::daily(state);
    for (const char* counter : {"mission_runs", "world", "kills"}) state.set("daily", counter, 3);
  });
  Task renewed = renew(*town.client);
  ASSERT_TRUE(town.stage.wait_for([&] { return renewed.done(); }));
  std::vector<std::string> asked;
  town.server.service.carried_out = [&asked](const Value& envelope, const Value&) { asked.push_back(envelope["op"].text()); };
  auto tickets = [&town] { return town.server.service.record(town.player())["tickets"].whole(); };
  const int64_t before = tickets();
  places::open(town.game, "daily");
  town.stage.run(0.5);

  Button& claim = town.stage.get<Button>("DailyClaim_win_1");
  claim.press();
  claim.press();                                       // before the server has answered
  ASSERT_TRUE(town.settled());
  town.stage.run(3.5);
  EXPECT_EQ(tickets(), before + 3);
  EXPECT_EQ(asked, std::vector<std::string>({"profile_progression.claim_daily"}));
  EXPECT_TRUE(town.stage.get<Button>("DailyClaim_win_1").disabled);

  town.stage.press("QuestClaimAll");                   // three more quests; eighty points open four chests
  ASSERT_TRUE(town.settled());
  town.stage.run(0.5);
  EXPECT_TRUE(town.stage.shows("×24") && town.stage.shows("×15")) << "the card tells of all that has come in";
  town.stage.run(3.5);
  EXPECT_EQ(tickets(), before + 4 * 3 + 5 + 10);
  EXPECT_EQ(asked.size(), 1u + 1 + 4);
  EXPECT_TRUE(town.stage.get<Button>("QuestClaimAll").disabled);
  EXPECT_EQ(town.game.profile->state["tickets"].whole(), tickets());
}

TEST(OnlineQuests, say_why_they_pay_nothing_on_a_device_with_a_wrong_clock) {
  for (const double ahead : {0.0, double(clocks::DAY), -double(clocks::DAY)}) {
    Town town;
    town.server.late = ahead;
    Task renewed = renew(*town.client);
    ASSERT_TRUE(town.stage.wait_for([&] { return renewed.done(); }));
    for (const char* page : {"daily", "weekly"}) {
      places::open(town.game, page);
      town.stage.run(0.5);
      EXPECT_EQ(town.stage.shows("clock shows another day"), ahead != 0) << page << " " << ahead;
    }
  }
}

TEST(OnlinePass, a_reward_pressed_twice_is_paid_once_and_shown) {
  Town town;
  town.give([](Value& state) {
    pass_rules::initialize(state);
    state.set("season_pass", "xp", 200);
  });
  Task renewed = renew(*town.client);
  ASSERT_TRUE(town.stage.wait_for([&] { return renewed.done(); }));
  auto tickets = [&town] { return town.server.service.record(town.player())["tickets"].whole(); };
  const int64_t before = tickets();
  places::open(town.game, "pass");
  town.stage.run(0.5);

  Button& claim = town.stage.get<Button>("PassClaim_free_1");
  claim.press();
  claim.press();                                       // before the server has answered
  ASSERT_TRUE(town.settled());
  town.stage.run(0.5);
  EXPECT_EQ(tickets(), before + 1);
  EXPECT_TRUE(town.stage.has("RewardPopup"));
  EXPECT_TRUE(town.stage.get<Button>("PassClaim_free_1").disabled);
  EXPECT_FALSE(town.stage.has("PassTrouble"));
}
