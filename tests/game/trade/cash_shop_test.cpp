// The Cash tab of who is signed in, and what else is said about Cash.
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "base/files.h"
#include "base/json.h"
#include "base/module_state.h"
#include "engine/controls/scroll.h"
#include "game/goods/item_names.h"
#include "game/goods/reward_popup.h"
#include "game/hub/places.h"
#include "game/rules/player_profile.h"
#include "game/trade/market_toast.h"
#include "game/trade/shop_card.h"
#include "game/trade/wallet.h"
#include "server/accounts.h"
#include "server/first_setup.h"
#include "stage/town.h"

namespace {

constexpr int64_t CASH = 5000;

struct Customer {
  Town town;
  Stage& stage = town.stage;

  explicit Customer(const std::string& server = ":memory:") : town(server) {}
  void enter(const std::string& player) {
    town.server.service.change(player, [](Value& state) {
      state.set("diamonds", CASH);
      state.set("tickets", 0);
    });
    town.sign_in(player);
    open();
  }
  void open() {
    places::open(town.game, "shop", "cash");
    wait_for_offers();
  }
  void wait_for_offers() { ASSERT_TRUE(stage.wait_for([this] { return stage.has("ShopShelf"); })); }
  // What comes with a record after a lost answer is told on a card over the page.
  void close_news() {
    if (Node* card = town.game.find(reward_popup::NAME)) card->remove();
    town.game.marks.set(reward_popup::LAST_SHOWN, clocks::running_ms());
  }
  void buy(const char* offer) {
    close_news();
    stage.press(std::string("CashListing_") + offer);
    stage.press("ShopConfirmBuy");
    ASSERT_TRUE(town.settled());
    stage.run(0.3);
  }
  Button& card(const std::string& offer) { return stage.get<Button>("CashListing_" + offer); }
  int64_t on_server(const char* what) { return town.server.service.record(town.player())[what].whole(); }
};

struct CashShop : testing::Test, Customer {
  CashShop() { enter(town.player()); }
};

}  // namespace

TEST_F(CashShop, sells_once_however_often_one_presses_and_knows_what_was_bought) {
  stage.press("CashListing_morning_tickets");
  const Vec2 at = stage.get("ShopConfirmBuy").on_screen().middle();
  stage.press(at);
  stage.press(at, {.twice = true});
  ASSERT_TRUE(town.settled());
  ASSERT_TRUE(stage.has("CashShopGot"));
  EXPECT_EQ(on_server("tickets"), 3);
  EXPECT_EQ(on_server("diamonds"), CASH - 60);
  EXPECT_EQ(town.game.profile->state["diamonds"].whole(), CASH - 60);

  stage.press("CashShopBack");
  wait_for_offers();
  EXPECT_TRUE(card("morning_tickets").disabled);
  EXPECT_TRUE(stage.shows("Resets tomorrow"));
  EXPECT_TRUE(stage.shows("25 left"));
  buy("collectors_chest");
  stage.press("CashShopBack");
  wait_for_offers();
  EXPECT_TRUE(stage.shows("24 left"));

  clocks::advance(double(clocks::DAY));
  open();
  EXPECT_FALSE(card("morning_tickets").disabled);
}

TEST_F(CashShop, a_lost_answer_is_asked_for_once_more_and_told_as_what_it_was) {
  town.server.fault({.path = "/cash-shop/buy"});
  buy("ticket_roll");
  ASSERT_TRUE(stage.has("CashShopGot"));
  EXPECT_TRUE(stage.shows("You got"));
  EXPECT_EQ(on_server("tickets"), 10);
  EXPECT_EQ(on_server("diamonds"), CASH - 300);
}

// Both answers are lost, so it is told as failed. The record that comes next knows better.
TEST_F(CashShop, an_order_that_was_paid_is_told_so_as_soon_as_anybody_knows) {
  for (const bool stays : {true, false}) {
    const int64_t tickets = on_server("tickets");
    town.server.fault({.path = "/cash-shop/buy", .kind = Fault::LOSE_REPLY, .times = 2});
    town.server.fault({.path = "/profile", .kind = Fault::LOSE_REQUEST, .times = 2});
    buy("ticket_roll");
    ASSERT_TRUE(stage.shows("REQUEST NOT COMPLETED"));
    if (!stays) town.game.close_modal();
    ASSERT_TRUE(stage.wait_for([&] { return stage.has("CashShopGot") || stage.has(reward_popup::NAME); }));
    EXPECT_EQ(stage.has("CashShopGot"), stays) << "who has gone on stays where they are";
    EXPECT_EQ(stage.shows("You have already paid for this and received it"), stays);
    EXPECT_TRUE(stage.shows("×10"));
    EXPECT_EQ(town.game.profile->state["tickets"].whole(), tickets + 10);
    open();
    buy("ticket_roll");
    EXPECT_EQ(on_server("tickets"), tickets + 20) << "one more is another order";
    open();
  }
}

TEST_F(CashShop, an_order_that_never_arrived_is_not_told_as_paid_because_something_else_cost_as_much) {
  town.server.fault({.path = "/cash-shop/buy", .kind = Fault::LOSE_REQUEST, .times = 2});
  town.server.fault({.path = "/profile", .kind = Fault::LOSE_REQUEST, .times = 2});
  buy("ticket_roll");
  ASSERT_TRUE(stage.shows("REQUEST NOT COMPLETED"));
  town.server.service.change(town.player(), [](Value& state) { state.set("diamonds", CASH - 300); });
  ASSERT_TRUE(stage.wait_for([this] { return town.game.profile->state["diamonds"].whole() == CASH - 300; }));
  stage.run(1);
  EXPECT_FALSE(stage.has("CashShopGot"));
}

TEST_F(CashShop, an_order_without_an_answer_is_paid_once_when_it_is_given_again) {
  struct Case { const char* why; Fault fault; };
  const Case CASES[] = {{"paid, and nobody heard of it", {.kind = Fault::LOSE_REPLY}}, {"half an answer", {.kind = Fault::CUT}}, {"never arrived", {.kind = Fault::LOSE_REQUEST}},
                        {"a server in trouble", {.kind = Fault::REFUSE}},              {"another program in its place", {.kind = Fault::PAGE, .status = 502}}};
  int64_t bought = 0;
  for (Case one : CASES) {
    SCOPED_TRACE(one.why);
    one.fault.path = "/cash-shop/buy";
    if (one.fault.kind != Fault::REFUSE) one.fault.times = 2;  // it is asked for once more by itself
    town.server.fault(one.fault);
    town.server.fault({.path = "/profile", .kind = Fault::LOSE_REQUEST, .times = 10});
    buy("ticket_roll");
    ASSERT_FALSE(stage.has("CashShopGot"));
    open();
    buy("ticket_roll");
    ASSERT_TRUE(stage.has("CashShopGot"));
    EXPECT_EQ(on_server("tickets"), 10 * ++bought);
    EXPECT_EQ(on_server("diamonds"), CASH - 300 * bought);
    EXPECT_EQ(town.game.profile->state["tickets"].whole(), 10 * bought);
    town.server.heal();
    open();
  }
  buy("ticket_roll");                                  // one more is another order
  EXPECT_EQ(on_server("tickets"), 10 * (bought + 1));
}

TEST(CashOrder, is_the_same_one_after_the_game_has_ended) {
  const std::string server = files::user("server.db");
  std::string player;
  {
    Customer evening(server);
    player = evening.town.player();
    evening.enter(player);
    evening.town.server.fault({.path = "/cash-shop/buy", .times = 2});
    evening.town.server.fault({.path = "/profile", .times = 10});
    evening.buy("ticket_roll");
    ASSERT_FALSE(evening.stage.has("CashShopGot"));
  }
  AnyModuleState::reset_all();
  Customer morning(server);
  morning.town.sign_in(player);
  morning.open();
  for (int64_t rolls : {1, 2}) {                       // the first has been paid already
    morning.buy("ticket_roll");
    ASSERT_TRUE(morning.stage.has("CashShopGot"));
    EXPECT_EQ(morning.on_server("tickets"), 10 * rolls);
    EXPECT_EQ(morning.on_server("diamonds"), CASH - 300 * rolls);
    morning.open();
  }
}

TEST_F(CashShop, guests_are_told_to_link_their_account) {
  const std::string guest = accounts::add(town.server.service, "guest");
  first_setup::finish(town.server.service, guest);
  enter(guest);
  EXPECT_TRUE(card("ticket_roll").disabled);
  EXPECT_TRUE(stage.shows("Link account"));
}

TEST_F(CashShop, stays_usable_whatever_the_server_says) {
  const std::string endless(20'000, 'W');
  const Value odd = dict_of("id", 7, "title", 5, "contents", "tickets", "price", -4, "limit_count", INT64_MIN, "bought", INT64_MAX, "max_per_buy", 1e300, "ends", "never", "badge", 7);
  const Value loud = dict_of("id", "loud", "title", endless, "desc", endless + "\n\n" + endless, "contents", dict_of("coins", INT64_MAX, endless, 1e300), "price", 1, "ends", 1e300, "stock_left", INT64_MAX, "image", "/picture?file=assets/nothing.png");
  const Value fine = dict_of("id", "fine", "title", "Fine", "contents", dict_of("tickets", 3), "price", 10, "image", "/picture?file=assets/ui/play_cards/farming_01.jpg");
  const Value listings = list_of(7, Value(), Value::dict(), dict_of("id", "free", "price", "much"), odd, loud, fine);
  const Value reply = dict_of("listings", listings, "fixed", list_of(1, dict_of("id", "other"), dict_of("id", "pass")), "guest", "no");
  town.server.wire.on("/cash-shop", [reply](auto&) { return LoopbackServer::Answer{.body = json::write(reply)}; });
  town.client->address.found = true;
  open();
  auto picture = [this](const char* offer) { return card(offer).find<PictureArea>(shop_card::PICTURE)->picture->size(); };
  const Vec2 ticket = picture("7");
  EXPECT_TRUE(stage.wait_for([&] { return picture("fine") != ticket; })) << "the server's own picture comes when it is there";
  EXPECT_EQ(picture("loud"), pictures::load(item_names::icon("coins")).size()) << "without it, the first thing in the offer is seen";
  for (const char* offer : {"7", "loud", "fine"}) {
    stage.press(std::string("CashListing_") + offer);
    stage.press("ShopConfirmBack");
    wait_for_offers();
  }
  EXPECT_FALSE(stage.has("CashListing_free"));

  Value ordered;
  town.server.wire.on("/cash-shop/buy", [&ordered](auto& asked) {
    ordered = json::read_object(asked.body)["listing_id"];
    return LoopbackServer::Answer{.status = 409, .body = R"({"error": "Sold out"})"};
  });
  buy("7");
  EXPECT_EQ(ordered, Value(7)) << "an offer is ordered as the server calls it";

  town.server.wire.on("/cash-shop", [](auto&) { return LoopbackServer::Answer{.body = R"({"listings": 3})"}; });
  places::open(town.game, "shop", "cash");
  EXPECT_TRUE(stage.wait_for([this] { return stage.shows("Could not load the shop. Try again."); }));
}

TEST_F(CashShop, finds_the_games_own_offers_by_their_kind) {
  const Value fixed = list_of(dict_of("id", "license", "sort", 2), dict_of("id", "premium_pass", "sort", 1), dict_of("id", "comet"));
  const Value reply = dict_of("listings", Value::list(), "fixed", fixed);
  town.server.wire.on("/cash-shop", [reply](auto&) { return LoopbackServer::Answer{.body = json::write(reply)}; });
  open();
  EXPECT_LT(stage.get("CashOffer_premium_pass").on_screen().x, stage.get("CashOffer_market_license").on_screen().x);
  EXPECT_TRUE(stage.shows("Unlock pass rewards"));
  EXPECT_FALSE(stage.get<Button>("CashOffer_market_license").disabled);
  town.give([](Value& state) { state.set("season_pass", "premium", true); });
  town.sign_in(town.player());
  open();
  EXPECT_TRUE(stage.get<Button>("CashOffer_market_license").disabled) << "who has the pass can trade already";
}

TEST_F(CashShop, is_where_it_was_when_one_comes_back_to_it) {
  Value listings = Value::list();
  for (int64_t i = 0; i < 16; i++) listings.push(dict_of("id", "roll_" + std::to_string(i), "title", "Roll", "contents", dict_of("tickets", 1), "price", 10, "sort", i));
  const Value reply = dict_of("listings", listings, "fixed", Value::list());
  town.server.wire.on("/cash-shop", [reply](auto&) { return LoopbackServer::Answer{.body = json::write(reply)}; });
  auto scrolled = [this] { return stage.get<Scroll>("ShopShelf").offset().y; };
  open();
  stage.press("CashListing_roll_15");
  stage.press("ShopConfirmBack");
  wait_for_offers();
  EXPECT_GT(scrolled(), 0);
  stage.press("TabGold");
  stage.press("TabCash");
  wait_for_offers();
  EXPECT_EQ(scrolled(), 0) << "another tab begins at its top";
}

TEST(MarketToast, tells_each_rise_once) {
  Stage stage;
  Game& game = stage.add<Game>();
  auto look_at = [&](int64_t cash) {
    game.profile->state.set("cash_market", cash);
    market_toast::check(game);
    stage.run(0.3);
  };
  look_at(120);
  EXPECT_FALSE(stage.has("MarketCashToastText")) << "the first look only remembers";
  look_at(20);
  look_at(1270);
  EXPECT_TRUE(stage.shows("+1,250 Market Cash"));
  look_at(1300);
  EXPECT_TRUE(stage.shows("+30 Market Cash"));
  EXPECT_FALSE(stage.shows("+1,250 Market Cash"));
  stage.run(3.2);
  look_at(1300);
  EXPECT_FALSE(stage.has("MarketCashToastText"));
}

TEST(Wallet, closes_beside_its_card_only) {
  Stage stage;
  Game& game = stage.add<Game>();
  game.profile->state.set("diamonds", 1200);
  game.profile->state.set("cash_market", -5);
  wallet::open(game);
  wallet::open(game);
  stage.run(0.4);
  EXPECT_TRUE(stage.shows("1,200"));
  const Rect card = stage.get("CashWalletCard").on_screen();
  stage.press(card.place() + Vec2(30, 20));
  EXPECT_TRUE(stage.has("CashWalletCard"));
  stage.press(card.place() - Vec2(30, 20));
  EXPECT_FALSE(stage.has("CashWalletCard"));
}
