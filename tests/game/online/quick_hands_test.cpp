// Who presses four times a second means four presses, however late the server answers: what is made stronger step by step is
// made so as often as it was pressed.
#include <gtest/gtest.h>
#include "base/format.h"
#include "game/hub/places.h"
#include "game/items/enhance_page.h"
#include "game/items/upgrade_page.h"
#include "game/online/please_wait.h"
#include "game/rules/gear.h"
#include "game/rules/progression_rules.h"
#include "stage/town.h"

namespace {

Task renew(OnlineClient& client) { co_await client.renew(); }

struct QuickHands : testing::Test {
  Town town;
  Stage& stage = town.stage;

  QuickHands() {
    give([](Value& state) {
      Random dice(5);
      state.set("gear", "hat", gear::generate("hat", "ssr", dice, gear::config()));
      for (const char* goods : {"coins", "iron", "crystals"}) state.set(goods, 100'000);
      state.set("owned_heroes", list_of("jane"));
      state.set("account", "level", 21);
      state.set("account", "talent_points", 100);
    });
    answers_after(0.15);
  }

  void give(const std::function<void(Value& state)>& what) {
    town.give(what);
    Task renewed = renew(*town.client);
    EXPECT_TRUE(stage.wait_for([&] { return renewed.done(); }));
  }
  void reach_five_quests() {
    give([](Value& state) {
      state.erase("daily");
      progression_rules::daily(state);
      for (const char* done : {"mission_runs", "hunts", "draws"}) state.set("daily", done, 3);
      state.set("daily", "kills", 1000);
    });
  }
  void answers_after(double seconds) {
    town.server.heal();
    town.server.fault({.path = "/transaction", .kind = Fault::SLOW, .times = 1000, .seconds = seconds});
  }

  // Down for a moment, as a hand presses, then up; and again after a quarter of a second.
  void press(const std::string& button, int times, double down = 0.09, double between = 0.16) {
    stage.run(0.5);
    const Vec2 at = stage.get(button).on_screen().middle();
    for (int i = 0; i < times; i++) {
      stage.press(at, {.seconds = down});
      stage.run(between);
    }
    ASSERT_TRUE(stage.wait_for([this] { return town.client->transactions().at_rest(); }));
  }
  Value record() { return town.server.service.record(town.player()); }
};

}  // namespace

TEST_F(QuickHands, strike_each_time) {
  upgrade_page::open(town.game, {.uid = "hat"});
  press("UpgradeGearConfirm", 6);
  EXPECT_EQ(record()["gear"]["hat"]["forge_attempts"].whole(), 6);
  EXPECT_EQ(town.game.profile->state, record());
}

TEST_F(QuickHands, strengthen_a_card_each_time) {
  enhance_page::open(town.game, {.hero = "jane"});
  press("EnhanceCardConfirm", 12);
  EXPECT_EQ(record()["enhancement"]["jane"].whole(), 12);
  EXPECT_TRUE(stage.shows("+12"));
}

TEST_F(QuickHands, learn_each_time_and_what_is_pressed_next_has_its_turn) {
  places::open(town.game, "talents");
  press("TalentLearn", 8);
  EXPECT_EQ(record()["account"]["talents"]["str_0"].whole(), 8);
  stage.press("TalentLearn");
  stage.press("TalentReset");                          // while the server is asked; its answer builds the page anew
  ASSERT_TRUE(stage.wait_for([this] { return town.client->transactions().at_rest(); }));
  stage.run(0.5);
  stage.press("QuestionNo");
  stage.run(0.5);
  stage.press("TalentLearn");
  stage.press("ModalClose");
  ASSERT_TRUE(stage.wait_for([this] { return town.client->transactions().at_rest(); }));
  stage.run(0.5);
  EXPECT_EQ(record()["account"]["talents"]["str_0"].whole(), 10);
  EXPECT_FALSE(stage.has("TalentsPage"));
}

// Held down, a button goes on with each answer, and stops where it is let go.
TEST_F(QuickHands, learn_and_strengthen_as_long_as_they_hold) {
  auto rank = [this] { return record()["account"]["talents"]["str_0"].whole(); };
  places::open(town.game, "talents");
  press("TalentLearn", 1, 1.5, 0);
  EXPECT_GE(rank(), 4);
  EXPECT_LT(rank(), 10);
  const int64_t let_go = rank();
  press("TalentLearn", 1);
  EXPECT_EQ(rank(), let_go + 1);
  press("TalentLearn", 1, 3);
  EXPECT_EQ(rank(), 10) << "there are no more";
  enhance_page::open(town.game, {.hero = "jane"});
  press("EnhanceCardConfirm", 1, 2.5);
  EXPECT_GE(record()["enhancement"]["jane"].whole(), 8);
}

TEST_F(QuickHands, are_held_back_by_no_slow_line) {
  enhance_page::open(town.game, {.hero = "jane"});
  for (double answer : {0.4, 0.8}) {                   // a ring turns by then
    SCOPED_TRACE(answer);
    answers_after(answer);
    const int64_t before = record()["enhancement"]["jane"].whole();
    press("EnhanceCardConfirm", 8);
    EXPECT_EQ(record()["enhancement"]["jane"].whole(), before + 8);
    EXPECT_FALSE(stage.tree().root().find(PleaseWait::NAME));
  }
}

TEST_F(QuickHands, leave_by_escape_and_each_press_counts) {
  for (double answer : {0.15, 1.0}) {
    SCOPED_TRACE(answer);
    answers_after(answer);
    const int64_t before = record()["enhancement"]["jane"].whole();
    enhance_page::open(town.game, {.hero = "jane"});
    stage.run(0.5);
    const Vec2 at = stage.get("EnhanceCardConfirm").on_screen().middle();
    for (int i = 0; i < 3; i++) stage.press(at);
    stage.run(answer / 2);
    stage.key(Key::ESCAPE);
    ASSERT_TRUE(stage.wait_for([this] { return town.client->transactions().at_rest(); }));
    stage.run(0.2);
    EXPECT_EQ(record()["enhancement"]["jane"].whole(), before + 3);
    EXPECT_FALSE(town.game.modal);
  }
}

// The line breaks after the first of three: they are pressed by then, and what becomes of them is the player's to say.
TEST_F(QuickHands, are_asked_once_about_all_that_was_pressed_before_they_knew) {
  auto attempts = [this] { return record()["gear"]["hat"]["forge_attempts"].whole(); };
  for (const auto& [answer, struck] : {std::pair("ModalClose", 1), {"Refresh", 1}, {"Retry", 3}}) {
    const int64_t before = attempts();
    town.server.heal();
    town.server.fault({.path = "/transaction", .kind = Fault::SLOW, .seconds = 0.3});
    town.server.fault({.path = "/transaction", .kind = Fault::LOSE_REQUEST});
    upgrade_page::open(town.game, {.uid = "hat"});
    press("UpgradeGearConfirm", 3, 0.03, 0.08);
    ASSERT_TRUE(stage.wait_for([this] { return stage.has("OnlineProblem"); }));
    stage.run(0.5);
    stage.press(answer);
    ASSERT_TRUE(stage.wait_for([this] { return town.client->transactions().at_rest() && !town.client->busy(); }));
    stage.run(1);
    EXPECT_EQ(attempts() - before, struck) << answer;
    EXPECT_FALSE(stage.has("OnlineProblem")) << answer;
  }
}

// There are only three for each piece.
TEST_F(QuickHands, mean_one_with_a_double_click_on_anything_else) {
  give([](Value& state) { state.set("item_inventory", "aetherite", 5); });
  upgrade_page::open(town.game, {.uid = "hat"});
  stage.run(0.5);
  const Vec2 again = stage.get("RePotential").on_screen().middle();
  stage.press("UpgradeGearConfirm");
  stage.press(again);
  stage.press(again, {.twice = true});
  ASSERT_TRUE(stage.wait_for([this] { return town.client->transactions().at_rest(); }));
  stage.run(0.5);
  EXPECT_EQ(record()["gear"]["hat"]["forge_attempts"].whole(), 1);
  EXPECT_EQ(record()["gear"]["hat"]["potential_resets"].whole(), 1);
}

// Where the player goes while the server is still asked for what was pressed before, nothing calls them back.
TEST_F(QuickHands, turn_the_page_and_leave_at_once_and_all_that_was_pressed_is_done) {
  answers_after(1.3);
  enhance_page::open(town.game, {.hero = "jane"});
  stage.run(0.5);
  const Vec2 at = stage.get("EnhanceCardConfirm").on_screen().middle();
  for (int i = 0; i < 10; i++) stage.press(at);
  stage.press("Materials");
  EXPECT_FALSE(stage.has("UpgradeHeroes")) << "a tab asks nobody";
  stage.press("ModalClose");
  EXPECT_FALSE(town.game.modal);
  std::function<void()> bag = [&] {
    town.game.menu_route("bag", bag);
    named("Crystals", town.game.label(town.game.open_modal("BAG"), exact(town.game.profile->state["crystals"].whole()), {20, 80, 200, 40}));
  };
  bag();
  ASSERT_TRUE(stage.wait_for([this] { return town.client->transactions().at_rest(); }));
  stage.run(0.5);
  EXPECT_EQ(record()["enhancement"]["jane"].whole(), 10);
  EXPECT_FALSE(stage.has("EnhanceCardConfirm"));
  EXPECT_EQ(stage.get<Label>("Crystals").text->words(), format::grouped(record()["crystals"].whole())) << "the page that is open knows what they cost";
}

TEST_F(QuickHands, are_asked_about_a_broken_line_wherever_they_are_and_stay_there) {
  enhance_page::open(town.game, {.hero = "jane"});
  stage.run(0.5);
  town.server.heal();
  town.server.fault({.path = "/transaction", .kind = Fault::SILENT});
  town.client->patience = 0.5;
  stage.press("EnhanceCardConfirm");
  stage.press("ModalClose");
  places::open(town.game, "talents");
  ASSERT_TRUE(stage.wait_for([this] { return stage.has("OnlineProblem"); }));
  stage.run(0.5);
  stage.press("Retry");
  ASSERT_TRUE(stage.wait_for([this] { return town.client->transactions().at_rest(); }));
  stage.run(0.5);
  EXPECT_EQ(record()["enhancement"]["jane"].whole(), 1);
  EXPECT_TRUE(stage.has("TalentsPage"));
}

// It asks, too, so it has its turn after them; until then nothing else can be pressed.
TEST_F(QuickHands, have_each_press_done_in_its_turn) {
  answers_after(0.6);
  upgrade_page::open(town.game, {.uid = "hat"});
  give([](Value& state) { state.set("item_inventory", "aetherite", 5); });
  upgrade_page::open(town.game, {.uid = "hat"});
  stage.run(0.5);
  const Vec2 strike = stage.get("UpgradeGearConfirm").on_screen().middle(), again = stage.get("RePotential").on_screen().middle();
  for (int i = 0; i < 3; i++) {
    stage.press(strike);
    stage.run(0.1);
  }
  for (int i = 0; i < 3; i++) stage.press(again);
  EXPECT_TRUE(stage.tree().root().find(PleaseWait::NAME));
  ASSERT_TRUE(stage.wait_for([this] { return town.client->transactions().at_rest(); }));
  EXPECT_EQ(record()["gear"]["hat"]["forge_attempts"].whole(), 3);
  EXPECT_EQ(record()["gear"]["hat"]["potential_resets"].whole(), 1);
  EXPECT_FALSE(stage.tree().root().find(PleaseWait::NAME));
}

// A question that was asked before the server had counted all of it.
TEST_F(QuickHands, that_have_spent_all_are_not_left_before_a_dead_button) {
  give([](Value& state) { state.set("coins", 1000); });
  answers_after(3);
  upgrade_page::open(town.game, {.uid = "hat"});
  stage.run(0.5);
  const Vec2 strike = stage.get("UpgradeGearConfirm").on_screen().middle();
  for (int i = 0; i < 3; i++) {
    stage.press(strike);
    stage.run(0.15);
  }
  places::open(town.game, "shop");
  stage.run(0.5);
  stage.press("BuyStashPage");                         // for 1,000
  stage.run(0.5);
  stage.press("ShopConfirmBuy");
  ASSERT_TRUE(stage.wait_for([this] { return town.client->transactions().at_rest(); }));
  stage.run(0.5);
  EXPECT_EQ(record()["gear"]["hat"]["forge_attempts"].whole(), 3);
  EXPECT_TRUE(stage.shows("GOLD SHOP"));
  EXPECT_TRUE(stage.get<Button>("BuyStashPage").disabled);
}

// As long as nobody can see that the game waits, no press is lost. Then the ring turns, and whoever presses all the same knows it.
TEST_F(QuickHands, take_one_reward_after_another_and_leave) {
  reach_five_quests();
  answers_after(1);
  places::open(town.game, "daily");
  stage.run(0.5);
  const Vec2 hunt = stage.get("DailyClaim_hunt_1").on_screen().middle();
  stage.press("DailyClaim_win_1");
  stage.drag(hunt, hunt - Vec2(0, 90));                // as one scrolls
  for (const char* quest : {"win_3", "kill_1000"}) stage.press(stage.get("DailyClaim_" + std::string(quest)).on_screen().middle());
  stage.run(0.3);
  stage.press(hunt);                                   // the ring turns
  stage.press(stage.get("ModalClose").on_screen().middle());
  ASSERT_TRUE(stage.wait_for([this] { return town.client->transactions().at_rest() && !town.game.modal; }));
  EXPECT_EQ(record()["daily"]["claimed"].size(), 3u);
  EXPECT_EQ(town.game.profile->state, record());
}

// The card that tells of one reward does not stand before the next, also when it comes while the finger is down, or while the game waits.
TEST_F(QuickHands, take_reward_after_reward_on_a_good_line) {
  for (const auto& [answer, apart] : {std::pair(0.08, 0.26), {0.2, 0.26}, {0.3, 0.26}, {0.15, 0.1}}) {
    SCOPED_TRACE(answer);
    reach_five_quests();
    answers_after(answer);
    places::open(town.game, "daily");
    stage.run(0.5);
    for (const char* quest : {"win_1", "win_3", "kill_1000", "hunt_1", "draw_3"}) {
      stage.press(stage.get("DailyClaim_" + std::string(quest)).on_screen().middle(), {.seconds = 0.09});
      stage.run(apart);
    }
    ASSERT_TRUE(stage.wait_for([this] { return town.client->transactions().at_rest(); }));
    EXPECT_EQ(record()["daily"]["claimed"].size(), 5u);
    EXPECT_EQ(town.game.profile->state, record());
    stage.run(4);                                      // the last card has gone
  }
}

// Also when it is the very first press: no button that costs something is pressed again behind the answer.
TEST_F(QuickHands, mean_one_with_a_double_click_on_a_slow_line) {
  give([](Value& state) { state.set("item_inventory", "aetherite", 5); });
  answers_after(0.4);
  upgrade_page::open(town.game, {.uid = "hat"});
  stage.run(0.5);
  const Vec2 again = stage.get("RePotential").on_screen().middle();
  for (int i = 0; i < 3; i++) stage.press(again);
  ASSERT_TRUE(stage.wait_for([this] { return town.client->transactions().at_rest(); }));
  stage.run(1);
  EXPECT_EQ(record()["gear"]["hat"]["potential_resets"].whole(), 1);
}
