// The outpost's shop: Cash and what it buys, stash pages for Gold, and the licence to sell on the market.
//
// Players see one balance of Cash; the record keeps what was topped up apart from what was earned on the market, and
// every payment takes the market's part first.
#pragma once
#include <cstdint>
#include <string>
#include "base/value.h"

class PlayerProfile;

namespace outpost_shop {

constexpr int MOST_AT_ONCE = 1000;

// ---- Cash ----
struct CashSplit { int64_t total, market, topup; };
CashSplit cash_split(const Value& state);
int64_t cash_total(const Value& state);
bool spend_cash(Value& state, int64_t cost);  // false and nothing changed when it is not covered; does not save
std::string cash_tooltip(const Value& state);

// ---- what is for sale: data/shop.json ----
Value shop_config();
Value cash_offer(const std::string& id);      // empty when there is none
Value hidden_offers();                        // exchanges that the Gold page leaves out
bool offer_owned(const Value& state, const Value& offer);  // the two that are sold once: pass and licence
bool buy_cash_offer(PlayerProfile& profile, const std::string& id, int quantity = 1);

int64_t license_cost();
bool can_buy_license(const Value& state);
bool buy_license(PlayerProfile& profile);

// ---- stash pages ----
Value stash_prices();
int stash_bought(const Value& state);
int64_t stash_price(const Value& state);      // of the next page; -1 when there is none
bool buy_stash(PlayerProfile& profile);

}  // namespace outpost_shop
