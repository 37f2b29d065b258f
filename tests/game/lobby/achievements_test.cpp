// Achievements: each step is paid once, and the camp says when there is more to claim.
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/lobby/achievements_page.h"
#include "game/rules/achievement_rules.h"
#include "game/rules/player_profile.h"
#include "stage/stage.h"

namespace {

struct Record {
  void open(const achievements_page::Look& look = {}) {
    achievements_page::open(game, look);
    stage.run(0.5);
  }
  std::string says(const char* name) { return stage.get<Button>(name).text->words(); }

  Stage stage;
  Game& game = stage.add<Game>();
  Value& state = game.profile->state;
};

}  // namespace

TEST(Achievements, clears_are_paid_step_by_step_and_once) {
  Record t;
  t.state.set("cleared", dict_of("stage_01", 2));
  t.state.set("stage_clears", dict_of("stage_01:2", 12));
  t.open({.chosen = "stage_01:2"});
  EXPECT_TRUE(t.stage.shows("Cleared 12 times"));
  const int64_t tickets = t.state["tickets"].whole(), axes = t.state["pick_axes"].whole();
  t.stage.press("AchievementClaim_10");
  t.stage.run(3.5);
  EXPECT_EQ(t.state["tickets"].whole(), tickets + 5);
  EXPECT_EQ(t.state["pick_axes"].whole(), axes + 5);
  EXPECT_EQ(t.says("AchievementClaim_5"), "Claim");
  EXPECT_EQ(t.says("AchievementClaim_10"), "Claimed");
  EXPECT_EQ(t.says("AchievementClaim_15"), "Not yet");
  EXPECT_TRUE(t.stage.get<Button>("AchievementClaim_10").disabled && t.stage.get<Button>("AchievementClaim_15").disabled);
  t.stage.press("AchievementTile_stage_01_1");         // won before clears were counted
  EXPECT_TRUE(t.stage.shows("Cleared once"));
}

TEST(Achievements, heroes_and_the_account_have_milestones) {
  Record t;
  t.state.set("owned_heroes", list_of("jane", "john", "rose", "joy"));
  t.open({.tab = "Heroes"});
  EXPECT_TRUE(t.stage.shows("3 / 3") && t.stage.shows("Achieved"));
  const int64_t axes = t.state["pick_axes"].whole();
  t.stage.press("AchievementMilestoneClaim");
  t.stage.run(3.5);
  EXPECT_EQ(t.state["pick_axes"].whole(), axes + 5);
  EXPECT_TRUE(t.stage.get<Button>("AchievementMilestoneClaim").disabled);
  t.state.set("account", "level", 10);
  t.open({.tab = "Account"});
  EXPECT_TRUE(t.stage.shows("Achieved"));
  EXPECT_FALSE(t.stage.has("AchievementMilestoneReward")) << "a level is an honour alone";
  t.stage.press("AchievementTile_power_0");
  EXPECT_TRUE(t.stage.has("AchievementMilestoneReward"));
}

TEST(Achievements, the_camp_calls_once_for_what_is_new) {
  Record t;
  t.state.set("stage_clears", dict_of("stage_01:1", 5));
  Control& camp = t.game.add<Control>();
  achievements_page::watch(t.game, camp);
  t.stage.run(4);
  EXPECT_TRUE(places::waits(t.game, "achievements"));
  EXPECT_FALSE(t.stage.shows("NEW ACHIEVEMENT")) << "it was there when the player came";
  t.state.set("stage_clears", dict_of("stage_01:1", 5, "stage_02:1", 5));
  t.stage.run(2);
  EXPECT_TRUE(t.stage.shows("1 achievement reward to claim"));
  t.stage.run(20);
  EXPECT_FALSE(t.stage.shows("achievement reward to claim"));
  t.state.set("coins", 5);
  t.stage.run(3);
  EXPECT_FALSE(t.stage.shows("achievement reward to claim"));
}
