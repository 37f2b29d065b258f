// The service that a developer's game starts by itself, as a real program.
#include <gtest/gtest.h>
#include <chrono>
#include <filesystem>
#include <thread>
#include "base/edition.h"
#include "base/files.h"
#include "engine/net/http.h"
#include "game/hub/game.h"
#include "game/rules/player_profile.h"
#include "game/social/social_client.h"
#include "server/loopback_server.h"
#include "stage/stage.h"

namespace {

namespace disk = std::filesystem;

// The route and the payload are taken by value, because the coroutine may still need them after
// the caller's temporaries are gone. The client and the target are references and have to outlive
// the task.
Task put(SocialClient& social, std::string route, Value payload, Value& into) { into = co_await social.ask_in_turn(route, payload); }

}  // namespace

TEST(LocalService, is_started_by_the_game_and_makes_room_for_a_newer_one) {
  // The link leads to the running test program. Two folders up is the root of the build: from
  // /b/tests/run it is /b, and the server lies in /b/src/server/server.
  const disk::path built = disk::read_symlink("/proc/self/exe").parent_path().parent_path() / "src" / "server" / "server", program = files::user("server");
  if (!disk::exists(built)) GTEST_SKIP() << "the program was not built";
  // Copies beside the target and then renames, so the program is replaced in one step even while
  // the old one is running; writing into a running program would be refused. The age in seconds
  // decides which build is newer: the first is 100 old, the second 10.
  auto build_anew = [&](int age) {
    const disk::path fresh = files::user("fresh");
    disk::copy_file(built, fresh);
    disk::last_write_time(fresh, disk::file_time_type::clock::now() - std::chrono::seconds(age));
    disk::rename(fresh, program);
  };
  build_anew(100);

  edition().signs_in = true;                           // this game may start what it needs
  Stage stage;
  Game& game = stage.add<Game>();
  game.profile->persistent = true;
  game.profile->path = files::user("save.json");
  SocialClient& social = SocialClient::of(game);
  social.local->address = LoopbackServer().url();      // a port that is free now
  social.local->program = program;
  // Asks again for up to 20 seconds as long as an error comes back, with a short pause between
  // tries, because a real process has to start first. If the time runs out, the last error is
  // returned and the checks below fail.
  auto ask = [&](const std::string& route, const Value& payload) {
    Value reply;
    const auto until = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (std::chrono::steady_clock::now() < until) {  // it needs real time to come up
      Task task = put(social, route, payload, reply);
      EXPECT_TRUE(stage.wait_for([&] { return task.done(); }));
      if (!reply.has("error")) break;
      std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }
    return reply;
  };
  // 8192 letters are no database. The service has to start all the same, and the damaged file must
  // still be found under some name, unchanged.
  const std::string database = files::user("local_social.sqlite3"), damaged(8192, 'x');
  files::save(database, damaged);
  const std::string player = ask("/status", Value::dict())["player_id"].text();
  EXPECT_FALSE(player.empty()) << "it begins anew";
  const std::vector<std::string> kept = files::list(files::user());
  EXPECT_TRUE(std::any_of(kept.begin(), kept.end(), [&](const std::string& name) { return files::read(files::user(name)) == damaged; }));
  EXPECT_FALSE(game.profile->state["social_token"].text().empty());
  build_anew(10);
  // The same id after the change of program means that the new service has taken over the database
  // of the old one.
  EXPECT_EQ(ask("/status", Value::dict())["player_id"].text(), player) << "the new one knows its players";

  // Asks for the shutdown until two tries in a row go unanswered; an answer sets the count back to
  // 0. Answered, unanswered, unanswered gives 0, 1, 2 and ends the loop.
  for (int unanswered = 0; unanswered < 2;) {          // the first may go to a connection that the older one has left behind
    http::Transfer end = http::send({.url = social.local->address + "/shutdown", .method = "POST", .headers = {{"Content-Type", "application/json"}}, .body = "{}"});
    ASSERT_TRUE(stage.wait_for([&] { return end.reply().ready(); }));
    unanswered = end.reply().value().result == http::Reply::DONE ? 0 : unanswered + 1;
  }
}

TEST(LocalService, a_reward_that_cannot_be_saved_hides_no_answer_and_comes_with_the_next) {
  Stage stage;
  Game& game = stage.add<Game>();
  edition().developer = true;
  game.profile->state.set("social_token", "known");
  LoopbackServer service;
  service.on("/health", [](const LoopbackServer::Call&) { return LoopbackServer::Answer{.body = R"({"service": "zombie-local-social-v1"})"}; });
  service.on("/status", [](const LoopbackServer::Call&) { return LoopbackServer::Answer{.body = R"({"earned_crystals": 50, "guild": {"name": "Owls"}})"}; });
  SocialClient& social = SocialClient::of(game);
  social.local->address = service.url();
  const std::string path = game.profile->path;
  const int64_t before = game.profile->state["crystals"].whole();
  // In the first round the profile is to be saved under a path that cannot exist, so the crystals
  // must not be counted, though the guild is still told. In the second nothing needs saving and
  // the 50 arrive.
  for (bool saves : {false, true}) {
    game.profile->path = saves ? path : "/dev/null/save.json";
    game.profile->persistent = !saves;
    Value reply;
    Task task = put(social, "/status", Value::dict(), reply);
    ASSERT_TRUE(stage.wait_for([&] { return task.done(); }));
    EXPECT_EQ(reply["guild"]["name"].text(), "Owls");
    EXPECT_EQ(game.profile->state["crystals"].whole(), before + (saves ? 50 : 0));
  }
}

TEST(GuildBuffs, are_told_once_and_in_the_order_in_which_they_changed) {
  Stage stage;
  Game& game = stage.add<Game>();
  edition().developer = true;
  game.profile->state.set("social_token", "known");
  std::string newest_first = R"({"id": 1, "skill": "atk"})";
  LoopbackServer service;
  service.on("/health", [](const LoopbackServer::Call&) { return LoopbackServer::Answer{.body = R"({"service": "zombie-local-social-v1"})"}; });
  // Takes the events by reference, so what the test adds later is in the next answer.
  service.on("/status", [&](const LoopbackServer::Call&) { return LoopbackServer::Answer{.body = R"({"earned_crystals": 0, "guild": {"id": 7, "buff_events": [)" + newest_first + "]}}"}; });
  SocialClient& social = SocialClient::of(game);
  social.local->address = service.url();
  auto hear = [&] {
    Value reply;
    Task task = put(social, "/status", Value::dict(), reply);
    ASSERT_TRUE(stage.wait_for([&] { return task.done(); }));
    stage.run(0.5);
  };
  hear();
  // The first answer just sets the starting point: the change with id 1 is known from then on but
  // not announced.
  EXPECT_FALSE(stage.shows("Guild buff changed: War Drums · ATK")) << "from before the player came";
  // The service lists the newest change first, 3, 2, 1, but they must be told in the order they
  // happened: first 2 with DEF, then 3 with STR.
  newest_first = R"({"id": 3, "skill": "str"}, {"id": 2, "skill": "def"}, )" + newest_first;
  hear();
  EXPECT_TRUE(stage.shows("Guild buff changed: Iron Wall · DEF"));
  // The same list once more must announce nothing again. Six seconds are enough for one message to
  // make room for the next, so Iron Wall would show up at the end if it were repeated.
  hear();
  stage.run(6);
  EXPECT_TRUE(stage.shows("Guild buff changed: Shoulder to Shoulder · STR"));
  stage.run(6);
  EXPECT_FALSE(stage.shows("Guild buff changed: Iron Wall · DEF"));
}
