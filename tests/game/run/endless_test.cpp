// What drops in a run without end, while the server loses, delays or repeats whatever it likes, or the game ends in the middle:
// all of it arrives, and nothing twice.
#include <gtest/gtest.h>
#include <algorithm>
#include "base/clocks.h"
#include "base/files.h"
#include "engine/system/machine.h"
#include "game/fight/battle_setup.h"
#include "game/fight/fight.h"
#include "game/fight/kills.h"
#include "game/fight/waves.h"
#include "game/hub/pause_menu.h"
#include "game/online/please_wait.h"
#include "game/run/endless_gains.h"
#include "game/run/endless_receipt.h"
#include "game/run/journey.h"
#include "game/settings/user_settings.h"
#include "stage/town.h"

namespace {

struct Endless : testing::Test {
  Town town;
  Game& game = town.game;
  int64_t kills = 0, cards = 0;

  Endless() {
    game.settings->persistent = true;
    town.give([](Value& state) { state.set("cleared", "stage_01", 1); });
    town.client->renew();
    town.stage.run(0.2);
  }
  void begin() {
    game.kind = {"stage_01", 1, false, false};
    battle_setup::prepare(game);
    game.run.run_id = "run";
    game.run.endless = true;
    waves::begin(game);
  }
  void kill() {
    Enemy& enemy = waves::spawn(game);
    enemy.hp = 0;
    kills::settle(game, enemy);
  }
  // Until a card has dropped, and on to where the last kills have just been written down.
  void fight() {
    const int64_t before = game.run.kills;
    for (int i = 0; i < 9000 && (game.purse.cards.empty() || game.run.kills - before < 230 || game.run.kills % 25); i++) kill();
    kills += game.run.kills - before;
    cards += int64_t(game.purse.cards.size());
    ASSERT_GT(cards, 0);
    town.stage.run(0.1);
  }
  void fight_through(Fault fault) {
    town.client->patience = 0.3;
    if (fault.path.empty()) fault.path = "/transaction";
    begin();
    town.server.fault(fault);
    fight();
  }
  void end_of_the_game() {
    game.run = {};
    game.phase = Phase::SELECT;
    game.fight.enemies.clear();
  }
  Value record(const std::string& player) { return town.server.service.record(player); }
  static int64_t cards_of(const Value& state) {
    int64_t all = 0;
    for (const auto& [monster, tiers] : state["monster_cards"].entries()) for (const auto& [tier, count] : tiers.entries()) all += count.whole();
    return all;
  }
  static bool waits() {
    for (const std::string& name : files::list(files::user())) if (name.find("endless_last_run") == 0) return true;
    return false;
  }
  void expect_all_has_arrived(const std::string& player) {
    EXPECT_TRUE(town.stage.wait_for([this] { return town.stage.run(0.5), !waits(); })) << "something is still owed";
    EXPECT_EQ(record(player)["daily"]["endless_kills"].whole(), kills);
    EXPECT_EQ(cards_of(record(player)), cards);
  }
};

struct Row { const char* name; Fault fault; };
const Row ROWS[] = {
    {"all is well", {.path = "/nowhere"}},
    {"replies are lost", {.kind = Fault::LOSE_REPLY, .times = 3}},
    {"requests are lost", {.kind = Fault::LOSE_REQUEST, .times = 3}},
    {"nobody answers", {.kind = Fault::SILENT, .times = 2}},
    {"answers come late", {.kind = Fault::SLOW, .times = 3, .seconds = 2}},
    {"the server is at a loss", {.kind = Fault::REFUSE, .times = 3, .status = 503}},
};

}  // namespace

TEST_F(Endless, gives_all_that_dropped_to_who_leaves) {
  for (const Row& row : ROWS) {
    SCOPED_TRACE(row.name);
    fight_through(row.fault);
    journey::show_base(game);
    expect_all_has_arrived(town.player());
    town.server.heal();
    if (game.modal) game.close_modal();
  }
}

TEST_F(Endless, gives_all_that_dropped_at_the_next_sign_in_when_the_game_ended_in_the_middle) {
  const std::string player = town.player(), other = town.add_player();
  for (const Row& row : ROWS) {
    SCOPED_TRACE(row.name);
    fight_through(row.fault);
    end_of_the_game();
    town.server.heal();
    town.sign_in(other);
    town.stage.run(1);
    EXPECT_EQ(cards_of(record(other)) + record(other)["daily"]["endless_kills"].whole(), 0) << "it is not theirs";
    for (int start = 0; start < 2; start++) {
      town.sign_in(player);
      expect_all_has_arrived(player);
    }
    if (game.modal) game.close_modal();
  }
}

TEST_F(Endless, is_left_in_order_by_who_quits_though_the_server_is_slow) {
  begin();
  town.server.fault({.path = "/transaction", .kind = Fault::SLOW, .times = 20, .seconds = 0.4});
  fight();
  pause_menu::confirm_quit(game);
  town.stage.press("Confirm");
  EXPECT_TRUE(town.stage.tree().root().find(PleaseWait::NAME)) << "nobody presses Cancel in vain";
  ASSERT_TRUE(town.stage.wait_for([] { return bool(machine::asked_to_quit()); }));
  end_of_the_game();
  town.server.heal();
  game.base_menu = &game.add<Item>();
  town.sign_in(town.player());
  town.stage.run(0.5);
  EXPECT_FALSE(town.stage.has("EndlessReceiptLost")) << "no connection was lost";
  expect_all_has_arrived(town.player());
}

// The last game has ended, but its question arrives after the next one has read the record.
TEST_F(Endless, pays_once_what_the_last_game_asked_for_late) {
  begin();
  for (int i = 0; i < 50; i++) kill();
  cards = int64_t(game.purse.cards.size());
  const int64_t owed = kills = game.purse.unclaimed.kills;
  ASSERT_EQ(owed, 50);
  town.give([owed](Value& state) { state.set("daily", "endless_kills", state["daily"]["endless_kills"].whole() + owed); });
  journey::show_base(game);
  expect_all_has_arrived(town.player());
}

// Its claim was answered, but nobody had written that down yet.
TEST_F(Endless, pays_once_when_the_game_ends_in_the_middle_and_starts_again_after_midnight) {
  const int64_t gold = record(town.player())["coins"].whole();
  auto paid = [&] { return record(town.player())["coins"].whole() - gold; };
  begin();
  for (int i = 0; i < endless_loot::LOOT_SAVE_EVERY; i++) kill();
  ASSERT_TRUE(town.stage.wait_for([&] { return paid() > 0; }));
  end_of_the_game();
  clocks::advance(clocks::DAY);
  town.sign_in(town.player());
  ASSERT_TRUE(town.stage.wait_for([this] { return town.stage.run(0.5), !waits(); }));
  EXPECT_EQ(paid(), endless_loot::LOOT_SAVE_EVERY);
}

TEST_F(Endless, does_not_ask_again_with_each_kill_when_its_loot_is_refused) {
  const std::string loot = "endless_bag.claim_loot";
  auto asked = [&] { return std::count_if(town.server.wire.calls.begin(), town.server.wire.calls.end(), [&](auto& call) { return call.body.find(loot) != std::string::npos; }); };
  begin();
  town.server.fault({.path = "/transaction", .op = loot, .kind = Fault::REFUSE, .times = 10000, .status = 400});
  fight();
  for (int i = 0; i < 40; i++) {
    kill();
    town.stage.run(0.1);
  }
  EXPECT_GT(asked(), 0);
  EXPECT_LT(asked(), 5);
}

TEST_F(Endless, outlasts_a_server_that_is_at_a_loss_for_minutes) {
  begin();
  town.server.fault({.path = "/transaction", .kind = Fault::REFUSE, .times = 10000, .status = 503});
  fight();
  journey::show_base(game);
  town.stage.run(10);
  clocks::advance(300);
  town.stage.run(35);
  for (int i = 0; i < 3; i++) {                        // while the player is asked, the camp goes on saving
    endless_gains::claim(game);
    town.stage.run(2);
  }
  town.server.heal();
  if (town.stage.has("OnlineProblem")) town.stage.press("Retry");
  town.stage.run(70);
  expect_all_has_arrived(town.player());
}

TEST_F(Endless, a_card_that_the_server_will_never_give_is_not_asked_for_again) {
  begin();
  town.server.fault({.op = "monster_cards.grant", .kind = Fault::REFUSE, .times = 10000, .status = 400, .text = "Invalid card drop"});
  fight();
  journey::show_base(game);
  cards = 0;
  expect_all_has_arrived(town.player());
  town.server.heal();
  town.sign_in(town.player());
  town.stage.run(1);
  EXPECT_EQ(cards_of(record(town.player())), 0);
}
