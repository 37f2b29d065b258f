#include "game/trade/cash_shop.h"
#include <algorithm>
#include "base/clocks.h"
#include "base/text.h"
#include "game/goods/item_names.h"
#include "game/goods/reward_popup.h"
#include "game/hub/game.h"
#include "game/look/countdown.h"
#include "game/look/means.h"
#include "game/look/paper.h"
#include "game/look/question.h"
#include "game/look/thai_wrap.h"
#include "game/online/growing_pause.h"
#include "game/online/online_client.h"
#include "game/online/published.h"
#include "game/online/server_area.h"
#include "game/online/server_pictures.h"
#include "game/online/server_words.h"
#include "game/online/sure_post.h"
#include "game/online/transactions.h"
#include "game/rules/game_clock.h"
#include "game/rules/market_rules.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/pass_rules.h"
#include "game/rules/player_profile.h"
#include "game/sound/game_audio.h"
#include "game/trade/cash_order.h"
#include "game/trade/purchase.h"
#include "game/trade/shop_card.h"
#include "game/trade/shop_page.h"

namespace cash_shop {
namespace {

using shop_card::Goods;

constexpr const char *LICENSE = "market_license", *CASH = "diamonds";
constexpr float LINE = 18;                          // under a card of the server
constexpr int64_t MOST = 1'000'000'000'000;         // of anything that the server counts

struct Badge { const char *id, *english, *thai; Color fill; };
constexpr Badge BADGES[] = {{"hot", "Hot", "ขายดี", rgb(0xde5b5b)}, {"sale", "Sale", "ลดราคา", rgb(0xe98a1f)}, {"new", "New", "ใหม่", rgb(0x43a35d)}};

struct Period { const char *id, *resets, *resets_th, *within, *within_th; };
constexpr Period PERIODS[] = {{"day", "Resets tomorrow", "รีเซ็ตพรุ่งนี้", " today", " วันนี้"},
                              {"week", "Resets Monday", "รีเซ็ตวันจันทร์", " this week", " สัปดาห์นี้"}};

template <class Row, size_t N> const Row* row_of(const Row (&table)[N], const std::string& id) {
  auto found = std::find_if(std::begin(table), std::end(table), [&id](const Row& row) { return id == row.id; });
  return found == std::end(table) ? nullptr : found;
}

void back_to_shop(Game& game) { shop_page::open(game, shop_page::Tab::CASH); }

// ---- what comes with the game ----

// Who has the premium pass can trade already: a licence would give them nothing.
bool owned(const Value& state, const Value& offer) {
  return outpost_shop::offer_owned(state, offer) || (offer["kind"].text() == LICENSE && market_rules::has_pass(state));
}

bool affordable(const Game& game, const Value& offer) {
  const Value& state = game.profile->state;
  if (offer["kind"].text() == pass_rules::PREMIUM_OFFER) return pass_rules::can_buy_premium(state);
  if (offer["kind"].text() == LICENSE) return outpost_shop::can_buy_license(state);
  return outpost_shop::cash_total(state) >= offer["cost"].whole();
}

Goods packaged(Game& game, const Value& offer) {
  const std::string id = offer["id"].text(), &kind = offer["kind"].text();
  Goods goods{"CashOffer_" + id, kind.empty() ? offer["receive"].text(id) : kind, english(offer["title"].text()), english(offer["description"].text()), offer["art"].text(),
              "×" + format::grouped(offer["amount"].whole(1)), CASH, offer["cost"].whole()};
  goods.note = shop_card::note(goods.key, english(offer["short"].text(offer["description"].text())));
  const bool has = owned(game.profile->state, offer);
  if (has) goods.instead = "Owned";
  goods.closed = has || game.profile->loadout_locked || !affordable(game, offer);
  goods.choose = [&game, goods, id, once = !kind.empty(), link = offer["link"].text()] {
    const int64_t most = once ? 1 : std::min<int64_t>(outpost_shop::MOST_AT_ONCE, outpost_shop::cash_total(game.profile->state) / std::max<int64_t>(1, goods.cost));
    purchase::ask(game, {goods.title, goods.picture, CASH, goods.cost, most, link,
        [&game, id](int64_t count) { return outpost_shop::buy_cash_offer(*game.profile, id, int(count)); }, [&game] { back_to_shop(game); }});
  };
  return goods;
}

void show_packaged(Game& game, Control& tab) {
  const Value offers = outpost_shop::shop_config()["cash_offers"];
  Node& shelf = shop_card::shelf(game, tab, {Vec2(), tab.size}, offers.size());
  size_t place = 0;
  for (const Value& offer : offers.items()) shop_card::add(game, shelf, place++, packaged(game, offer));
}

// ---- buying from the server ----

// Only the shop itself can say that nothing was paid. A broken line, a server in trouble, a session that has ended or terms that
// have changed cannot.
bool is_answer(const Value& reply) { return !reply.has("error") || server_words::refuses(reply); }

TaskOf<Value> send(OnlineClient& client, CashOrder order, Value listing, int64_t count) {
  OnlineClient::Turn turn(client);
  const Value form = dict_of("listing_id", listing, "quantity", count, "request_id", order.number);
  Value reply = co_await sure_post(client, "/cash-shop/buy", form);
  reply = OnlineClient::with("state", Value::DICT, reply);
  if (is_answer(reply)) order.answered();
  co_return reply;
}

// `known`: what came in is in the record already. It was paid before, and only the answer had been lost.
void show_received(Game& game, const Value& contents, int64_t times, bool known) {
  constexpr float WIDTH = 520, TILE = 96, STEP = TILE * 1.14f;
  Value all = Value::dict();
  for (const auto& [id, amount] : contents.entries()) {
    const int64_t one = std::clamp<int64_t>(amount.whole(), 0, MOST);
    if (one > 0) all.set(id, one * times);
  }
  Panel& page = named("CashShopGot", game.open_modal("SHOP", 340, WIDTH));
  const Text words = known ? both("You have already paid for this and received it", "จ่ายไว้แล้ว และได้รับของไปแล้ว") : both("You got", "ได้รับแล้ว!");
  game.heading(page, words, {24, 78, WIDTH - 48, 40}, 26, inked(rgb(0x8a5a10))).aligned(Across::CENTRE);
  const float wide = std::min(WIDTH - 60, float(all.size()) * STEP);
  if (!all.empty()) reward_tiles(game, page, {(WIDTH - wide) / 2, 132, wide, TILE}, all);
  named("CashShopBack", as(Means::BACK, game.button(page, "Back", {(WIDTH - 200) / 2, 258, 200, 56}, [&game] { back_to_shop(game); }))).take_focus();
  game.marks.set(reward_popup::LAST_SHOWN, clocks::running_ms());  // what came in stands here already
  if (game.sfx) game.sfx->play("reward");
}

// Cash alone says little: something else may have cost as much.
bool is_paid(const Value& before, const Value& now, const Value& listing, int64_t count) {
  if (outpost_shop::cash_total(before) - outpost_shop::cash_total(now) != listing["price"].whole() * count) return false;
  for (const auto& [id, amount] : listing["contents"].entries())
    if (now.has(id) && now[id].whole() - before[id].whole() < amount.whole() * count) return false;
  return true;
}

// What became of an order that was told as failed: the next record says whether it was paid.
Task look_after(OnlineClient& client, Game& game, CashOrder order, Value listing, int64_t count) {
  const std::string account = client.token;
  const auto told = game.modal;
  const Value held = reward_popup::snapshot(game);
  const Value before = game.profile->state;
  Value record = co_await client.record();
  for (GrowingPause pause; record.has("error");) {
    co_await seconds(pause.next(record));
    if (client.token != account || !client.connected()) co_return;
    record = co_await client.record();
  }
  if (client.token != account) co_return;
  client.take(record);
  if (!is_paid(before, game.profile->state, listing, count) || !order.waits()) co_return;
  order.answered();
  if (told && game.modal == told) show_received(game, listing["contents"], count, true);
  else reward_popup::check(game, held);
}

Task buy(OnlineClient& client, Game& game, Value listing, int64_t count) {
  while (client.transactions().serves_quick_hand()) co_await next_frame();
  if (client.busy() || !client.connected()) co_return;
  const std::string account = client.token;
  const CashOrder order(game, listing["id"].id(), count);
  const Value id = listing["id"];
  Value reply = co_await send(client, order, id, count);
  if (client.token != account) co_return;
  if (!reply.has("error")) {
    const bool known = reply["revision"].whole() == client.revision();
    client.take(reply);
    show_received(game, reply["result"]["contents"], std::clamp<int64_t>(reply["result"]["quantity"].whole(count), 1, outpost_shop::MOST_AT_ONCE), known);
    co_return;
  }
  notice(game, "REQUEST NOT COMPLETED", server_words::why(reply), [&game] { back_to_shop(game); });
  if (!is_answer(reply)) look_after(client, game, order, listing, count);
}

// ---- what the server sells ----

int64_t count_in(const Value& listing, const char* field, int64_t otherwise = 0) { return std::clamp<int64_t>(listing[field].whole(otherwise), 0, MOST); }
int64_t price_of(const Value& listing) { return std::max<int64_t>(1, count_in(listing, "price", 1)); }
bool has_stock(const Value& listing) { return !listing["stock_left"].is_number() || count_in(listing, "stock_left") > 0; }
bool reached_limit(const Value& listing) { return count_in(listing, "limit_count") > 0 && count_in(listing, "bought") >= count_in(listing, "limit_count"); }

// Nobody can order what has no name or number, or pay a price that is none.
bool can_be_sold(const Value& listing) { return !listing["id"].id().empty() && (!listing.has("price") || listing["price"].is_number()); }

Text why_closed(const Value& listing, bool guest) {
  if (!has_stock(listing)) return both("Sold out", "ของหมดแล้ว");
  if (guest) return both("Link account", "ผูกบัญชีก่อนซื้อ");
  if (reached_limit(listing)) return both("Limit reached", "ซื้อครบแล้ว");
  return {};
}

int64_t most_at_once(const Game& game, const Value& listing) {
  int64_t most = std::clamp<int64_t>(count_in(listing, "max_per_buy", 1), 1, outpost_shop::MOST_AT_ONCE);
  if (const int64_t limit = count_in(listing, "limit_count")) most = std::min(most, limit - count_in(listing, "bought"));
  if (listing["stock_left"].is_number()) most = std::min(most, count_in(listing, "stock_left"));
  return std::max<int64_t>(0, std::min(most, outpost_shop::cash_total(game.profile->state) / price_of(listing)));
}

std::string list_of_contents(const Value& contents) {
  std::vector<std::string> lines;
  for (const auto& [id, amount] : contents.entries()) lines.push_back(item_names::name(id).shown() + " ×" + format::grouped(amount.whole()));
  return text::join(lines, "\n");
}

Value contents_of(const Value& listing) { return listing["contents"].is_dict() ? listing["contents"] : Value::dict(); }
std::string first_of(const Value& contents) { return contents.empty() ? "tickets" : contents.name_at(0); }

// An offer looks like the first thing in it, until the server's own picture of it is here.
void show_picture(Game& game, PictureArea& where, const Value& listing) {
  server_pictures::ask(game, listing["image"].text()).then([where = Handle(where)](const Picture& picture) { if (where && picture) where->picture = picture; });
}

Goods listed(Game& game, const Value& listing, bool guest) {
  const Value contents = contents_of(listing);
  const std::string id = listing["id"].id(), about = published::words(listing, "desc"), all = list_of_contents(contents);
  Goods goods{"CashListing_" + id, first_of(contents), exact(published::words(listing, "title")), exact(about.empty() ? all : about), item_names::icon(first_of(contents)),
              contents.size() == 1 ? "×" + format::grouped(contents.value_at(0).whole()) : "", CASH, price_of(listing)};
  if (contents.size() > 1) goods.note = exact(all);
  else if (!about.empty()) goods.note = exact(about);
  const int64_t most = most_at_once(game, listing);
  const double end = published::moment(listing["ends"]);
  goods.instead = why_closed(listing, guest);
  goods.closed = game.profile->loadout_locked || !goods.instead.empty() || most < 1 || (end > 0 && end <= game_clock::now());
  goods.choose = [&game, goods, listing, most] {
    auto pay = [&game, listing](int64_t count) {
      // Not within the press: that may run again, and the shop is asked once.
      at_frame_end(*game.online_client, [&game, listing, count] { buy(*game.online_client, game, listing, count); });
      return false;  // what comes of it is shown when the shop has answered
    };
    show_picture(game, purchase::ask(game, {goods.title, goods.picture, CASH, goods.cost, most, "", pay, [&game] { back_to_shop(game); }}), listing);
  };
  return goods;
}

void add_old_price(Game& game, Button& card, int64_t price) {
  static constexpr Rect AT{96, 115, 72, 18};
  Label& label = named("CardOldPrice", game.label(card, exact(format::grouped(price)), AT, 12, Game::INK_MUTED)).aligned(Across::RIGHT);
  label.drawn.connect([&label](Canvas& canvas) {
    const float wide = std::min(AT.width, label.block()->extent.x + 2);
    canvas.line({AT.width - wide, AT.height / 2}, {AT.width, AT.height / 2}, 1.5f, Color(0.75, 0.24, 0.2, 0.85));
  });
}

// How many this player has bought, and how many are left for everybody.
Text numbers_of(const Value& listing) {
  std::vector<std::string> parts;
  const Period* period = row_of(PERIODS, listing["limit_period"].text());
  if (period && reached_limit(listing)) {
    parts.push_back(both(period->resets, period->resets_th).shown());
  } else if (const int64_t limit = count_in(listing, "limit_count")) {
    const std::string within = period ? both(period->within, period->within_th).shown() : "";
    parts.push_back(fill(both("Bought %d / %d", "ซื้อแล้ว %d / %d"), count_in(listing, "bought"), limit).shown() + within);
  }
  if (const int64_t left = count_in(listing, "stock_left")) parts.push_back(fill(both("%s left", "เหลือ %s ชิ้น"), format::grouped(left)).shown());
  return exact(text::join(parts, "  ·  "));
}

void add_marks(Game& game, Node& shelf, Button& card, const Value& listing, bool closed) {
  const double end = published::moment(listing["ends"]);
  show_picture(game, *card.find<PictureArea>(shop_card::PICTURE), listing);
  if (const Badge* badge = row_of(BADGES, listing["badge"].text())) named("CardBadge", pill(game, card, {5, 17, 56, 22}, both(badge->english, badge->thai), badge->fill, WHITE, 12, WHITE));
  if (!closed && count_in(listing, "old_price") > price_of(listing)) add_old_price(game, card, count_in(listing, "old_price"));
  if (end > 0) clock_pill(game, card, {8, 110, 92, 23}, end, {}, [&game] { back_to_shop(game); });
  const Text numbers = numbers_of(listing);
  if (numbers.empty()) return;
  Label& line = named("CardNumbers", game.label(shelf, numbers, {card.position + Vec2(0, shop_card::SIZE.y + 2), Vec2(shop_card::SIZE.x, LINE)}, 12,
      closed ? lit(rgb(0xb4553a)) : Game::INK_MUTED)).aligned(Across::CENTRE);
  thai_wrap::fit(line, 12, 10, 1);
  line.ellipsis = true;
}

// Pass and licence are sold by the game's own rules; the server only says where they stand. Two kinds have shorter names there.
Value fixed_offer(std::string kind) {
  if (kind == "pass") kind = pass_rules::PREMIUM_OFFER;
  if (kind == "license") kind = LICENSE;
  Value found;
  const Value offers = outpost_shop::shop_config()["cash_offers"];
  for (const Value& offer : offers.items()) if (!kind.empty() && offer["kind"].text() == kind) found = offer;
  return found;
}

void show_listed(Game& game, Control& tab, const Value& reply) {
  struct Card { int64_t sort; Goods goods; Value listing; };
  std::vector<Card> cards;
  for (const Value& fixed : reply["fixed"].items()) {
    const Value offer = fixed_offer(fixed["id"].text());
    if (!offer.empty()) cards.push_back({fixed["sort"].whole(), packaged(game, offer), {}});
  }
  for (const Value& listing : reply["listings"].items())
    if (can_be_sold(listing)) cards.push_back({listing["sort"].whole(), listed(game, listing, reply["guest"].flag()), listing});
  std::stable_sort(cards.begin(), cards.end(), [](const Card& a, const Card& b) { return a.sort < b.sort; });

  Node& shelf = shop_card::shelf(game, tab, {Vec2(), tab.size}, cards.size(), LINE);
  for (size_t i = 0; i < cards.size(); i++) {
    Button& card = shop_card::add(game, shelf, i, cards[i].goods, LINE);
    if (cards[i].listing.is_dict()) add_marks(game, shelf, card, cards[i].listing, !cards[i].goods.instead.empty());
  }
}

TaskOf<Value> ask_for_offers(OnlineClient& client) {
  Value reply = co_await client.get("/cash-shop");
  if (!reply.has("error") && reply["listings"].is_list()) co_return reply;
  co_return dict_of("error", "Could not load the shop. Try again.");
}

}  // namespace

void show(Game& game, Control& tab) {
  if (!game.profile->online || !game.online_client) return show_packaged(game, tab);
  server_area(game, tab, [&game] { return ask_for_offers(*game.online_client); }, [&game](Control& area, const Value& reply) { show_listed(game, area, reply); },
              {both("Loading the shop…", "กำลังโหลดร้าน…"), both("Try again", "ลองใหม่")});
}

}  // namespace cash_shop
