// The market's pages: what two players do to each other there, and what nobody can do.
#include <gtest/gtest.h>
#include "base/json.h"
#include "base/text.h"
#include "engine/controls/field.h"
#include "game/hub/places.h"
#include "game/items/gear_page.h"
#include "game/look/seen_rows.h"
#include "game/online/sign_in.h"
#include "game/rules/market_rules.h"
#include "game/rules/outpost_shop.h"
#include "game/trade/stall.h"
#include "game/trade/market_page.h"
#include "server/accounts.h"
#include "stage/town.h"

namespace {

Task renew(OnlineClient& client) { co_await client.renew(); }

// The player of the game, and Bea.
struct TwoTraders : testing::Test {
  TwoTraders() {
    bea = town.add_player();
    for (const std::string& player : {town.player(), bea}) town.server.service.change(player, [](Value& state) {
      Random dice(3);
      state.set("market_license", true), state.set("coins", 10'000), state.set("diamonds", 1000), state.set("iron", 500);
      state.set("gear", "hat_of_a_player", gear::generate("hat", "sr", dice, gear::config()));
    });
    Task renewed = renew(*town.client);
    EXPECT_TRUE(town.stage.wait_for([&] { return renewed.done(); }));
  }

  // Somebody who speaks to the server directly.
  Value ask(const std::string& player, const char* operation, const Value& arguments) {
    Service& service = town.server.service;
    const std::string token = accounts::signed_in(service, player, true).body["token"].text();
    const Value question = dict_of("op", operation, "args", arguments, "request_id", std::to_string(++asked), "revision", service.revision(player));
    return service.answer({"POST", "/transaction", token, question}).body;
  }
  Value record(const std::string& player) { return town.server.service.record(player); }
  int64_t cash(const std::string& player) { return outpost_shop::cash_total(record(player)); }
  std::string newest() { return ask(bea, "market.list", Value::list())["result"][0]["id"].text(); }

  void open(const Value& with = {}) {
    town.game.perform([this, with] { places::open(town.game, "market", with); });
    settle();
  }
  void press(const std::string& name) {
    town.stage.press(name);
    settle();
  }
  void settle() {
    ASSERT_TRUE(town.settled());
    town.stage.run(0.3);
  }
  void type(const char* field, const char* words) {
    town.stage.press(field);
    town.stage.type(words);
  }

  Town town;
  std::string bea;
  int asked = 0;
};

}  // namespace

TEST_F(TwoTraders, an_offer_is_bought_in_part_and_the_rest_comes_back) {
  const std::string me = town.player();
  open();
  press("TabSell");
  press("MarketSelect_iron");
  type("MarketQuantity", "10");
  EXPECT_TRUE(town.stage.get<Button>("MarketSell").disabled) << "for a Cash each";
  town.stage.press("Max");
  EXPECT_FALSE(town.stage.get<Button>("MarketSell").disabled);
  type("MarketQuantity", "20");
  type("MarketUnitPrice", "3");
  town.stage.press("MarketHours_12");
  Button& sell = town.stage.get<Button>("MarketSell");
  sell.press();
  sell.press();                                        // before the server has answered
  settle();
  EXPECT_EQ(record(me)["iron"].whole(), 480);
  EXPECT_EQ(record(me)["coins"].whole(), 8500);
  const std::string id = newest();
  ASSERT_TRUE(town.stage.has("MarketCancel_" + id)) << "it stands among the offers at once";

  ASSERT_TRUE(ask(bea, "market.purchase", list_of(id, 5))["result"].flag());
  EXPECT_EQ(cash(bea), 985);
  EXPECT_EQ(record(me)["cash_market"].whole(), 13) << "15 less a tenth, rounded up";
  press("MarketRefresh");
  EXPECT_TRUE(town.stage.shows("×15"));
  press("MarketCancel_" + id);
  EXPECT_FALSE(town.stage.has("MarketCancel_" + id));
  const Value mail = record(me)["mail"];
  EXPECT_EQ(mail[mail.size() - 1]["attachments"][0]["quantity"].whole(), 15);
  press("TabHistory");
  EXPECT_TRUE(town.stage.shows("Sold") && town.stage.shows("Cancelled"));
}

TEST_F(TwoTraders, the_way_back_leads_past_a_piece_that_was_sold_and_to_the_market_itself) {
  places::open(town.game, "items", dict_of("tab", "gear"));
  gear_page::open(town.game, "hat_of_a_player");
  press("SellOnMarket");
  type("MarketUnitPrice", "30");
  press("MarketSell");
  ASSERT_FALSE(record(town.player())["gear"].has("hat_of_a_player"));
  places::open(town.game, "talents");
  press("MenuBack");
  ASSERT_TRUE(town.stage.has("Market")) << "it is there as soon as the server has answered";
  press("MenuBack");
  EXPECT_TRUE(town.stage.has("EquipSlot_hat"));
}

TEST_F(TwoTraders, a_lost_reply_and_a_double_click_buy_once) {
  ASSERT_TRUE(ask(bea, "market.sell_material", list_of("iron", 20, 4, 3))["result"].flag());
  const std::string id = newest(), me = town.player();
  open();
  press("MarketBuy_" + id);
  type("MarketBuyQuantity", "99999");
  TextField& field = town.stage.get<TextField>("MarketBuyQuantity");
  EXPECT_EQ(field.text(), "20");
  field.select_all();
  town.stage.key(Key::BACKSPACE);
  EXPECT_TRUE(town.stage.get<Button>("MarketConfirmBuy").disabled);
  field.give_up_focus();
  EXPECT_EQ(field.text(), "1");
  type("MarketBuyQuantity", "6");
  town.server.fault({.path = "/transaction", .op = "market.purchase"});
  Button& buy = town.stage.get<Button>("MarketConfirmBuy");
  buy.press();
  buy.press();
  settle();
  press("Retry");
  EXPECT_EQ(cash(me), 976);
  EXPECT_EQ(record(me)["mail"].size(), 1u);
  EXPECT_EQ(record(bea)["cash_market"].whole(), 21);
  EXPECT_TRUE(town.stage.has("Market") && town.stage.shows("×14"));
  EXPECT_EQ(town.game.profile->state, record(me));
}

// Whoever leaves the price empty finds a 1 there, which makes "Sell" ready: not for the press that has left it.
TEST_F(TwoTraders, nothing_is_sold_at_a_price_that_nobody_has_written) {
  open();
  press("TabSell");
  press("MarketSelect_iron");
  town.stage.press("Max");
  TextField& price = town.stage.get<TextField>("MarketUnitPrice");
  price.take_focus();
  price.select_all();
  town.stage.key(Key::BACKSPACE);
  EXPECT_TRUE(town.stage.get<Button>("MarketSell").disabled);
  town.stage.press(town.stage.get("MarketSell").on_screen().middle());
  settle();
  EXPECT_EQ(price.text(), "1");
  EXPECT_EQ(record(town.player())["iron"].whole(), 500);
}

TEST_F(TwoTraders, of_two_buyers_one_pays) {
  ASSERT_TRUE(ask(bea, "market.sell", list_of("hat_of_a_player", 50, 3))["result"].flag());
  const std::string id = newest(), me = town.player(), cid = town.add_player();
  open();
  press("MarketBuy_" + id);
  town.server.service.change(cid, [](Value& state) { state.set("market_license", true), state.set("diamonds", 100); });
  ASSERT_TRUE(ask(cid, "market.purchase", list_of(id, 1))["result"].flag());
  press("MarketConfirmBuy");
  EXPECT_TRUE(town.stage.shows("That offer has gone or changed. This is what is left."));
  EXPECT_FALSE(town.stage.has("OnlineProblem"));
  EXPECT_TRUE(town.stage.has("Market") && town.stage.shows("No listings"));
  EXPECT_EQ(cash(me), 1000);
}

TEST_F(TwoTraders, what_nobody_bought_in_time_goes_back_to_its_seller) {
  const std::string me = town.player();
  open(dict_of("sell", "hat_of_a_player"));
  type("MarketUnitPrice", "50");
  press("MarketSell");
  EXPECT_FALSE(record(me)["gear"].has("hat_of_a_player"));
  clocks::advance(3 * 3600 + 1);
  press("MarketRefresh");
  EXPECT_TRUE(town.stage.shows("No listings"));
  EXPECT_EQ(record(me)["mail"][0]["attachments"][0]["gear"]["slot"].text(), "hat");
  EXPECT_EQ(record(me)["coins"].whole(), 9700) << "the fee is not given back";
  press("TabHistory");
  EXPECT_TRUE(town.stage.shows("Expired"));
}

TEST_F(TwoTraders, a_traded_piece_is_held_against_what_is_worn) {
  town.server.service.change(town.player(), [](Value& state) { state.set("gear_equipped", "shared", "hat", "hat_of_a_player"); });
  ASSERT_TRUE(ask(bea, "market.sell", list_of("hat_of_a_player", 50, 3))["result"].flag());
  open();
  press("MarketBuy_" + newest());
  town.stage.run(0.5);
  town.stage.key(Key::ENTER);                          // it buys, and does not close the page
  settle();
  press("TabHistory");
  ASSERT_TRUE(town.stage.shows("Bought"));
  town.stage.hover(town.stage.get("MarketList").on_screen().place() + Vec2(60, 40));
  town.stage.run(1);
  EXPECT_TRUE(town.stage.shows("● Selected") && town.stage.shows("● Equipped"));
}

TEST_F(TwoTraders, the_receipt_of_a_sale_shows_the_cash_and_leads_to_the_market) {
  const std::string me = town.player();
  ASSERT_TRUE(ask(me, "market.sell_material", list_of("iron", 20, 5, 3))["result"].flag());
  ASSERT_TRUE(ask(bea, "market.purchase", list_of(newest(), 20))["result"].flag());
  town.game.perform([this] { places::open(town.game, "mail"); });
  ASSERT_TRUE(town.stage.wait_for([this] { return town.stage.has("MailCashWallet"); }));
  town.stage.run(0.5);
  EXPECT_EQ(town.stage.get<Label>("MailReceiptItem").text->shown(), "Iron") << "in the reader's language";
  for (const Key key : {Key::ESCAPE, Key::ENTER}) {
    town.stage.press("MailCashWallet");
    EXPECT_EQ(town.stage.get<Label>("CashWalletMarket").text->shown(), "90");
    town.stage.run(0.4);
    town.stage.key(key);
    EXPECT_FALSE(town.stage.has("CashWalletCard"));
    EXPECT_TRUE(town.stage.has("MailCashWallet")) << "the key goes no further";
    town.stage.run(0.2);
  }
  town.stage.press("MailCashWallet");
  press("CashWalletGo");
  EXPECT_TRUE(town.stage.has("Market") && town.stage.shows("No listings"));
}

// Three traders do whatever comes to their mind. Half of the answers get lost on the way, and are asked for again.
TEST_F(TwoTraders, nothing_is_made_and_nothing_vanishes_whatever_gets_lost) {
  Service& service = town.server.service;
  const std::vector<std::string> traders = {town.player(), bea, town.add_player()};
  for (const std::string& who : traders) service.change(who, [hat = record(bea)["gear"]["hat_of_a_player"]](Value& state) {
    state.set("market_license", true), state.set("coins", 200'000), state.set("diamonds", 2000), state.set("iron", 500);
    for (const char* uid : {"a", "b", "c", "d"}) state.set("gear", uid, hat);
  });

  // With the players, on the market, or in the mail.
  auto counted = [&] {
    int64_t iron = 0, gear = 0, cash = 0, gold = 0;
    auto add = [&](const Value& item) { (item["kind"].text() == "material" ? iron : gear) += item["quantity"].whole(1); };
    for (const std::string& who : traders) {
      const Value state = record(who);
      iron += state["iron"].whole(), gear += int64_t(state["gear"].size()), cash += outpost_shop::cash_total(state), gold += state["coins"].whole();
      for (const Value& mail : state["mail"].items()) if (!mail["claimed"].flag()) for (const Value& item : mail["attachments"].items()) add(item);
    }
    const Value market = service.shared("market");
    for (const Value& listing : market["listings"].items()) add(listing["item"]);
    return std::vector{iron, gear, cash, gold};
  };
  std::vector<int64_t> expected = counted();

  Random dice(5);
  int deals = 0, lost = 0;
  for (int step = 0; step < 500; step++) {
    const std::string who = dice.pick(traders), other = dice.pick(traders);
    const Value listings = ask(who, "market.list", Value::list())["result"], state = record(who);
    const Value listing = listings.empty() ? Value() : listings[dice.whole(0, int64_t(listings.size()) - 1)];
    const auto& [hours, fee] = dice.pick(market_rules::DURATIONS);
    const int64_t price = dice.whole(1, 60), count = dice.whole(1, 25);
    std::string operation = "market.purchase";
    Value arguments = list_of(listing["id"].text(), dice.whole(0, listing["item"]["quantity"].whole(1)));
    int64_t cash = market_rules::tax(listing["price"].whole() * arguments[1].whole()), gold = 0;
    const int64_t what = dice.whole(0, 9);
    if (what < 2) operation = "market.sell_material", arguments = list_of("iron", count, price, hours), cash = 0, gold = fee;
    else if (what < 4 && !state["gear"].empty()) operation = "market.sell", arguments = list_of(state["gear"].name_at(0), price, hours), cash = 0, gold = fee;
    else if (what == 4) operation = "market.cancel", arguments = list_of(listing["id"].text()), cash = 0;
    else if (what == 5 && !state["mail"].empty()) operation = "mail_rules.claim", arguments = list_of(state["mail"][dice.whole(0, int64_t(state["mail"].size()) - 1)]["id"].text()), cash = 0;
    else if (what == 6) clocks::advance(dice.real(0, 2 * 3600));

    const std::string token = accounts::signed_in(service, who, true).body["token"].text();
    Value question = dict_of("op", operation, "args", arguments, "request_id", "walk" + std::to_string(step), "revision", service.revision(who));
    Value answer = service.answer({"POST", "/transaction", token, question}).body;
    if (dice.chance(0.5)) {
      lost++;
      if (dice.chance(0.5)) ask(other, "market.list", Value::list());
      question.set("revision", service.revision(who));
      const Value again = service.answer({"POST", "/transaction", token, question}).body;
      EXPECT_EQ(again["result"], answer["result"]) << operation;
      answer = again;
    }
    if (!answer["result"].flag()) continue;
    deals++;
    expected[2] -= cash;
    expected[3] -= gold;
    ASSERT_EQ(counted(), expected) << "step " << step << ": " << operation << " " << json::write(arguments);
  }
  EXPECT_GT(deals, 100);
  EXPECT_GT(lost, 100);
}

TEST_F(TwoTraders, kept_gear_is_not_offered_and_guests_know_before_they_write_a_price) {
  town.give([](Value& state) {
    const Value hat = state["gear"]["hat_of_a_player"];
    for (const char* uid : {"worn", "locked", "preset"}) state.set("gear", uid, hat);
    state.set("gear", "locked", "locked", true);
    state.set("gear_equipped", "shared", "hat", "worn");
    state.set("gear_presets", list_of(Value::dict(), dict_of("hat", "preset"), Value::dict()));
    state.set("gear_preset", 0);
  });
  open();                                              // the list brings the record
  open(dict_of("sell", "locked"));
  EXPECT_TRUE(town.stage.has("MarketSelect_hat_of_a_player"));
  for (const char* uid : {"worn", "locked", "preset"}) EXPECT_FALSE(town.stage.has(std::string("MarketSelect_") + uid)) << uid;
  EXPECT_TRUE(town.stage.shows("Select item"));
  if (!town.game.sign_in) town.game.sign_in = &town.game.add<SignIn>(town.game);
  town.game.sign_in->kind = "guest";
  open(dict_of("sell", "hat_of_a_player"));
  EXPECT_TRUE(text::begins(town.stage.get<Label>("MarketPassNote").text->shown(), "Link your account"));
  type("MarketUnitPrice", "50");
  EXPECT_TRUE(town.stage.get<Button>("MarketSell").disabled);
}

TEST_F(TwoTraders, the_market_stays_usable_whatever_is_said_to_be_on_it) {
  const std::string endless(5000, 'W');
  const Value hat = record(bea)["gear"]["hat_of_a_player"];
  Value odd_hat = hat;
  odd_hat.set("slot", "../../secret"), odd_hat.set("tier", "best"), odd_hat.set("level", INT64_MAX), odd_hat.set("options", "none"), odd_hat.set("set", 7);
  const Value items[] = {{}, 7, "hat", Value::dict(), odd_hat, dict_of("kind", endless, "id", endless), dict_of("kind", "material", "id", "../iron", "quantity", INT64_MAX), dict_of("kind", "produce", "quantity", -5),
                         dict_of("kind", "boss_part", "boss", 4, "part", endless, "quantity", 1e300), dict_of("kind", "material", "id", "iron", "quantity", 40)};
  Value offers = list_of(3, Value(), endless), trades = offers;
  for (const Value& item : items) {
    const std::string id = "odd_" + std::to_string(offers.size());
    offers.push(dict_of("id", id, "item", item, "price", offers.size() % 2 ? Value(INT64_MAX) : Value("much"), "total", -1, "unit_priced", true, "expires", offers.size() % 2 ? "soon, very soon indeed" : endless));
    trades.push(dict_of("item", item, "total", 1e300, "status", endless, "created", 5));
  }
  town.server.wire.on("/transaction", [=, this](const LoopbackServer::Call& call) {
    const bool past = text::contains(call.body, "market.history");
    return LoopbackServer::Answer{.body = json::write(dict_of("result", past ? trades : offers, "state", record(town.player()), "revision", 1000))};
  });
  open();
  SeenRows& list = town.stage.get<SeenRows>("MarketList");
  const int rows = list.count();
  EXPECT_GE(rows, int(std::size(items)));
  for (int i = 3; i < rows; i++) {
    town.stage.get<SeenRows>("MarketList").go_to(i);
    town.stage.run();
    const std::string buy = "MarketBuy_odd_" + std::to_string(i);
    ASSERT_TRUE(town.stage.has(buy));
    town.stage.hover(buy);
    town.stage.press(buy);
    town.stage.run(0.3);
    ASSERT_TRUE(town.stage.has("MarketConfirmBuy")) << i;
    press("Cancel");
  }
  press("TabHistory");
  for (int i = 0; i < rows; i++) {
    town.stage.get<SeenRows>("MarketList").go_to(i);
    town.stage.run();
  }
  press("TabBuy");
  EXPECT_TRUE(town.stage.has("MarketList"));
}

TEST(Market, builds_only_the_offers_that_are_seen) {
  Stage stage;
  Game& game = stage.add<Game>();
  game.add<Stall>(game, 400);
  places::open(game, "market");
  stage.run(0.5);
  SeenRows& list = stage.get<SeenRows>("MarketList");
  ASSERT_EQ(list.count(), 400);
  stage.wheel(Vec2(800, 300), -2);
  const float before = list.offset().y;
  EXPECT_GT(before, 0);
  stage.wheel(Vec2(420, 300), -2);                     // over the name of a piece, which has a card of its own
  EXPECT_GT(list.offset().y, before);
  size_t most = 0;
  for (float y = 0; y < list.range().y; y += 400) {
    list.set_offset({0, y});
    stage.run();
    size_t built = 0;
    for (int i = 0; i < list.count(); i++) built += list.row(i) != nullptr;
    most = std::max(most, built);
  }
  EXPECT_LE(most, 8u);
  list.set_offset(list.range());
  stage.run();
  EXPECT_TRUE(list.row(399));
}

TEST(Market, a_list_stays_where_it_is_when_something_in_it_is_chosen) {
  Stage stage;
  Game& game = stage.add<Game>();
  game.add<Stall>(game, 1);
  market_page::open(game, {.tab = market_page::Tab::SELL});
  stage.run(0.5);
  stage.wheel(Vec2(500, 300), -8);
  stage.run(0.5);
  const SeenRows& list = stage.get<SeenRows>("MarketGoods");
  const Vec2 before = list.offset();
  ASSERT_GT(before.y, 300);
  const Control* row = nullptr;
  for (int i = 0; i < list.count() && !row; i++) if (list.row(i) && list.row(i)->position.y > before.y) row = list.row(i);
  stage.press(row->children()[0]->name);
  stage.run(0.5);
  ASSERT_FALSE(stage.get("MarketForm").children().empty());
  EXPECT_EQ(stage.get<SeenRows>("MarketGoods").offset(), before);
}

TEST(Market, shows_nobody_the_trades_of_the_player_before) {
  Stage stage;
  Game& game = stage.add<Game>();
  Stall& stall = game.add<Stall>(game, 20);
  const market_page::View past{market_page::Tab::HISTORY};
  market_page::open(game, past);
  stage.run();
  EXPECT_TRUE(stage.has("MarketList"));
  stall.remove();                                      // signed out
  stage.run();
  ASSERT_FALSE(game.profile->online);
  market_page::open(game, past);
  stage.run();
  EXPECT_FALSE(stage.has("MarketList"));
}
