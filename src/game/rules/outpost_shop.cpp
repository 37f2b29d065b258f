#include "game/rules/outpost_shop.h"
#include <algorithm>
#include "base/format.h"
#include "base/locale.h"
#include "base/package.h"

namespace outpost_shop {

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

Value cash_offer(const std::string& id) {
  const Value offers = package::document("data/shop.json")["cash_offers"];
  for (const auto& offer : offers.items()) if (offer["id"].text() == id) return offer;
  return Value::dict();
}

}  // namespace outpost_shop
