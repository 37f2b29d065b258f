// The first fight after a start, drawn as on a screen: room for all that it shows is there before it begins.
//
//   FIRST_FIGHTS=15 build/test/tests/test_evening --gtest_filter='FirstFight*'     one for each hero, on all stages in turn, and how long
//                                                                                  their frames took; FIRST_HERO=3 begins with the fourth
#include <gtest/gtest.h>
#include <cstdio>
#include <cstdlib>
#include "base/clocks.h"
#include "base/edition.h"
#include "base/files.h"
#include "evening/a_year_later.h"
#include "evening/watch.h"
#include "game/fight/active_hero.h"
#include "game/fight/crafts.h"
#include "game/rules/player_profile.h"
#include "game/run/journey.h"
#include "game/run/run_life.h"
#include "stage/grown_hero.h"
#include "stage/scratch.h"

namespace {

constexpr double FRAME = 1.0 / 30, LONG = 16;            // seconds; milliseconds of the game's own work
const char* const PRESSED[] = {"StatChoice", "TriCandyOption", "FieldUpgrade", "Skill",       "PerkCard",  "PerkSlot",
                               "CardOffer_", "ChooseCardWithWood", "Replace_", "SwapConfirm", "HudOffer_", "ModalClose"};

struct Frames { int all = 0, too_long = 0, grown = 0; double longest = 0; };

// Whoever fights does not fall, and presses whatever calls.
void fight(const std::string& hero, const std::string& stage, double seconds, Frames& frames) {
  Player player(nullptr);
  ASSERT_TRUE(player.sit_down());
  a_year_later(player);
  Stage& screen = player.device.stage();
  if (!screen.app.open("Trelvo")) GTEST_SKIP() << "nothing can be drawn here";
  edition().threads = true;
  Game& game = *player.device.game();
  bool begun = false;
  screen.frame = [&](double step) {
    const double worked = clocks::worked();
    const size_t textures = screen.app.renderer()->texture_bytes();
    screen.app.frame(step);
    if (!begun || !is_under_way(game.phase)) return;
    const double own = (clocks::worked() - worked) * 1000;
    game.run.hp = game.stats[Stat::MAX_HP];
    frames.all++;
    frames.too_long += own > LONG;
    frames.grown += screen.app.renderer()->texture_bytes() != textures;
    frames.longest = std::max(frames.longest, own);
    if (own <= LONG) return;
    const Renderer::Costs& costs = screen.app.renderer()->costs();
    std::printf("%s, frame %d: %.0f ms of work, %.0f for vertices, %.0f to send pixels  (%s)\n", hero.c_str(), frames.all, own, costs.own_ms, costs.sending_ms, player.diary.latest().c_str());
  };
  for (const auto& [each, record] : game.content["stages"].entries()) game.profile->state.set("cleared", each, 5);
  journey::prepare_stage(game, stage, 1);
  ASSERT_TRUE(player.waits_for("DefenderFilter", 60));
  ASSERT_TRUE(active_hero::choose(game, hero));
  run_life::deploy(game);
  ASSERT_TRUE(player.waits_for("HudStatsButton", 60));
  grow_for_stage(game);
  begun = true;
  for (double fought = 0; fought < seconds && is_under_way(game.phase); fought++) {
    player.hand.wait(1, FRAME);
    for (const char* sign : PRESSED) if (is_under_way(game.phase)) player.press_one_of(sign);
  }
}

}  // namespace

TEST(FirstFight, finds_room_for_all_that_it_shows) {
  ::setenv("SDL_VIDEODRIVER", "offscreen", 0);
  const uint64_t fights = scratch::asked_for("FIRST_FIGHTS", 0), first = scratch::asked_for("FIRST_HERO", 3);
  const std::string home = files::user();
  for (uint64_t i = first; i < first + std::max<uint64_t>(fights, 1); i++) {
    const std::string hero = crafts::heroes()[i % crafts::heroes().size()]->id, stage = "stage_0" + std::to_string(i % 5 + 1);
    files::set_user_folder(home + "/" + hero);   // each on a machine of its own: one player can't be given so much again and again
    Frames frames;
    fight(hero, stage, fights ? 300 : 5, frames);
    if (IsSkipped() || HasFatalFailure()) return;
    EXPECT_GT(frames.all, 100);
    EXPECT_EQ(frames.grown, 0) << "the atlas has to become larger in the middle of a fight of " << hero;
    if (!fights) continue;
    std::printf("%-10s %s  %5d frames, the longest %4.1f ms of work, %d longer than %.0f; %d MB\n", hero.c_str(), stage.c_str(), frames.all, frames.longest, frames.too_long, LONG, Watch::megabytes());
    std::fflush(stdout);
  }
}
