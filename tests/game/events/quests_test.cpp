// The DAILY group: what is due can be claimed, once, and a new day begins while one looks.
#include "base/clocks.h"
#include "game/events/event_centre.h"
#include "game/events/quests.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/rules/weekly_rules.h"
#include "stage/stage.h"

namespace {

struct Today {
  explicit Today(const char* utc = "2026-09-23T05:00:00") {  // a Wednesday
    clocks::drive(double(clocks::unix_time(utc)));
    progression_rules::daily(state);
    weekly_rules::initialize(state);
  }
  void open(const char* place) {
    places::open(game, place);
    stage.run(0.5);
  }
  void press(const char* name) {
    stage.press(name);
    stage.run(3.5);                                    // the card that says what came in has gone
  }
  // What a press brings: tickets, pick axes.
  std::pair<int64_t, int64_t> paid(const char* name) {
    const int64_t tickets = state["tickets"].whole(), axes = state["pick_axes"].whole();
    press(name);
    return {state["tickets"].whole() - tickets, state["pick_axes"].whole() - axes};
  }
  bool rests(const char* name) { return stage.get<Button>(name).disabled; }

  Stage stage;
  Game& game = stage.add<Game>();
  Value& state = game.profile->state;
};

using Paid = std::pair<int64_t, int64_t>;

}  // namespace

TEST(Quests, what_is_due_is_claimed_once_and_counts_toward_the_chests) {
  Today t;
  t.state.set("daily", "mission_runs", 5);
  t.state.set("daily", "kills", 640);
  t.open("daily");
  EXPECT_TRUE(t.stage.shows("640 / 1,000"));
  EXPECT_TRUE(t.stage.shows("3 / 3")) << "more than was asked for is not counted";
  EXPECT_TRUE(t.rests("DailyClaim_kill_1000"));
  EXPECT_TRUE(t.rests("DailyPointBox_20"));
  EXPECT_EQ(t.paid("DailyClaim_win_3"), Paid(3, 0));
  EXPECT_TRUE(t.rests("DailyClaim_win_3"));
  EXPECT_EQ(t.paid("DailyPointBox_20"), Paid(5, 0));
  EXPECT_TRUE(t.rests("DailyPointBox_20"));
  EXPECT_TRUE(t.rests("DailyPointBox_40"));
}

TEST(Quests, one_press_claims_all_quests_and_the_chests_that_they_reach) {
  Today t;
  for (const char* counter : {"mission_runs", "world", "kills", "hunts", "draws"}) t.state.set("daily", counter, 1000);
  t.open("daily");
  EXPECT_EQ(t.paid("QuestClaimAll"), Paid(7 * 3 + 5 + 10 + 10, 5 + 10 + 10));
  EXPECT_TRUE(t.rests("QuestClaimAll"));
  EXPECT_TRUE(t.stage.shows("100") && !t.stage.shows("140"));

  t.state.set("weekly", "wins", 20);
  t.open("weekly");
  EXPECT_TRUE(t.stage.shows("2 / 5")) << "of the week's other quests";
  EXPECT_EQ(t.paid("QuestClaimAll"), Paid(20, 0));
  EXPECT_TRUE(t.rests("QuestClaimAll") && t.rests("WeeklyClaim_win_10"));
}

TEST(Quests, the_steps_of_the_week_pay_for_what_was_claimed_day_by_day) {
  Today t;
  t.state.set("weekly", "daily_claims", 24);
  t.open("weekly_progress");
  EXPECT_TRUE(t.stage.shows("24 / 30"));
  struct Case { const char* step; Paid paid; };
  for (const Case& one : {Case{"ProgressClaim_5", {10, 0}}, {"ProgressClaim_20", {10, 10}}}) {
    EXPECT_EQ(t.paid(one.step), one.paid) << one.step;
    EXPECT_TRUE(t.rests(one.step));
  }
  EXPECT_TRUE(t.rests("ProgressClaim_25"));
  t.state.set("weekly", "daily_claims", 35);
  t.open("weekly_progress");
  EXPECT_TRUE(t.stage.shows("35 / 30"));
}

TEST(Quests, a_new_day_begins_while_the_page_is_open) {
  Today t("2026-09-27T16:59:50");                      // ten seconds before Monday, where the game lives
  t.state.set("daily", "mission_runs", 1);
  t.state.set("weekly", "wins", 10);
  t.open("weekly");
  EXPECT_TRUE(t.stage.shows("00:00:10"));
  EXPECT_FALSE(t.rests("WeeklyClaim_win_10"));
  t.stage.run(11);
  EXPECT_TRUE(t.rests("WeeklyClaim_win_10"));
  EXPECT_TRUE(t.stage.shows("6 d 23:59:5"));
  t.stage.press("EventTab_DailyQuest");
  EXPECT_TRUE(t.rests("DailyClaim_win_1"));
  EXPECT_TRUE(t.stage.shows("23:59:5"));
}

TEST(Quests, a_claim_that_cannot_be_saved_is_none_and_says_why) {
  Today t;
  t.state.set("daily", "mission_runs", 1);
  t.game.profile->persistent = true;
  t.game.profile->path = "/proc/nowhere/save.json";
  t.open("daily");
  EXPECT_EQ(t.paid("DailyClaim_win_1"), Paid(0, 0));
  EXPECT_FALSE(t.rests("DailyClaim_win_1"));
  EXPECT_TRUE(t.stage.has("QuestTrouble"));
}

TEST(EventCentre, opens_at_any_tab_and_tells_what_nobody_knows_as_still_to_come) {
  Today t;
  event_centre::open(t.game, "Weekly Quest");
  EXPECT_TRUE(t.stage.shows("WEEKLY QUEST") && t.stage.has("QuestClaimAll"));
  event_centre::open(t.game, "Raffle");
  EXPECT_TRUE(t.stage.shows("RAFFLE") && t.stage.shows("COMING SOON"));
  t.stage.press("EventTab_Pass");
  EXPECT_TRUE(t.stage.shows("PASS"));
}

TEST(EventCentre, the_camps_button_calls_for_every_tab_and_is_grey_while_there_is_none) {
  Today t;
  Button& daily = event_centre::button(t.game, t.game, "Daily", {20, 20, 150, 50});
  t.stage.run();
  auto calls = [&] { return static_cast<Control*>(daily.find("NotificationDot"))->visible; };
  EXPECT_FALSE(calls());
  t.state.set("weekly", "daily_claims", 5);
  t.stage.run(0.3);
  EXPECT_TRUE(calls());
  t.stage.press(daily);
  EXPECT_TRUE(t.stage.has("QuestClaimAll"));
  EXPECT_TRUE(t.stage.get("EventTab_Progress").find("NotificationDot")->as_item()->shown());
  EXPECT_FALSE(t.stage.get("EventTab_DailyQuest").find("NotificationDot")->as_item()->shown());
}
