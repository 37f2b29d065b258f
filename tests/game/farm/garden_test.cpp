// The garden's pages under a hand that scrolls, clicks twice and changes its mind.
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "base/frame.h"
#include "engine/controls/button.h"
#include "engine/controls/field.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/items/items_page.h"
#include "game/lobby/camp.h"
#include "game/rules/farm_rules.h"
#include "game/rules/player_profile.h"
#include "stage/stage.h"

namespace {

struct Gardener {
  Stage stage;
  Game& game = stage.add<Game>();

  Gardener() {
    camp::open(game);
    farm_rules::initialize(state());
    state().set("coins", 1000);
    state().set("farm", "xp", 9800);
  }
  Value& state() { return game.profile->state; }
  int64_t held(const char* bucket, const char* id) { return state()["farm"][bucket][id].whole(); }
  void to(const char* place, const Value& with = {}) {
    places::open(game, place, with);
    stage.run(0.5);
  }
  void press(const char* what) {
    stage.press(what);
    stage.run(0.5);
  }
  void double_click(const char* what) {
    const Vec2 at = stage.get(what).on_screen().middle();
    stage.press(at);
    stage.run(0.1);
    stage.press(at, {.twice = true});
    stage.run(0.5);
  }
  float height_of(const char* what) { return stage.get(what).on_screen().y; }
};

}  // namespace

TEST(GardenPages, stay_where_they_were_scrolled_to) {
  Gardener t;
  t.to("garden");
  t.to("kitchen");
  t.stage.wheel("Recipe_mushroom_rice", -20);
  t.stage.run(0.5);
  const float recipe = t.height_of("Recipe_mushroom_rice");
  t.press("Recipe_mushroom_rice");
  EXPECT_EQ(t.height_of("Recipe_mushroom_rice"), recipe);
  t.to("seeds");
  t.stage.wheel("BuySeed_mushroom", -20);
  t.stage.run(0.5);
  const float bag = t.height_of("BuySeed_pumpkin");
  t.press("BuySeed_pumpkin");
  t.press("SeedConfirm");
  EXPECT_EQ(t.held("seeds", "pumpkin"), 1);
  EXPECT_EQ(t.height_of("BuySeed_pumpkin"), bag);
}

TEST(GardenPages, take_a_double_click_for_one) {
  Gardener t;
  t.state().set("farm", "produce", dict_of("carrot", 9, "lettuce", 7));
  t.to("garden");
  t.to("kitchen");
  t.double_click("Cook_roasted_carrot");
  t.double_click("ConfirmCook");
  t.stage.run(1);
  ASSERT_TRUE(t.stage.has("CookReceipt"));
  t.stage.key(Key::ESCAPE);
  EXPECT_TRUE(t.stage.has("Kitchen"));
  EXPECT_EQ(t.held("foods", "roasted_carrot"), 1);
  t.to("storage", dict_of("tab", "produce"));
  t.press("ProduceSellAll");
  t.double_click("ConfirmSellProduce");
  EXPECT_EQ(t.held("produce", "carrot"), 0);
  EXPECT_EQ(t.held("produce", "lettuce"), 7) << "the second click would sell what lies there next";
  t.to("seeds");
  t.double_click("BuySeed_carrot");
  t.double_click("SeedConfirm");
  EXPECT_EQ(t.held("seeds", "carrot"), 13);
  t.press("ModalClose");
  t.double_click("GardenAction_home");
  EXPECT_TRUE(t.stage.has("Dock_Play") && !t.game.modal) << "the camp's dock lies under the garden's";
}

TEST(GardenPages, a_second_click_while_the_harvest_takes_a_slow_frame_plants_nothing) {
  Gardener t;
  t.state().set("farm", "plots", 0, dict_of("crop", "carrot", "watered", farm_rules::STAGES, "started", 0.0));
  t.to("garden");
  const int64_t seeds = t.held("seeds", "carrot");
  t.stage.press("Plot_0");
  clocks::advance(1), frame::passed(1);
  t.press("Plot_0");
  EXPECT_GT(t.held("produce", "carrot"), 0);
  EXPECT_EQ(t.held("seeds", "carrot"), seeds);
  t.press("Plot_0");
  EXPECT_EQ(t.held("seeds", "carrot"), seeds - 1);
}

// The press takes the keyboard from the field: that must not make "Sell" ready for the same press.
TEST(GardenPages, sell_nothing_while_more_is_asked_for_than_there_is) {
  Gardener t;
  t.state().set("farm", "produce", dict_of("carrot", 24));
  t.to("storage", dict_of("tab", "produce"));
  t.press("QuantityInput");
  t.stage.type("250");
  const Vec2 sell = t.stage.get("ConfirmSellProduce").on_screen().middle();
  t.stage.press(sell);
  t.stage.run(0.6);
  EXPECT_EQ(t.held("produce", "carrot"), 24) << "the button was grey";
  EXPECT_TRUE(t.stage.get<Button>("ConfirmSellProduce").disabled);
  EXPECT_EQ(t.stage.get<TextField>("QuantityInput").text(), "250");
  t.press("QuantityInput");
  t.stage.type("20");
  t.stage.press(sell);
  EXPECT_EQ(t.held("produce", "carrot"), 4);
}

TEST(GardenPages, say_from_when_on_a_seed_is_sold) {
  Gardener t;
  t.state().set("farm", "xp", 0);
  t.to("seeds");
  for (const char* locked : {"BuySeed_lettuce", "SeedCard_lettuce"}) {
    t.stage.hover(Vec2(5, 5));
    t.stage.run(0.2);
    t.stage.hover(t.stage.get(locked).on_screen().middle());
    t.stage.run(1);
    EXPECT_TRUE(t.stage.shows("Unlocks at Garden Lv.2")) << locked;
  }
}

TEST(GardenPages, leave_the_beds_in_sight_where_they_do_not_lie_over_them) {
  Gardener t;
  t.to("garden");
  t.press("GardenMenuButton");
  EXPECT_TRUE(t.stage.has("Plot_0") && !t.stage.has("GardenDock"));
}

TEST(Garden, plants_the_chosen_seed_also_after_the_language_has_changed) {
  Gardener t;
  t.state().set("farm", "seeds", dict_of("carrot", 5, "lettuce", 5));
  t.to("garden");
  t.press("SeedChip_lettuce");
  camp::rebuild_lobby(t.game);
  t.press("Plot_0");
  EXPECT_EQ(t.held("seeds", "lettuce"), 4);
}

// Signed in, what a press has changed arrives while the player is pressing the next button.
TEST(Garden, hears_a_press_also_while_its_numbers_change) {
  Gardener t;
  t.to("garden");
  for (const auto& [what, opens] : {std::pair("GardenAction_kitchen", "Kitchen"), {"SeedChipBuy", "SeedShop"}, {"GardenMenuButton", "GardenMenu"}}) {
    InputEvent event;
    event.at = t.stage.get(what).on_screen().middle();
    event.kind = InputEvent::PRESS;
    event.button = PointerButton::LEFT;
    t.stage.send(event);
    t.state().set("coins", t.state()["coins"].whole() - 1);
    t.state().set("farm", "xp", t.state()["farm"]["xp"].whole() + 1);
    t.state().set("farm", "seeds", "carrot", t.held("seeds", "carrot") - 1);
    t.stage.run(0.3);
    event.kind = InputEvent::RELEASE;
    t.stage.send(event);
    t.stage.run(0.5);
    EXPECT_TRUE(t.stage.has(opens)) << what;
    t.press("ModalClose");
  }
  EXPECT_TRUE(t.stage.shows("×9") && t.stage.shows("997"));
}

TEST(Garden, sells_a_bed_only_to_who_has_been_asked) {
  Gardener t;
  t.to("garden");
  const int64_t price = farm_rules::config()["plot_prices"][0].whole();
  t.state().set("coins", price + 1);
  t.press("Plot_4");
  EXPECT_EQ(t.state()["coins"].whole(), price + 1) << "a stray click pays nothing";
  t.press("QuestionNo");
  EXPECT_EQ(t.state()["farm"]["unlocked"].whole(), 4);
  t.press("Plot_4");
  t.press("QuestionYes");
  EXPECT_EQ(t.state()["farm"]["unlocked"].whole(), 5);
  EXPECT_EQ(t.state()["coins"].whole(), 1);
  EXPECT_TRUE(t.stage.has("GardenDock")) << "back in the garden";
  t.press("Plot_5");
  EXPECT_FALSE(t.stage.has("QuestionYes")) << "nobody is asked for what they cannot pay";
}

TEST(Garden, begins_with_a_seed_that_is_there) {
  Gardener t;
  t.state().set("farm", "seeds", dict_of("carrot", 0, "tomato", 3));
  t.to("garden");
  t.press("Plot_0");
  EXPECT_EQ(t.held("seeds", "tomato"), 2);
}
