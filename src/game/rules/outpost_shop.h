// Cash. Players see one balance; the record keeps what was topped up apart from what was earned on the market, and
// every payment takes the market's part first.
#pragma once
#include <cstdint>
#include <string>
#include "base/value.h"

namespace outpost_shop {

struct CashSplit { int64_t total, market, topup; };

CashSplit cash_split(const Value& state);
int64_t cash_total(const Value& state);
bool spend_cash(Value& state, int64_t cost);  // false and nothing changed when it is not covered; does not save
std::string cash_tooltip(const Value& state);
Value cash_offer(const std::string& id);      // from data/shop.json, empty when there is none

}  // namespace outpost_shop
