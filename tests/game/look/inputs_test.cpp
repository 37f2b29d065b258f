// The small controls do what a player expects of them, by pointer and by keyboard.
#include <gtest/gtest.h>
#include "game/hub/game.h"
#include "game/lobby/currency_view.h"
#include "game/goods/amounts.h"
#include "game/look/glass_select.h"
#include "game/look/new_item_glow.h"
#include "game/look/notification_dot.h"
#include "game/look/quantity_input.h"
#include "game/look/settings_stepper.h"
#include "game/look/ui_fonts.h"
#include "game/rules/player_profile.h"
#include "stage/stage.h"

namespace {

// stage stands first because game is made from it while the fixture is built. The callbacks write
// what they are told into told; heard() hands it over and empties it, so an expectation sees just
// what came since the last one.
struct Inputs : testing::Test {
  Stage stage;
  Game& game = stage.add<Game>();
  std::vector<int64_t> told;
  std::vector<int64_t> heard() { return std::exchange(told, {}); }
  using Told = std::vector<int64_t>;
};

TEST_F(Inputs, a_list_opens_and_closes_as_expected) {
  GlassSelect& select = game.add<GlassSelect>(game);
  select.place({100, 100, 200, 44});
  select.item_selected.connect([&](int i) { told.push_back(i); });
  stage.press(select);
  EXPECT_FALSE(select.open()) << "nothing to choose from";
  for (const char* item : {"All", "Common", "Rare"}) select.add_item(exact(item));
  stage.press(select);
  // Options are numbered from zero, so 2 is Rare.
  stage.press("GlassOption_2");
  EXPECT_EQ(heard(), Told{2});
  EXPECT_EQ(select.text->words(), "Rare");
  stage.press(select);
  stage.key(Key::ESCAPE);
  EXPECT_FALSE(select.open());
  int pressed = 0;
  Button& other = game.button(game, "Play", {600, 100, 160, 44}, [&] { pressed++; });
  stage.press(select);
  stage.press(other);
  EXPECT_FALSE(select.open());
  EXPECT_EQ(pressed, 1) << "the press goes on to what it was meant for";
  stage.press(select);
  stage.press(select);
  EXPECT_FALSE(select.open());
  stage.press(select);
  // Nine is past the end of three items: the list closes, the selection is 2 and that is told
  // once. clear() then sets -1 without telling anyone.
  select.choose(9);
  EXPECT_FALSE(select.open());
  EXPECT_EQ(select.selected(), 2);
  EXPECT_EQ(heard(), Told{2});
  select.clear();
  EXPECT_EQ(select.selected(), -1);
  EXPECT_TRUE(select.text->empty());
  EXPECT_EQ(heard(), Told{});
}

TEST_F(Inputs, a_stepper_runs_around) {
  auto made = make<SettingsStepper>(game, std::vector<Text>{"High", "Saver", "Off"});
  SettingsStepper& stepper = *made;
  stepper.place({100, 100, 330, 46});
  stepper.item_selected.connect([&](int i) { told.push_back(i); });
  game.adopt(std::move(made));
  // From High (0), Previous runs over the edge to Off (2), Next comes back to 0, then the keys go
  // to 1 and 0.
  stage.press("Previous");
  EXPECT_TRUE(stage.shows("Off"));
  stage.press("Next");
  stage.key(Key::RIGHT);  // the arrow that was pressed has the keyboard
  stage.key(Key::LEFT);
  EXPECT_EQ(heard(), (Told{2, 0, 1, 0}));
}

TEST_F(Inputs, a_quantity_stays_within_its_limit) {
  TextField& field = *quantity_input::build(game, game, {100, 100}, 3, [&](int64_t n) { told.push_back(n); }).field;
  EXPECT_EQ(heard(), Told{1});
  stage.press("Max");
  EXPECT_EQ(heard(), Told{3});
  stage.press(field);
  stage.type("2");
  EXPECT_EQ(heard(), Told{2}) << "what is typed takes the place of what stood there";
  stage.press(field);
  stage.type("5");
  EXPECT_EQ(heard(), Told{0}) << "25: a second press writes on where it was, and there are not so many";
  struct Case { const char *typed, *step, *after; };
  for (Case c : {Case{"2.5", "QuantityMore", "3"}, {"abc", "QuantityMore", "1"}, {"99999999999999999999", "QuantityLess", "3"}}) {
    // set_text is followed by edited, sent by hand, so that the input hears of the words as if
    // they were typed. From 2.5 a step up gives 3, abc counts as 0 and gives 1, and the long row
    // of nines, too large for an int64_t, comes down to the limit of 3 with one step.
    field.set_text(c.typed);
    field.edited.emit(c.typed);
    stage.press(c.step);
    EXPECT_EQ(field.text(), c.after);
  }
  EXPECT_TRUE(stage.get<Button>("QuantityMore").disabled && !stage.get<Button>("QuantityLess").disabled) << "at its upper end";
  for (int i = 0; i < 2; i++) stage.press("QuantityLess");
  EXPECT_EQ(field.text(), "1");
  EXPECT_TRUE(stage.get<Button>("QuantityLess").disabled && !stage.get<Button>("QuantityMore").disabled);
  heard();
  // With a limit of 0 the input starts at 0 and tells that, instead of the usual 1.
  quantity_input::build(game, game, {100, 200}, 0, [&](int64_t n) { told.push_back(n); });
  EXPECT_EQ(heard(), Told{0}) << "there are none";
}

TEST_F(Inputs, fields_stay_in_their_row_in_every_font) {
  TextField& name = game.add<TextField>("Player name", 20);
  name.place({100, 300, 218, 44});
  TextField& count = *quantity_input::build(game, game, {100, 100}, 3, [](int64_t) {}).field;
  for (std::string_view font : {"itim", "mitr"}) {
    ui_fonts::apply(font);
    // A frame has to pass before the sizes are read, so that the new font has had its effect on
    // the layout.
    stage.run();
    EXPECT_EQ(count.size.y, 42) << font;
    EXPECT_EQ(name.size.y, 44) << font;
  }
}

TEST_F(Inputs, currencies_are_listed_with_all_cash) {
  game.profile->state.set("coins", 1'234'567);
  game.profile->state.set("diamonds", 120);
  game.profile->state.set("cash_market", 30);
  currency_view::open(game);
  stage.run();
  EXPECT_TRUE(stage.shows("1,234,567"));
  // 120 diamonds and 30 cash_market are shown as one sum, 150.
  EXPECT_TRUE(stage.shows("150"));
}

TEST_F(Inputs, an_unseen_item_glows_until_it_is_seen) {
  Panel& tile = game.panel(game, {100, 100, 66, 66});
  NewItemGlow& glow = tile.add<NewItemGlow>();
  stage.run();
  EXPECT_EQ(glow.size, Vec2(66, 66));
  glow.show(false);
  EXPECT_FALSE(glow.shown());
}

TEST_F(Inputs, a_price_that_is_too_high_buys_nothing) {
  int bought = 0;
  // The price comes first, then what the player has: having exactly 1,200 is enough, 899 for 900
  // is not.
  price_button(game, game, {100, 100, 150, 46}, "coins", 1200, 1200, [&] { bought++; });
  stage.press("1,200");
  EXPECT_EQ(bought, 1);
  EXPECT_TRUE(price_button(game, game, {100, 200, 150, 46}, "coins", 900, 899, {}).disabled);
}

TEST_F(Inputs, a_dot_shows_by_itself_that_something_waits) {
  bool waits = true;
  Button& tab = game.button(game, "Mail", {100, 100, 120, 40}, {});
  // Nobody tells the dot of a change: it asks the function again as time runs, which is why 0.3
  // seconds pass before the next look. The variable is captured by reference, else the answer
  // would stay as it was.
  Control& dot = notification_dot(tab, [&waits] { return waits; });
  stage.run();
  EXPECT_TRUE(dot.shown());
  EXPECT_EQ(dot.position, Vec2(106, 2));
  waits = false;
  stage.run(0.3);
  EXPECT_FALSE(dot.shown());

  int64_t letters = 0;
  Control& badge = count_badge(tab, [&letters] { return letters; });
  EXPECT_FALSE(badge.shown());
  // A count of 0 hides the badge, and 250 is shown as 99+.
  letters = 250;
  stage.run(0.3);
  EXPECT_TRUE(stage.shows("99+"));
}

}  // namespace
