#include "game/trade/market_deals.h"
#include <algorithm>
#include "base/clocks.h"
#include "game/goods/item_names.h"
#include "game/hub/places.h"
#include "game/look/means.h"
#include "game/look/own_keys.h"
#include "game/look/paper.h"
#include "game/look/quantity_input.h"
#include "game/look/seen_rows.h"
#include "game/look/thai_wrap.h"
#include "game/look/warm_glass.h"
#include "game/rules/market_items.h"
#include "game/rules/market_rules.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"

namespace market_deals {
namespace {

using market_page::Tab;
using market_page::View;
using market_rules::DURATIONS;

Color red() { return warm_glass::DARK ? rgb(0xff7a6e) : rgb(0xb53138); }

// ---- what the player has in mind ----

struct Sale {
  std::string kind, key;
  int64_t quantity = 1, price = 1;
  market_rules::Duration time = DURATIONS[0];

  int64_t total() const { return quantity * price; }
};

Text against(const Game& game, const Sale& sale) {
  if (sale.total() < market_rules::LEAST_TOTAL) return both("Total must exceed 10 Cash", "ราคารวมต้องมากกว่า 10 แคช");
  return game.profile->state["coins"].whole() < sale.time.fee ? Text("Not enough Gold for the listing fee") : Text();
}

void list_item(Game& game, const Sale& sale, const std::string& category) {
  if (sale.total() < market_rules::LEAST_TOTAL || !market_rules::sell(*game.profile, sale.kind, sale.key, sale.quantity, sale.price, sale.time.hours)) return;
  game.turn_page();
  market_page::open(game, {Tab::BUY, category});
}

struct Order {
  std::string id;
  int64_t most, price, cash;
  bool by_piece;                                       // else all of it goes for the price
  int64_t count = 0;

  int64_t total() const { return by_piece ? price * count : price; }
  bool poor() const { return cash < total(); }
  int64_t affordable() const { return std::clamp<int64_t>(cash / std::max<int64_t>(1, price), 1, most); }
};

Order order_of(const Game& game, const Value& offer) {
  constexpr int64_t MOST_CASH = 1'000'000'000'000, MOST = 1'000'000;  // whatever the server says, a sum of them is a number
  const bool by_piece = offer["unit_priced"].flag();
  return {.id = offer["id"].text(), .most = std::clamp<int64_t>(offer["item"]["quantity"].whole(1), 1, MOST),
          .price = std::clamp<int64_t>(offer[by_piece ? "price" : "total"].whole(), 0, MOST_CASH), .cash = outpost_shop::cash_total(game.profile->state), .by_piece = by_piece};
}

void buy(Game& game, const Order& order, const std::string& category) {
  if (order.count < 1) return;
  if (market_rules::purchase(*game.profile, order.id, order.count)) market_page::open(game, {Tab::BUY, category});
  else market_page::open_too_late(game, category);
}

// ---- what both forms are made of ----

// Whoever leaves it empty finds a 1. `max`: what "Max" asks for; 0: there is no such button.
TextField& add_number(Game& game, Node& parent, Rect at, const Text& asks, int64_t limit, int64_t max, std::function<void(int64_t)> changed) {
  constexpr float GAP = 8;
  const float wide = game.is_small() ? 70 : 88;        // of "Max": the steps beside it are as wide as a fingertip
  if (max) at.width -= GAP + wide;
  QuantityInput& how = parent.add<QuantityInput>(game, at, [limit] { return limit; }, 7);
  how.holds = how.corrects = true;
  how.field->placeholder = asks;
  how.changed.connect([&how, changed = std::move(changed)] { changed(how.count()); });
  if (max) game.button(parent, both("Max", "สูงสุด"), {at.right() + GAP, at.y, wide, at.height}, {}, 17).pressed.connect([&how, max] { how.set(max); });
  how.set(1);
  return *how.field;
}

// So much Cash, at the right end of its line.
struct Fact {
  Label& amount;
  PictureArea& icon;

  void say(int64_t cash) const {
    constexpr float BESIDE = 7;
    amount.text = exact(format::grouped(cash));
    icon.position.x = amount.position.x + amount.size.x - text_width(amount.text, amount.font(), amount.text_size) - BESIDE - icon.size.x;
  }
};

Fact add_fact(Game& game, Node& parent, Rect at, const Text& caption, int size = 18) {
  constexpr float ICON = 26, AMOUNT = 170;
  game.label(parent, caption, {at.x, at.y, at.width - AMOUNT - ICON, at.height}, size, Game::INK_MUTED).aligned(Across::LEFT);
  PictureArea& icon = game.picture(parent, item_names::icon("diamonds"), {at.x, at.y + (at.height - ICON) / 2, ICON, ICON});
  return {game.heading(parent, Text(), {at.right() - AMOUNT, at.y, AMOUNT, at.height}, size + 1).aligned(Across::RIGHT), icon};
}

Label& add_caption(Game& game, Node& parent, const Text& caption, Rect at) {
  Label& label = game.label(parent, caption, at, 17, Game::INK_MUTED).aligned(Across::LEFT);
  thai_wrap::fit(label, 17, 12, 1);
  return label;
}

// ---- selling ----

struct Sums {
  Fact total, tax, net;

  void say(int64_t sum) const {
    const int64_t part = market_rules::tax(sum);
    total.say(sum);
    tax.say(part);
    net.say(sum - part);
  }
};

Sums add_sums(Game& game, Panel& form, Rect at) {
  Panel& sums = well(form, at, 12, 0.05);
  auto add = [&](const char* name, float y, const Text& caption) {
    const Fact fact = add_fact(game, sums, {12, y, at.width - 24, 28}, caption, 16);
    fact.amount.name = name;
    return fact;
  };
  return {add("MarketTotal", 4, "Total"), add("MarketTax", 32, "Tax 10%"), add("MarketNet", 60, "Net proceeds")};
}

// For how long? The first one is chosen.
void add_times(Game& game, Panel& form, Rect at, const std::function<void(const market_rules::Duration&)>& chosen) {
  constexpr float GAP = 6;
  const float each = (at.width - 2 * GAP) / 3;
  std::vector<Button*> times;
  for (const auto& [time, fee] : DURATIONS) {
    const Text caption = exact(fill("%dh", time).shown() + " · " + format::grouped(fee));
    times.push_back(&named("MarketHours_" + std::to_string(time), game.button(form, caption, {at.x + (each + GAP) * float(times.size()), at.y, each, at.height}, {}, 16)));
  }
  auto choose = [times, chosen](size_t which) {
    for (size_t i = 0; i < times.size(); i++) warm_glass::apply_button(*times[i], 12, i == which);
    chosen(DURATIONS[which]);
  };
  for (size_t i = 0; i < times.size(); i++) times[i]->pressed.connect([choose, i] { choose(i); });
  choose(0);
}

void add_form(Game& game, Panel& form, const Value& offer, const std::string& category) {
  constexpr float EDGE = 14, NUMBERS = 134;
  const float wide = form.size.x - 2 * EDGE, foot = form.size.y;
  const float high = game.is_small() ? 46 : 42, second = 82 + high + 6;  // of the lines with numbers
  const Value item = offer["item"];
  const int64_t most = offer["quantity"].whole();
  const auto sale = std::make_shared<Sale>(Sale{market_items::kind(item), offer["key"].text()});
  const GearCard about{.uid = sale->key};
  market_page::add_item(game, form, {EDGE, 12, wide, 58}, item, &about);
  const Sums sums = add_sums(game, form, {EDGE, second + high + 8, wide, 92});
  Label& note = named("MarketMinimum", game.label(form, Text(), {EDGE, foot - 94, wide, 22}, 15, red())).aligned(Across::CENTRE);
  Button& sell = named("MarketSell", game.button(form, "Sell", {EDGE, foot - 68, wide, 56}, [&game, sale, category] { list_item(game, *sale, category); }, 23));
  warm_glass::green_button(sell);
  auto refresh = [&game, sums, &note, &sell, sale] {
    const Text reason = against(game, *sale);
    sums.say(sale->total());
    note.text = reason;
    sell.disabled = !reason.empty() || !market_page::closed(game).empty();
  };

  const Rect numbers{NUMBERS, 82, form.size.x - NUMBERS - EDGE, high};
  add_caption(game, form, "Quantity", {EDGE, 82, NUMBERS - EDGE - 8, high});
  if (most > 1) named("MarketQuantity", add_number(game, form, numbers, "Quantity", most, most, [sale, refresh](int64_t now) { sale->quantity = now, refresh(); }));
  else game.heading(form, exact("×1"), numbers, 20).aligned(Across::CENTRE);
  add_caption(game, form, "Unit price", {EDGE, second, NUMBERS - EDGE - 8, high});
  named("MarketUnitPrice", add_number(game, form, {NUMBERS, second, numbers.width, high}, "Unit price", market_rules::MOST_PRICE, 0, [sale, refresh](int64_t now) { sale->price = now, refresh(); }));
  add_caption(game, form, "Listing time (fee in Gold)", {EDGE, foot - 172, wide, 24});
  add_times(game, form, {EDGE, foot - 104 - high, wide, high + 2}, [sale, refresh](const market_rules::Duration& time) { sale->time = time, refresh(); });
}

void add_choice(Game& game, Control& place, const Value& offer, const View& view) {
  const std::string key = offer["key"].text();
  const Value item = offer["item"];
  Button& row = named("MarketSelect_" + key, game.button(place, Text(), {3, 3, place.size.x - 10, place.size.y - 8}, [&game, view, key] {
    market_page::open(game, {.tab = Tab::SELL, .category = view.category, .chosen = key, .in_sight = true}, false);
  }));
  if (key == view.chosen) warm_glass::select_button(row, 15);
  market_page::add_item(game, row, {8, 7, row.size.x - 110, 54}, item);
  if (market_items::kind(item) == "gear") gear_card::attach(game, row, item, {.uid = key});
  game.heading(row, exact("×" + format::grouped(item["quantity"].whole(1))), {row.size.x - 98, 0, 86, row.size.y}, 18).aligned(Across::RIGHT);
}

// ---- buying ----

void add_goods(Game& game, Panel& page, const Value& offer) {
  Panel& head = sheet(page, {20, 74, page.size.x - 40, 96}, 18);
  const double ends = double(clocks::unix_time(offer["expires"].text()));
  const GearCard about{.traded = true, .price = offer["total"].whole(), .ends = ends};
  market_page::add_item(game, head, {12, 12, head.size.x - 24, 72}, offer["item"], &about);
  if (ends > 0) market_page::show_time_left(named("MarketBuyTimeLeft", game.label(head, Text(), {head.size.x - 200, 52, 184, 22}, 15)).aligned(Across::RIGHT), ends);
}

// Says what stands against buying, and where there is more Cash.
struct Strip {
  Panel& ground;
  Label& words;
  Button& top_up;

  void say(const std::string& reason, bool short_of_cash) const {
    ground.visible = !reason.empty();
    top_up.visible = short_of_cash;
    words.text = exact(reason);
    thai_wrap::fit(words, 15, 11, 1, {short_of_cash ? 356.0f : 488.0f, 44});
  }
};

Strip add_strip(Game& game, Panel& page) {
  Panel& ground = slip(page, {20, 358, page.size.x - 40, 44}, rgb(0xfbe0e0), 12);
  Label& words = named("MarketBuyNote", game.label(ground, Text(), {16, 0, 488, 44}, 15, lit(rgb(0xb53138)))).aligned(Across::LEFT);
  Button& top_up = named("MarketBuyTopUp", game.button(ground, "Top up", {ground.size.x - 136, 4, 130, 36}, [&game] { places::open(game, "shop", "cash"); }, 16));
  return {ground, words, top_up};
}

}  // namespace

void add_sale(Game& game, Panel& hall, Rect at, const View& view) {
  constexpr float LIST = 478, GAP = 12, ROW = 76;
  std::vector<Value> offers;
  Value chosen;
  const Value all = market_rules::available(game.profile->state, view.category);
  for (const Value& offer : all.items()) {
    if (!market_page::shows(view.category, offer["item"])) continue;
    offers.push_back(offer);
    if (offer["key"].text() == view.chosen) chosen = offer;
  }
  if (offers.empty()) {
    game.label(hall, both("Nothing here that you can sell", "ไม่มีของที่ขายได้ในหมวดนี้"), {at.x, at.y, LIST, at.height}, 19, Game::INK_MUTED).aligned(Across::CENTRE);
  } else {
    SeenRows& list = named("MarketGoods", hall.add<SeenRows>());
    list.place({at.x, at.y, LIST, at.height});
    list.show(int(offers.size()), [](int) { return ROW; }, [&game, offers, view](Control& place, int which) { add_choice(game, place, offers[size_t(which)], view); });
    for (size_t i = 0; i < offers.size() && !view.in_sight; i++) if (offers[i]["key"].text() == view.chosen) list.go_to(int(i));
  }
  Panel& form = named("MarketForm", well(hall, {at.x + LIST + GAP, at.y, at.width - LIST - GAP, at.height}, 16, 0.04));
  if (!chosen.is_none()) add_form(game, form, chosen, view.category);
  else game.label(form, "Select item", {Vec2(), form.size}, 20, Game::INK_MUTED).aligned(Across::CENTRE);
}

void purchase(Game& game, const Value& offer, const std::string& category) {
  const auto order = std::make_shared<Order>(order_of(game, offer));
  Panel& page = named("MarketPurchase", game.open_modal("Purchase", 500, 560));
  game.sign(page, "assets/ui/v086/market.png");
  add_goods(game, page, offer);
  const float wide = page.size.x - 56;
  add_fact(game, page, {28, 178, wide, 34}, order->by_piece ? both("Price per item", "ราคาต่อชิ้น") : Text("Price")).say(order->price);
  const Fact total = add_fact(game, page, {28, 268, wide, 38}, "Total", 21);
  total.amount.name = "MarketTotal";
  game.label(page, fill(both("Your Cash %s", "แคชของคุณ %s"), format::grouped(order->cash)), {28, 314, wide / 2, 28}, 16, Game::INK_MUTED).align_down = Down::MIDDLE;
  Label& after = named("MarketAfter", game.label(page, Text(), {28 + wide / 2, 314, wide / 2, 28}, 16)).aligned(Across::RIGHT);
  const Strip strip = add_strip(game, page);
  as(Means::CANCEL, game.button(page, "Cancel", {20, 416, 170, 62}, [&game, category] { market_page::open(game, {Tab::BUY, category}, false); }, 20));
  Button& go = named("MarketConfirmBuy", game.button(page, "Buy", {202, 416, page.size.x - 222, 62}, [&game, order, category] { buy(game, *order, category); }, 24));
  warm_glass::green_button(go);
  leads_by_key(go);

  auto pick = [&game, total, &after, &go, strip, order](int64_t count) {
    order->count = count;
    const std::string shut = market_page::closed(game);
    total.say(order->total());
    after.text = fill(both("After buying %s", "หลังซื้อเหลือ %s"), format::grouped(order->cash - order->total()));
    after.ink = order->poor() ? red() : Game::INK_MUTED;
    strip.say(!shut.empty() ? shut : order->poor() ? both("Not enough Cash", "แคชไม่พอ").shown() : "", shut.empty() && order->poor());
    go.disabled = !shut.empty() || order->poor() || count < 1;
  };
  const Rect numbers{190, 220, page.size.x - 218, 42};
  add_caption(game, page, "Quantity", {28, 220, 120, 42});
  if (order->by_piece && order->most > 1) {
    named("MarketBuyQuantity", add_number(game, page, numbers, "Quantity", order->most, order->affordable(), pick));
  } else {
    game.heading(page, exact("×" + format::grouped(order->most)), numbers, 20).aligned(Across::RIGHT);
    pick(order->most);
  }
}

}  // namespace market_deals
