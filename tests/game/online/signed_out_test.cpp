// Signed out by the server in the middle of the game, or spoken to by one that is confused: what the player has stays theirs.
#include "base/files.h"
#include "base/json.h"
#include "game/fight/battle.h"
#include "game/fight/bunker.h"
#include "game/fight/fight.h"
#include "game/fight/kills.h"
#include "game/online/account_file.h"
#include "game/online/sign_in.h"
#include "game/run/journey.h"
#include "game/run/run_life.h"
#include "game/online/door.h"

namespace {

struct SignedOut : Door {
  int rewarded = 0;                                        // runs that the server has paid
  std::string ada = account("ada");

  SignedOut() {
    server.service.carried_out = [this](const Value& envelope, const Value&) { rewarded += envelope["op"].text() == "run_finish"; };
  }
  // On the wall, with some monsters down.
  bool fights() {
    sign_in("ada");
    if (!in_camp() || journey::start_stage(game(), "stage_01", 1)) return false;
    run_life::deploy(game());
    if (!stage.wait_for([&] { return battle::on(game()); })) return false;
    stage.run(3);
    for (Enemy& enemy : game().fight.enemies) {
      enemy.hp = 0;
      kills::settle(game(), enemy);
    }
    return game().run.kills > 0;
  }
  void expect_the_way_back() {
    ASSERT_TRUE(comes("KickedOK"));
    stage.run(5);                                          // what opens by itself has opened by now
    stage.key(Key::ESCAPE);
    ASSERT_TRUE(stage.has("KickedOK"));
    stage.press("KickedOK", AS_A_HAND);
    sign_in("ada");
    EXPECT_TRUE(stage.wait_for([&] { return game().online_client->connected() && rewarded == 1 && !files::exists(files::user("run_reports.json")); }));
  }
};

}  // namespace

TEST_F(SignedOut, when_the_wall_falls_they_come_back_and_are_paid) {
  ASSERT_TRUE(fights());
  server.service.end_sessions(ada, "Signed in on another screen");
  bunker::strike(game(), 1e9, false);                          // what falls is seen falling, and told of a moment later
  expect_the_way_back();
}

TEST_F(SignedOut, in_the_middle_of_a_fight_they_come_back_and_are_paid) {
  ASSERT_TRUE(fights());
  server.service.end_sessions(ada, "Signed in on another screen");
  stage.run(46);                                           // the game says that it is still there
  expect_the_way_back();
}

TEST_F(SignedOut, a_guest_keeps_the_only_key_whatever_the_server_says) {
  ASSERT_TRUE(comes("Login_guest"));
  stage.press("Login_guest", AS_A_HAND);
  ASSERT_TRUE(comes("FirstSetup"));
  const std::string guest = player(), key = account_file::read()["guest_key"].text();
  first_setup::finish(server.service, guest);
  Value said;
  server.wire.on("/auth/guest", [&](const LoopbackServer::Call& call) {
    Value body = server.service.answer({"POST", call.path, "", json::read_object(call.body)}).body;
    body.set("guest_key", said);
    return LoopbackServer::Answer{.body = json::write(body)};
  });
  for (const Value& lie : {Value(""), Value("jane"), Value("two words, and no key at all"), Value(std::string(5000, 'x')), Value(7), Value::dict(), Value(std::string(64, 'f'))}) {
    said = lie;
    game().sign_in->sign_out();
    ASSERT_TRUE(comes("Login_guest"));
    stage.press("Login_guest", AS_A_HAND);
    ASSERT_TRUE(in_camp());
    EXPECT_EQ(player(), guest);
    EXPECT_EQ(account_file::read()["guest_key"].text(), key) << json::write(lie).substr(0, 80);
  }
}
