// The Cash tab as the server fills it, and the small things that tell of Cash.
#include "game/hub/places.h"
#include "game/online/online_client.h"
#include "game/rules/player_profile.h"
#include "game/trade/market_toast.h"
#include "game/trade/wallet.h"
#include "stage/clearing.h"
#include "server/accounts.h"
#include "server/first_setup.h"
#include "server/stand_in.h"
#include "stage/snap.h"

namespace {

struct Server : Node {
  StandIn stand_in;
  void update(double) override { stand_in.wire.poll(); }
};

// Presses what leads to a purchase, as soon as it is there.
struct Buyer : Node {
  explicit Buyer(Game& game) : game(game) {}
  void update(double) override {
    for (const char* name : {"CashListing_harvest_feast", "ShopConfirmBuy"}) if (Button* button = game.find<Button>(name)) return button->press();
  }
  Game& game;
};

Game& shop(Item& page, std::string_view theme, const char* kind = "google") {
  Game& game = over_clearing(page, theme);
  after(game, 0, [&game, kind] {
    StandIn& server = game.add<Server>().stand_in;
    const std::string player = accounts::add(server.service, kind);
    first_setup::finish(server.service, player);
    server.service.change(player, [](Value& state) { state.set("diamonds", 2400); });
    const std::string token = accounts::signed_in(server.service, player, true).body["token"].text();
    server.service.answer({"POST", "/cash-shop/buy", token, dict_of("listing_id", "morning_tickets", "quantity", 1, "request_id", "cs1")});
    game.online_client->address.base = server.wire.url();
    game.online_client->address.found = true;
    game.online_client->sign_in(token, player, dict_of("state", server.service.record(player), "revision", server.service.revision(player)));
    places::open(game, "shop", "cash");
  });
  return game;
}

void small_things(Item& page, std::string_view theme) {
  Game& game = over_clearing(page, theme);
  after(game, 0, [&game] {
    game.profile->state.set("diamonds", 1200);
    market_toast::check(game);
    game.profile->state.set("cash_market", 90);
    market_toast::check(game);
    wallet::open(game);
  });
}

}  // namespace

SNAP_PAGE("cash_shop") { shop(page, ui_theme::DEFAULT); }
SNAP_PAGE("cash_shop_dark") { shop(page, "honey_dark"); }
SNAP_PAGE("cash_shop_guest") { shop(page, ui_theme::DEFAULT, "guest"); }
SNAP_PAGE("cash_shop_bought") {
  Game& game = shop(page, ui_theme::DEFAULT);
  game.add<Buyer>(game);
}
SNAP_PAGE("wallet") { small_things(page, ui_theme::DEFAULT); }
SNAP_PAGE("wallet_dark") { small_things(page, "honey_dark"); }
