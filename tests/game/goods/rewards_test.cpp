/*
 * Checks the card that names what the player has just received. Most tests go through Claims,
 * whose button runs an action that changes the profile directly; the card has to follow from what
 * the profile gained after the press. Others open the card or a receipt themselves to look at
 * size, texts and keys. The profile, the clock and the page that is open are shared by all these
 * parts, so the seconds between a press and a check decide what a test proves.
 */
#include "base/clocks.h"
#include "game/goods/item_names.h"
#include "game/hub/game.h"
#include "game/goods/reward_popup.h"
#include "game/rules/farm_rules.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/market_items.h"
#include "game/rules/player_profile.h"
#include "stage/fixture.h"
#include "stage/stage.h"

namespace {

struct Claims {
  Claims() {
    // The action is looked up at each press, so a test can set or replace it after the button has
    // been made.
    named("Claim", game.button(game, "Take it", {100, 100, 200, 60}, [this] { if (action) action(); }));
    stage.run();
  }
  // Changes only the number in the profile and calls nothing of the popup, so a card that appears
  // has noticed the gain by itself.
  void gain(const char* key, int64_t amount) { game.profile->state.set(key, game.profile->state[key].whole() + amount); }
  bool popup() { return stage.has(reward_popup::NAME); }

  Stage stage;
  Game& game = stage.add<Game>();
  std::function<void()> action;
};

}  // namespace

TEST(Rewards, whatever_a_press_brings_in_is_named) {
  Claims t;
  t.action = [&] { t.gain("coins", 12'500); t.game.profile->state.set("item_inventory", "mithril", 3); };
  t.stage.press("Claim");
  EXPECT_TRUE(t.popup());
  EXPECT_TRUE(t.stage.shows("Gold") && t.stage.shows("×12,500"));
  EXPECT_TRUE(t.stage.shows("Mithril") && t.stage.shows("×3"));
  // The card closes by itself about three seconds after the press: still there at 2.7, gone at
  // 3.2.
  t.stage.run(2.7);
  EXPECT_TRUE(t.popup());
  t.stage.run(0.5);
  EXPECT_FALSE(t.popup());
}

TEST(Rewards, a_key_that_comes_too_late_for_the_card_does_not_close_the_page) {
  Claims t;
  t.game.open_modal("SHOP");
  t.stage.run(1);
  reward_popup::show(t.game, {{"Gold", "", 5}});
  while (t.popup()) t.stage.run();
  // A key 0.15 seconds after the card has gone was most likely meant for the card, so the page
  // must ignore it. Half a second later the same key closes the page.
  t.stage.run(0.15);
  t.stage.key(Key::ENTER);
  EXPECT_TRUE(t.game.modal);
  t.stage.run(0.5);
  t.stage.key(Key::ENTER);
  EXPECT_FALSE(t.game.modal);
}

TEST(Rewards, nothing_gained_or_only_spent_shows_nothing) {
  Claims t;
  // Given before the press, so it is no gain of the press and there is something to spend. The
  // rise of cash_market during the press must not count as a reward either.
  t.gain("coins", 500);
  t.action = [&] { t.gain("coins", -100); t.gain("cash_market", 50); };
  t.stage.press("Claim");
  t.stage.run(3);
  EXPECT_FALSE(t.popup());
}

TEST(Rewards, whoever_has_taken_a_snapshot_can_ask_what_has_come_in_since) {
  Claims t;
  const Value before = reward_popup::snapshot(t.game);
  // Nothing has changed since the snapshot, so no card comes; the same snapshot is then used again
  // after the iron has arrived.
  reward_popup::check(t.game, before);
  EXPECT_FALSE(t.popup());
  t.gain("iron", 7);
  reward_popup::check(t.game, before);
  EXPECT_TRUE(t.stage.shows("Iron") && t.stage.shows("×7"));
}

TEST(Rewards, a_press_anywhere_closes_the_card_and_reaches_nothing_beneath) {
  Claims t;
  int pressed = 0;
  t.action = [&] { t.gain("coins", 1), pressed++; };
  t.stage.press("Claim");
  t.stage.run(0.5);
  // The middle of the Claim button, 100 + 200 / 2 by 100 + 60 / 2. A press that went through the
  // card would make the count 2.
  t.stage.press(Vec2(200, 130));
  t.stage.run(0.3);
  EXPECT_FALSE(t.popup());
  EXPECT_EQ(pressed, 1);
}

TEST(Rewards, a_key_closes_the_card_and_reaches_nothing_beneath) {
  for (Key key : {Key::ENTER, Key::SPACE, Key::ESCAPE}) {
    Claims t;
    int pressed = 0;
    Panel& page = t.game.open_modal("MAIL");
    t.game.button(page, exact("Take this"), {40, 100, 200, 60}, [&] { t.gain("coins", 1), pressed++; });
    t.stage.press("Take this");  // it has the keyboard now
    ASSERT_TRUE(t.popup());
    t.stage.key(Key::OTHER);
    t.stage.run(0.4);
    EXPECT_TRUE(t.popup()) << "the volume was changed";
    // The second press comes before the card has faded. It must be swallowed as well, or it would
    // press the button again or close the page.
    t.stage.key(key), t.stage.key(key);
    EXPECT_EQ(pressed, 1);
    EXPECT_TRUE(t.game.modal);
    t.stage.run(0.3);
    EXPECT_FALSE(t.popup());
    t.stage.key(key);
    // Once the card is gone ESCAPE closes the page, while ENTER and SPACE press the button that
    // still has the keyboard.
    EXPECT_TRUE(key == Key::ESCAPE ? !t.game.modal : pressed == 2) << "keys are the page's again";
  }
}

TEST(Rewards, a_page_that_showed_its_own_receipt_is_not_doubled) {
  Claims t;
  t.action = [&] {
    t.gain("coins", 1);
    // A page that shows its own receipt leaves this time mark, and a gain that falls together with
    // it brings no second card.
    t.game.marks.set(reward_popup::LAST_SHOWN, clocks::running_ms());
  };
  t.stage.press("Claim");
  EXPECT_FALSE(t.popup());
  t.action = [&] { t.gain("coins", 1); };
  // Time passes so that the second half rests on the receipt that is open and not on the mark set
  // above.
  t.stage.run(0.7);
  reward_receipt::open(t.game, {{"Gold", "", 5}}, {});
  t.game.button(*t.game.modal, exact("More"), {0, 0, 90, 40}, [&] { t.gain("coins", 1); });
  t.stage.run();
  t.stage.press("More");
  EXPECT_FALSE(t.popup());
}

TEST(Rewards, the_servers_answer_is_waited_for_two_seconds) {
  // One answer falls within the two seconds and one after them. The card for the first is still up
  // when three seconds are over.
  for (double delay : {1.3, 2.5}) {
    Claims t;
    fixture::Server server;
    t.game.profile->online = &server;
    t.action = [&] { after(t.game, delay, [&] { t.gain("crystals", 20); }); };
    t.stage.press("Claim");
    EXPECT_FALSE(t.popup());
    t.stage.run(3);
    EXPECT_EQ(t.popup(), delay < 2) << delay;
  }
}

TEST(Rewards, what_another_account_owns_is_no_reward) {
  Claims t;
  fixture::Server server;
  t.game.profile->online = &server;
  t.action = [&] {
    after(t.game, 0.7, [&] {
      // The whole profile is replaced at 0.7 seconds, well within the wait, so it is the change of
      // account and not the delay that keeps the card away.
      t.game.profile = make<PlayerProfile>();
      t.game.profile->online = &server;
      t.gain("crystals", 900);
    });
  };
  t.stage.press("Claim");
  t.stage.run(3);
  EXPECT_FALSE(t.popup());
}

TEST(Rewards, a_reveal_ends_first) {
  Claims t;
  t.action = [&] { t.gain("tickets", 1); t.game.gacha_animating = true; };
  t.stage.press("Claim");
  t.stage.run(4);
  EXPECT_FALSE(t.popup());
  t.game.gacha_animating = false;
  // The reveal has stopped, but while this button is visible there are still cards to open. The
  // ticket gained at the start must not be forgotten meanwhile.
  Button& open_all = named("GachaOpenAll", t.game.button(t.game, "Open all", {400, 600, 200, 50}, {}));
  t.stage.run(1);
  EXPECT_FALSE(t.popup());
  open_all.visible = false;
  t.stage.run(0.4);
  EXPECT_TRUE(t.popup());
}

TEST(Rewards, the_card_is_as_large_as_what_it_holds) {
  struct Case { int entries; Vec2 size; Vec2 last_tile; };
  // One tile is centred: (340 - 120) / 2 is 110. Six fill a row, the last ending 30 short of the
  // edge at 840. The seventh starts a second row 150 lower, centred at (840 - 120) / 2, which is
  // 360, and the card grows by the same 150.
  for (auto [count, size, last_tile] : {Case{1, {340, 262}, {110, 72}}, {6, {840, 262}, {690, 72}}, {7, {840, 412}, {360, 222}}}) {
    Claims t;
    reward_popup::show(t.game, std::vector<RewardEntry>(size_t(count), {"Gold", "assets/ui/imagegen_v0769/base/coin.png", 5}));
    t.stage.run(0.5);
    Control* card = t.game.find<Control>(reward_popup::NAME)->children().back()->as_control();
    EXPECT_EQ(card->size, size);
    Control* tile = nullptr;
    // Tiles are known only by their size of 120 by 120; the loop keeps the last one it meets.
    for (auto& child : card->children()) if (Control* c = child->as_control(); c->size == Vec2(120, 120)) tile = c;
    ASSERT_TRUE(tile);
    EXPECT_EQ(tile->position, last_tile);
  }
  Claims t;  // a whole mailbox still fits the screen
  reward_popup::show(t.game, std::vector<RewardEntry>(40, {"Gold", "", 5}));
  t.stage.run(0.5);
  Rect seen = t.game.find<Control>(reward_popup::NAME)->children().back()->as_control()->on_screen();
  EXPECT_GE(seen.y, 0);
  EXPECT_LE(seen.bottom(), 720);
}

TEST(Rewards, a_new_collection_says_what_it_adds) {
  Claims t;
  Value before = t.game.profile->state;
  t.game.profile->state.set("collections", list_of("jane_common", "jane_uncommon"));
  bool back = false;
  reward_receipt::collection(t.game, before, [&] { back = true; });
  t.stage.run();
  EXPECT_TRUE(t.stage.shows("Jane / C") && t.stage.shows("Jane / U"));
  // The spaces within each bonus do not break, so a line can only be wrapped around the dot
  // between two of them.
  EXPECT_TRUE(t.stage.shows("Max\u00a0HP\u00a0+1% · Reload\u00a0Speed\u00a0+1%"));
  t.stage.press(reward_receipt::CLOSE);
  EXPECT_TRUE(back);
}

TEST(Rewards, all_that_a_reward_can_name_has_a_name_and_a_picture) {
  const Value farm = farm_rules::config();
  std::vector<std::string> ids = {"coins", "crystals", "diamonds", "tickets", "iron", "pick_axes", "gem_fragments", "account_exp"};
  // The ids come from the game's own tables, so a new item without a name or a picture fails here
  // without anyone adding it to the test.
  for (const Value& known : {inventory_rules::catalog(), market_items::materials(), farm["crops"], farm["foods"]}) {
    for (const auto& [id, facts] : known.entries()) ids.push_back(std::string(id));
  }
  for (const std::string& id : ids) {
    EXPECT_FALSE(item_names::name(id).empty()) << id;
    EXPECT_TRUE(pictures::has(item_names::icon(id))) << id;
  }
  // An id that is not known is made readable: the underscore becomes a space and the first letter
  // a capital.
  EXPECT_EQ(item_names::name("moon_dust").words(), "Moon dust") << "a server may know more than this game";
}
