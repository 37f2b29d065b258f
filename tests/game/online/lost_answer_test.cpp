// Whatever is paid for on a page: an answer that was lost is asked for again, paid once, and then shown there.
#include <gtest/gtest.h>
#include <algorithm>
#include "engine/controls/button.h"
#include "game/gacha/combine_page.h"
#include "game/gacha/receipts_page.h"
#include "game/hub/places.h"
#include "game/items/items_page.h"
#include "game/items/reroll_page.h"
#include "game/items/upgrade_page.h"
#include "game/lobby/camp.h"
#include "game/rules/card_rewards.h"
#include "game/rules/gear.h"
#include "game/rules/pass_rules.h"
#include "stage/town.h"

namespace {

struct Page {
  const char* shows;                                   // its title once the answer has come
  std::vector<const char*> presses;                    // the last one asks the server
  std::function<void(Game& game)> open;
};

std::function<void(Game& game)> place(const char* name) { return [name](Game& game) { places::open(game, name); }; }

const std::vector<Page>& pages() {
  static const std::vector<Page> ALL = {
    {"CARDS RECEIVED",      {"GachaDraw10"},                            place("gacha")},
    {"GEM",                 {"GemDraw10"},                              place("gems")},
    {"COMBINE / REVEAL",    {"FusionMax", "FusionStart"},               [](Game& game) { combine_page::open(game, {.mode = "cards", .tier = "common"}); }},
    {"REWARDS",             {"RerollReceipt", "QuestionYes"},         [](Game& game) { receipts_page::open(game); }},
    {"REWARDS",             {"ClaimReceipt"},                           [](Game& game) { receipts_page::open(game); }},
    {"SHOP",                {"BuyStashPage", "ShopConfirmBuy"},         place("shop")},
    {"SHOP",                {"Exchange_card_box_ssr", "ShopQuantityConfirm"}, place("shop")},
    {"EVENT",               {"PassClaimAll"},                           place("pass")},
    {"ACCOUNT / TALENT",    {"TalentLearn"},                            place("talents")},
    {"Rewards received",    {"CollectionCollectAll"},                   place("collection")},
    {"UPGRADE / EQUIPMENT", {"UpgradeGearConfirm"},                     [](Game& game) { upgrade_page::open(game, {.uid = "a"}); }},
    {"REROLL OPTIONS",      {"RerollConfirm"},                          [](Game& game) { reroll_page::open(game, {.uid = "a", .set_mode = true}); }},
    {"ITEMS",               {"LoadoutItem_b"},                          [](Game& game) { items_page::open(game); }},
    {"ITEMS",               {"GearPreset_1"},                           [](Game& game) { items_page::open(game); }},
  };
  return ALL;
}

void make_rich(Value& state) {
  Random dice(5);
  for (const char* uid : {"a", "b"}) state.set("gear", uid, gear::generate("hat", "ssr", dice, gear::config()));
  for (const char* key : {"coins", "iron", "tickets", "pick_axes", "diamonds"}) state.set(key, 100'000);
  state.set("item_inventory", "set_stone", 2);
  state.set("cards", "jane", "common", 20);
  pass_rules::initialize(state);
  state.set("season_pass", "xp", 200);
  state.set("account", "level", 2);
  state.set("account", "talent_points", 5);
  for (int i = 0; i < 2; i++) card_rewards::receive(state, "rose", "sr", "gacha", list_of("rose", "saki"));
}

Task renew(OnlineClient& client) { co_await client.renew(); }

struct Visit : Town {
  explicit Visit(const Page& page) {
    give(make_rich);
    Task renewed = renew(*client);
    stage.wait_for([&] { return renewed.done(); });
    server.service.carried_out = [this](const Value&, const Value&) { paid++; };
    camp::open(game);
    page.open(game);
    stage.run(0.5);
  }
  void press(const Page& page, Fault fault) {
    fault.path = "/transaction";
    for (const char* button : page.presses) {
      if (button == page.presses.back()) server.fault(fault);
      stage.press(button);
    }
    EXPECT_TRUE(settled());
    stage.run(0.2);
  }
  int paid = 0;
};

}  // namespace

TEST(LostAnswer, is_asked_for_again_and_shown_on_every_page) {
  for (const Page& page : pages()) {
    SCOPED_TRACE(page.presses.back());
    Visit visit(page);
    visit.press(page, {.kind = Fault::LOSE_REPLY});
    visit.stage.press("Retry");
    EXPECT_TRUE(visit.settled());
    visit.stage.run(3);
    EXPECT_TRUE(visit.stage.shows(page.shows));
    EXPECT_EQ(visit.paid, 1);
    EXPECT_EQ(visit.game.profile->state, visit.server.service.record(visit.player()));
  }
}

TEST(LostAnswer, of_a_server_that_refuses_leads_back_to_the_camp_and_costs_nothing) {
  for (const Page& page : pages()) {
    SCOPED_TRACE(page.presses.back());
    Visit visit(page);
    const Value before = visit.game.profile->state;
    visit.press(page, {.kind = Fault::REFUSE, .status = 400});
    visit.stage.press("ModalClose");
    visit.stage.run(0.5);
    EXPECT_FALSE(visit.game.modal || visit.game.gacha_animating);
    EXPECT_EQ(visit.paid, 0);
    EXPECT_EQ(visit.game.profile->state, before);
  }
}

// Played on another device meanwhile. A press that comes to nothing is seen to do so, and the page knows why.
TEST(LostAnswer, of_a_press_for_what_is_spent_already_shows_how_things_stand) {
  struct Case { const char *press, *then; };
  for (const Case& one : {Case{"ShopConfirmBuy", "GOLD SHOP"}, {"ShopQuantityConfirm", "GOLD SHOP"}, {"TalentLearn", "Talent Points: 0"}, {"RerollConfirm", "/ 500"}}) {
    SCOPED_TRACE(one.press);
    const auto page = std::find_if(pages().begin(), pages().end(), [&one](const Page& p) { return std::string(one.press) == p.presses.back(); });
    Visit visit(*page);
    for (const char* button : page->presses) {
      if (button == page->presses.back()) visit.give([](Value& state) {
        for (const char* key : {"coins", "iron", "tickets"}) state.set(key, 0);
        state.set("account", "talent_points", 0);
      });
      visit.stage.press(button);
      EXPECT_TRUE(visit.settled());
      visit.stage.run(0.5);
    }
    EXPECT_EQ(visit.paid, 0);
    EXPECT_TRUE(visit.stage.shows(one.then));
    EXPECT_FALSE(visit.stage.has(one.press) && !visit.stage.get<Button>(one.press).disabled) << "it is not offered once more";
  }
}

// An answer that takes its time: who wants to leave meanwhile has left when it is there. But nobody misses what they have drawn.
TEST(LostAnswer, is_waited_for_by_whoever_leaves_and_then_they_are_gone) {
  struct Case { const char *press, *then; };
  for (const Case& one : {Case{"LoadoutItem_b", ""}, {"GearPreset_1", ""}, {"RerollConfirm", ""}, {"GachaDraw10", "CARDS RECEIVED"}, {"FusionStart", "COMBINE / REVEAL"}}) {
    for (const char* way : {"ModalClose", "Escape"}) {
      SCOPED_TRACE(std::string(one.press) + " " + way);
      const auto page = std::find_if(pages().begin(), pages().end(), [&one](const Page& p) { return std::string(one.press) == p.presses.back(); });
      Visit visit(*page);
      for (const char* button : page->presses) if (button != page->presses.back()) visit.stage.press(button);
      const Vec2 close = visit.stage.get("ModalClose").on_screen().middle();
      visit.server.fault({.path = "/transaction", .kind = Fault::SLOW, .seconds = 0.4});
      visit.stage.press(page->presses.back());
      if (way == std::string("Escape")) visit.stage.key(Key::ESCAPE);
      else visit.stage.press(close);
      EXPECT_TRUE(visit.settled());
      visit.stage.run(0.5);
      EXPECT_EQ(visit.paid, 1);
      if (one.then == std::string()) EXPECT_FALSE(visit.game.modal);
      else EXPECT_TRUE(visit.stage.shows(one.then));
    }
  }
}
