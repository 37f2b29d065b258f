#include "game/trade/market_deals.h"
#include <algorithm>
#include "base/clocks.h"
#include "base/text.h"
#include "engine/controls/field.h"
#include "game/goods/item_names.h"
#include "game/hub/places.h"
#include "game/look/paper.h"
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

// ---- numbers ----

struct Number { Text asks; int64_t limit = 1, max = 0; };  // max: what "Max" asks for; 0: there is no such button

// What is typed is held to the limit at once. `changed` gets 0 while the field is empty; whoever leaves it so finds a 1.
TextField& add_number(Game& game, Node& parent, Rect at, Number number, std::function<void(int64_t)> changed) {
  constexpr float STEP = 44, GAP = 6, MAX = 88;
  const float right = number.max ? at.x + at.width - MAX - GAP : at.x + at.width;
  TextField& field = parent.add<TextField>(number.asks, 7);
  field.place({at.x + STEP + GAP, at.y, right - at.x - 2 * (STEP + GAP), at.height});
  field.text_size = 20;
  field.align = Across::CENTRE;
  field.numbers = field.replaces = true;
  warm_glass::bright_field(field, 12);

  auto write = [field = Handle<TextField>(field)](const std::string& digits) {
    if (field->text() == digits) return;
    field->set_text(digits);
    field->set_caret(digits.size());
  };
  auto take = [field = Handle<TextField>(field), write, limit = number.limit, changed](int64_t wanted) {
    if (!field) return;
    const int64_t held = std::clamp<int64_t>(wanted, 1, limit);
    write(std::to_string(held));
    changed(held);
  };
  auto typed = [field = Handle<TextField>(field)] { return field ? text::to_whole(field->text()) : 0; };
  field.edited.connect([write, take, changed, limit = number.limit](const std::string& words) {
    std::string digits;
    std::copy_if(words.begin(), words.end(), std::back_inserter(digits), [](char c) { return c >= '0' && c <= '9'; });
    const int64_t wanted = text::to_whole(digits);
    if (wanted > limit) return take(limit);
    write(digits);
    changed(wanted);
  });
  field.submitted.connect([take, typed](const std::string&) { take(typed()); });
  field.focus_changed.connect([take, typed](bool focused) { if (!focused) take(typed()); });

  // These change nothing that the server knows, so they are no actions.
  auto add = [&](Text caption, Rect place, int size) -> Button& { return game.button(parent, std::move(caption), place, {}, size); };
  Button &less = add("−", {at.x, at.y, STEP, at.height}, 22), &more = add("+", {right - STEP, at.y, STEP, at.height}, 22);
  less.repeats = more.repeats = true;
  less.pressed.connect([take, typed] { take(typed() - 1); });
  more.pressed.connect([take, typed] { take(typed() + 1); });
  if (number.max) add(both("Max", "สูงสุด"), {right + GAP, at.y, MAX, at.height}, 17).pressed.connect([take, max = number.max] { take(max); });
  take(1);
  return field;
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

struct Sale { int64_t quantity = 1, price = 1; size_t duration = 0; };

void list_item(Game& game, const std::string& kind, const std::string& key, const Sale& sale, const std::string& category) {
  if (sale.quantity * sale.price < market_rules::LEAST_TOTAL) return;
  if (!market_rules::sell(*game.profile, kind, key, sale.quantity, sale.price, DURATIONS[sale.duration].hours)) return;
  game.turn_page();
  market_page::open(game, {Tab::BUY, category});
}

void add_form(Game& game, Panel& form, const Value& offer, const std::string& category) {
  constexpr float EDGE = 14, NUMBERS = 134;
  const float wide = form.size.x - 2 * EDGE, foot = form.size.y;
  const Value item = offer["item"];
  const std::string kind = market_items::kind(item), key = offer["key"].text();
  const int64_t most = offer["quantity"].whole();
  const GearCard about{.uid = key};
  market_page::add_item(game, form, {EDGE, 12, wide, 58}, item, &about);

  Panel& sums = well(form, {EDGE, 180, wide, 92}, 12, 0.05);
  auto add = [&](const char* name, float y, const Text& caption) {
    const Fact fact = add_fact(game, sums, {12, y, wide - 24, 28}, caption, 16);
    fact.amount.name = name;
    return fact;
  };
  const Fact total = add("MarketTotal", 4, "Total"), tax = add("MarketTax", 32, "Tax 10%"), net = add("MarketNet", 60, "Net proceeds");
  Label& note = named("MarketMinimum", game.label(form, Text(), {EDGE, foot - 94, wide, 22}, 15, red())).aligned(Across::CENTRE);
  const auto sale = std::make_shared<Sale>();
  Button& sell = named("MarketSell", game.button(form, "Sell", {EDGE, foot - 68, wide, 56}, [&game, kind, key, sale, category] { list_item(game, kind, key, *sale, category); }, 23));
  warm_glass::green_button(sell);

  auto refresh = [&game, total, tax, net, &note, &sell, sale] {
    const int64_t sum = sale->quantity * sale->price, part = market_rules::tax(sum);
    total.say(sum);
    tax.say(part);
    net.say(sum - part);
    const bool little = sum < market_rules::LEAST_TOTAL, poor = game.profile->state["coins"].whole() < DURATIONS[sale->duration].fee;
    note.text = little ? both("Total must exceed 10 Cash", "ราคารวมต้องมากกว่า 10 แคช") : poor ? Text("Not enough Gold for the listing fee") : Text();
    sell.disabled = little || poor || !market_page::closed(game).empty();
  };

  add_caption(game, form, "Quantity", {EDGE, 82, NUMBERS - EDGE - 8, 42});
  const Rect numbers{NUMBERS, 82, form.size.x - NUMBERS - EDGE, 42};
  if (most > 1) {
    named("MarketQuantity", add_number(game, form, numbers, {"Quantity", most, most}, [sale, refresh](int64_t now) { sale->quantity = now, refresh(); }));
  } else {
    game.heading(form, exact("×1"), numbers, 20).aligned(Across::CENTRE);
  }
  add_caption(game, form, "Unit price", {EDGE, 130, NUMBERS - EDGE - 8, 42});
  named("MarketUnitPrice", add_number(game, form, {NUMBERS, 130, numbers.width, 42}, {"Unit price", market_rules::MOST_PRICE}, [sale, refresh](int64_t now) { sale->price = now, refresh(); }));

  add_caption(game, form, "Listing time (fee in Gold)", {EDGE, foot - 172, wide, 24});
  const float each = (wide - 12) / 3;
  std::vector<Button*> hours;
  for (const auto& [time, fee] : DURATIONS) {
    const Text caption = exact(fill("%dh", time).shown() + " · " + format::grouped(fee));
    hours.push_back(&named("MarketHours_" + std::to_string(time), game.button(form, caption, {EDGE + (each + 6) * float(hours.size()), foot - 146, each, 44}, {}, 16)));
  }
  auto choose = [hours, sale, refresh](size_t which) {
    sale->duration = which;
    for (size_t i = 0; i < hours.size(); i++) warm_glass::apply_button(*hours[i], 12, i == which);
    refresh();
  };
  for (size_t i = 0; i < hours.size(); i++) hours[i]->pressed.connect([choose, i] { choose(i); });
  choose(0);
}

void add_choice(Game& game, Control& place, const Value& offer, const View& view) {
  const std::string key = offer["key"].text();
  const Value item = offer["item"];
  Button& row = named("MarketSelect_" + key, game.button(place, Text(), {3, 3, place.size.x - 10, place.size.y - 8}, [&game, view, key] {
    market_page::open(game, {Tab::SELL, view.category, key}, false);
  }));
  if (key == view.chosen) warm_glass::select_button(row, 15);
  market_page::add_item(game, row, {8, 7, row.size.x - 110, 54}, item);
  if (market_items::kind(item) == "gear") gear_card::attach(game, row, item, {.uid = key});
  game.heading(row, exact("×" + format::grouped(item["quantity"].whole(1))), {row.size.x - 98, 0, 86, row.size.y}, 18).aligned(Across::RIGHT);
}

// ---- buying ----

struct Order { Value offer; int64_t count, price, cash; bool by_piece; };

Order order_of(const Game& game, const Value& offer) {
  constexpr int64_t MOST_CASH = 1'000'000'000'000, MOST = 1'000'000;  // whatever the server says, a sum of them is a number
  const bool by_piece = offer["unit_priced"].flag();
  const int64_t count = std::clamp<int64_t>(offer["item"]["quantity"].whole(1), 1, MOST), price = std::clamp<int64_t>(offer[by_piece ? "price" : "total"].whole(), 0, MOST_CASH);
  return {offer, count, price, outpost_shop::cash_total(game.profile->state), by_piece};
}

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
    for (size_t i = 0; i < offers.size(); i++) if (offers[i]["key"].text() == view.chosen) list.go_to(int(i));
  }
  Panel& form = named("MarketForm", well(hall, {at.x + LIST + GAP, at.y, at.width - LIST - GAP, at.height}, 16, 0.04));
  if (!chosen.is_none()) add_form(game, form, chosen, view.category);
  else game.label(form, "Select item", {Vec2(), form.size}, 20, Game::INK_MUTED).aligned(Across::CENTRE);
}

void purchase(Game& game, const Value& offer, const std::string& category) {
  const Order order = order_of(game, offer);
  Panel& page = named("MarketPurchase", game.open_modal("Purchase", 500, 560));
  game.sign(page, "assets/ui/v086/market.png");
  add_goods(game, page, offer);
  const float wide = page.size.x - 56;
  add_fact(game, page, {28, 178, wide, 34}, order.by_piece ? both("Price per item", "ราคาต่อชิ้น") : Text("Price")).say(order.price);
  const Fact total = add_fact(game, page, {28, 268, wide, 38}, "Total", 21);
  total.amount.name = "MarketTotal";
  Label& mine = game.label(page, fill(both("Your Cash %s", "แคชของคุณ %s"), format::grouped(order.cash)), {28, 314, wide / 2, 28}, 16, Game::INK_MUTED);
  mine.align_down = Down::MIDDLE;
  Label& after = named("MarketAfter", game.label(page, Text(), {28 + wide / 2, 314, wide / 2, 28}, 16)).aligned(Across::RIGHT);
  const Strip strip = add_strip(game, page);

  const auto picked = std::make_shared<int64_t>(0);
  game.button(page, "Cancel", {20, 416, 170, 62}, [&game, category] { market_page::open(game, {Tab::BUY, category}, false); }, 20);
  Button& buy = named("MarketConfirmBuy", game.button(page, "Buy", {202, 416, page.size.x - 222, 62}, [&game, id = offer["id"].text(), picked, category] {
    if (*picked < 1) return;
    if (market_rules::purchase(*game.profile, id, *picked)) market_page::open(game, {Tab::BUY, category});
    else market_page::open_too_late(game, category);
  }, 24));
  warm_glass::green_button(buy);

  auto pick = [&game, total, &after, &buy, strip, order, picked](int64_t count) {
    *picked = count;
    const int64_t sum = order.by_piece ? order.price * count : order.price;
    const bool poor = order.cash < sum;
    const std::string reason = market_page::closed(game);
    total.say(sum);
    after.text = fill(both("After buying %s", "หลังซื้อเหลือ %s"), format::grouped(order.cash - sum));
    after.ink = poor ? red() : Game::INK_MUTED;
    strip.say(!reason.empty() ? reason : poor ? both("Not enough Cash", "แคชไม่พอ").shown() : "", reason.empty() && poor);
    buy.disabled = !reason.empty() || poor || count < 1;
  };
  add_caption(game, page, "Quantity", {28, 220, 120, 42});
  if (order.by_piece && order.count > 1) {
    const int64_t affordable = std::clamp<int64_t>(order.cash / std::max<int64_t>(1, order.price), 1, order.count);
    named("MarketBuyQuantity", add_number(game, page, {190, 220, page.size.x - 218, 42}, {"Quantity", order.count, affordable}, pick));
  } else {
    game.heading(page, exact("×" + format::grouped(order.count)), {190, 220, page.size.x - 218, 42}, 20).aligned(Across::RIGHT);
    pick(order.count);
  }
}

}  // namespace market_deals
