// What the server tells in the camp. The stand-in server runs beside the page.
#include <chrono>
#include <cstdlib>
#include <thread>
#include "base/package.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/lobby/camp.h"
#include "game/look/ui_theme.h"
#include "game/online/online_client.h"
#include "server/accounts.h"
#include "server/calendars.h"
#include "server/first_setup.h"
#include "server/stand_in.h"
#include "stage/snap.h"

namespace {

class Neighbour : public Node {
 public:
  StandIn server;

 protected:
  void update(double) override {
    server.wire.poll();
    std::this_thread::sleep_for(std::chrono::milliseconds(2));  // frames go by faster than any answer
  }
};

void sign_in(Service& service, OnlineClient& client) {
  const std::string player = accounts::add(service, "google"), token = accounts::signed_in(service, player, true).body["token"].text();
  first_setup::finish(service, player);
  calendars::remember(service, player, "harvest", 10, 1);
  client.sign_in(token, player, service.answer({"GET", "/profile", token}).body);
}

enum class Who { NOBODY, PLAYER };

void open_camp(Item& page, Who who, const char* event = nullptr) {
  page.scale = {1, 1}, page.position = {};
  if (const char* theme = std::getenv("THEME")) ui_theme::apply(theme);
  Service& service = page.add<Neighbour>().server.service;
  service.news = package::home("src/server/news.json");
  Game& game = page.add<Game>();
  at_frame_end(game, [&game, &service, who, event] {  // it has its client once it is in the tree
    game.online_client->address.base = service.address;
    game.online_client->address.found = true;
    if (who == Who::PLAYER) sign_in(service, *game.online_client);
    camp::open(game);
    if (event) places::open(game, "events", event);
  });
}

}  // namespace

SNAP_PAGE("camp_news") { open_camp(page, Who::NOBODY); }
SNAP_PAGE("calendar") { open_camp(page, Who::PLAYER); }  // it opens by itself
SNAP_PAGE("event_page") { open_camp(page, Who::PLAYER, "hunt"); }
