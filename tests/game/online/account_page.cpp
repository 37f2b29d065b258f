// The pages around signing in, with a real server on this machine.
#include "base/json.h"
#include "engine/system/machine.h"
#include "game/hub/places.h"
#include "game/lobby/settings_page.h"
#include "game/look/chosen_look.h"
#include "game/online/first_setup.h"
#include "game/online/browser_wait.h"
#include "game/online/first_setup_page.h"
#include "game/online/linked_accounts.h"
#include "game/online/online_client.h"
#include "game/online/online_panel.h"
#include "game/online/sign_in.h"
#include "game/online/sign_in_page.h"
#include "game/online/sign_in_questions.h"
#include "game/rules/player_profile.h"
#include "stage/clearing.h"
#include "server/loopback_server.h"
#include "stage/snap.h"

namespace {

struct Server : Node {
  Server() {
    tell("/auth/options", dict_of("google", true, "facebook", true, "guest", true));
    tell("/auth/methods", dict_of("google", true, "facebook", false, "password", true, "username", "mali27", "kind", "google"));
    tell("/auth/me", account());
    tell("/auth/name-check", dict_of("ok", true));
    tell("/auth/app/poll", dict_of("pending", true));
  }
  static Value account(Value owed = Value::list()) {
    return dict_of("uid", "48291077", "display_name", "Mali", "kind", "google", "setup", owed, "country", "TH", "country_guess", "TH", "terms_accepted", true, "terms_at", 1783000000);
  }
  void tell(const char* path, Value reply) {
    wire.on(path, [reply](auto&) { return LoopbackServer::Answer{.body = json::write(reply)}; });
  }
  void update(double) override { wire.poll(); }
  LoopbackServer wire;
};

using Show = void (*)(Game& game);

void with_server(Item& page, std::string_view theme, Show show) {
  Game& game = over_clearing(page, theme);
  after(game, 0, [&game, show] {
    game.online_client->address.base = game.add<Server>().wire.url();
    game.online_client->address.found = true;
    show(game);
  });
}

Value record() {
  auto profile = make<PlayerProfile>();
  profile->load_profile();
  profile->state.set("display_name", "Mali");
  profile->state.set("player_portrait", dict_of("hero", "jane", "tier", "common"));
  profile->state.set("player_frame", "sr");
  profile->state.set("diamonds", 1200);
  return profile->state;
}

void sign_in(Game& game) {
  game.sign_in->uid = "48291077";
  game.online_client->sign_in("token", "p1", dict_of("state", record(), "revision", 1));
  named("Camp", game.add<Control>());
  game.base_menu = game.child<Item>("Camp");
}

void login(Game& game) { sign_in_page::open(game); }
void sign_up(Game& game) { sign_in_page::open(game, "register"); }
void forgot(Game& game) { sign_in_page::open(game, "forgot"); }
void wrong(Game& game) {
  sign_in_page::open(game);
  sign_in_page::say(game, both("Enter your username and password.", "ใส่ชื่อผู้ใช้และรหัสผ่าน"));
}
void remembered(Game& game) { sign_in_questions::remembered(game, record(), Server::account(), "google"); }
void takeover(Game& game) { sign_in_questions::ask_takeover(game); }
void sign_in_link(Game& game) { linked_accounts::wants_in(*game.sign_in); }
void signed_out(Game& game) { sign_in_questions::signed_out(game, true, {}); }
void browser(Game& game) {
  machine::pretend().on = true;
  sign_in_page::open(game);
  browser_wait::ask(*game.sign_in, "0123456789abcdef", "https://trelvo.example/");
}
void setup(Game& game) {
  sign_in(game);
  game.sign_in->left_a_game = true;
  first_setup_page::open(game, Server::account(list_of("terms", "name", "country")));
}
void setup_country(Game& game) {
  sign_in(game);
  first_setup_page::open(game, Server::account(list_of("country")));
}
void country(Game& game) {
  sign_in(game);
  first_setup_page::change_country(game, Server::account(), {});
}
void account(Game& game) {
  sign_in(game);
  settings_page::open(game, "account");
}
void copied(Game& game) {
  account(game);
  after(game, 0.5, [&game] { game.find<Button>("AccountCopy")->press(); });
}
void online(Game& game) {
  sign_in(game);
  online_panel::open(game);
}
void online_guest(Game& game) {
  sign_in(game);
  game.sign_in->kind = "guest";
  online_panel::open(game);
}
void rename(Game& game) {
  sign_in(game);
  places::open(game, "rename");
}
void unheard(Game& game) {
  account(game);
  game.find_kind<Server>()->wire.on("/auth/me", [](auto&) { return LoopbackServer::Answer{.hang_up = true}; });
}
void offline(Game& game) {
  game.profile->state = record();
  game.base_menu = &game.add<Control>();
  settings_page::open(game, "account");
}

constexpr const char* NIGHT = "honey_dark";

}  // namespace

SNAP_PAGE("sign_in") { with_server(page, ui_theme::DEFAULT, login); }
SNAP_PAGE("sign_in_dark") { with_server(page, NIGHT, login); }
SNAP_PAGE("sign_in_wrong") { with_server(page, ui_theme::DEFAULT, wrong); }
SNAP_PAGE("sign_in_register") { with_server(page, ui_theme::DEFAULT, sign_up); }
SNAP_PAGE("sign_in_forgot") { with_server(page, ui_theme::DEFAULT, forgot); }
SNAP_PAGE("sign_in_forgot_dark") { with_server(page, NIGHT, forgot); }
SNAP_PAGE("sign_in_remembered") { with_server(page, ui_theme::DEFAULT, remembered); }
SNAP_PAGE("sign_in_remembered_dark") { with_server(page, NIGHT, remembered); }
SNAP_PAGE("sign_in_takeover") { with_server(page, ui_theme::DEFAULT, takeover); }
SNAP_PAGE("sign_in_link") { with_server(page, ui_theme::DEFAULT, sign_in_link); }
SNAP_PAGE("sign_in_browser") { with_server(page, ui_theme::DEFAULT, browser); }
SNAP_PAGE("signed_out") { with_server(page, ui_theme::DEFAULT, signed_out); }
SNAP_PAGE("signed_out_dark") { with_server(page, NIGHT, signed_out); }
SNAP_PAGE("first_setup") { with_server(page, ui_theme::DEFAULT, setup); }
SNAP_PAGE("first_setup_dark") { with_server(page, NIGHT, setup); }
SNAP_PAGE("first_setup_country") { with_server(page, ui_theme::DEFAULT, setup_country); }
SNAP_PAGE("change_country") { with_server(page, ui_theme::DEFAULT, country); }
SNAP_PAGE("account") { with_server(page, ui_theme::DEFAULT, account); }
SNAP_PAGE("account_dark") { with_server(page, NIGHT, account); }
SNAP_PAGE("account_copied") { with_server(page, ui_theme::DEFAULT, copied); }
SNAP_PAGE("online_panel") { with_server(page, ui_theme::DEFAULT, online); }
SNAP_PAGE("online_panel_guest") { with_server(page, NIGHT, online_guest); }
SNAP_PAGE("rename") { with_server(page, ui_theme::DEFAULT, rename); }
SNAP_PAGE("account_unheard") { with_server(page, ui_theme::DEFAULT, unheard); }
SNAP_PAGE("account_offline") { with_server(page, ui_theme::DEFAULT, offline); }
