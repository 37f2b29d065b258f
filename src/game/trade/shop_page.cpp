#include "game/trade/shop_page.h"
#include <algorithm>
#include "base/edition.h"
#include "base/text.h"
#include "game/goods/amounts.h"
#include "game/goods/host.h"
#include "game/goods/item_names.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/camp_corner.h"
#include "game/look/menu_icons.h"
#include "game/look/nothing_yet.h"
#include "game/look/paper.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"
#include "game/trade/cash_shop.h"
#include "game/trade/purchase.h"
#include "game/trade/shop_card.h"

namespace shop_page {
namespace {

using shop_card::Goods;

constexpr Rect HALL{204, 76, 818, 526}, SHELF{22, 58, HALL.width - 34, HALL.height - 70};  // that in the hall
constexpr const char* CHEST = "assets/ui/imagegen_v0769/guild/stash.png";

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
  Goods goods{"Exchange_" + id, id, rule.item ? english(item["name"].text()) : item_names::name(rule.receives),
      rule.item ? english(item["description"].text()) : shop_card::about(id), rule.item ? item["icon"].text() : item_names::icon(rule.receives),
              "×" + format::grouped(rule.amount), rule.pays, rule.cost};
  goods.closed = game.profile->loadout_locked || held(game, rule.pays) < rule.cost;
  goods.choose = [&game, goods, id] {
    purchase::ask_to_exchange(game, {goods.title, goods.picture, goods.pays, goods.cost, 1, "",
        [&game, id](int64_t count) { return inventory_rules::exchange(*game.profile, id, count); }, [&game] { open(game); }},
                              [&game, id] { return inventory_rules::most_exchanged(game.profile->state, id); });
  };
  return goods;
}

std::vector<Goods> for_gold(Game& game) {
  const Value hidden = outpost_shop::hidden_offers(), also = outpost_shop::shop_config()["web_hidden_offers"];
  auto sold = [&](std::string_view id) { return !hidden.lists(id) && !(edition().web && also.lists(id)); };
  std::vector<Goods> all;
  if (sold("stash")) all.push_back(stash(game));
  for (const inventory_rules::Exchange& rule : inventory_rules::EXCHANGES) if (sold(rule.id)) all.push_back(exchange(game, rule));
  return all;
}

// ---- the page ----

void show_for_gold(Game& game, Panel& hall) {
  const std::vector<Goods> all = for_gold(game);
  if (all.size() <= shop_card::FEW) camp_corner(game, hall, {16, 334, HALL.width - 32, HALL.height - 342}, "shop");
  Node& shelf = shop_card::shelf(game, hall, SHELF, all.size());
  for (size_t i = 0; i < all.size(); i++) shop_card::add(game, shelf, i, all[i]);
}

void show_for_cash(Game& game, Panel& hall) {
  Control& area = hall.add<Control>();
  area.place(SHELF);
  cash_shop::show(game, area);
}

void add_purse(Game& game, Node& page) {
  const Value& state = game.profile->state;
  struct Amount { const char* id; int64_t amount; float width; };
  float x = 410;
  for (const Amount& one : {Amount{"diamonds", outpost_shop::cash_total(state), 138}, Amount{"coins", state["coins"].whole(), 166}, Amount{"tickets", state["tickets"].whole(), 126}}) {
    named("ShopCurrency_" + std::string(one.id), amount_chip(game, page, {x, 18, one.width, 42}, one.id, one.amount));
    x += one.width + 10;
  }
  page.find<Button>("ShopCurrency_diamonds")->tip = exact(outpost_shop::cash_tooltip(state));
}

}  // namespace

void open(Game& game, Tab tab) {
  game.menu_route("shop", [&game, tab] { open(game, tab); });
  Panel& page = named("ShopPage", game.open_modal("SHOP", 620, 1040));
  add_purse(game, page);
  game.panel(page, {18, HALL.y, 176, HALL.height}, Game::GLASS_CLEAR);
  side_tabs(game, page, {27, 86, 158, 0}, {{"Gold", item_names::icon("coins")}, {"Cash"}, {"Package", CHEST}, {"Event"}}, int(tab), [&game](int which) { open(game, Tab(which)); });
  host(game, page, {20, 352, 172, 246}, "joy");

  Panel& hall = sheet(page, HALL, 20);
  const Text captions[] = {"GOLD SHOP", "CASH SHOP", "PACKAGE SHOP", "EVENT SHOP"};
  game.heading(hall, captions[int(tab)], {24, 14, 500, 36}, 26);
  if (tab == Tab::GOLD) show_for_gold(game, hall);
  else if (tab == Tab::CASH) show_for_cash(game, hall);
  else nothing_yet(game, hall, {Vec2(), HALL.size()}, tab == Tab::EVENT ? menu_icons::path("Event") : CHEST, "Coming Soon", 24);
}

places::List places_here() {
  static const places::Place LIST[] = {{"shop", [](Game& game, const Value& tab) { open(game, tab.text() == "cash" ? Tab::CASH : Tab::GOLD); }}};
  return LIST;
}

}  // namespace shop_page
