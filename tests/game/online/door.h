// The game from its start, with a real server behind its sign-in page: what a player presses, reads and finds again at the next
// start.
#pragma once
#include <gtest/gtest.h>
#include "base/edition.h"
#include "engine/controls/field.h"
#include "engine/system/machine.h"
#include "game/hub/game.h"
#include "game/online/online_client.h"
#include "game/online/please_wait.h"
#include "game/start/startup_loading.h"
#include "stage/fixture.h"
#include "server/first_setup.h"
#include "server/stand_in.h"
#include "stage/stage.h"

constexpr const char* PASSWORD = "correct horse battery";
constexpr With AS_A_HAND{.seconds = 0.08};

struct Door : testing::Test {
  Stage stage;
  StandIn server;

  Door() {
    ::setenv("ZOMBIE_ONLINE_URL", server.wire.url().c_str(), 1);
    ::setenv("LANG", "th_TH.UTF-8", 1);
    fixture::pretend_pictures();
    machine::pretend().on = true;
    edition().signs_in = true;
    start();
  }
  ~Door() override { ::unsetenv("ZOMBIE_ONLINE_URL"); }

  // The game begins anew on the same device.
  void start() {
    stage.tree().change_scene([]() -> Own<Item> { return make<Game>(); });
    stage.run(0.1);
  }
  Game& game() { return static_cast<Game&>(*stage.tree().scene()); }
  // It can be pressed: no loading screen or veil lies over it.
  bool comes(const char* control) {
    Item& root = stage.tree().root();
    return stage.wait_for([&] { return stage.has(control) && !root.find_kind<StartupLoading>() && !root.find(PleaseWait::NAME); });
  }
  bool reads(const char* words) { return stage.wait_for([&] { return stage.shows(words); }); }
  bool in_camp() { return stage.wait_for([&] { return game().online_client->connected() && game().base_menu && !game().modal; }); }
  void write(const char* field, const char* words) { stage.get<TextField>(field).set_text(words); }
  std::string player() { return game().online_client->player_id; }

  // An account that owes no set-up.
  std::string account(const char* username) {
    const Value made = server.service.answer({"POST", "/auth/register", "", dict_of("username", username, "password", PASSWORD, "email", "a@b.c")}).body;
    first_setup::finish(server.service, made["player_id"].text());
    return made["player_id"].text();
  }
  void sign_in(const char* username, bool stays = true) {
    ASSERT_TRUE(comes("LoginUsername"));
    if (stage.get<CheckBox>("LoginStay").on() != stays) stage.press("LoginStay");
    write("LoginUsername", username);
    write("LoginPassword", PASSWORD);
    if (stage.get("LoginStay").focused()) stage.key(Key::ENTER);  // who has just ticked it goes on with the keyboard
    else stage.press("LoginSignIn");
  }
};
