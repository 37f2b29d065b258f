// Raids against the guild's boss and the world boss, with a server that fails on the way: every fight counts once, and what it
// brings arrives once.
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "game/fight/fight.h"
#include "game/hub/pause_menu.h"
#include "game/hub/places.h"
#include "game/lobby/camp.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/rules/world_boss_rewards.h"
#include "game/run/journey.h"
#include "game/run/raid_journey.h"
#include "game/social/social_client.h"
#include "stage/town.h"

namespace {

struct RaidNight : testing::Test {
  Town town;
  Stage& stage = town.stage;
  Game& game = town.game;

  RaidNight() {
    clocks::drive(double(clocks::unix_time("2026-09-21T12:00:00")));  // a Monday evening
    camp::open(game);
  }
  Value status() { return town.caller(town.player()).social("/status"); }
  bool appears(const std::string& control) { return stage.wait_for([&] { return stage.has(control); }); }
  void press(const std::string& control) {
    ASSERT_TRUE(appears(control)) << control;
    stage.run(0.6);                                    // the page has come to rest
    stage.press(control);
  }
  void wait_for_boss() {
    ASSERT_TRUE(stage.wait_for([this] { return game.fight.raid.on() && !game.stage_loading; }));
    stage.run(raid::INTRO_SECONDS + 0.1);
    ASSERT_EQ(game.fight.raid.stage, Raid::FIGHT);
  }
  // From the boss's page on: who fights, in what, and then the fight.
  void fight_as_a_player() {
    press("Next");
    press("ConfirmLoadoutDeploy");
    wait_for_boss();
    stage.run(raid::SECONDS);
    ASSERT_EQ(game.fight.raid.stage, Raid::OVER);
  }
  void begin(const char* kind) {
    raid::choose(game, kind);
    raid_journey::start(game);
    wait_for_boss();
    stage.run(3);
    ASSERT_GT(game.fight.raid.score, 0);
  }
  // The program ends without a word; the next one signs in again.
  void start_again() {
    game.fight.raid = {};
    journey::show_base(game);
    town.server.heal();
    town.sign_in();
    town.client->patience = 0.5;
  }
};

}  // namespace

TEST_F(RaidNight, is_played_by_pressing_and_a_lost_answer_costs_nothing) {
  town.give([](Value& state) { state.set("diamonds", 600); });
  ASSERT_TRUE(town.caller(town.player()).social("/guild/create", dict_of("name", "Night Watch", "icon", "owl", "request_id", "0123456789abcdef0123456789abcdef")).has("guild"));
  places::open(game, "guild", dict_of("page", "guild_boss"));
  press("GuildBossOpen");
  press("QuestionYes");
  ASSERT_TRUE(stage.wait_for([this] { return status()["guild"]["boss_open"].flag(); }));
  std::vector<Caller> friends;
  for (int i = 0; i < 3; i++) friends.push_back(town.caller());
  for (const Caller& one : friends) {
    one.social("/guild/join", dict_of("guild", status()["guild"]["id"]));
    for (const char* kind : {"guild", "world"}) {
      const Value run = one.social("/raid/start", dict_of("kind", kind, "hero", "jane"))["run_id"];
      EXPECT_FALSE(one.social("/raid/finish", dict_of("run_id", run, "damage", 1e6, "elapsed", 60.0, "defeated", false)).has("error")) << kind;
    }
  }
  press("GuildBossChallenge");
  town.server.fault({.op = "/raid/finish", .kind = Fault::LOSE_REPLY});
  fight_as_a_player();
  const double dealt = game.fight.raid.score;
  ASSERT_TRUE(appears("RaidRetry"));
  EXPECT_TRUE(stage.shows("The ranking comes when the server answers")) << "what is known is from before the fight";
  press("RaidRetry");
  ASSERT_TRUE(stage.wait_for([this] { return stage.shows("Score saved"); }));
  EXPECT_NEAR(status()["guild"]["boss_damage"].real(), 3e6 + dealt, 1) << "counted once";
  EXPECT_TRUE(stage.shows("You · of 4"));
  EXPECT_EQ(status()["remaining"]["guild"].whole(), 1);

  const int64_t crystals = game.profile->state["crystals"].whole();
  press("RaidToBoss");
  ASSERT_TRUE(appears("GuildBossTier_1"));
  stage.run(0.6);
  town.server.fault({.op = "/guild/boss/claim", .kind = Fault::LOSE_REPLY});
  stage.press(*stage.get("GuildBossTier_1").find<Button>("Claim"));
  auto claimed = [this] { return stage.has("GuildBossTier_1") && stage.get("GuildBossTier_1").find<Button>("Claim")->disabled; };
  ASSERT_TRUE(stage.wait_for(claimed)) << "nobody is told that it has failed";
  EXPECT_EQ(game.profile->state["crystals"].whole(), crystals + 60);

  ASSERT_TRUE(appears("RewardPopup"));
  stage.run(4);                                        // it has gone
  places::open(game, "world_boss");
  press("WorldBossChallenge");
  fight_as_a_player();
  ASSERT_TRUE(appears("RaidToBoss"));
  EXPECT_TRUE(stage.shows("You · of 4"));
  stage.run(0.5);
  stage.key(Key::ENTER);
  ASSERT_TRUE(appears("AttemptReward_0") && appears("RewardPopup")) << "it says what it gives, and gives it";
  EXPECT_EQ(status()["remaining"]["world"].whole(), 2);
  EXPECT_GT(status()["world_damage"].real(), 0);
  EXPECT_EQ(town.server.service.record(town.player())["world_attempt_rewards"]["claimed"].whole(), 1);
}

TEST_F(RaidNight, a_fight_before_midnight_is_paid_after_it) {
  places::open(game, "world_boss");
  press("WorldBossChallenge");
  fight_as_a_player();
  ASSERT_TRUE(appears("RaidToBoss"));
  auto tickets = [this] { return town.server.service.record(town.player())["tickets"].whole(); };
  const int64_t before = tickets();
  clocks::drive(double(clocks::unix_time("2026-09-21T17:00:30")));
  press("RaidToBoss");
  EXPECT_TRUE(stage.wait_for([&] { return tickets() == before + 3; }));
}

TEST_F(RaidNight, a_fight_that_ends_after_midnight_is_paid_as_one_of_the_night_before) {
  auto tickets = [this] { return town.server.service.record(town.player())["tickets"].whole(); };
  clocks::drive(double(clocks::unix_time("2026-09-21T16:59:30")));
  begin("world");
  stage.run(raid::SECONDS);
  ASSERT_EQ(progression_rules::day(), "2026-09-22");
  const int64_t before = tickets();
  press("RaidToBoss");
  EXPECT_TRUE(stage.wait_for([&] { return tickets() == before + world_boss_rewards::TICKETS; }));
  EXPECT_EQ(status()["remaining"]["world"].whole(), world_boss_rewards::TRIES) << "today's are all there";
}

TEST_F(RaidNight, what_a_guild_has_reached_waits_for_another_week) {
  town.give([](Value& state) { state.set("diamonds", 500); });
  const Caller me = town.caller(town.player());
  me.social("/guild/create", dict_of("name", "Night Watch", "icon", "owl", "request_id", "0123456789abcdef0123456789abcdef"));
  me.social("/guild/boss/open");
  const Value run = me.social("/raid/start", dict_of("kind", "guild", "hero", "jane"))["run_id"];
  me.social("/raid/finish", dict_of("run_id", run, "damage", 1.2e6));
  clocks::advance(7 * clocks::DAY);
  const Value before = town.server.service.record(town.player());
  places::open(game, "guild", dict_of("page", "guild_boss"));
  press("GuildBossLastWeek");
  ASSERT_TRUE(stage.wait_for([this] { return stage.has("GuildBossTrack") && !stage.has("GuildBossLastWeek"); }));
  EXPECT_TRUE(stage.has("RewardPopup"));
  EXPECT_EQ(game.profile->state["crystals"].whole(), before["crystals"].whole() + 30 + 60) << "two steps";
  EXPECT_EQ(game.profile->state["coins"].whole(), before["coins"].whole() + 2 * 500);
}

TEST_F(RaidNight, counts_once_for_who_leaves_in_the_middle) {
  begin("world");
  const double dealt = game.fight.raid.score;
  town.server.fault({.op = "/raid/finish", .kind = Fault::LOSE_REPLY, .times = 2});
  places::open(game, "menu");
  press("Main Menu");
  press("Confirm");
  EXPECT_TRUE(game.base_menu);
  ASSERT_TRUE(stage.wait_for([this] { return status()["remaining"]["world"].whole() == 2; }));
  stage.run(20);
  EXPECT_EQ(status()["remaining"]["world"].whole(), 2);
  EXPECT_GE(status()["world_damage"].real(), dealt);
}

TEST_F(RaidNight, tells_after_the_next_start_what_the_game_could_not_tell_any_more) {
  town.client->patience = 0.5;
  double dealt = 0;
  int left = 3;
  for (const Fault::Kind kind : {Fault::REFUSE, Fault::LOSE_REPLY, Fault::SILENT}) {
    SCOPED_TRACE(kind);
    begin("world");
    town.server.fault({.op = "/raid/finish", .kind = kind, .times = 100, .status = 503});
    raid_journey::finish(game, false);
    dealt += game.fight.raid.score;
    ASSERT_TRUE(appears("RaidRetry"));
    start_again();
    left--;
    ASSERT_TRUE(stage.wait_for([&] { return status()["remaining"]["world"].whole() == left; }));
    EXPECT_NEAR(status()["world_damage"].real(), dealt, 1);
  }
}

TEST_F(RaidNight, is_not_begun_before_the_last_one_is_told) {
  begin("world");
  town.server.fault({.op = "/raid/finish", .kind = Fault::REFUSE, .times = 100, .status = 503});
  journey::show_base(game);
  clocks::advance(121);
  raid::choose(game, "world");
  raid_journey::start(game);
  ASSERT_TRUE(appears("EntryNotice"));
  town.server.heal();
  press("Return to base");
  begin("world");
  journey::show_base(game);
  EXPECT_TRUE(stage.wait_for([this] { return status()["remaining"]["world"].whole() == 1; })) << "both count";
}

TEST_F(RaidNight, costs_no_fight_when_the_game_ends_in_the_middle) {
  begin("world");
  start_again();
  EXPECT_EQ(status()["remaining"]["world"].whole(), 3);
  raid::choose(game, "world");
  raid_journey::start(game);
  ASSERT_TRUE(stage.wait_for([this] { return stage.shows("Your last fight is still open. Wait up to 2 minutes, then try again."); }));
  press("Return to base");
  clocks::advance(121);
  begin("world");
  journey::show_base(game);
  ASSERT_TRUE(stage.wait_for([this] { return status()["remaining"]["world"].whole() == 2; }));
}

// A developer's game without a server: the result waits in the player's record.
TEST_F(RaidNight, reaches_the_service_on_this_machine_too) {
  game.profile = make<PlayerProfile>();
  SocialClient::of(game).local->address = town.server.wire.url();
  town.server.service.of_one_game = true;
  begin("world");
  town.server.fault({.path = "/raid/finish", .kind = Fault::LOSE_REPLY});
  raid_journey::finish(game, false);
  press("RaidRetry");
  ASSERT_TRUE(appears("RaidFightAgain"));
  pause_menu::confirm_quit(game);                      // the window is asked to close, and stays
  press("CancelQuit");
  ASSERT_TRUE(appears("RaidFightAgain"));
  EXPECT_TRUE(stage.shows("Fight again (2)"));
  EXPECT_EQ(game.profile->state["social_outbox"].size(), 0u);
}
