#include "game/trade/shop_page.h"
#include <algorithm>
#include "base/edition.h"
#include "base/text.h"
#include "engine/controls/boxes.h"
#include "engine/controls/scroll.h"
#include "game/goods/amounts.h"
#include "game/goods/host.h"
#include "game/goods/item_names.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/icon_visual.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/pass_rules.h"
#include "game/rules/player_profile.h"
#include "game/trade/purchase.h"

namespace shop_page {
namespace {

constexpr Rect HALL{204, 76, 818, 526};
constexpr Vec2 CARD{180, 176};
constexpr const char* CHEST = "assets/ui/imagegen_v0769/guild/stash.png";
constexpr int ACROSS = 4;
constexpr int64_t MOST_EXCHANGED = 1'000'000, MOST_HELD = 1'000'000'000'000;

struct Look { const char *key, *note; Color soft, deep; const char* about = ""; };  // `about`: of what Gold and Cash are exchanged for
constexpr Look LOOKS[] = {
    {"stash",            "+1 stash page",          rgb(0xd6ecdc), rgb(0x93c7a2)},
    {"diamonds",         "Spend in the Cash Shop", rgb(0xd6ecdc), rgb(0x93c7a2), "Receive 1,000 Cash."},
    {"gold",             "Buy and upgrade",        rgb(0xf5e6ae), rgb(0xe2c15a), "Receive 1,000 Gold."},
    {"tickets",          "Draw hero cards",        rgb(0xf6e2c8), rgb(0xe9b98a), "Use tickets to draw hero cards."},
    {"iron",             "Upgrade equipment",      rgb(0xd9e4ee), rgb(0x9fb6c9), "Receive 1,000 Iron."},
    {"pick_axes",        "Mine GEMs",              rgb(0xd9e4ee), rgb(0x9fb6c9), "Receive 100 Pick Axes. Use them to mine GEMs."},
    {"card_box_rare_sr", "Open for a hero card",   rgb(0xe5dcf3), rgb(0xb39fd8)},
    {"card_box_ssr",     "Open for a hero card",   rgb(0xe5dcf3), rgb(0xb39fd8)},
    {"premium_pass",     "Unlock pass rewards",    rgb(0xf5e6ae), rgb(0xe2c15a)},
    {"market_license",   "Sell on the market",     rgb(0xe5dcf3), rgb(0xb39fd8)},
};

const Look& look_of(std::string_view key) {
  static constexpr Look OTHER{"", "", rgb(0xe6eaed), rgb(0xaebbc8)};
  for (const Look& look : LOOKS) if (look.key == key) return look;
  return OTHER;
}

// One thing for sale, as its card shows it.
struct Goods {
  std::string name, key;                  // of its node; of its look
  Text title, about;
  std::string picture, amount, pays;
  int64_t cost = 0;
  Text instead = {};                      // of the price: "MAX", "Owned"
  Text bought = {};                       // how many of all there are
  bool closed = false;
  Action choose;
};

// ---- a card ----

void add_price(Game& game, Button& card, const Goods& goods) {
  BoxStyle style = goods.closed ? paper::well(13) : paper::slip(rgb(0xfff3d0), 13, rgb(0xecc66a), 1);
  Panel& bar = named("CardPrice", card.add<Panel>(style));
  bar.place({12, 136, CARD.x - 24, 30});
  const Color ink = goods.closed ? Game::INK_MUTED : inked(rgb(0x4a3b22));
  const Text words = goods.instead.empty() ? exact(format::grouped(goods.cost)) : goods.instead;
  Label& price = named("CardPriceText", game.heading(bar, words, {0, 0, bar.size.x, 30}, 17, ink)).aligned(Across::CENTRE);
  if (!goods.instead.empty()) return;
  const float wide = text_width(words, price.font(), 17), left = (bar.size.x - wide - 30) / 2;
  game.picture(bar, item_names::icon(goods.pays), {left, 3, 24, 24});
  price.place({left + 30, 0, wide + 4, 30});
}

void add_card(Game& game, Node& shelf, size_t place, const Goods& goods) {
  const Look& look = look_of(goods.key);
  Button& card = named(goods.name, game.button(shelf, Text(), {{(CARD.x + 14) * float(place % ACROSS), 14 + (CARD.y + 24) * float(place / ACROSS)}, CARD}, goods.choose));
  card.disabled = goods.closed;
  card.tip = goods.about;
  Panel& well = slip(card, {12, 24, 84, 84}, look.soft.lighter(0.4), 14, WHITE, 2);
  icon_visual::shadow(game.picture(well, goods.picture, {9, 9, 66, 66}));
  Panel& tab = slip(card, {14, -13, CARD.x - 28, 29}, WHITE, 14.5f, look.deep, 2);
  Label& title = named("CardName", game.heading(tab, goods.title, {8, 0, tab.size.x - 16, 29}, 15)).aligned(Across::CENTRE);
  thai_wrap::fit(title, 15, 11, 1);
  const bool counted = !goods.amount.empty();
  if (counted) named("CardAmount", game.heading(card, exact(goods.amount), {102, 28, 72, 30}, 19)).align_down = Down::MIDDLE;
  Label& note = named("CardNote", game.label(card, english(look.note), {102, counted ? 58.0f : 30.0f, 72, counted ? 56.0f : 84.0f}, 13, Game::INK_MUTED));
  note.wrap = true;
  thai_wrap::fit(note, 13, 10, counted ? 3 : 4);
  if (!goods.bought.empty()) named("StashBought", game.label(card, goods.bought, {14, 111, CARD.x - 28, 22}, 13, Game::INK_MUTED)).aligned(Across::RIGHT);
  add_price(game, card, goods);
}

// ---- for Gold ----

int64_t held(const Game& game, const std::string& id) { return game.profile->state[id].whole(); }

Goods stash(Game& game) {
  const Value& state = game.profile->state;
  const int64_t price = outpost_shop::stash_price(state);
  Goods goods{"BuyStashPage", "stash", "Stash Expansion", "+64 slots / +1 page", CHEST, "+64", "coins", std::max<int64_t>(0, price)};
  if (price < 0) goods.instead = "MAX";
  const int64_t all = int64_t(outpost_shop::stash_prices().size());
  goods.bought = fill("Bought %d / %d", std::min<int64_t>(outpost_shop::stash_bought(state), all), all);
  goods.closed = game.profile->loadout_locked || price < 0 || held(game, "coins") < price;
  goods.choose = [&game, goods] {
    purchase::ask(game, {goods.title, goods.picture, "coins", goods.cost, 1, "", [&game](int64_t) { return outpost_shop::buy_stash(*game.profile); }, [&game] { open(game); }});
  };
  return goods;
}

Goods exchange(Game& game, const inventory_rules::Exchange& rule) {
  const std::string id = rule.id;
  const Value& item = inventory_rules::catalog()[id];
  Goods goods{"Exchange_" + id, id, rule.item ? english(item["name"].text()) : item_names::name(rule.receives), english(rule.item ? item["description"].text() : look_of(id).about), rule.item ? item["icon"].text() : item_names::icon(rule.receives),
              "×" + format::grouped(rule.amount), rule.pays, rule.cost};
  goods.closed = game.profile->loadout_locked || held(game, rule.pays) < rule.cost;
  goods.choose = [&game, goods, id, amount = rule.amount, receives = std::string(rule.receives), item = rule.item] {
    const int64_t room = item ? MOST_EXCHANGED : std::max<int64_t>(0, MOST_HELD - held(game, receives)) / amount;
    const int64_t most = std::min({MOST_EXCHANGED, held(game, goods.pays) / goods.cost, room});
    purchase::ask(game, {goods.title, goods.picture, goods.pays, goods.cost, most, "", [&game, id](int64_t count) { return inventory_rules::exchange(*game.profile, id, count); }, [&game] { open(game); }});
  };
  return goods;
}

std::vector<Goods> for_gold(Game& game) {
  std::vector<Goods> all{stash(game)};
  const Value hidden = outpost_shop::hidden_offers(), also = outpost_shop::shop_config()["web_hidden_offers"];
  for (const inventory_rules::Exchange& rule : inventory_rules::EXCHANGES) {
    if (hidden.lists(rule.id) || (edition().web && also.lists(rule.id))) continue;
    all.push_back(exchange(game, rule));
  }
  return all;
}

// ---- for Cash ----

bool affordable(const Game& game, const Value& offer) {
  const Value& state = game.profile->state;
  if (offer["kind"].text() == "premium_pass") return pass_rules::can_buy_premium(state);
  if (offer["kind"].text() == "market_license") return outpost_shop::can_buy_license(state);
  return outpost_shop::cash_total(state) >= offer["cost"].whole();
}

std::vector<Goods> for_cash(Game& game) {
  std::vector<Goods> all;
  const Value offers = outpost_shop::shop_config()["cash_offers"];
  for (const Value& offer : offers.items()) {
    const std::string id = offer["id"].text(), &kind = offer["kind"].text();
    Goods goods{"CashOffer_" + id, kind.empty() ? offer["receive"].text(id) : kind, english(offer["title"].text()), english(offer["description"].text()), offer["art"].text(),
                "×" + format::grouped(offer["amount"].whole(1)), "diamonds", offer["cost"].whole()};
    if (outpost_shop::offer_owned(game.profile->state, offer)) goods.instead = "Owned";
    goods.closed = game.profile->loadout_locked || !affordable(game, offer);
    goods.choose = [&game, goods, id, once = !kind.empty(), link = offer["link"].text()] {
      const int64_t most = once ? 1 : std::min<int64_t>(outpost_shop::MOST_AT_ONCE, outpost_shop::cash_total(game.profile->state) / std::max<int64_t>(1, goods.cost));
      purchase::ask(game, {goods.title, goods.picture, "diamonds", goods.cost, most, link, [&game, id](int64_t count) { return outpost_shop::buy_cash_offer(*game.profile, id, int(count)); }, [&game] { open(game, Tab::CASH); }});
    };
    all.push_back(std::move(goods));
  }
  return all;
}

// ---- the page ----

void add_purse(Game& game, Node& page) {
  const Value& state = game.profile->state;
  struct Amount { const char* id; int64_t amount; float width; };
  float x = 410;
  for (const Amount& one : {Amount{"diamonds", outpost_shop::cash_total(state), 138}, Amount{"coins", state["coins"].whole(), 166}, Amount{"tickets", state["tickets"].whole(), 126}}) {
    named("ShopCurrency_" + std::string(one.id), amount_chip(game, page, {x, 18, one.width, 42}, one.id, one.amount));
    x += one.width + 10;
  }
}

void add_shelf(Game& game, Panel& hall, const std::vector<Goods>& goods) {
  Scroll& scroll = named("ShopShelf", hall.add<Scroll>());
  scroll.place({22, 58, HALL.width - 34, HALL.height - 70});
  for (size_t i = 0; i < goods.size(); i++) add_card(game, scroll.content(), i, goods[i]);
  scroll.content().size = {(CARD.x + 14) * ACROSS, 14 + (CARD.y + 24) * float((goods.size() + ACROSS - 1) / ACROSS)};
}

}  // namespace

void open(Game& game, Tab tab) {
  game.menu_route("shop", [&game, tab] { open(game, tab); });
  Panel& page = named("ShopPage", game.open_modal("SHOP", 620, 1040));
  add_purse(game, page);
  game.panel(page, {18, HALL.y, 176, HALL.height}, Game::GLASS_CLEAR);
  side_tabs(game, page, {27, 86, 158, 0}, {{"Gold", item_names::icon("coins")}, {"Cash"}, {"Package", CHEST}, {"Event"}}, int(tab), [&game](int which) { open(game, Tab(which)); });
  host(game, page, {14, 316, 184, 282}, "joy");

  Panel& hall = sheet(page, HALL, 20);
  const Text captions[] = {"GOLD SHOP", "CASH SHOP", "PACKAGE SHOP", "EVENT SHOP"};
  game.heading(hall, captions[int(tab)], {24, 14, 500, 36}, 26);
  if (tab == Tab::GOLD) add_shelf(game, hall, for_gold(game));
  else if (tab == Tab::CASH) add_shelf(game, hall, for_cash(game));
  else game.label(hall, "Coming Soon", {0, 60, HALL.width, 400}, 24, Game::INK_MUTED).aligned(Across::CENTRE);
}

places::List places_here() {
  static const places::Place LIST[] = {{"shop", [](Game& game, const Value& tab) { open(game, tab.text() == "cash" ? Tab::CASH : Tab::GOLD); }}};
  return LIST;
}

}  // namespace shop_page
