// A guild from its founding to its leader's leaving, by what players press.
#include <gtest/gtest.h>
#include "game/hub/places.h"
#include "game/lobby/camp.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"
#include "server/town.h"

namespace {

struct GuildLife : testing::Test {
  Town town;
  Stage& stage = town.stage;
  GuildLife() { camp::open(town.game); }

  bool appears(const std::string& control) { return stage.wait_for([this, control] { return stage.has(control); }); }
  int64_t cash() { return outpost_shop::cash_total(town.server.service.record(town.player())); }
};

}  // namespace

TEST_F(GuildLife, is_founded_once_joined_and_left) {
  town.give([](Value& state) { state.set("diamonds", 1200); });
  town.client->renew();
  ASSERT_TRUE(stage.wait_for([this] { return outpost_shop::cash_total(town.game.profile->state) >= 1200; }));
  const int64_t before = cash();
  places::open(town.game, "guild");
  ASSERT_TRUE(appears("GuildCreate"));
  stage.run(0.5);
  stage.press("GuildCreate");
  stage.run(0.5);
  stage.press("GuildNameInput");
  stage.type("Sunny Foxes");
  stage.press("GuildIcon_fox");
  town.server.fault({.op = "/guild/create", .kind = Fault::LOSE_REPLY});
  stage.press("GuildFound");
  ASSERT_TRUE(stage.wait_for([this] { return stage.shows("REQUEST NOT COMPLETED"); }));
  EXPECT_EQ(cash(), before - 500);
  places::open(town.game, "guild");
  ASSERT_TRUE(appears("GuildJoinMode_approval")) << "the guild stands, although its answer was lost";
  EXPECT_EQ(cash(), before - 500);
  stage.run(0.5);
  stage.press("GuildJoinMode_approval");
  ASSERT_TRUE(stage.wait_for([this] { return stage.has("GuildJoinMode_approval") && stage.get("GuildJoinMode_approval").pointer == Pointer::IGNORE; })) << "it is the chosen one now";

  const Caller bea = town.caller();
  const Value guilds = bea.social("/guild/list")["guilds"];
  ASSERT_EQ(guilds.size(), 1u);
  ASSERT_FALSE(bea.social("/guild/join", dict_of("guild", guilds[0]["id"])).has("error"));
  places::open(town.game, "guild", dict_of("page", "guild_requests"));
  const Value waits = town.caller(town.player()).social("/status")["guild"]["requests"];
  ASSERT_EQ(waits.size(), 1u);
  const std::string accept = "GuildRequestAccept_" + waits[0]["id"].id();
  ASSERT_TRUE(appears(accept));
  stage.run(0.5);
  stage.press(accept);
  ASSERT_TRUE(stage.wait_for([&] { return bea.social("/status")["guild"]["members"].size() == 2 && stage.shows("No join requests right now."); }));

  places::open(town.game, "guild");
  ASSERT_TRUE(appears("GuildLeave"));
  stage.run(0.5);
  stage.press("GuildLeave");
  stage.run(0.5);
  stage.press("QuestionYes");
  ASSERT_TRUE(appears("GuildCreate"));
  EXPECT_TRUE(stage.get<Button>("GuildCreate").disabled) << "six hours until the next one";
  EXPECT_EQ(bea.social("/status")["guild"]["my_role"].text(), "leader");
}
