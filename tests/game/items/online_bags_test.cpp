// The bags of who is signed in: the server puts on, locks and melts down, and the pages show what it answered.
#include <gtest/gtest.h>
#include "base/package.h"
#include "game/items/items_page.h"
#include "game/items/reroll_page.h"
#include "game/items/upgrade_page.h"
#include "game/rules/gear.h"
#include "stage/town.h"

namespace {
Task renew(OnlineClient& client) { co_await client.renew(); }
}  // namespace

TEST(OnlineBags, what_is_pressed_is_done_by_the_server_and_shown) {
  Town town;
  Game& game = town.game;
  town.give([](Value& state) {
    Random dice(5);
    for (const char* uid : {"a", "b", "c"}) {
      Value piece = gear::generate("hat", "sr", dice, gear::config());
      piece.set("level", 2);
      state.set("gear", uid, piece);
    }
  });
  Task renewed = renew(*town.client);
  ASSERT_TRUE(town.stage.wait_for([&] { return renewed.done(); }));
  items_page::open(game);
  town.stage.run(0.5);
  auto press = [&town](const char* name, With with = {}) {
    town.stage.press(name, with);
    ASSERT_TRUE(town.settled());
    town.stage.run(0.1);
  };
  auto record = [&town] { return town.server.service.record(town.player()); };
  press("LoadoutItem_b");
  EXPECT_EQ(record()["gear_equipped"]["shared"]["hat"].text(), "b");
  EXPECT_FALSE(town.stage.has("LoadoutItem_b"));
  press("LoadoutItem_c");
  press("EquipSlot_hat");
  EXPECT_FALSE(record()["gear_equipped"]["shared"].has("hat"));
  EXPECT_TRUE(town.stage.has("LoadoutItem_b") && town.stage.has("LoadoutItem_c"));
  press("InventorySort");
  EXPECT_EQ(record()["gear_order"].size(), 3u);

  press("LoadoutItem_a", {.button = PointerButton::RIGHT});
  press("GearLock");
  EXPECT_TRUE(record()["gear"]["a"]["locked"].flag());
  press("GearLock");
  press("GearSalvage");
  press("QuestionYes");
  EXPECT_FALSE(record()["gear"].has("a"));
  EXPECT_TRUE(town.stage.has("LoadoutItem_b")) << "back on the page with the bag";
  EXPECT_EQ(game.profile->state, record());
}

// The page that the answer brings knows what was rolled, though the press has run twice.
TEST(OnlineForge, each_press_is_paid_once_and_tells_what_the_server_has_made_of_the_piece) {
  Town town;
  Game& game = town.game;
  town.give([](Value& state) {
    Random dice(5);
    state.set("gear", "a", gear::generate("hat", "ssr", dice, gear::config()));
    state.set("coins", 1000);
    state.set("iron", 5000);
    state.set("item_inventory", "set_stone", 2);
  });
  Task renewed = renew(*town.client);
  ASSERT_TRUE(town.stage.wait_for([&] { return renewed.done(); }));
  auto piece = [&town] { return town.server.service.record(town.player())["gear"]["a"]; };
  auto iron = [&town] { return town.server.service.record(town.player())["iron"].whole(); };
  auto press = [&town](const char* name) {
    town.stage.press(name);
    ASSERT_TRUE(town.settled());
  };
  upgrade_page::open(game, {.uid = "a"});
  town.stage.run(0.3);
  for (int level = 1; level <= 3; level++) {
    press("UpgradeGearConfirm");
    EXPECT_EQ(piece()["level"].whole(), level);
    EXPECT_EQ(iron(), 5000 - 100 * level);
    town.stage.run(1);
    EXPECT_TRUE(town.stage.shows("SUCCESS") && town.stage.shows("+" + std::to_string(level)));
  }

  const Value before = piece();
  reroll_page::open(game, {.uid = "a", .ticked = {1, 4}});
  town.stage.run(0.3);
  press("RerollConfirm");
  EXPECT_EQ(iron(), 4700 - 800);
  for (int i : {0, 2, 3}) EXPECT_EQ(piece()["common_options"][i], before["common_options"][i]);
  EXPECT_TRUE(town.stage.shows("→") && town.stage.has("RerollResult"));
  reroll_page::open(game, {.uid = "a", .set_mode = true});
  town.stage.run(0.3);
  press("RerollConfirm");
  EXPECT_NE(piece()["set_id"], before["set_id"]);
  EXPECT_EQ(game.profile->state, town.server.service.record(town.player()));
}
