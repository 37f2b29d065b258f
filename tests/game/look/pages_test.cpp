// Pages open one at a time, lead back to where the player came from, and keep what lies beneath out of reach.
#include <gtest/gtest.h>
#include "engine/controls/scroll.h"
#include "engine/system/machine.h"
#include "game/hub/game.h"
#include "game/look/claim_glow.h"
#include "game/look/means.h"
#include "game/look/menu_icons.h"
#include "game/look/menu_history.h"
#include "game/look/motion.h"
#include "game/look/paper.h"
#include "game/look/scrolling_rows.h"
#include "game/look/ui_theme.h"
#include "game/rules/player_profile.h"
#include "stage/fixture.h"
#include "stage/stage.h"

namespace {

// Each test gets its own stage and Game. Because game is initialised from stage, stage has to stay
// declared before it.
struct Pages : testing::Test {
  Stage stage;
  Game& game = stage.add<Game>();

  // The route is given before the page opens, and it is this same call again, so going back builds
  // the page anew instead of bringing an old one out. The key is captured by value because the
  // route is called long after the parameter has gone.
  void open(const std::string& key) {
    game.menu_route(key, [this, key] { open(key); });
    game.open_modal(exact(key));
  }
  // Joins the keys of the history, oldest first, with one space between them. An empty history
  // gives an empty string.
  std::string way() {
    std::string keys;
    for (const auto& entry : game.menu_history->entries()) keys += (keys.empty() ? "" : " ") + entry.key;
    return keys;
  }
};

TEST_F(Pages, back_leads_through_the_pages_before_and_skips_dialogs) {
  open("mission");
  open("items");
  // Opened without a route, so it stands in the history under a key made from its title. MenuBack
  // removes that entry and shows the page before it.
  game.open_modal("SURE?");
  EXPECT_EQ(way(), "mission items dialog:SURE?");
  stage.press("MenuBack");
  EXPECT_TRUE(stage.shows("items"));
  EXPECT_EQ(way(), "mission items");
  stage.press("MenuBack");
  EXPECT_TRUE(stage.shows("mission"));
  // Only the first page is left now, so going back closes it and empties the history.
  stage.press("MenuBack");
  EXPECT_EQ(game.modal, nullptr);
  EXPECT_EQ(way(), "");
}

TEST_F(Pages, back_leaves_out_what_has_gone_since) {
  bool sold = false;
  // It is a named std::function so that it can hand itself over as its own route. Once sold is
  // true the call opens nothing, which is how going back finds out that this page no longer
  // exists.
  std::function<void()> sword = [&] {
    if (sold) return;
    game.menu_route("sword", sword);
    game.open_modal("sword");
  };
  open("items");
  // The first round has "items" beneath the sword, so going back passes over the sword and lands
  // there. The second closes everything first, so nothing is left to land on and the way ends up
  // empty.
  for (bool before : {true, false}) {
    sold = false;
    if (!before) game.close_modal();
    sword();
    open("market");
    // Set only after the market is open, so the sword was entered in the history while it could
    // still be shown.
    sold = true;
    stage.press("MenuBack");
    EXPECT_EQ(stage.shows("items"), before);
    EXPECT_EQ(way(), before ? "items" : "");
  }
  EXPECT_EQ(game.modal, nullptr);
}

TEST_F(Pages, buttons_have_their_pictures_sounds_and_glow_in_every_language) {
  for (const char* language : {"en", "th"}) {
    locale::set(language);
    Button& claim = game.button(game, both("Claim", "รับ"), {0, 0, 200, 50}, {});
    // The glow is a child found by its name, and the icon must hold a picture. Both have to be
    // there under the Thai caption as well as under the English one.
    EXPECT_TRUE(claim.child(ClaimGlow::NAME) && *claim.icon) << language;
    EXPECT_EQ(claim.text->shown(), language == std::string("th") ? "รับ" : "Claim");
    EXPECT_EQ(game.button(game, both("Close", "ปิด"), {0, 0, 200, 50}, {}).marks["click_sound"].text(), "ui_exit") << language;
    // The number is already filled in, so the caption reads "Refresh: 3" and the icon has to be
    // found in spite of it.
    EXPECT_TRUE(*game.button(game, fill(both("Refresh: %d", "รีเฟรช: %d"), 3), {0, 0, 200, 50}, {}).icon) << language;
  }
}

TEST_F(Pages, a_button_that_says_what_it_means_may_read_anything) {
  // The cue is the click sound and the sign names the picture in menu_icons. Only CLAIM sets
  // glows; CLAIMED must stay without, as there is nothing left to take.
  struct Case { Means means; const char *cue, *sign; bool glows = false; };
  for (Case c : {Case{Means::BACK, "ui_back", "back"}, {Means::CANCEL, "ui_back", "cancel"}, {Means::CLOSE, "ui_exit", "close"}, {Means::QUIT, "ui_exit", "quit game"},
                 {Means::LEAVE, "ui_exit", "leave guild"}, {Means::CONFIRM, "click", "confirm"}, {Means::CLAIM, "click", "claim", true}, {Means::CLAIMED, "click", "claimed"}}) {
    for (const char* words : {"Well then", "Exit"}) {
      // The button is first made from its words and then told its meaning, so as() has to replace
      // whatever the caption had chosen.
      Button& button = as(c.means, game.button(game, exact(words), {0, 0, 200, 50}, {}));
      EXPECT_EQ(button.marks["click_sound"].text(), c.cue) << c.sign;
      EXPECT_EQ(*button.icon, pictures::load(menu_icons::path(c.sign))) << c.sign;
      EXPECT_EQ(button.child(ClaimGlow::NAME) != nullptr, c.glows) << c.sign;
      EXPECT_EQ(button.text->shown(), words);
    }
  }
}

TEST_F(Pages, a_page_known_already_cuts_the_way_short) {
  open("mission"), open("items"), open("items");
  EXPECT_EQ(way(), "mission items") << "another tab of the same page";
  // A key that is already on the way cuts off what came after it: "mission items" becomes
  // "mission", not "mission items mission".
  open("mission");
  EXPECT_EQ(way(), "mission");
  // The history keeps 32 entries. "mission" and page0 to page32 make 34, so the two oldest,
  // "mission" and page0, fall off and page1 is at the front.
  for (int i = 0; i < 33; i++) open("page" + std::to_string(i));
  EXPECT_EQ(game.menu_history->entries().size(), 32u);
  EXPECT_EQ(game.menu_history->entries().front().key, "page1");
}

TEST_F(Pages, what_lies_beneath_a_page_cannot_be_pressed) {
  int pressed = 0;
  Button& play = game.button(game, "Play", {20, 20, 160, 50}, [&] { pressed++; });
  stage.press(play);
  open("items");
  stage.run();
  // The place is taken from the button, but the press goes to the place, so whatever lies on top
  // there receives it. The count stays at 1 while the page is open.
  Vec2 middle = play.on_screen().middle();
  stage.press(middle);
  EXPECT_EQ(pressed, 1);
  stage.press("ModalClose");
  stage.press(play);
  EXPECT_EQ(pressed, 2);
}

TEST_F(Pages, a_list_stays_where_the_player_left_it_until_its_page_is_turned) {
  // Builds the page for one tab and is also what the tabs call with the chosen number. The tab is
  // captured by value, since route and rows use it after this call has returned.
  std::function<void(int)> bag = [&](int tab) {
    game.menu_route("bag", [&, tab] { bag(tab); });
    Panel& body = game.open_modal("BAG", 500, 600);
    tabs(game, body, {24, 60, 400, 40}, {{"Gear"}, {"Food"}}, tab, bag);
    Column& rows = scrolling_rows(body, {24, 110, 540, 300});
    // Pressing a row builds the same page and tab again, which is what could lose the place.
    // Thirty rows of at least 40 need 1200 in a view of 300, so the list has to scroll.
    for (int i = 0; i < 30; i++) game.button(rows, exact("Lock " + std::to_string(i)), {}, [&, tab] { bag(tab); }).least = {0, 40};
  };
  // Looks the list up anew each time, because the page and its Scroll are replaced whenever it is
  // built again.
  auto offset = [&] { return game.modal->find_kind<Scroll>()->offset().y; };
  bag(0);
  stage.run();
  stage.press("Lock 20");
  const float there = offset();
  // Row 20 starts at 20 x 40 = 800 or lower, so showing it whole in a view of 300 takes an offset
  // of at least 540. A list that had gone back to its top would give 0.
  EXPECT_GT(there, 500) << "its page was built again";
  game.open_modal("SURE?");
  stage.press("MenuBack");
  EXPECT_EQ(offset(), there);
  // Another tab is another list, so it starts at its top although the page has the same key.
  stage.press("Food");
  EXPECT_EQ(offset(), 0);
}

TEST_F(Pages, rows_called_again_while_they_come_are_not_left_pale) {
  motion::set_on(true);
  const std::vector<Item*> rows = {&stage.add<Control>(), &stage.add<Control>(), &stage.add<Control>()};
  motion::one_by_one(rows);
  // Stops in the middle of the fade, so the second call meets rows that are still partly
  // transparent. If it took that tint for the row's own, they would end below 1.
  stage.run(0.05);
  motion::one_by_one(rows);
  stage.run(1);
  for (const Item* row : rows) EXPECT_EQ(row->tint.a, 1);
}

TEST_F(Pages, what_was_pressed_to_turn_a_page_stays_seen_with_its_row) {
  std::function<void()> shelf = [&] {
    game.menu_route("shelf", shelf);
    Panel& body = game.open_modal("SHELF", 500, 600);
    for (int i = 0; i < 3; i++) {
      // turn_page() comes before the page is built again. The three floors share one height on the
      // page and so form one row, while the prizes lie beneath them.
      named("Floor" + std::to_string(i), game.button(body, exact("Floor"), {20 + 100 * float(i), 80, 90, 90}, [&] { game.turn_page(), shelf(); })).add<Control>();
      named("Prize" + std::to_string(i), game.panel(body, {20 + 70 * float(i), 200, 60, 60})).add<Control>();
    }
  };
  shelf();
  stage.run(1);
  // Switched on only after the first page has come in, so the fade seen below belongs to the
  // turned page alone.
  motion::set_on(true);
  stage.press("Floor1");
  // Checked straight after the press, with no further run: the pressed floor and its neighbours
  // are fully there already, while the last prize is still coming.
  for (const char* floor : {"Floor0", "Floor1", "Floor2"}) EXPECT_EQ(game.modal->find<Button>(floor)->tint.a, 1) << floor;
  EXPECT_LT(game.modal->find<Panel>("Prize2")->tint.a, 1);
}

TEST_F(Pages, combat_rests_only_while_a_page_wants_it) {
  open("items");
  EXPECT_TRUE(game.modal_pauses_combat);
  // The last argument says that combat goes on behind this page. Closing it must set the flag back
  // to true instead of leaving this page's answer behind.
  game.open_modal("STATS", 448, 556, false);
  EXPECT_FALSE(game.modal_pauses_combat);
  stage.press("ModalClose");
  EXPECT_TRUE(game.modal_pauses_combat);
}

TEST_F(Pages, a_result_is_left_by_its_own_way_out) {
  open("items");
  game.open_modal("RESULT");
  // While this is set, ModalClose calls it instead of leading back to "items". It has to be empty
  // afterwards, or the next page would be left the same way.
  game.result_exit = [this] { open("packs"); };
  stage.press("ModalClose");
  EXPECT_TRUE(stage.shows("packs"));
  EXPECT_FALSE(game.result_exit) << "it belonged to the page that has gone";
}

TEST_F(Pages, a_reveal_holds_its_page_until_another_takes_its_place) {
  open("gacha");
  // The handle turns false once the page is gone, so it can be asked safely after the page has
  // been replaced.
  Handle<Control> reveal(game.modal);
  game.gacha_animating = true;
  stage.run();
  for (const char* way_out : {"ModalClose", "MenuBack"}) {
    EXPECT_TRUE(stage.get<Button>(way_out).disabled);
    // Pressed by place, as a player would, besides reading the disabled flag. Neither these
    // presses nor Escape may end the page while the reveal runs.
    stage.press(stage.get(way_out).on_screen().middle());
  }
  stage.key(Key::ESCAPE);
  EXPECT_TRUE(reveal);
  open("items");
  EXPECT_FALSE(reveal) << "nothing stays beneath the new page";
  stage.press("ModalClose");
  EXPECT_EQ(game.modal, nullptr);
}

TEST_F(Pages, the_summary_of_a_run_has_no_way_back) {
  game.phase = Phase::WON;
  open("summary");
  stage.run();
  EXPECT_FALSE(stage.has("ModalClose"));
  // Called directly because there is no button for it, and even then the summary must stay.
  game.menu_back();
  EXPECT_TRUE(stage.shows("summary"));
}

TEST_F(Pages, they_fit_every_window) {
  open("items");
  struct Case { Vec2 window; float scale; Vec2 place; };
  // The canvas is 1280 x 720, scaled by the tighter side and centred. 1000 / 1280 = 0.78125 makes
  // it 562.5 high, which leaves 437.5, half of it above: 218.75. 1080 / 720 = 1.5 makes it 1920
  // wide and leaves 320 on each side of 2560.
  for (Case c : {Case{{1000, 1000}, 0.78125f, {0, 218.75}}, Case{{2560, 1440}, 2, {0, 0}}, Case{{2560, 1080}, 1.5f, {320, 0}}}) {
    Window::current().set_size(c.window);
    stage.run();
    EXPECT_EQ(game.scale.x, c.scale);
    EXPECT_EQ(game.position, c.place);
    stage.press("ModalClose");
    open("items");
  }
}

// While the server is asked, an action is its business.
struct Asking : fixture::Server {
  // Kept instead of run, so the test decides when the server has answered.
  Action waiting;
  void perform(Action action, bool) override { waiting = std::move(action); }
};

TEST_F(Pages, on_a_phone_they_take_the_room_around_them_and_stay_whole) {
  // The last number is the size of a page unit measured in canvas units. At 2532 x 1170 a canvas
  // unit is 1170 / 720 = 1.625 pixels, and 1.6615 x 1.625 / 3 = 0.9 points, the same as on a 1280
  // x 720 desk. Large pages stop earlier: 672 x 1.0536 = 708 of 720 in height, and 1200 x 1.0567 =
  // 1268 of 1280 in width, 12 left over in both.
  struct { Vec2 window; float pixels_in_point; Vec2 page; float larger; } cases[] = {
    {{1280, 720}, 1, {600, 400}, 0.9f}, {{1920, 1080}, 1, {600, 400}, 0.9f},   // as everywhere on a desk
    {{2532, 1170}, 3, {600, 400}, 1.6615f}, {{844, 390}, 1, {600, 400}, 1.6615f},  // its print is as large as on a desk
    {{2532, 1170}, 3, {1180, 672}, 1.0536f}, {{2532, 1170}, 3, {1200, 300}, 1.0567f},  // as large as there is room
    {{1170, 2532}, 3, {600, 400}, 1.6615f},                                    // upright as when it lies
  };
  for (const auto& one : cases) {
    // open_modal takes the height before the width, so page.y goes first.
    Panel& body = game.open_modal("ITEMS", one.page.y, one.page.x);
    stage.run(0.5);
    machine::pretend().pixels_in_point = one.pixels_in_point;
    Window::current().set_size(one.window);  // a phone is turned while the page is open
    stage.run();
    const Rect seen = body.on_screen(), canvas = game_canvas::in_window(stage.tree());
    EXPECT_NEAR(seen.width / one.page.x / game_canvas::unit(stage.tree()), one.larger, 0.001) << one.window.x;
    EXPECT_TRUE(canvas.has(seen.place()) && canvas.has(seen.place() + seen.size())) << one.window.x;
  }
}

TEST_F(Pages, online_the_client_runs_what_is_pressed) {
  Asking link;
  game.profile->online = &link;
  int bought = 0;
  stage.press(game.button(game, "Buy", {20, 20, 160, 50}, [&] { bought++; }));
  EXPECT_EQ(bought, 0);
  // An ASSERT, because the next line calls the action and must not be reached with an empty one.
  ASSERT_TRUE(link.waiting);
  link.waiting();
  EXPECT_EQ(bought, 1);
}

TEST_F(Pages, buttons_that_hand_out_rewards_are_green_while_they_can) {
  Button& claim = game.button(game, "Claim", {20, 20, 160, 50}, {});
  game.button(game, "Claimed", {20, 90, 160, 50}, {});
  stage.run();
  EXPECT_EQ(claim.style(Look::NORMAL).fill, warm_glass::ripe(ui_theme::CLAIM, 0.7f));
  // The look follows the button's state when the stage runs, so each change here needs a run
  // before it is read.
  claim.disabled = true;
  stage.run();
  EXPECT_EQ(claim.style(Look::NORMAL).fill, warm_glass::NORMAL);
  claim.disabled = false;
  stage.run();
  EXPECT_EQ(claim.ink(Look::HOVER), ui_theme::SUCCESS_INK);
  // The green hangs on the glow and not on the caption: without this child the button has the
  // ordinary ink again, though it still says "Claim".
  claim.child(ClaimGlow::NAME)->remove();
  stage.run();
  EXPECT_EQ(claim.ink(Look::HOVER), warm_glass::INK);
  EXPECT_FALSE(stage.get<Button>("Claimed").child(ClaimGlow::NAME));
}

TEST_F(Pages, headings_shrink_into_their_place) {
  const char* long_words = "The longest heading that anybody ever wrote above a page of this game";
  // Gives the text size that the heading has settled on for an asked size and a width.
  auto size = [&](int asked, float width) { return int(game.heading(game, exact(long_words), {0, 0, width, 40}, asked).text_size); };
  EXPECT_EQ(size(22, 200), 22) << "only large ones";
  // A width of 0 sets no limit, so the asked size stays. A width of 60 is far too narrow for these
  // words, and shrinking stops at 12.
  EXPECT_EQ(size(26, 0), 26);
  EXPECT_EQ(size(26, 60), 12);
  Label& fitted = game.heading(game, exact(long_words), {0, 0, 500, 40}, 30);
  EXPECT_LE(text_width(fitted.text, fitted.font(), fitted.text_size), 500);
  // One size larger would no longer fit, so the heading has not shrunk further than it had to.
  EXPECT_GT(text_width(fitted.text, fitted.font(), fitted.text_size + 1), 500);
}

TEST(ButtonSound, follows_the_caption) {
  struct Case { const char *caption, *cue; };
  // "Cancel" counts only as the whole caption, as "Cancel sale" is a plain click. "Back", "Quit"
  // and "Return" are recognised with more words after them.
  for (Case c : {Case{"Back to Menu", "ui_back"}, {"Cancel", "ui_back"}, {"Cancel sale", "click"}, {"X", "ui_exit"}, {"Quit game", "ui_exit"}, {"Return to base", "ui_exit"}, {"Play", "click"}}) {
    EXPECT_EQ(Game::button_sound(c.caption), c.cue) << c.caption;
  }
}

}  // namespace
