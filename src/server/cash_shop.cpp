/*
 * Sells a fixed table of offers for Cash. catalogue describes the offers to one player; buy checks
 * an order, takes the Cash, adds the goods and writes a row into purchases. Those rows are the
 * memory of the shop: the limits for a player, the stock left for everybody and the answer to a
 * repeated order are worked out from them. join creates the table before it registers the two
 * handlers that read it.
 */
#include "server/cash_shop.h"
#include <algorithm>
#include <array>
#include "base/json.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/refusals.h"
#include "game/rules/state_rules.h"
#include "server/accounts.h"
#include "server/first_setup.h"
#include "server/topic.h"

namespace cash_shop {
namespace {

using namespace topic;

// A null id marks an unused place among an offer's three, and the loops over the contents skip it.
struct Thing { const char* id = nullptr; int64_t amount = 0; };
struct Offer {
  const char *id, *title, *title_th, *about, *about_th;
  std::array<Thing, 3> contents;
  int64_t price, old_price = 0;
  int64_t limit = 0;                      // for each player, within the period
  const char* period = "none";
  int64_t most = 1;                       // at once
  const char* badge = "";
  int64_t stock = 0;                      // for everybody together; 0: there is always more
  bool until_monday = false;
};

// Values go by position, in the order of the fields of Offer. morning_tickets costs 60 instead of
// 90, once a day and one at a time; collectors_chest has no limit for a player, but five at once
// and 25 for everybody. Purchases are stored under the id, so an offer with a changed id starts
// with nothing bought.
constexpr Offer OFFERS[] = {
    {"morning_tickets", "Morning Tickets", "ตั๋วยามเช้า", "A good start to the day", "เริ่มวันใหม่อย่างสดใส", {{{"tickets", 3}}}, 60, 90, 1, "day", 1, "sale"},
    {"ticket_roll", "Ticket Roll", "ตั๋วม้วนใหญ่", "", "", {{{"tickets", 10}}}, 300, 0, 0, "none", 20, "hot"},
    {"welcome_crate", "Welcome Crate", "ลังต้อนรับ", "", "", {{{"tickets", 10}, {"iron", 1000}}}, 100, 400, 1, "none", 1, "new"},
    {"harvest_feast", "Harvest Feast", "งานเลี้ยงเก็บเกี่ยว", "", "", {{{"tickets", 20}, {"coins", 100'000}, {"crystals", 300}}}, 900, 0, 2, "week", 2, "hot", 0, true},
    {"collectors_chest", "Collector's Chest", "หีบนักสะสม", "For those who want them all", "สำหรับคนที่อยากได้ครบ", {{{"tickets", 50}}}, 1200, 1500, 0, "none", 5, "", 25},
    {"pick_axes", "Sharp Pick Axes", "อีเต้อคมกริบ", "", "", {{{"pick_axes", 10}}}, 250, 0, 5, "week", 5},
    {"miners_kit", "Miner's Kit", "ชุดนักขุด", "", "", {{{"pick_axes", 20}, {"gem_fragments", 50}}}, 480, 600, 0, "none", 10, "sale"},
    {"gold_sack", "Sack of Gold", "ถุงทอง", "", "", {{{"coins", 50'000}}}, 120, 0, 0, "none", 50},
    {"crystal_pouch", "Crystal Pouch", "ถุงคริสตัล", "They still hum a little", "ยังส่งเสียงเบา ๆ อยู่เลย", {{{"crystals", 500}}}, 150, 0, 3, "day", 3, "new"},
    {"iron_crate", "Crate of Iron", "ลังเหล็ก", "", "", {{{"iron", 2000}}}, 90, 0, 0, "none", 50},
};

// What is sold in a wrapping of its own.
struct Wrapping { std::string_view offer; const char* picture; };
constexpr Wrapping WRAPPINGS[] = {
    {"ticket_roll", "shop/tickets_10.png"},        {"welcome_crate", "imagegen_v0769/guild/stash.png"}, {"collectors_chest", "shop/tickets_55.png"},
    {"pick_axes", "shop/pick_axes_10.png"},        {"miners_kit", "shop/pick_axes_55.png"},
};

std::string picture_of(std::string_view offer) {
  // ticket_roll gives /picture?file=assets/ui/shop/tickets_10.png; an offer without a wrapping
  // gives an empty text.
  const auto found = std::find_if(std::begin(WRAPPINGS), std::end(WRAPPINGS), [offer](const Wrapping& one) { return one.offer == offer; });
  return found == std::end(WRAPPINGS) ? "" : std::string("/picture?file=assets/ui/") + found->picture;
}

// ---- when ----

int64_t start_of_period(std::string_view period) {
  if (period == "day") return start_of(today());
  // Period "none" starts at 0, so the limit of welcome_crate counts purchases of all times: one
  // for good.
  return period == "week" ? start_of(monday()) : 0;
}

// ---- how many ----

int64_t bought(Service& service, const std::string& player, const Offer& offer) {
  // Pieces are summed, not orders: one order of 2 uses up as much of a limit as two orders of 1.
  const auto rows = service.database.ask("SELECT coalesce(sum(quantity), 0) AS count FROM purchases WHERE player = ? AND listing = ? AND at >= ?", player, offer.id, start_of_period(offer.period));
  return rows[0]["count"].whole();
}

int64_t left(Service& service, const Offer& offer) {
  // No period here: whatever anybody bought at any time lowers the stock. Callers ask only when
  // `stock` is set, since 0 there means that there is always more.
  const auto rows = service.database.ask("SELECT coalesce(sum(quantity), 0) AS count FROM purchases WHERE listing = ?", offer.id);
  return std::max<int64_t>(0, offer.stock - rows[0]["count"].whole());
}

bool is_guest(Service& service, const Player& player) { return accounts::of(service, player.id)["kind"].text() == "guest"; }

// ---- what is asked ----

Value contents_of(const Offer& offer) {
  Value contents = Value::dict();
  for (const Thing& thing : offer.contents) if (thing.id) contents.set(thing.id, thing.amount);
  return contents;
}

Reply catalogue(Service& service, const Player& asking, const Request&) {
  Value listings = Value::list();
  for (const Offer& offer : OFFERS) {
    // `sort` is worked out before the push, so the ten offers get 10 to 19. `title` and `desc`
    // hold the Thai text, the same as title_th and desc_th.
    Value listing = dict_of("id", offer.id, "sort", int64_t(10 + listings.size()), "title", offer.title_th, "title_th", offer.title_th, "title_en", offer.title, "desc", offer.about_th,
                            "desc_th", offer.about_th, "desc_en", offer.about, "contents", contents_of(offer), "price", offer.price, "old_price", offer.old_price,
                            "limit_count", offer.limit, "limit_period", offer.period, "bought", bought(service, asking.id, offer), "max_per_buy",
                                offer.most, "badge", offer.badge, "image", picture_of(offer.id));
    if (offer.stock) listing.set("stock_left", left(service, offer));
    // monday() is the day from which this week's limits count, so the offer ends when the next
    // week begins.
    if (offer.until_monday) listing.set("ends", start_of(monday() + 7));
    listings.push(listing);
  }
  return {200, dict_of("listings", listings, "fixed", list_of(dict_of("id", "pass", "sort", 12), dict_of("id", "license", "sort", 90)), "guest", is_guest(service, asking))};
}

// Null means that the order may go ahead; otherwise the first check that fails names the reason.
const char* why_not(Service& service, const Player& asking, const Offer& offer, int64_t count) {
  if (offer.stock && left(service, offer) < count) return "Sold out";
  if (is_guest(service, asking)) return "Link account";
  // harvest_feast allows 2 a week: with 1 bought, an order of 2 makes 3 and is refused.
  if (offer.limit && bought(service, asking.id, offer) + count > offer.limit) return "Limit reached";
  return outpost_shop::cash_total(asking.state) < offer.price * count ? refusals::NO_CASH : nullptr;
}

// An order that was carried out is known by its number, whatever has changed since.
Reply buy(Service& service, const Player& asking, const Request& request) {
  const std::string &number = request.body["request_id"].text(), &wanted = request.body["listing_id"].text();
  const int64_t count = request.body["quantity"].whole();
  if (number.empty()) return Service::refusal(400, refusals::INVALID);
  // Asked before the checks below, because the first order may itself have used up the limit, the
  // stock or the Cash. A repeat gets the stored result and pays nothing.
  const auto done = service.database.ask("SELECT result FROM purchases WHERE player = ? AND request = ?", asking.id, number);
  if (!done.empty()) return service.with_record(asking, dict_of("result", json::read_object(done[0]["result"].text())));
  if (first_setup::owed(service, asking.id)) return Service::refusal(403, refusals::TERMS_OWED);
  const auto offer = std::find_if(std::begin(OFFERS), std::end(OFFERS), [&wanted](const Offer& one) { return wanted == one.id; });
  if (offer == std::end(OFFERS)) return Service::refusal(404, "Not found");
  // This must come before count is multiplied: a negative one would make the price negative and
  // pass the check of the Cash.
  if (count < 1 || count > offer->most) return Service::refusal(400, refusals::INVALID);
  if (const char* reason = why_not(service, asking, *offer, count)) return Service::refusal(409, reason);

  Player next = asking;
  // Price and goods are both multiplied: four of ticket_roll cost 1200 and give 40 tickets.
  outpost_shop::spend_cash(next.state, offer->price * count);
  for (const Thing& thing : offer->contents) if (thing.id) state_rules::gain(next.state, thing.id, thing.amount * count);
  next.revision++;
  service.keep(next);
  // `contents` names what one piece holds, not the sum; `quantity` stands beside it.
  const Value result = dict_of("contents", contents_of(*offer), "quantity", count);
  // The values follow the column order in join. From here on the row counts for the limit and the
  // stock, and answers a repeat of the same number.
  service.database.ask("INSERT INTO purchases VALUES (?, ?, ?, ?, ?, ?)", next.id, number, offer->id, count, json::write(result), now());
  return service.with_record(next, dict_of("result", result));
}

}  // namespace

void join(Service& service) {
  // The key lets two players use the same request number, but one player only once.
  service.database.ask("CREATE TABLE IF NOT EXISTS purchases (player TEXT, request TEXT, listing TEXT, quantity INTEGER, result TEXT, at INTEGER, PRIMARY KEY (player, request))");
  service.on("GET /cash-shop", catalogue);
  service.on("POST /cash-shop/buy", buy);
}

}  // namespace cash_shop
