// Ten evenings by the rules alone, of somebody who never pays: what is there to look forward to?
//   node tools/balance.js months    tells of two months, for many accounts at once
#include <gtest/gtest.h>
#include "balance/account.h"
#include "game/hub/game.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/player_profile.h"

namespace {

constexpr int EVENINGS = 10;

struct Road : testing::TestWithParam<bool> {};

}  // namespace

TEST_P(Road, brings_something_new_every_few_evenings_and_never_ends) {
  for (uint64_t seed : {1, 2, 3}) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    const Own<Game> game = make<Game>();
    const Value& state = game->profile->state;
    Account account(*game, {.online = GetParam(), .seed = seed});
    int waited = 0, won = 0;
    int64_t strength = 0;
    for (int evening = 1; evening <= EVENINGS; evening++) {
      SCOPED_TRACE("evening " + std::to_string(evening));
      const Value before = state["cleared"];
      const Value told = account.day();
      const bool anything_new = !(state["cleared"] == before);
      won += anything_new;
      waited = anything_new ? 0 : waited + 1;
      EXPECT_LE(waited, 5) << "nothing new was won";
      EXPECT_GE(told["power"].whole(), strength) << "they have grown weaker";
      strength = told["power"].whole();
      EXPECT_FALSE(expedition_rules::full(state)) << "the stash stops them";
      ASSERT_TRUE(PlayerProfile::valid(state)) << "this record could not be loaded";
    }
    EXPECT_GE(state["cleared"]["stage_02"].whole(), 5) << "after ten evenings";
    EXPECT_GE(won, 5);
  }
}

INSTANTIATE_TEST_SUITE_P(Players, Road, testing::Bool(), [](const auto& info) { return info.param ? "on_a_server" : "alone"; });
