// Questions, countdowns and places: each does what it leads to exactly once.
#include "game/look/question.h"
#include <gtest/gtest.h>
#include "engine/controls/field.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/countdown.h"
#include "game/look/dusk.h"
#include "game/look/warm_glass.h"
#include "game/rules/game_clock.h"
#include "game/rules/player_profile.h"
#include "stage/fixture.h"
#include "stage/stage.h"

namespace {

struct Questions : testing::Test {
  Stage stage;
  Game& game = stage.add<Game>();
  int sold = 0;

  // The label takes the count when the page is built, so a new number shows only if the page has
  // been built again. The route does just that on the way back.
  Panel& items() {
    game.menu_route("items", [this] { items(); });
    Panel& body = game.open_modal("ITEMS", 600, 900);
    game.label(body, exact("sold " + std::to_string(sold)), {30, 90, 200, 30});
    return body;
  }
  const Question question{"SELL?", "It will be gone for good.", "Sell", "Keep"};
};

TEST_F(Questions, an_answer_counts_once_and_leads_back_to_what_it_has_changed) {
  items();
  ask(game, question, [this] { sold++; });
  stage.run();
  Button& sell = stage.get<Button>("Sell");
  // Both presses come before the next run, so the second meets a question that has already been
  // answered and must not sell again.
  sell.press(), sell.press();
  stage.run();
  EXPECT_TRUE(stage.shows("sold 1"));
  ask(game, question, [this] { sold++; });
  stage.press("Keep");
  EXPECT_TRUE(stage.shows("sold 1"));
  notice(game, "SOLD", "It is gone.");
  stage.press("OK");
  EXPECT_TRUE(stage.shows("sold 1"));
}

TEST_F(Questions, an_answer_that_waits_holds_the_question_and_may_open_a_page_of_its_own) {
  items();
  ask(game, question, [this] {
    // The answer is a coroutine. Game and count are passed as parameters because the captures of
    // this inner lambda would die with it at the first wait, while parameters live on in the
    // coroutine.
    return [](Game& game, int& sold) -> Task {
      co_await seconds(0.5);
      sold++;
      game.open_modal("RECEIPT");
    }(game, sold);
  });
  stage.press("Sell");
  // The task still waits for its 0.5 seconds, and the grey button keeps a second answer out.
  EXPECT_TRUE(stage.get<Button>("Sell").disabled);
  stage.run(0.6);
  // The answer has opened a page itself, so the question must not lead back over it to the items.
  EXPECT_TRUE(stage.shows("RECEIPT"));
  EXPECT_EQ(sold, 1);
}

// Signed in, an action runs at once without an answer, and again when the server has spoken.
struct Server : fixture::Server {
  std::function<void()> again;
  void perform(Action action, bool) override {
    // A copy is kept before the action runs, so the test can run it again as the server's answer.
    again = action;
    action();
  }
};

TEST_F(Questions, signed_in_the_page_before_shows_what_the_server_has_said) {
  Server server;
  game.profile->online = &server;
  items();
  bool answered = false;
  // The first run finds no answer yet and changes nothing, so the page before says "sold 0". The
  // second one sells, and the page that is already open has to be built again to say so.
  ask(game, question, [&] { if (answered) sold++; });
  stage.press("Sell");
  EXPECT_TRUE(stage.shows("sold 0"));
  answered = true;
  server.again();
  stage.run();
  EXPECT_TRUE(stage.shows("sold 1"));
}

TEST_F(Questions, over_a_page_the_second_press_of_a_double_click_meets_nothing) {
  Panel& body = items();
  int pressed = 0;
  ask_over(game, body, question, [this] { sold++; });
  stage.run();
  // Taken while the question stands, because the second press has to land on the same place after
  // the first has answered.
  Vec2 at = stage.get("Sell").on_screen().middle();
  // Covers the page beneath the question, so a second press that fell through would be counted.
  game.button(body, "Beneath", {0, 0, 900, 600}, [&] { pressed++; });
  stage.press(at), stage.press(at);
  EXPECT_EQ(sold, 1);
  EXPECT_EQ(pressed, 0);
  stage.run(0.3);
  EXPECT_FALSE(stage.has("Question"));
  ask_over(game, body, question, [this] { sold++; });
  stage.key(Key::ESCAPE);
  stage.run(0.3);
  EXPECT_FALSE(stage.has("Question"));
  EXPECT_TRUE(game.modal) << "Escape has closed the question, not its page";
  EXPECT_EQ(sold, 1);
}

// A press that was meant for the page before answers nothing, nor does the second half of a double one.
TEST_F(Questions, enter_gives_the_golden_answer_once_it_could_be_read) {
  struct Case { bool warns; int sold; };
  // Enter gives whichever answer is golden. Without a warning that is the sale; with one the
  // question closes and nothing is sold.
  for (const Case& one : {Case{false, 1}, Case{true, 0}}) {
    sold = 0;
    Panel& body = items();
    ask_over(game, body, {.title = "SELL?", .warns = one.warns}, [this] { sold++; });
    // Comes at once after the question has opened and must do nothing. The same key counts half a
    // second later.
    stage.key(Key::ENTER);
    stage.run(0.5);
    EXPECT_TRUE(stage.has("Question") && sold == 0);
    stage.key(Key::ENTER);
    stage.run(0.5);
    EXPECT_FALSE(stage.has("Question"));
    EXPECT_EQ(sold, one.sold);
  }
}

// Such as the rewards that a double press on "Claim" has brought.
TEST_F(Questions, a_card_that_goes_by_any_press_is_seen_first) {
  for (bool key : {false, true}) {
    // Once by a press in the middle of the 1280 x 720 canvas and once by a key, as either one
    // sends the card away.
    auto press = [&] { key ? stage.key(Key::ENTER) : stage.press(Vec2(640, 360)); };
    wait_beneath(game, "Card", 200);
    press();
    stage.run(0.5);
    EXPECT_TRUE(stage.has("Card"));
    press();
    stage.run(0.5);
    EXPECT_FALSE(stage.has("Card"));
  }
}

// What is written stays where it is written, also when the page draws its golden button later.
TEST_F(Questions, the_golden_button_of_a_page_has_the_keyboard_unless_somebody_writes) {
  Panel& body = items();
  // A fresh page gives the keyboard to its close button, from which a golden button may take it.
  EXPECT_TRUE(stage.get("ModalClose").focused());
  TextField& field = body.add<TextField>();
  field.take_focus();
  Button& first = game.button(body, "Sell", {30, 200, 200, 50}, {});
  warm_glass::gold_button(first);
  EXPECT_TRUE(field.focused());
  stage.get("ModalClose").take_focus();
  // This button hangs on the game and not on the open page, so turning golden does not win it the
  // keyboard.
  warm_glass::gold_button(game.button(game, "News", {30, 600, 200, 50}, {}));
  EXPECT_TRUE(stage.get("ModalClose").focused()) << "what lies beneath the page has no say";
  // Nobody writes any more, so the first golden button takes the keyboard, and the second does not
  // take it away again.
  for (Button* golden : {&first, &game.button(body, "Keep", {30, 300, 200, 50}, {})}) warm_glass::gold_button(*golden);
  EXPECT_TRUE(first.focused());
}

TEST_F(Questions, enter_goes_on_with_what_was_pressed_last_on_a_page_that_is_built_again) {
  std::function<void()> open = [&] {
    game.menu_route("forge", open);
    Panel& body = game.open_modal("FORGE");
    // Pressing it builds the page anew, so the button that had the keyboard is gone. Enter has to
    // reach the new one, which carries the same name.
    named("Strike", game.button(body, "Strike", {30, 100, 200, 50}, [&] { sold++, open(); }));
    named("Rest", game.button(body, "Rest", {30, 200, 200, 50}, {})).disabled = true;
  };
  open();
  stage.press("Strike");
  stage.run(0.5);
  stage.key(Key::ENTER);
  EXPECT_EQ(sold, 2);
  stage.run(0.5);
  // Pressed by place because the button is disabled. The keyboard stays with "Strike", so the next
  // Enter counts there.
  stage.press(stage.get("Rest").on_screen().middle());
  stage.key(Key::ENTER);
  EXPECT_EQ(sold, 3) << "a grey button leaves the keyboard where it is";
}

struct Countdown : testing::Test {
  Stage stage;
  Label& label = stage.add<Label>();
  int ended = 0;
  // The end is given as a moment on the game clock, not as a length. The first function turns the
  // whole seconds left into words and the second is called at the end.
  void count(double seconds) {
    countdown(label, game_clock::now() + seconds, [](int64_t left) { return exact(left); }, [this] { ended++; });
  }
};

TEST_F(Countdown, runs_to_zero_and_ends_once) {
  count(2.5);
  // Seconds are rounded up: 2.5 reads 3, after 0.6 the 1.9 left read 2, and after 2.4 the last 0.1
  // still reads 1. So 0 appears only when the time is over.
  EXPECT_EQ(label.text->words(), "3");
  stage.run(0.6);
  EXPECT_EQ(label.text->words(), "2");
  stage.run(1.8);
  EXPECT_EQ(label.text->words(), "1");
  EXPECT_EQ(ended, 0);
  stage.run(0.2);
  EXPECT_EQ(label.text->words(), "0");
  stage.run(3);
  EXPECT_EQ(ended, 1);
}

TEST_F(Countdown, a_moment_that_is_over_ends_nothing) {
  // Neither a moment that is just now nor one in the past calls the ending; the label shows 0 and
  // never a negative number.
  count(0), count(-5);
  stage.run(1);
  EXPECT_EQ(label.text->words(), "0");
  EXPECT_EQ(ended, 0);
}

TEST_F(Countdown, the_latest_count_on_a_label_holds) {
  // The second count replaces the first, whose end would have come after 1 second. 100 - 2.1
  // leaves 97.9, which reads 98.
  count(1), count(100);
  stage.run(2.1);
  EXPECT_EQ(label.text->words(), "98");
  EXPECT_EQ(ended, 0);
}

TEST(Places, a_button_that_leads_nowhere_is_grey_and_one_to_a_page_opens_it) {
  Stage stage;
  Game& game = stage.add<Game>();
  // The empty place leads nowhere, so the button is disabled from the start, and opening that
  // place directly opens no page either.
  EXPECT_TRUE(places::button(game, game, "Moon base", {20, 20, 200, 50}, "").disabled);
  places::open(game, "");
  EXPECT_FALSE(game.modal);
  places::button(game, game, "Sounds", {20, 90, 200, 50}, "settings");
  stage.press("Sounds");
  EXPECT_TRUE(stage.has("SettingsModal"));
}

}  // namespace
