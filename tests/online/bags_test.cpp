// The bags of who is signed in: the server puts on, locks and melts down, and the pages show what it answered.
#include <gtest/gtest.h>
#include "base/package.h"
#include "game/items/items_page.h"
#include "game/rules/gear.h"
#include "server/town.h"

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
