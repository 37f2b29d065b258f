// An evening among others, with a real server on this machine: the chat and whoever is pressed in it, what the staff say, and the
// chat over a fight.
#include <cstdlib>
#include "engine/tree/tree.h"
#include "game/fight/active_hero.h"
#include "game/fight/battle_setup.h"
#include "game/fight/battlefield.h"
#include "game/fight/maps/battle_map.h"
#include "game/fight/waves.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/hud/field_hud.h"
#include "game/lobby/camp.h"
#include "game/look/ui_theme.h"
#include "game/online/online_client.h"
#include "game/rules/player_profile.h"
#include "game/social/chat.h"
#include "game/social/social_client.h"
#include "server/accounts.h"
#include "server/first_setup.h"
#include "server/guilds.h"
#include "server/live.h"
#include "server/stand_in.h"
#include "stage/snap.h"

namespace {

struct Village : Node {
  StandIn server;
  void update(double) override { server.wire.poll(); }

  std::string settle(const char* name, const char* hero) {
    const std::string player = accounts::add(server.service, "google");
    first_setup::finish(server.service, player);
    first_setup::take_name(server.service, player, name);
    server.service.change(player, [&](Value& state) {
      state.set("display_name", name);
      state.push("owned_heroes", hero);
      state.set("active_hero_id", hero);
      state.set("cards", hero, dict_of("ssr", 1));
      state.set("diamonds", 900);
    });
    return player;
  }
  void say(const std::string& player, const char* words, const char* channel = "All", const char* to = "") {
    server.service.answer({"POST", "/chat/send", server.service.open_session(player, true), dict_of("channel", channel, "text", words, "to", to)});
  }
  std::string uid(const std::string& player) { return accounts::of(server.service, player)["uid"].text(); }
  Value social(const std::string& player, const char* route, const Value& payload = Value::dict()) {
    return server.service.answer({"POST", "/social", server.service.open_session(player, true), dict_of("route", route, "payload", payload)}).body["reply"];
  }
};

using Then = void (*)(Game& game, Village& village, const std::string& nok);

void evening(Item& page, Then then) {
  page.scale = {1, 1}, page.position = {};
  if (const char* theme = std::getenv("THEME")) ui_theme::apply(theme);
  Game& game = page.add<Game>();
  after(game, 0, [&game, then] {
    Village& village = game.add<Village>();
    const std::string mali = village.settle("Mali", "jane"), nok = village.settle("นก", "saki"), beam = village.settle("Beam", "lucas");
    const Value form = dict_of("name", "Sunny Foxes", "icon", "fox", "request_id", "0123456789abcdef0123456789abcdef");
    const Value guild = village.social(nok, "/guild/create", form)["guild"];
    for (const std::string& one : {mali, beam}) village.social(one, "/guild/join", dict_of("guild", guild["id"]));
    guilds::count(village.server.service, nok, dict_of("draws", 12));
    village.say(nok, "เมื่อวานได้ของดีเยอะเลย 😄🎉");
    village.say(beam, "Soup is ready, come and eat before the raid!", "Guild");
    village.say(mali, "On my way 👍🏽 Who has the [Mithril]?");
    Service& service = village.server.service;
    OnlineClient& client = *game.online_client;
    client.address.base = village.server.wire.url();
    client.address.found = true;
    client.sign_in(service.open_session(mali, true), mali, dict_of("state", service.record(mali), "revision", service.revision(mali)));
    SocialClient::of(game).ask("/status", Value::dict());
    chat::room().expanded = true;
    then(game, village, nok);
  });
}

void camp_only(Game& game, Village&, const std::string&) { camp::open(game); }
void folded(Game& game, Village&, const std::string&) {
  chat::room().expanded = false;
  camp::open(game);
}
void who_is_that(Game& game, Village& village, const std::string& nok) {
  camp::open(game);
  after(game, 0.3, [&game, uid = village.uid(nok)] { places::open(game, "player_card", dict_of("uid", uid)); });
}
// The pointer rests on what Mali has named.
void what_is_that(Game& game, Village&, const std::string&) {
  camp::open(game);
  after(game, 1.6, [&game] {
    const RichLabel* line = game.find<Control>("Row2")->find_kind<RichLabel>();
    for (float x = 0; x < line->size.x; x += 4) {
      if (line->tip_text({x, 10}).empty()) continue;
      InputEvent move;
      move.at = line->on_screen().place() + Vec2(x + 8, 10) * game.global().scale().x;
      return game.tree().send(move);
    }
  });
}
void ranking(Game& game, Village&, const std::string&) {
  camp::open(game);
  places::open(game, "leaderboard");
  after(game, 0.2, [&game] { game.find<Button>("TabCP")->press(); });
}
void friends(Game& game, Village& village, const std::string& nok) {
  camp::open(game);
  const std::string mali = game.online_client->player_id, mint = village.settle("Mint", "emily"), ploy = village.settle("พลอยไพลินแห่งหุบเขาทานตะวัน", "rose");
  auto ask = [&](const std::string& who, const char* path, const std::string& whom) {
    village.server.service.answer({"POST", path, village.server.service.open_session(who, true), dict_of("uid", village.uid(whom))});
  };
  for (const std::string& one : {nok, ploy}) {
    ask(mali, "/chat/friend/add", one);
    ask(one, "/chat/friend/accept", mali);
  }
  ask(mint, "/chat/friend/add", mali);
  ask(mali, "/chat/block", village.settle("Loud", "max"));
  places::open(game, "friends");
}
void no_friends(Game& game, Village&, const std::string&) {
  camp::open(game);
  places::open(game, "friends");
}
void members(Game& game, Village&, const std::string&) {
  camp::open(game);
  places::open(game, "guild", dict_of("page", "guild_members"));
}
void staff(Game& game, Village& village, const std::string&) {
  live::say(village.server.service, "Harvest festival: every fight gives twice the Gold until midnight. Bring your friends!", 900);
  live::close_in(village.server.service, 300, "New heroes are on their way");
  camp::open(game);
}
void in_a_run(Game& game, Village&, const std::string&) {
  chat::room().expanded = false;
  game.map_profile = battle_map::published("desert_bunker");
  active_hero::refresh(game);
  game.add<Battlefield>(game);
  game.add<FieldHud>(game);
  battle_setup::prepare(game);
  waves::begin(game);
  chat::poll(*game.online_client, game);
  after(game, 0.5, [&game] { game.find<Button>("RunChatButton")->press(); });
}

}  // namespace

SNAP_PAGE("talk") { evening(page, camp_only); }
SNAP_PAGE("talk_folded") { evening(page, folded); }
SNAP_PAGE("talk_player") { evening(page, who_is_that); }
SNAP_PAGE("talk_thing") { evening(page, what_is_that); }
SNAP_PAGE("talk_ranking") { evening(page, ranking); }
SNAP_PAGE("talk_friends") { evening(page, friends); }
SNAP_PAGE("talk_friends_none") { evening(page, no_friends); }
SNAP_PAGE("talk_members") { evening(page, members); }
SNAP_PAGE("talk_staff") { evening(page, staff); }
SNAP_PAGE("talk_run") { evening(page, in_a_run); }
