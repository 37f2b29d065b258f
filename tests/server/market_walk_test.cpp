// Four players trade whatever they have, in any order and at any hour. Things only change hands: nothing comes from nothing and
// nothing is lost, and of the Cash that is paid a tenth is the market's.
// A failing walk prints its seed; MARKET_SEED=… walks it again, MARKET_STEPS=… walks further.
#include <gtest/gtest.h>
#include <map>
#include "base/clocks.h"
#include "base/hashes.h"
#include "base/json.h"
#include "base/random.h"
#include "game/rules/boss_parts.h"
#include "game/rules/market_items.h"
#include "game/rules/market_rules.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"
#include "server/accounts.h"
#include "server/first_setup.h"
#include "stage/fixture.h"
#include "stage/scratch.h"

namespace {

class MarketWalk {
 public:
  explicit MarketWalk(uint64_t seed) : random_(seed) {
    for (int i = 0; i < 4; i++) {
      players_.push_back(accounts::add(service_, "google"));
      first_setup::finish(service_, players_.back());
      tokens_.push_back(service_.open_session(players_.back(), true));
      service_.change(players_.back(), [](Value& state) {
        fixture::give_gear(state, 12, "rare");
        for (const char* goods : {"iron", "tickets", "crystals"}) state.set(goods, 3000);
        state.set("coins", 10'000'000);
        state.set("diamonds", 20'000);
        state.set("market_license", true);
        const Value materials = market_items::materials();
        for (const auto& [id, material] : materials.entries()) if (material["bucket"].text() != "currency") market_items::add(state, id, 40);
        for (const char* crop : {"carrot", "tomato"}) state.set("farm", "produce", crop, 500);
        for (int part : {0, 1}) boss_parts::add(state, boss_parts::boss_ids()[0], boss_parts::parts()[part].text(), 20);
      });
    }
    things_ = all_things();
    cash_ = all_cash();
  }

  void go(int steps) {
    for (int i = 0; i < steps && !testing::Test::HasFailure(); i++) {
      if (random_.chance(0.1)) clocks::advance(random_.real(0, 2 * 3600));
      const size_t who = size_t(random_.whole(0, int64_t(players_.size()) - 1));
      trade(who);
    }
  }

  std::map<std::string, int> done;

 private:
  Value state(size_t who) { return service_.record(players_[who]); }

  void trade(size_t who) {
    const Value listings = service_.shared("market")["listings"], any = listings.empty() ? Value("1") : listings[random_.whole(0, int64_t(listings.size()) - 1)]["id"];
    const Value mails = state(who)["mail"];
    std::string name;
    Value arguments;
    switch (random_.whole(0, 7)) {
      case 0: case 1: {
        const char* kind = random_.pick(std::vector<const char*>{"gear", "material", "produce", "boss_part"});
        const Value offers = market_rules::available(state(who), kind);
        if (offers.empty()) return;
        const Value offer = offers[random_.whole(0, int64_t(offers.size()) - 1)];
        const Value price = random_.chance(0.95) ? Value(random_.whole(1, 40)) : Value(1.5), hours = random_.pick(market_rules::DURATIONS).hours;
        const Value quantity = random_.chance(0.9) ? Value(random_.whole(1, std::min<int64_t>(30, offer["quantity"].whole()))) : Value(random_.whole(-1, 1001));
        name = std::string("market.sell") + (kind == std::string("gear") ? "" : std::string("_") + kind);
        arguments = kind == std::string("gear") ? list_of(offer["key"], price, hours) : list_of(offer["key"], quantity, price, hours);
        break;
      }
      case 2: name = "market.cancel", arguments = list_of(any); break;
      case 3: case 4: case 5: name = "market.purchase", arguments = list_of(any, random_.whole(random_.chance(0.1) ? -1 : 1, random_.chance(0.5) ? 1 : 30)); break;
      default:
        if (mails.empty()) return;
        name = "mail_rules.claim", arguments = list_of(mails[random_.whole(0, int64_t(mails.size()) - 1)]["id"]);
    }
    const Value envelope = dict_of("op", name, "args", arguments, "request_id", hashes::secret_hex(16), "revision", service_.revision(players_[who]));
    for (int again = random_.chance(0.1); again >= 0; again--) {  // its answer was lost
      const Service::Reply reply = service_.answer({"POST", "/transaction", tokens_[who], envelope});
      SCOPED_TRACE(std::to_string(who) + ": " + name + json::write(arguments) + " -> " + json::write(reply.body["result"]) + reply.body["error"].text());
      done[name] += reply.body["result"].flag();
      const auto things = all_things();
      for (const auto& [thing, count] : things) EXPECT_EQ(count, things_[thing]) << thing;
      for (const auto& [thing, count] : things_) EXPECT_TRUE(things.count(thing) || !count) << thing << " is gone";
      const int64_t cash = all_cash();
      EXPECT_LE(cash, cash_);
      if (name != "market.purchase") EXPECT_EQ(cash, cash_);
      cash_ = cash;
      EXPECT_TRUE(PlayerProfile::valid(state(who)));
    }
  }

  void count(std::map<std::string, int64_t>& all, const Value& item) {
    const std::string kind = market_items::kind(item);
    if (kind == "gear") all["gear " + json::write((item.has("gear") ? item["gear"] : item)["options"])]++;
    else all[kind + item["id"].text() + item["crop"].text() + item["boss"].text() + item["part"].text()] += item["quantity"].whole();
  }

  std::map<std::string, int64_t> all_things() {
    std::map<std::string, int64_t> all;
    for (size_t who = 0; who < players_.size(); who++) {
      const Value record = state(who), materials = market_items::materials();
      for (const auto& [uid, piece] : record["gear"].entries()) count(all, piece);
      for (const auto& [id, material] : materials.entries()) all["material" + id] += market_items::count(record, id);
      for (const auto& [crop, held] : record["farm"]["produce"].entries()) all["produce" + crop] += held.whole();
      for (const auto& [boss, parts] : record["boss_parts"].entries()) for (const auto& [part, held] : parts.entries()) all["boss_part" + boss + part] += held.whole();
      for (const Value& mail : record["mail"].items()) if (!mail["claimed"].flag()) for (const Value& item : mail["attachments"].items()) count(all, item);
    }
    const Value market = service_.shared("market");
    for (const Value& listing : market["listings"].items()) count(all, listing["item"]);
    return all;
  }

  int64_t all_cash() {
    int64_t all = 0;
    for (size_t who = 0; who < players_.size(); who++) all += outpost_shop::cash_total(state(who));
    return all;
  }

  Service service_;
  Random random_;
  std::vector<std::string> players_, tokens_;
  std::map<std::string, int64_t> things_;
  int64_t cash_ = 0;
};

}  // namespace

TEST(MarketWalk, things_only_change_hands) {
  const uint64_t seed = scratch::asked_for("MARKET_SEED", 1);
  SCOPED_TRACE("MARKET_SEED=" + std::to_string(seed));
  MarketWalk walk(seed);
  walk.go(int(scratch::asked_for("MARKET_STEPS", 600)));
  for (const char* name : {"market.sell", "market.sell_material", "market.sell_produce", "market.sell_boss_part", "market.cancel", "market.purchase", "mail_rules.claim"}) EXPECT_GT(walk.done[name], 5) << name;
}
