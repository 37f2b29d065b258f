// The market on a busy evening.
#include "engine/controls/field.h"
#include "game/hub/places.h"
#include "game/rules/market_rules.h"
#include "game/trade/stall.h"
#include "game/trade/market_deals.h"
#include "stage/clearing.h"
#include "stage/snap.h"

namespace {

Game& stall(Item& page, std::string_view theme = ui_theme::DEFAULT) {
  Game& game = over_clearing(page, theme);
  game.add<Stall>(game, 300);
  return game;
}

void buy(Game& game, int which) {
  const Value offers = game.profile->online->transact("market.list", {});
  market_deals::purchase(game, offers[which], "all");
}

void press(Game& game, const char* button) {
  places::open(game, "market");
  game.find<Button>(button)->press();
}

constexpr const char* NIGHT = "honey_dark";

}  // namespace

SNAP_PAGE("market") { places::open(stall(page), "market"); }
SNAP_PAGE("market_dark") { places::open(stall(page, NIGHT), "market"); }
SNAP_PAGE("market_history") {
  Game& game = stall(page);
  market_page::open(game, {market_page::Tab::HISTORY});
  after(page, 0.1, [&game] {
    InputEvent move;
    move.at = game.find<Control>("MarketList")->on_screen().place() + Vec2(60, 40);
    game.tree().send(move);
  });
}
SNAP_PAGE("market_sell") {
  Game& game = stall(page);
  market_page::open(game, {market_page::Tab::SELL, "material", "iron"});
  after(page, 0.1, [&game] {
    for (const auto& [field, number] : {std::pair("MarketQuantity", "1000"), {"MarketUnitPrice", "1000000"}}) {
      TextField& one = *game.find<TextField>(field);
      one.set_text(number);
      one.edited.emit(number);
    }
  });
}
SNAP_PAGE("market_sell_dark") { places::open(stall(page, NIGHT), "market", dict_of("sell", stash_uid(20))); }
SNAP_PAGE("market_purchase") { buy(stall(page), 3); }
SNAP_PAGE("market_purchase_dark") { buy(stall(page, NIGHT), 0); }
SNAP_PAGE("market_purchase_poor") {
  Game& game = stall(page);
  game.profile->state.set("diamonds", 40);
  buy(game, 3);
}
SNAP_PAGE("market_help") { press(stall(page), "MarketHelp"); }
SNAP_PAGE("market_filter") { press(stall(page), "InventoryFilter"); }
SNAP_PAGE("market_too_late") {
  Game& game = stall(page);
  game.profile->error = market_rules::NOT_ENOUGH_LISTED;
  market_page::open_too_late(game, "gear");
}
SNAP_PAGE("market_offline") { places::open(over_clearing(page), "market"); }
