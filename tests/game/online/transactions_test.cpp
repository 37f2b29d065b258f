// A press while the server owns the record: it runs again with the answers, and whatever goes wrong, it is paid for once.
#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>
#include "base/edition.h"
#include "base/files.h"
#include "base/json.h"
#include "base/package.h"
#include "game/goods/reward_popup.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/monster_cards.h"
#include "game/start/web_extra.h"
#include "stage/town.h"
#include "stage/scripted_page.h"

namespace {

Task renew(OnlineClient& client) { co_await client.renew(); }

Task buy_after_a_moment(Game& game, int& bought) {
  co_await seconds(0.3);
  bought += inventory_rules::exchange(*game.profile, "tickets", 1);
}

Task buy_after_download(Game& game, int& bought) {
  const web_extra::Parts parts = {"cards"};
  bool there = co_await web_extra::wait(game, parts);
  if (there) bought += inventory_rules::exchange(*game.profile, "tickets", 1);
}

struct Transactions : testing::Test {
  Town town;
  Game& game = town.game;
  int runs = 0;
  bool bought = false;

  Transactions() {
    package::pretend("data/shop.json", Value::dict());  // the shop hides none of its exchanges
    town.give([](Value& state) {
      state.set("coins", 1000);
      state.set("cleared", "stage_01", 1);  // where cards drop
    });
    Task renewed = renew(*town.client);
    town.stage.wait_for([&] { return renewed.done(); });
  }

  void press(Action action) {
    Button& button = game.button(game, "Press", {20, 20, 160, 50}, std::move(action));
    button.pressed.emit();
    button.remove();
    EXPECT_TRUE(town.settled());
  }
  void answer(const char* button) {
    town.stage.press(button);
    EXPECT_TRUE(town.settled());
  }
  // A ticket for one Gold.
  void buy(int count = 1) {
    press([this, count] { runs++, bought = inventory_rules::exchange(*game.profile, "tickets", count); });
  }
  int64_t coins() { return town.server.service.record(town.player())["coins"].whole(); }
  void expect_same_record() { EXPECT_EQ(game.profile->state, town.server.service.record(town.player())); }
  int asked() { return int(std::count_if(town.server.wire.calls.begin(), town.server.wire.calls.end(), [](auto& call) { return call.path == "/transaction"; })); }
};

TEST_F(Transactions, an_action_runs_again_with_each_answer) {
  press([&] {
    runs++;
    bought = inventory_rules::exchange(*game.profile, "tickets", 1);
    bought = inventory_rules::exchange(*game.profile, "tickets", 2) && bought;
    bought = inventory_rules::exchange(*game.profile, "tickets", 2) && bought;  // the same again is the same question
  });
  EXPECT_EQ(runs, 3);
  EXPECT_TRUE(bought);
  EXPECT_EQ(coins(), 997);
  expect_same_record();
}

TEST_F(Transactions, an_action_may_wait_before_it_asks_and_so_it_may_offline) {
  int tickets = 0;
  press([&] { return buy_after_a_moment(game, tickets); });
  EXPECT_EQ(tickets, 1);
  EXPECT_EQ(coins(), 999);

  game.profile->online = nullptr;
  press([&] { return buy_after_a_moment(game, tickets); });
  town.stage.run(0.4);
  EXPECT_EQ(tickets, 2);
  EXPECT_EQ(coins(), 999);
}

// In a browser, on a thin line.
TEST_F(Transactions, an_action_outlasts_the_download_that_it_waits_for) {
  const std::string pack = std::to_string(::getpid()) + "cards", place = "/tmp/trelvo-extra/" + pack;
  Value status = Value::dict();
  edition().web = true;
  ScriptedPage::open().when("status()", [&status] { return Value(json::write(status)); });
  package::pretend("web_extra.json", dict_of("parts", list_of(dict_of("part", "cards", "file", pack))));
  ASSERT_TRUE(web_extra::begin(town.stage.tree()));
  int tickets = 0;
  game.button(game, "Press", {20, 20, 160, 50}, [&] { return buy_after_download(game, tickets); }).pressed.emit();
  town.stage.run(40);
  EXPECT_EQ(tickets, 0);
  files::make_folder(place);
  status.set(pack, dict_of("loaded", 1, "state", "stored"));
  town.stage.run(3);
  EXPECT_TRUE(town.settled());
  EXPECT_EQ(tickets, 1);
  EXPECT_EQ(coins(), 999);
  package::unmount(place);
  std::filesystem::remove_all(place);
}

TEST_F(Transactions, what_a_slow_answer_brings_is_shown_like_any_other) {
  town.server.fault({.path = "/transaction", .kind = Fault::SLOW, .seconds = 5});
  town.stage.press(game.button(game, "Buy", {20, 20, 160, 50}, [this] { inventory_rules::exchange(*game.profile, "tickets", 1); }));
  EXPECT_TRUE(town.settled());
  town.stage.run(0.6);
  EXPECT_TRUE(town.stage.has(reward_popup::NAME));
}

TEST_F(Transactions, a_result_is_left_by_its_own_way) {
  game.open_modal("RESULT");
  game.result_exit = [this] {
    bought = inventory_rules::exchange(*game.profile, "tickets", 1);
    game.open_modal("SHOP");
  };
  answer("ModalClose");
  EXPECT_TRUE(bought);
  EXPECT_TRUE(town.stage.shows("SHOP"));
  EXPECT_EQ(coins(), 999);
}

TEST_F(Transactions, a_lost_reply_is_asked_for_again_and_paid_once) {
  for (const char* way : {"Retry", "ModalClose"}) {
    const int64_t before = coins();
    town.server.fault({.path = "/transaction", .kind = Fault::LOSE_REPLY});
    buy();
    EXPECT_FALSE(bought);
    EXPECT_TRUE(town.stage.shows("Connection interrupted. Retry safely with the same request."));
    answer(way);
    if (way == std::string("ModalClose")) buy();  // who closes the dialog and presses again means the same
    EXPECT_TRUE(bought);
    EXPECT_EQ(coins(), before - 1) << way;
    expect_same_record();
    bought = false;
  }
}

// Once that question has been answered, the next press is a new one: by then the answer may be another.
TEST_F(Transactions, a_question_keeps_its_number_until_it_is_answered) {
  town.server.fault({.path = "/transaction", .kind = Fault::LOSE_REQUEST});
  std::vector<std::string> numbers;
  for (int i = 0; i < 3; i++) {
    buy(100'000);                                        // nobody has so much
    numbers.push_back(json::read_object(town.server.wire.calls.back().body)["request_id"].text());
    if (town.stage.has("OnlineProblem")) answer("ModalClose");
  }
  EXPECT_EQ(numbers[0], numbers[1]);
  EXPECT_NE(numbers[1], numbers[2]);
}

// A proxy, or another program at the server's address.
TEST_F(Transactions, an_answer_without_a_record_is_none) {
  town.server.fault({.path = "/transaction", .kind = Fault::EMPTY, .status = 200});
  buy();
  EXPECT_FALSE(bought);
  EXPECT_TRUE(town.stage.shows("Invalid server response."));
  expect_same_record();
  answer("Retry");
  EXPECT_TRUE(bought);
  EXPECT_EQ(coins(), 999);
}

TEST_F(Transactions, whoever_retries_twice_pays_once) {
  for (Fault::Kind kind : {Fault::LOSE_REPLY, Fault::LOSE_REQUEST}) town.server.fault({.path = "/transaction", .kind = kind});
  buy();
  answer("Retry");
  answer("Retry");
  EXPECT_TRUE(bought);
  EXPECT_EQ(coins(), 999);
  EXPECT_FALSE(town.stage.has("OnlineProblem"));
}

TEST_F(Transactions, a_card_that_drops_meanwhile_leaves_the_question_open) {
  town.server.fault({.path = "/transaction", .kind = Fault::LOSE_REPLY});
  buy();
  town.client->perform([this] { monster_cards::grant(*game.profile, "mantis", "common", 1); }, true);
  EXPECT_TRUE(town.settled());
  answer("Retry");
  EXPECT_TRUE(bought);
  EXPECT_EQ(coins(), 999);
}

TEST_F(Transactions, a_changed_record_is_renewed_unseen_once) {
  town.server.fault({.path = "/transaction", .kind = Fault::CHANGED});
  buy();
  EXPECT_TRUE(bought);
  expect_same_record();
  town.server.fault({.path = "/transaction", .kind = Fault::CHANGED, .times = 2});
  buy();
  EXPECT_TRUE(town.stage.has("OnlineProblem"));
  answer("Retry");
  EXPECT_FALSE(town.stage.has("OnlineProblem"));
  expect_same_record();
}

// What an action asks with may follow from the record: after a renewal it must not ask, and pay, anew.
TEST_F(Transactions, a_question_made_from_the_record_is_paid_once_though_others_change_it) {
  town.server.fault({.path = "/transaction", .kind = Fault::CHANGED});
  press([&] { bought = inventory_rules::exchange(*game.profile, "tickets", int(game.profile->state["coins"].whole() % 7 + 1)); });
  EXPECT_TRUE(bought);
  EXPECT_EQ(asked(), 2) << "once refused, once carried out";
}

TEST_F(Transactions, card_drops_wait_for_the_line_and_never_stop_the_player) {
  town.server.fault({.path = "/transaction", .op = "monster_cards.grant", .kind = Fault::LOSE_REPLY, .times = 2});
  int64_t granted = 0;
  for (int i = 0; i < 3; i++)
    town.client->perform([&] { granted += monster_cards::grant(*game.profile, "mantis", "common", 1).flag(); }, true);
  town.stage.wait_for([&] { return town.stage.has("QuietNote"); });
  EXPECT_FALSE(town.stage.has("OnlineProblem"));
  buy();
  EXPECT_TRUE(bought) << "play goes on";
  town.stage.run(9);
  EXPECT_TRUE(town.stage.wait_for([&] { return town.client->transactions().at_rest(); }));
  EXPECT_EQ(granted, 3);
  EXPECT_FALSE(town.stage.has("QuietNote"));
  expect_same_record();
}

TEST_F(Transactions, a_card_is_kept_when_a_changed_record_cannot_be_renewed_at_once) {
  town.server.fault({.path = "/transaction", .kind = Fault::CHANGED});
  town.server.fault({.path = "/profile", .kind = Fault::REFUSE, .status = 503});
  int granted = 0;
  town.client->perform([&] { granted += monster_cards::grant(*game.profile, "mantis", "common", 1).flag(); }, true);
  town.stage.run(5);
  EXPECT_TRUE(town.stage.wait_for([&] { return town.client->transactions().at_rest(); }));
  EXPECT_EQ(granted, 1);
  expect_same_record();
}

TEST_F(Transactions, a_card_that_drops_before_new_terms_are_accepted_comes_after_them) {
  town.server.fault({.op = "monster_cards.grant", .kind = Fault::REFUSE, .status = 403, .text = "Accept the Terms of Service first"});
  int granted = 0;
  town.client->perform([&] { granted += monster_cards::grant(*game.profile, "mantis", "common", 1).flag(); }, true);
  EXPECT_TRUE(town.settled());
  EXPECT_EQ(granted, 0);
  { OnlineClient::Turn accepts(*town.client); }
  EXPECT_TRUE(town.stage.wait_for([&] { return town.client->transactions().at_rest(); }));
  EXPECT_EQ(granted, 1);
  expect_same_record();
}

TEST_F(Transactions, after_four_minutes_without_a_line_the_player_is_asked) {
  town.server.fault({.path = "/transaction", .kind = Fault::LOSE_REQUEST, .times = 100});
  bool granted = false;
  town.client->perform([&] { granted = monster_cards::grant(*game.profile, "mantis", "common", 1).flag(); }, true);
  town.stage.run(220);
  EXPECT_TRUE(town.stage.has("QuietNote"));
  EXPECT_FALSE(town.stage.has("OnlineProblem"));
  town.stage.run(60);
  town.server.heal();
  answer("Retry");
  EXPECT_TRUE(granted);
  EXPECT_TRUE(town.client->transactions().at_rest());
}

TEST_F(Transactions, a_refresh_in_vain_is_told_and_the_press_goes_on_later) {
  town.client->run_id = "run";                             // who has played keeps his press
  town.server.fault({.path = "/transaction", .kind = Fault::REFUSE, .times = 2});
  buy();
  town.server.fault({.path = "/profile", .kind = Fault::REFUSE, .text = "Invalid stored profile"});
  answer("Refresh");
  EXPECT_TRUE(town.stage.shows("Refresh failed: Invalid stored profile"));
  answer("Refresh");
  EXPECT_TRUE(town.stage.has("Retry")) << "the server still refuses it";
  answer("Refresh");
  EXPECT_TRUE(bought);
  EXPECT_EQ(coins(), 999);
  expect_same_record();
}

}  // namespace
