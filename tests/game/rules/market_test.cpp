// The market: what may be listed, who pays whom, and that nothing is ever made or lost on it.
#include <gtest/gtest.h>
#include "base/clocks.h"
#include "base/json.h"
#include "game/rules/boss_parts.h"
#include "game/rules/gear_order.h"
#include "game/rules/mail_rules.h"
#include "game/rules/market_items.h"
#include "game/rules/market_rules.h"
#include "game/rules/outpost_shop.h"
#include "stage/fixture.h"

namespace {

// Players of one server. Each has a licence, Gold for fees and 10,000 Cash.
struct Market {
  operations::ServerSide server;
  std::map<std::string, Own<PlayerProfile>> players;

  PlayerProfile& operator[](const std::string& name) {
    auto& profile = players[name];
    if (!profile) {
      profile = fixture::player();
      auto& state = profile->state;
      state.set("coins", 100'000), state.set("diamonds", 10'000), state.set("market_license", true);
    }
    server.player = name;
    server.refusal.clear();
    market_rules::close_expired(server.market);
    return *profile;
  }
  void deliver() {
    for (auto& [name, profile] : players) fixture::deliver_post(server, name, profile->state);
  }
  // Everybody takes out of the mail what is in it, and throws the letters away.
  void empty_mail() {
    deliver();
    for (auto& [name, profile] : players) {
      const Value mails = profile->state["mail"];
      for (const auto& mail : mails.items()) EXPECT_TRUE(mail_rules::claim(*profile, mail["id"].text())) << profile->error;
      profile->state.set("mail", Value::list());
    }
  }
  std::string newest() { return server.market["listings"][server.market["listings"].size() - 1]["id"].text(); }
};

}  // namespace

TEST(Market, takes_an_item_for_a_fee_and_pays_the_seller_less_a_tenth) {
  Market market;
  market["Ann"].state.set("gear", "fusion_1", fixture::piece("hat", "ur"));
  market["Bea"].state.set("gear", "fusion_1", fixture::piece("vest"));  // uids repeat between players
  market["Bea"].state.set("cash_market", 5);

  ASSERT_TRUE(market_rules::sell(market["Ann"], "gear", "fusion_1", 1, 55, 12, &market.server));
  EXPECT_TRUE(market["Ann"].state["gear"].empty());
  EXPECT_EQ(market["Ann"].state["coins"].whole(), 98'500);
  const Value seen = market_rules::list(market["Bea"], &market.server)[0];
  EXPECT_FALSE(seen["mine"].flag(true));
  EXPECT_FALSE(seen.has("seller"));
  EXPECT_EQ(clocks::unix_time(seen["expires"].text()), int64_t(clocks::unix_time()) + 12 * 3600);

  ASSERT_TRUE(market_rules::purchase(market["Bea"], seen["id"].text(), 1, &market.server));
  EXPECT_TRUE(market_rules::list(market["Bea"], &market.server).empty());
  EXPECT_EQ(outpost_shop::cash_total(market["Bea"].state), 9950);
  EXPECT_EQ(market["Bea"].state["cash_market"].whole(), 0);
  market.deliver();
  const Value receipt = market["Ann"].state["mail"][0]["market"];
  market.empty_mail();
  EXPECT_EQ(market["Bea"].state["gear"].size(), 2u);
  EXPECT_EQ(market["Ann"].state["cash_market"].whole(), 49);
  EXPECT_EQ(receipt["kind"].text(), "sold");
  EXPECT_EQ(receipt["fee"].whole(), 6);
  EXPECT_EQ(receipt["net"].whole(), 49);
  EXPECT_EQ(market_rules::history(market["Ann"], &market.server)[0]["status"].text(), "Sold");
  EXPECT_EQ(market_rules::history(market["Bea"], &market.server)[0]["status"].text(), "Bought");
  for (const char* name : {"Ann", "Bea"}) EXPECT_TRUE(PlayerProfile::valid(market[name].state)) << name;
}

TEST(Market, says_why_it_refuses_and_changes_nothing) {
  Market market;
  const std::string boss = boss_parts::boss_ids()[0], part = boss_parts::parts()[0].text();
  Value& ann = market["Ann"].state;
  ann.set("iron", 5000), ann.set("gear", "locked", fixture::piece("hat")), ann.set("gear", "locked", "locked", true);
  boss_parts::add(ann, boss, part, 1);
  ASSERT_TRUE(market_rules::sell(market["Ann"], "material", "iron", 10, 3, 3, &market.server));
  const std::string iron = market.newest();
  market["Cid"].state.erase("market_license");

  struct Sale { const char* kind; std::string key; int64_t quantity, price, hours; const char* refusal; };
  const Sale SALES[] = {
    {"material", "iron", 1001, 1, 3, "Quantity must be 1–1000"},
    {"material", "iron", 0, 20, 3, "Quantity must be 1–1000"},
    {"material", "iron", 10, 1, 3, "Listing total must exceed 10 Cash"},
    {"material", "iron", 10, 1'000'001, 3, "Price must be an integer from 1–1000000 Cash"},
    {"material", "iron", 10, 5, 4, "Listing time must be 3, 12 or 24 hours"},
    {"material", "tickets", 1, 50, 3, "This material cannot be sold"},
    {"material", "mithril", 1, 50, 3, "Not enough items"},
    {"gear", "locked", 1, 50, 3, "Not enough items"},
    {"boss_part", boss + ":" + part, 1, 50, 3, "Keep at least one of each boss part"},
  };
  const Value before = ann, listed = market.server.market;
  for (const auto& sale : SALES) {
    EXPECT_FALSE(market_rules::sell(market["Ann"], sale.kind, sale.key, sale.quantity, sale.price, sale.hours, &market.server));
    EXPECT_EQ(market.server.refusal, sale.refusal) << sale.key << sale.quantity;
  }
  struct Deal { const char* who; std::string id; int64_t quantity; const char* refusal; };
  const Deal DEALS[] = {
    {"Bea", "no such listing", 1, "Not enough items in this listing"},
    {"Bea", iron, 11, "Not enough items in this listing"},
    {"Bea", iron, 0, "Quantity must be 1–1000"},
    {"Ann", iron, 1, "Operation not allowed"},  // one's own
    {"Cid", iron, 1, "Operation not allowed"},  // without a licence
  };
  for (const auto& deal : DEALS) {
    EXPECT_FALSE(market_rules::purchase(market[deal.who], deal.id, deal.quantity, &market.server));
    EXPECT_EQ(market.server.refusal, deal.refusal) << deal.who << deal.quantity;
  }
  EXPECT_FALSE(market_rules::cancel(market["Bea"], iron, &market.server));
  EXPECT_EQ(market.server.refusal, "This listing belongs to another player");
  market["Bea"].state.set("diamonds", 2);
  EXPECT_FALSE(market_rules::purchase(market["Bea"], iron, 1, &market.server));
  EXPECT_EQ(market.server.refusal, "Not enough Cash");
  EXPECT_EQ(ann, before);
  EXPECT_EQ(market.server.market, listed);

  const Value half = list_of("iron", 10, 1.5, 3);  // as it may come over the wire
  Random random(1);
  EXPECT_FALSE(operations::run(market["Ann"], Value(), random, "market.sell_material", half, &market.server).flag());
  EXPECT_EQ(market.server.refusal, "Price must be an integer from 1–1000000 Cash");
}

TEST(Market, nothing_is_made_or_lost_however_players_trade) {
  const std::vector<std::string> NAMES = {"Ann", "Bea", "Cid"};
  const std::string boss = boss_parts::boss_ids()[0], part = boss_parts::parts()[0].text();
  Market market;
  for (const auto& name : NAMES) {
    Value& state = market[name].state;
    fixture::give_gear(state, 12);
    state.set("iron", 500), state.set("farm", "produce", "carrot", 300), state.set("item_inventory", "mithril", 40), state.set("coins", 10'000'000);
    boss_parts::add(state, boss, part, 9);
  }
  // Wherever it is just now: with a player or in a listing.
  auto counted = [&] {
    int64_t gear = 0, iron = 0, carrots = 0, mithril = 0, parts = 0, cash = 0;
    for (const auto& name : NAMES) {
      const Value& state = market[name].state;
      gear += int64_t(state["gear"].size()), iron += state["iron"].whole(), carrots += state["farm"]["produce"]["carrot"].whole();
      mithril += market_items::count(state, "mithril"), parts += boss_parts::count(state, boss, part), cash += outpost_shop::cash_total(state);
    }
    for (const auto& listing : market.server.market["listings"].items()) {
      const auto& item = listing["item"];
      const std::string kind = market_items::kind(item);
      const int64_t quantity = item["quantity"].whole(1);
      (kind == "gear" ? gear : kind == "produce" ? carrots : kind == "boss_part" ? parts : item["id"].text() == "iron" ? iron : mithril) += quantity;
    }
    return list_of(gear, iron, carrots, mithril, parts, cash);
  };
  const Value all = counted();
  Random random(6);
  int64_t taxes = 0, deals = 0;
  for (int i = 0; i < 3000; i++) {
    PlayerProfile& profile = market[random.pick(NAMES)];
    const Value offers = market_rules::available(profile.state), listings = market_rules::list(profile, &market.server);
    const int64_t what = random.whole(0, 9);
    if (what < 4 && !offers.empty()) {
      const Value offer = offers[random.whole(0, int64_t(offers.size()) - 1)];
      market_rules::sell(profile, market_items::kind(offer["item"]), offer["key"].text(), random.whole(1, offer["quantity"].whole()), random.whole(1, 40),
                         random.pick(market_rules::DURATIONS).hours, &market.server);
    } else if (!listings.empty() && what < 9) {
      const Value listing = listings[random.whole(0, int64_t(listings.size()) - 1)];
      const int64_t quantity = random.whole(1, listing["item"]["quantity"].whole(1));
      if (what < 5) {
        market_rules::cancel(profile, listing["id"].text(), &market.server);
      } else if (market_rules::purchase(profile, listing["id"].text(), quantity, &market.server)) {
        taxes += market_rules::tax(listing["price"].whole() * quantity);
        deals++;
      }
    } else {
      clocks::advance(random.real(0, 8 * 3600));
    }
    if (random.chance(0.1)) market.empty_mail();
  }
  market.empty_mail();
  Value expected = all;
  expected.set(5, all[5].whole() - taxes);
  EXPECT_EQ(json::write(counted()), json::write(expected));
  EXPECT_GT(deals, 300);
  for (const auto& name : NAMES) EXPECT_TRUE(PlayerProfile::valid(market[name].state)) << name;
}

TEST(Bag, sorts_worn_pieces_first_then_by_slot_rarity_and_level) {
  auto profile = fixture::player();
  auto& state = profile->state;
  struct Piece { const char* uid; const char* slot; const char* tier; int level; };
  for (const auto& p : {Piece{"e", "hat", "sr", 0}, {"d", "hat", "sr", 2}, {"b", "gloves", "common", 0}, {"c", "hat", "ur", 0}, {"a", "boots", "rare", 0}, {"f", "hat", "sr", 0}}) {
    state.set("gear", p.uid, fixture::piece(p.slot, p.tier));
    state.set("gear", p.uid, "level", p.level);
  }
  state.set("gear_equipped", "shared", "boots", "a");
  EXPECT_TRUE(gear_order::sort(*profile));
  EXPECT_EQ(state["gear_order"], list_of("a", "b", "c", "d", "e", "f"));
}
