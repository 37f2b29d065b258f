// The market: what players list for each other, buy, and get back. Pages ask here what can be sold and send their deals;
// a server carries the same deals out, since two players' records meet in them.
//
// The market's own record (operations::ServerSide::market) holds the listings and each player's trades. What a deal brings
// to anybody leaves it by post: things as a mail, Cash for a sale right away.
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include "base/value.h"

class PlayerProfile;
namespace operations { struct ServerSide; }

namespace market_rules {

struct Duration { int hours; int64_t fee; };  // the fee is Gold, and is not given back
inline constexpr std::array<Duration, 3> DURATIONS = {{{3, 300}, {12, 1500}, {24, 3000}}};
inline constexpr const char* NOT_ENOUGH_LISTED = "Not enough items in this listing";  // somebody else was quicker
constexpr int64_t LEAST_TOTAL = 11, MOST_PRICE = 1'000'000, MOST_PIECES = 1000;
constexpr size_t MOST_LISTINGS = 20, MOST_TRADES = 100;

// ---- for pages ----
int64_t tax(int64_t total);          // a tenth, rounded up; the seller gets the rest
bool has_pass(const Value& state);   // the season pass or a market licence: without one nobody trades
std::string pass_note();             // in the player's language
std::string time_left(double ends);  // of an offer that ends then: "2h 5m left", in the player's language
// What the player may list: [{key, item, quantity}], of a kind of market_items or of "all".
Value available(const Value& state, const std::string& category = "all");

// ---- deals: without a server there is no market ----
Value list(PlayerProfile& profile, operations::ServerSide* server = nullptr);     // [{id, item, total, price, unit_priced, expires, mine}], newest first
Value history(PlayerProfile& profile, operations::ServerSide* server = nullptr);  // [{item, total, status, created}], newest first
// One of what available() answers, by its kind and key; the price is for one piece.
bool sell(PlayerProfile& profile, const std::string& kind, const std::string& key, int64_t quantity, int64_t price, int64_t hours,
          operations::ServerSide* server = nullptr);
bool cancel(PlayerProfile& profile, const std::string& id, operations::ServerSide* server = nullptr);
bool purchase(PlayerProfile& profile, const std::string& id, int64_t quantity, operations::ServerSide* server = nullptr);

// ---- for a server ----
void close_expired(Value& market);   // before each look at it: what nobody bought in time goes back
// [{to, mail, cash}]: to be put into the players' mail, and Cash into their `cash_market`. The market forgets them.
Value take_post(Value& market);

}  // namespace market_rules
