// Boss hunts: when they can begin, and when a beaten boss is back.
#include "base/clocks.h"
#include "base/format.h"
#include "base/package.h"
#include "game/lobby/boss_page.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "stage/stash.h"
#include "stage/stage.h"

namespace {

struct Hunter {
  Button& start() { return stage.get<Button>("BossDeploy"); }

  Stage stage;
  Game& game = stage.add<Game>();
  Value& state = game.profile->state;
};

}  // namespace

TEST(BossPage, says_how_the_hunt_stands_and_why_it_cannot_begin) {
  struct Case { int cleared; bool won, daily, full; const char *ring, *status, *button; bool ready; };
  constexpr Case CASES[] = {
    {3, false, false, false, "3 / 5",    "Clear Diff 5 first",       "Clear Diff 5 first",       false},
    {5, false, false, false, "READY",    "Not defeated today",       "Prepare",                  true},
    {5, true,  false, false, "READY",    "Defeated today",           "Prepare",                  true},
    {5, false, true,  false, "READY",    "Not defeated today",       "Prepare",                  true},
    {5, true,  true,  false, "06:30:00", "Defeated today",           "Respawns in 06:30:00",     false},
    {5, true,  true,  true,  "06:30:00", "Stash full / clear items", "Stash full / clear items", true},   // it leads to where room is made
  };
  for (const Case& c : CASES) {
    Hunter t;
    clocks::drive(double(clocks::unix_time("2026-12-31T17:00:00") - 6 * 3600 - 1800));
    package::pretend("data/build.json", dict_of("boss_daily_reset", c.daily));
    fill_stash(t.game, c.full ? 63 : 10);
    t.state.set("cleared", "stage_02", c.cleared);
    if (c.won) t.state.set("boss_wins", "stage_02", progression_rules::day());
    boss_page::open(t.game, "stage_02");
    EXPECT_TRUE(t.stage.shows(c.ring)) << c.ring;
    EXPECT_EQ(t.stage.get<Label>("BossStatus").text->shown(), c.status);
    EXPECT_EQ(t.start().text->shown(), c.button);
    EXPECT_EQ(!t.start().disabled, c.ready) << c.button;
  }
}

TEST(BossPage, a_full_stash_leads_to_where_room_is_made) {
  Hunter t;
  fill_stash(t.game, 63);
  for (const auto& [uid, piece] : Value(t.state["gear"]).entries()) t.state.set("gear", uid, "level", 0);
  boss_page::open(t.game, "stage_02");
  t.stage.run(0.3);
  t.stage.press("BossDeploy");
  t.stage.run(0.3);
  EXPECT_FALSE(t.stage.get<Button>("FusionAutoPick").disabled) << "COMBINE, where most can be used up";

  for (const auto& [uid, piece] : Value(t.state["gear"]).entries()) t.state.set("gear", uid, "tier", "ur");
  boss_page::open(t.game, "stage_02");
  t.stage.run(0.5);
  t.stage.press("BossDeploy");
  t.stage.run(0.3);
  EXPECT_TRUE(t.stage.shows("Stash Expansion")) << "nothing of it can be combined";
}

TEST(BossPage, a_beaten_boss_is_back_at_midnight_and_can_be_hunted) {
  Hunter t;
  clocks::drive(double(clocks::unix_time("2026-12-31T16:59:57")));
  package::pretend("data/build.json", dict_of("boss_daily_reset", true));
  t.state.set("cleared", "stage_05", 5);
  t.state.set("boss_wins", "stage_05", progression_rules::day());
  boss_page::open(t.game, "stage_09");                 // beyond the last there is the last
  t.stage.run(1.1);
  EXPECT_EQ(t.start().text->shown(), "Respawns in 00:00:02");
  t.stage.run(3);
  EXPECT_TRUE(t.stage.shows("READY") && t.stage.shows("OPHELIA"));
  EXPECT_EQ(t.stage.get<Label>("BossPower").text->shown(), format::grouped(expedition_rules::boss("stage_05")["power"].whole())) << "how strong one should be";
  t.stage.press("BossDeploy");
  EXPECT_TRUE(t.game.stage_loading);
}
