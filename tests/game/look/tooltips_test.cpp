/*
 * Rests a pointer or a finger on buttons in a window of a chosen size and looks at the card that
 * comes of it: when it appears, where it lies, how large it is and when it keeps quiet. Tips holds
 * the stage and the game, places buttons that have a tip, and finds the card if one is shown. Time
 * passes as a test runs the stage, so how long a pointer has rested is exact. Contents that a test
 * puts into a card itself are found by the name InCard.
 */
#include "base/options.h"
#include "engine/controls/boxes.h"
#include "game/hub/game.h"
#include "game/look/glass_tooltips.h"
#include "stage/stage.h"

namespace {

struct Tips {
  explicit Tips(Vec2 window = {1280, 720}) : stage(window) {}
  Button& button(Rect at, const char* tip, const char* name) {
    Button& made = named(name, game.button(game, exact("b"), at, {}));
    made.tip = exact(tip);
    return made;
  }
  // A card that exists but is hidden counts as none, so tests can ask for it as for a yes or no.
  Control* card() {
    auto* card = game.find<Control>("CanvasTooltip");
    return card && card->shown() ? card : nullptr;
  }
  void rest_on(Vec2 at) {
    stage.hover(at);
    // Somewhat longer than the half second that a tip waits.
    stage.run(0.6);
  }

  // Declared before the game, which is made by it.
  Stage stage;
  Game& game = stage.add<Game>();
};

}  // namespace

TEST(Tooltips, a_tip_comes_after_half_a_second_beside_the_pointer_and_stays_on_the_screen) {
  Tips t;
  t.button({0, 0, 1280, 720}, "Opens the mail", "All");
  t.stage.hover(Vec2(400, 300));
  t.stage.run(0.4);
  EXPECT_FALSE(t.card());
  t.stage.run(0.2);
  ASSERT_TRUE(t.card());
  // The card lies 14 to the right of the pointer and 22 below it.
  EXPECT_EQ(t.card()->position, Vec2(414, 322));

  t.stage.hover(Vec2(1270, 300));
  t.stage.run(0.1);
  // To the right there is no room left, so the card ends 4 before the edge at 1280.
  EXPECT_NEAR(t.card()->position.x + t.card()->size.x, 1276, 1);
  t.stage.hover(Vec2(400, 710));
  t.stage.run(0.1);
  // Below there is no room either (710 + 22 is beyond 720), so the card goes above the pointer and
  // ends 8 over it.
  EXPECT_NEAR(t.card()->position.y + t.card()->size.y, 702, 1);
}

TEST(Tooltips, long_texts_wrap_and_short_ones_fit) {
  Tips t;
  t.button({0, 0, 600, 300}, "Short", "Short");
  t.button({0, 400, 600, 300}, "A text that says so much about one small button that it would run far beyond the edge of any screen if nobody broke it", "Long");
  t.rest_on({100, 100});
  float one_line = t.card()->size.y;
  EXPECT_LT(t.card()->size.x, 100);
  t.rest_on({100, 410});
  EXPECT_NEAR(t.card()->size.x, 520 + 28, 1);
  EXPECT_GT(t.card()->size.y, one_line + 15);
  // Back to the short one, as a card that was once wide and high must not stay so.
  t.rest_on({100, 100});
  EXPECT_LT(t.card()->size.x, 100);
  EXPECT_EQ(t.card()->size.y, one_line);
}

TEST(Tooltips, they_are_as_large_as_the_player_chose) {
  Tips t({1920, 1080});
  options::set("tooltip_scale", 2.0);
  t.button({0, 0, 600, 300}, "Text", "Text");
  t.rest_on({100, 100});
  // A window of 1920 is 1.5 times 1280, and the player's 2 makes that 3.
  EXPECT_FLOAT_EQ(t.card()->scale.x, 3);
}

TEST(Tooltips, a_large_card_still_fits_the_screen) {
  Tips t;
  options::set("tooltip_scale", 2.0);
  glass_tooltips::card(t.button({0, 0, 300, 300}, "", "Tile"), "Gloves", [](Column& rows) { named("InCard", rows.add<Control>()).least = {430, 600}; });
  t.rest_on({250, 250});
  Rect card = t.stage.get<Control>("InCard").on_screen();
  // At twice its size the content would be 1200 high in a window of 720. It has to shrink to fit,
  // but not below the 600 it has without the player's choice.
  EXPECT_GT(card.height, 600);
  EXPECT_TRUE(card.y > 0 && card.bottom() < 720) << card.y << " to " << card.bottom();
}

TEST(Tooltips, a_card_that_a_finger_reads_is_seen_whole_wherever_that_lies) {
  Tips t({667, 375});
  t.stage.run();
  glass_tooltips::card(t.button({0, 0, 1280, 720}, "", "Tile"), "Gloves", [](Column& rows) { named("InCard", rows.add<Control>()).least = {300, 400}; });
  // From the upper edge to the lower one, since a card has to find its room on either side of the
  // finger.
  for (float y : {20.0f, 150.0f, 230.0f, 360.0f}) {
    t.stage.send({.kind = InputEvent::TOUCH_DOWN, .at = {300, y}});
    // The finger is still down while the card is measured; it is lifted afterwards so that the
    // next round begins anew.
    t.stage.run(0.7);
    const Rect card = t.stage.get<Control>("InCard").on_screen();
    EXPECT_TRUE(card.y > 0 && card.bottom() < 375) << card.y << " to " << card.bottom() << " by a finger at " << y;
    t.stage.send({.kind = InputEvent::TOUCH_UP, .at = {300, y}});
    t.stage.run(0.1);
  }
}

TEST(Tooltips, after_a_press_a_tip_waits_until_another_one_was_asked_for) {
  Tips t;
  t.button({0, 0, 200, 200}, "One", "One");
  t.button({400, 0, 200, 200}, "Two", "Two");
  t.rest_on({100, 100});
  EXPECT_TRUE(t.card());
  t.stage.press(Vec2(100, 100));
  // Far longer than a tip needs, so it is the press that keeps it quiet and not the time.
  t.stage.run(1);
  EXPECT_FALSE(t.card());
  t.rest_on({300, 500});  // empty space is no other tip
  t.rest_on({100, 100});
  EXPECT_FALSE(t.card());
  // Resting on Two ends the silence, after which One may speak again too.
  t.rest_on({500, 100});
  EXPECT_TRUE(t.card());
  t.rest_on({100, 100});
  EXPECT_TRUE(t.card());
}

TEST(Tooltips, what_a_press_brings_under_the_pointer_stays_quiet_until_it_moves) {
  Tips t;
  Button& first = t.button({0, 0, 200, 200}, "One", "One");
  t.button({400, 0, 200, 200}, "Two", "Two");
  t.stage.press(Vec2(100, 100));
  // One goes away and Two comes to lie under a pointer that has not moved.
  first.position.x = 700;
  t.stage.get<Control>("Two").position.x = 0;          // as a wheel turns
  t.stage.run(1.5);
  EXPECT_FALSE(t.card());
  t.rest_on({130, 100});
  EXPECT_FALSE(t.card()) << "this one was brought, not asked for";
  // One now reaches from 700 to 900, and the player has gone there on their own.
  t.rest_on({800, 100});
  EXPECT_TRUE(t.card());
}

TEST(Tooltips, a_page_that_opens_under_a_resting_pointer_stays_quiet) {
  Tips t;
  // The pointer rests before the page opens, and no move follows.
  t.stage.hover(Vec2(640, 360));
  Panel& body = t.game.open_modal("PAGE");
  Button& button = t.game.button(body, exact("b"), {0, 0, 556, 448}, {});
  button.tip = exact("Nobody asked");
  t.stage.run(1);
  EXPECT_FALSE(t.card());
}

TEST(Tooltips, a_part_of_a_button_that_has_nothing_to_say_shows_the_buttons_tip) {
  Tips t;
  Button& button = t.button({0, 0, 200, 200}, "The button's", "One");
  Control& part = button.add<Control>();
  part.size = {200, 200};
  for (Pointer way : {Pointer::PASS, Pointer::STOP}) {
    part.pointer = way;
    // A rest on empty space in between, so that each round starts without a card from the one
    // before.
    t.rest_on({600, 600});
    t.rest_on({100, 100});
    // With STOP the part keeps the pointer to itself, and having no tip of its own it shows none.
    EXPECT_EQ(bool(t.card()), way == Pointer::PASS);
  }
}

TEST(Tooltips, a_card_is_filled_once_for_each_rest_and_never_takes_the_pointer) {
  Tips t({1920, 1080});
  options::set("tooltip_scale", 2.0);
  Button& tile = t.button({0, 0, 300, 300}, "", "Tile");
  int filled = 0;
  glass_tooltips::card(tile, "Gloves", [&filled](Column& rows) {
    filled++;
    named("InCard", rows.add<Button>()).least = {200, 80};
  });
  t.rest_on({100, 100});
  ASSERT_TRUE(t.stage.has("InCard"));
  // The tile has its own card, so the one for plain texts must not come as well.
  EXPECT_FALSE(t.card());
  // InCard is a Button, which would otherwise take the pointer from the tile beneath and so end
  // its own card.
  EXPECT_EQ(t.stage.get<Control>("InCard").pointer, Pointer::IGNORE);
  EXPECT_FLOAT_EQ(t.stage.get<Control>("InCard").on_screen().width, 600);  // the window's scale and the player's choice
  // A move within the same tile is no new rest, so the card is not filled again.
  t.stage.hover(Vec2(120, 130));
  t.stage.run(0.3);
  EXPECT_EQ(filled, 1);
  t.stage.hover(Vec2(900, 900));
  // Checked without running the stage: the card goes with the move itself, not a frame later.
  EXPECT_FALSE(t.stage.has("InCard"));
}
