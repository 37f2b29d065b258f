// Quests of who is signed in: the server pays, and pays once.
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "game/hub/places.h"
#include "game/rules/daily_status.h"
#include "game/rules/pass_rules.h"
#include "game/rules/progression_rules.h"
#include "game/rules/run_report.h"
#include "stage/town.h"

namespace {

Task renew(OnlineClient& client) { co_await client.renew(); }

void fetch_record(Town& town) {
  Task renewed = renew(*town.client);
  ASSERT_TRUE(town.stage.wait_for([&] { return renewed.done(); }));
}

}  // namespace

TEST(OnlineQuests, a_claim_pressed_twice_is_paid_once_and_all_are_claimed_in_one_press) {
  Town town;
  town.give([](Value& state) {
    progression_rules::daily(state);
    for (const char* counter : {"mission_runs", "world", "kills"}) state.set("daily", counter, 3);
  });
  fetch_record(town);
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

// A day of the server's is a day here, whatever the device's clock says.
TEST(OnlineQuests, are_paid_on_a_device_with_a_wrong_clock) {
  for (const double ahead : {clocks::DAY, -clocks::DAY}) {
    SCOPED_TRACE(ahead);
    Town town;
    town.server.late = ahead;
    town.give([](Value& state) { state.erase("daily"); });
    fetch_record(town);                                // the server has begun its day
    const std::string day = town.game.profile->state["daily"]["day"].text();
    EXPECT_NE(day, progression_rules::day(clocks::unix_time()));
    EXPECT_EQ(progression_rules::day(run_report::note(1, false, run_report::From::WAVE, false, town.game.rng).at), day) << "a kill counts for it";
    town.give([](Value& state) { state.set("daily", "kills", 1000); });
    fetch_record(town);
    const int64_t before = town.game.profile->state["tickets"].whole();
    places::open(town.game, "daily");
    town.stage.run(0.5);
    town.stage.press("QuestClaimAll");
    ASSERT_TRUE(town.settled());
    EXPECT_GT(town.game.profile->state["tickets"].whole(), before);

    town.client->remove();                             // from here on the device's own record counts
    town.stage.run();
    EXPECT_EQ(progression_rules::day(), progression_rules::day(clocks::unix_time()));
  }
}

// On a device that is five minutes slow yesterday's quests were gone while the page still counted down.
TEST(OnlineQuests, end_when_the_page_says_so) {
  Town town;
  clocks::advance(double(clocks::unix_time("2026-09-21T16:58:44")) - clocks::unix_time());
  town.server.late = -300;
  fetch_record(town);
  EXPECT_EQ(progression_rules::day(), "2026-09-22");
  EXPECT_NEAR(double(daily_status::seconds_left()), double(clocks::DAY - 224), 2);
}

// Over a thin line an answer may tell a time that is long over.
TEST(OnlineQuests, begin_their_day_once) {
  Town town;
  clocks::advance(double(clocks::unix_time("2026-09-21T16:59:57")) - clocks::unix_time());
  fetch_record(town);
  town.server.fault({.path = "/profile", .kind = Fault::SLOW, .seconds = 5});
  fetch_record(town);
  EXPECT_EQ(progression_rules::day(clocks::unix_time()), "2026-09-22") << "midnight passed while the answer was on its way";
  EXPECT_EQ(progression_rules::day(), "2026-09-22");
}

TEST(OnlinePass, a_reward_pressed_twice_is_paid_once_and_shown) {
  Town town;
  town.give([](Value& state) {
    pass_rules::initialize(state);
    state.set("season_pass", "xp", 200);
  });
  fetch_record(town);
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
