#include "game/rules/market_rules.h"
#include <algorithm>
#include "base/clocks.h"
#include "base/format.h"
#include "base/locale.h"
#include "base/maths.h"
#include "game/rules/boss_parts.h"
#include "game/rules/game_clock.h"
#include "game/rules/gear_lock.h"
#include "game/rules/market_items.h"
#include "game/rules/operations.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"
#include "game/rules/refusals.h"
#include "game/rules/state_rules.h"

namespace market_rules {
namespace {

using operations::ServerSide;

int64_t now() { return int64_t(game_clock::now()); }
std::string written(int64_t time) {
  const auto date = clocks::date(time);
  return format::fill("%04d-%02d-%02dT%02d:%02d:%02d", date.year, date.month, date.day, date.hour, date.minute, date.second);
}

// A number as it came over the wire: 1.5 is no price.
int64_t exact(const Value& number) { return maths::is_whole(number, 0, INT32_MAX) ? number.whole() : 0; }

bool refuse(ServerSide& server, const char* reason) {
  server.refusal = reason;
  return false;
}

// ---- listings ----

int64_t fee_of(int64_t hours) {
  for (const auto& duration : DURATIONS) if (hours == duration.hours) return duration.fee;
  return -1;
}

// Its place among the listings; their number when it is there no more.
size_t place_of(const Value& market, const std::string& id) {
  const auto& listings = market["listings"];
  size_t place = 0;
  while (place < listings.size() && listings[place]["id"].text() != id) place++;
  return place;
}

std::string next_number(Value& market) {
  const int64_t number = market["serial"].whole() + 1;
  market.set("serial", number);
  return std::to_string(number);
}

Value part_of(Value item, int64_t quantity) {
  if (item.has("quantity")) item.set("quantity", quantity);
  return item;
}
int64_t quantity_of(const Value& listing) { return listing["item"]["quantity"].whole(1); }

// ---- what goes out ----

// As a mail delivers it. Gear gets a name of its own: two players' pieces may be called the same.
Value attachment(Value& market, const Value& item) {
  if (market_items::kind(item) != "gear") return item;
  return dict_of("kind", "gear", "uid", "market_" + next_number(market), "gear", item);
}

// `net` is what the player paid or got; the rest of a sale's total is the market's.
Value receipt(const char* kind, const Value& item, int64_t quantity, int64_t price = 0, int64_t total = 0, int64_t net = 0) {
  return dict_of("kind", kind, "qty", quantity, "item", item, "item_kind", market_items::kind(item), "name_th", market_items::name_th(item), "plus",
                 item["level"].whole(), "price", price, "total", total, "fee", total - net, "net", net);
}

void post(Value& market, const std::string& to, const char* title, const Value& attachments, const Value& receipt, int64_t cash = 0) {
  const Value mail = dict_of("id", "market_" + next_number(market), "kind", "system", "title", title, "subject", title, "body", "", "rewards",
                             Value::dict(), "attachments", attachments, "claimed", false, "claimable", !attachments.empty(), "read", false,
                             "market", receipt, "created", now());
  market.push("post", dict_of("to", to, "mail", mail, "cash", cash));
}

void remember(Value& market, const std::string& player, const Value& item, int64_t total, const char* status) {
  Value trades = market["trades"][player].is_list() ? market["trades"][player] : Value::list();
  trades.push(dict_of("item", item, "total", total, "status", status, "created", written(now())));
  trades.cut_front(MOST_TRADES);
  market.set("trades", player, trades);
}

// What was not sold goes back to its seller.
void give_back(Value& market, size_t place, const char* kind, const char* title, const char* status) {
  const Value listing = market["listings"][place], item = listing["item"];
  const std::string seller = listing["seller"].text();
  market.erase("listings", place);
  post(market, seller, title, list_of(attachment(market, item)), receipt(kind, item, quantity_of(listing)));
  remember(market, seller, item, listing["total"].whole(), status);
}

// ---- what comes in ----

const char* why_missing(const std::string& kind, const std::string& key) {
  if (kind == "boss_part") return "Keep at least one of each boss part";
  return kind == "material" && !market_items::materials().has(key) ? "This material cannot be sold" : "Not enough items";
}

template <class Count> void add_stack(Value& found, const std::string& key, Value item, Count held) {
  if (held <= 0) return;
  item.set("quantity", held);
  found.push(dict_of("key", key, "item", item, "quantity", std::min<int64_t>(held, MOST_PIECES)));
}

}  // namespace

// ---- for pages ----

int64_t tax(int64_t total) { return (total + 9) / 10; }
bool has_pass(const Value& state) { return state["season_pass"]["premium"].flag() || state["market_license"].flag(); }
std::string pass_note() {
  return locale::thai() ? "ต้องมีพรีเมียมพาสหรือใบอนุญาตตลาด (ร้านแคช) ถึงจะซื้อขายได้" : "Needs the Pass or a Market License (Cash Shop) to trade";
}

std::string time_left(double ends) {
  const int64_t left = maths::floor(ends - game_clock::now());
  if (left <= 0) return both("Expired", "หมดเวลา").shown();
  if (left >= 3600) return fill(both("%dh %dm left", "เหลือ %d ชม. %d นาที"), left / 3600, left % 3600 / 60).shown();
  return fill(both("%dm left", "เหลือ %d นาที"), std::max<int64_t>(1, left / 60)).shown();
}

Value available(const Value& state, const std::string& category) {
  auto wanted = [&](const char* kind) { return category == "all" || category == kind; };
  Value found = Value::list();
  if (wanted("gear")) {
    const auto kept = gear_lock::protected_uids(state);
    for (const auto& [uid, piece] : state["gear"].entries()) if (!kept.count(uid)) found.push(dict_of("key", uid, "item", piece, "quantity", 1));
  }
  if (wanted("material")) {
    const Value materials = market_items::materials();
    for (const auto& [id, material] : materials.entries())
      add_stack(found, id, dict_of("kind", "material", "id", id), market_items::count(state, id));
  }
  if (wanted("produce"))
    for (const auto& [crop, held] : state["farm"]["produce"].entries()) add_stack(found, crop, dict_of("kind", "produce", "crop", crop), held.whole());
  if (wanted("boss_part")) {
    const Value parts = boss_parts::parts();
    for (const auto& boss : boss_parts::boss_ids())
      for (const auto& part : parts.items())
        add_stack(found, boss + ":" + part.text(), dict_of("kind", "boss_part", "boss", boss, "part", part), boss_parts::sellable(state, boss, part.text()));
  }
  return found;
}

// ---- deals ----

Value list(PlayerProfile& profile, ServerSide* server) {
  if (auto reply = profile.server("market.list")) return *reply;
  Value shown = Value::list();
  if (!server) return shown;
  const Value& listings = server->market["listings"];
  for (size_t i = listings.size(); i-- > 0;) {
    Value entry = listings[i];
    entry.set("mine", entry["seller"].text() == server->player);
    entry.erase("seller");
    shown.push(entry);
  }
  return shown;
}

Value history(PlayerProfile& profile, ServerSide* server) {
  if (auto reply = profile.server("market.history")) return *reply;
  Value newest_first = Value::list();
  if (!server) return newest_first;
  const Value& trades = server->market["trades"][server->player];
  for (size_t i = trades.size(); i-- > 0;) newest_first.push(trades[i]);
  return newest_first;
}

bool sell(PlayerProfile& profile, const std::string& kind, const std::string& key, int64_t quantity, int64_t price, int64_t hours,
          ServerSide* server) {
  if (profile.online)
    return (kind == "gear" ? profile.server("market.sell", key, price, hours)
                           : profile.server(("market.sell_" + kind).c_str(), key, quantity, price, hours))->flag();
  if (!server) return false;
  auto& state = profile.state;
  const int64_t fee = fee_of(hours), total = quantity * price;
  if (!has_pass(state)) return refuse(*server, refusals::NOT_ALLOWED);
  if (fee < 0) return refuse(*server, "Listing time must be 3, 12 or 24 hours");
  if (quantity < 1 || quantity > MOST_PIECES) return refuse(*server, "Quantity must be 1–1000");
  if (price < 1 || price > MOST_PRICE) return refuse(*server, "Price must be an integer from 1–1000000 Cash");
  if (total < LEAST_TOTAL) return refuse(*server, "Listing total must exceed 10 Cash");
  if (state["coins"].whole() < fee) return refuse(*server, "Not enough Gold for the listing fee");

  const Value& listings = server->market["listings"];
  const auto mine = std::count_if(listings.items().begin(), listings.items().end(), [&](const Value& l) { return l["seller"].text() == server->player; });
  if (size_t(mine) >= MOST_LISTINGS) return refuse(*server, "You already have 20 items on the market");
  const Value offers = available(state, kind);
  const auto offer = std::find_if(offers.items().begin(), offers.items().end(), [&](const Value& entry) { return entry["key"].text() == key; });
  if (offer == offers.items().end() || (*offer)["quantity"].whole() < quantity) return refuse(*server, why_missing(kind, key));

  const Value previous = state, item = part_of((*offer)["item"], quantity);
  Value taken = item;
  if (kind == "gear") taken.set("uid", key);
  market_items::take_out(state, taken);
  state_rules::gain(state, "coins", -fee);
  if (!profile.commit(previous)) return false;
  const int64_t ends = now() + hours * 3600;
  server->market.push("listings", dict_of("id", next_number(server->market), "seller", server->player, "item", item, "total", total, "price", price,
                                          "unit_priced", true, "expires", written(ends)));
  return true;
}

bool cancel(PlayerProfile& profile, const std::string& id, ServerSide* server) {
  if (auto reply = profile.server("market.cancel", id)) return reply->flag();
  if (!server) return false;
  const size_t place = place_of(server->market, id);
  if (place == server->market["listings"].size()) return refuse(*server, NOT_ENOUGH_LISTED);
  if (server->market["listings"][place]["seller"].text() != server->player) return refuse(*server, "This listing belongs to another player");
  const Value unchanged = profile.state;  // what comes back comes by mail
  if (!profile.commit(unchanged)) return false;
  give_back(server->market, place, "returned", "Listing cancelled", "Cancelled");
  return true;
}

bool purchase(PlayerProfile& profile, const std::string& id, int64_t quantity, ServerSide* server) {
  if (auto reply = profile.server("market.purchase", id, quantity)) return reply->flag();
  if (!server) return false;
  auto& state = profile.state;
  Value& market = server->market;
  const size_t place = place_of(market, id);
  const Value listing = market["listings"][place];
  const std::string seller = listing["seller"].text();
  const int64_t listed = quantity_of(listing);
  if (!has_pass(state) || seller == server->player) return refuse(*server, refusals::NOT_ALLOWED);
  if (listing.is_none() || quantity > listed) return refuse(*server, NOT_ENOUGH_LISTED);
  if (quantity < 1) return refuse(*server, "Quantity must be 1–1000");
  const bool by_the_piece = listing["unit_priced"].flag();
  if (!by_the_piece && quantity != listed) return refuse(*server, "Legacy listing must be bought as a whole stack");

  const int64_t price = listing["price"].whole(), total = by_the_piece ? price * quantity : listing["total"].whole();
  const Value previous = state;
  if (!outpost_shop::spend_cash(state, total)) return refuse(*server, refusals::NO_CASH);
  if (!profile.commit(previous)) return false;

  const Value item = part_of(listing["item"], quantity);
  if (quantity == listed) {
    market.erase("listings", place);
  } else {
    market.set("listings", place, "item", "quantity", listed - quantity);
    market.set("listings", place, "total", price * (listed - quantity));
  }
  const int64_t net = total - tax(total);
  post(market, server->player, "Bought on the market", list_of(attachment(market, item)), receipt("bought", item, quantity, price, total, total));
  post(market, seller, "Sold on the market", Value::list(), receipt("sold", item, quantity, price, total, net), net);
  remember(market, server->player, item, total, "Bought");
  remember(market, seller, item, total, "Sold");
  return true;
}

// ---- for a server ----

void close_expired(Value& market) {
  for (size_t place = market["listings"].size(); place-- > 0;)
    if (clocks::unix_time(market["listings"][place]["expires"].text()) <= now()) give_back(market, place, "expired", "Not sold in time", "Expired");
}

Value take_post(Value& market) {
  const Value post = market["post"].is_list() ? market["post"] : Value::list();
  market.erase("post");
  return post;
}

operations::List offered() {
  using operations::Call;
  static const auto stack = [](const char* kind, const Call& c) -> Value {
    return sell(c.profile, kind, c.text(0), exact(c[1]), exact(c[2]), exact(c[3]), c.server);
  };
  static const operations::Operation LIST[] = {
    {"market.list",           "",                               [](const Call& c) { return list(c.profile, c.server); }},
    {"market.history",        "",                               [](const Call& c) { return history(c.profile, c.server); }},
    {"market.sell",           "gear price hours",               [](const Call& c) -> Value { return sell(c.profile, "gear", c.text(0), 1, exact(c[1]), exact(c[2]), c.server); }},
    {"market.sell_material",  "material count price hours",     [](const Call& c) { return stack("material", c); }},
    {"market.sell_produce",   "produce count price hours",      [](const Call& c) { return stack("produce", c); }},
    {"market.sell_boss_part", "boss_part count price hours",    [](const Call& c) { return stack("boss_part", c); }},
    {"market.cancel",         "listing",                        [](const Call& c) -> Value { return cancel(c.profile, c.text(0), c.server); }},
    {"market.purchase",       "listing count",                  [](const Call& c) -> Value { return purchase(c.profile, c.text(0), exact(c[1]), c.server); }},
  };
  return LIST;
}

}  // namespace market_rules
