// What a summary says besides what the run gave, and where a press on it leads.
#include "game/fight/gains/run_gains.h"
#include "game/run/run_summary.h"
#include "stage/evening.h"
#include "stage/fixture.h"

namespace {

Evening& ended(Evening& evening, bool won) {
  evening.deploy();
  run_life::finish(evening.game, won);
  evening.stage.run(6);
  EXPECT_TRUE(evening.stage.has("RunSummary"));
  return evening;
}

}  // namespace

TEST(SummaryHints, whoever_has_lost_reads_why_and_is_one_press_from_what_helps) {
  Evening evening;
  evening.game.profile->state.set("pick_axes", 86);
  evening.game.profile->state.set("enhancement", "jane", 20);  // strong enough for this stage
  evening.deploy();
  evening.game.fight.struck = {{"mantis", 700}, {"worm", 90}};
  evening.game.run.damage_taken = 800;
  run_life::finish(evening.game, false);
  evening.stage.run(6);
  EXPECT_TRUE(evening.stage.shows("Nothing this time.\nBlade Mantis struck us hardest. Save a skill for it!"));
  EXPECT_TRUE(evening.stage.shows("86 pick axes wait. Gems make every hero stronger."));
  evening.stage.press("SummaryHelp");
  evening.stage.run(1);
  EXPECT_TRUE(evening.stage.has("Clearing"));
  EXPECT_TRUE(evening.stage.has("GemDraw10"));
}

TEST(SummaryHints, who_left_levels_unused_hears_of_it_first) {
  Evening evening;
  evening.deploy();
  for (int level = 2; level <= 5; level++) level_up::reached(evening.game, level);
  run_life::finish(evening.game, false);
  evening.stage.run(6);
  EXPECT_TRUE(evening.stage.shows("Nothing this time.\n4 level bonuses were never chosen. Take them next time!"));
}

TEST(SummaryHints, power_is_a_reason_where_the_hero_who_fought_lacked_it) {
  Evening evening({"lucas"});
  evening.game.profile->state.set("enhancement", "lucas", 20);  // who stayed at home
  evening.deploy();
  run_life::finish(evening.game, false);
  evening.stage.run(6);
  EXPECT_TRUE(evening.stage.shows("Nothing this time")) << "1,276 of 1,200";
  evening.game.kind.difficulty_floor = 5;
  run_summary::open(evening.game);
  evening.stage.run();
  EXPECT_TRUE(evening.stage.shows("Nothing this time.\n3,600 CP are recommended here. We came with 1,276."));
}

TEST(SummaryHints, what_has_opened_begins_with_a_press) {
  Evening evening;
  ended(evening, true);
  evening.stage.press("SummaryOpened");
  evening.play_until([&] { return !evening.game.stage_loading; });
  EXPECT_TRUE(evening.stage.has("DefenderWheel"));
  EXPECT_EQ(evening.game.kind.difficulty_floor, 2);
}

TEST(SummaryHints, with_a_full_stash_it_leads_to_where_that_is_said) {
  Evening evening;
  evening.deploy();
  for (int i = 0; i < 64; i++) evening.game.profile->state.set("gear", "piece_" + std::to_string(i), fixture::piece("vest", "rare"));
  run_life::finish(evening.game, true);
  evening.stage.run(6);
  evening.stage.press("SummaryOpened");
  evening.stage.run(2);
  EXPECT_TRUE(evening.stage.shows("Stash full / clear items"));
}

TEST(SummaryHints, nothing_leads_away_from_what_is_not_saved) {
  Evening evening;
  evening.game.profile->state.set("pick_axes", 86);
  ended(evening, true);
  ASSERT_TRUE(evening.stage.has("SummaryHelp"));
  evening.game.run.reward_result = dict_of("error", "Storage unavailable");
  run_summary::open(evening.game);
  evening.stage.run();
  EXPECT_FALSE(evening.stage.has("SummaryHelp"));
}
