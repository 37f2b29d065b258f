#include "game/rules/outpost_shop.h"
#include <algorithm>
#include "base/format.h"
#include "base/locale.h"
#include "base/package.h"
#include "game/rules/operations.h"
#include "game/rules/pass_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/stash_rules.h"
#include "game/rules/state_rules.h"

namespace outpost_shop {
namespace {

constexpr const char* LICENSE = "market_license";
constexpr int64_t LICENSE_COST = 1500;

// What Cash may buy in any number. Everything else has a rule of its own.
bool is_sold_by_the_piece(const std::string& currency) { return currency == "tickets" || currency == "pick_axes"; }

}  // namespace

CashSplit cash_split(const Value& state) {
  const int64_t topup = std::max<int64_t>(0, state["diamonds"].whole()), market = std::max<int64_t>(0, state["cash_market"].whole());
  return {topup + market, market, topup};
}
int64_t cash_total(const Value& state) { return cash_split(state).total; }

bool spend_cash(Value& state, int64_t cost) {
  const auto held = cash_split(state);
  if (cost < 0 || held.total < cost) return false;
  const int64_t from_market = std::min(held.market, cost);
  if (from_market > 0) state.set("cash_market", held.market - from_market);
  state.set("diamonds", state["diamonds"].whole() - (cost - from_market));
  return true;
}

std::string cash_tooltip(const Value& state) {
  const auto held = cash_split(state);
  return locale::translate("Cash") + "\n" + format::fill(locale::translate("Top-up Cash: %s"), format::grouped(held.topup)) + "\n" +
         format::fill(locale::translate("Market Cash: %s"), format::grouped(held.market));
}

Value shop_config() { return package::document("data/shop.json"); }

Value cash_offer(const std::string& id) {
  const Value offers = shop_config()["cash_offers"];
  for (const auto& offer : offers.items()) if (offer["id"].text() == id) return offer;
  return Value::dict();
}

Value hidden_offers() { return shop_config()["hidden_offers"]; }

bool offer_owned(const Value& state, const Value& offer) {
  if (offer["kind"].text() == pass_rules::PREMIUM_OFFER) return state["season_pass"]["premium"].flag();
  return offer["kind"].text() == LICENSE && state["market_license"].flag();
}

bool buy_cash_offer(PlayerProfile& profile, const std::string& id, int quantity) {
  const Value offer = cash_offer(id);
  if (offer["kind"].text() == pass_rules::PREMIUM_OFFER) return pass_rules::buy_premium(profile);
  if (offer["kind"].text() == LICENSE) return buy_license(profile);
  if (auto reply = profile.server("outpost_shop.buy_cash_offer", id, quantity)) return reply->flag();

  auto& state = profile.state;
  const std::string receive = offer["receive"].text();
  if (profile.loadout_locked || quantity < 1 || quantity > MOST_AT_ONCE || !is_sold_by_the_piece(receive)) return false;
  if (offer.has("link")) return false;  // it is paid for on the page that the link opens
  const int64_t cost = offer["cost"].whole() * quantity, amount = offer["amount"].whole(1) * quantity;
  if (state[receive].whole() > state_rules::MOST - amount) return false;
  const Value previous = state;
  if (!spend_cash(state, cost)) return false;
  state_rules::gain(state, receive, amount);
  return profile.commit(previous);
}

int64_t license_cost() { return cash_offer(LICENSE)["cost"].whole(LICENSE_COST); }
bool can_buy_license(const Value& state) { return !state["market_license"].flag() && cash_total(state) >= license_cost(); }

bool buy_license(PlayerProfile& profile) {
  if (auto reply = profile.server("outpost_shop.buy_license")) return reply->flag();
  auto& state = profile.state;
  if (profile.loadout_locked || !can_buy_license(state)) return false;
  const Value previous = state;
  spend_cash(state, license_cost());
  state.set("market_license", true);
  return profile.commit(previous);
}

Value stash_prices() {
  const Value prices = shop_config()["stash_prices"];
  return prices.is_list() ? prices : list_of(1000);
}

int stash_bought(const Value& state) { return stash_rules::pages(state) - 1; }

int64_t stash_price(const Value& state) {
  const Value prices = stash_prices();
  const auto bought = size_t(stash_bought(state));
  return bought >= prices.size() || stash_rules::pages(state) >= stash_rules::MAX_PAGES ? -1 : prices[bought].whole();
}

bool buy_stash(PlayerProfile& profile) {
  if (auto reply = profile.server("outpost_shop.buy_stash")) return reply->flag();
  auto& state = profile.state;
  const int64_t price = stash_price(state);
  if (profile.loadout_locked || price < 0 || state["coins"].whole() < price) return false;
  const Value previous = state;
  state_rules::gain(state, "coins", -price);
  state.set("stash_pages", stash_rules::pages(state) + 1);
  return profile.commit(previous);
}

operations::List offered() {
  using operations::Call;
  static const operations::Operation LIST[] = {
    {"outpost_shop.buy_stash",      "",            [](const Call& c) -> Value { return buy_stash(c.profile); }},
    {"outpost_shop.buy_license",    "",            [](const Call& c) -> Value { return buy_license(c.profile); }},
    {"outpost_shop.buy_cash_offer", "offer count", [](const Call& c) -> Value { return buy_cash_offer(c.profile, c.text(0), c.count(1)); }},
  };
  return LIST;
}

}  // namespace outpost_shop
