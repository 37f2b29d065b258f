#include <gtest/gtest.h>
#include <sys/stat.h>
#include "base/files.h"
#include "base/json.h"
#include "base/package.h"
#include "game/online/leaderboard_service.h"
#include "stage/stage.h"
#include "server/loopback_server.h"

namespace {

struct Ranking : testing::Test {
  Stage stage;
  LoopbackServer server;
  void choose(const std::string& address) { ::setenv("ZOMBIE_LEADERBOARD_URL", address.c_str(), 1); }
  ~Ranking() override { ::unsetenv("ZOMBIE_LEADERBOARD_URL"); }

  template <class Ask> Value ask(LeaderboardService& service, Ask question) {
    Value answer;
    auto wait = [](LeaderboardService& service, Ask question, Value& answer) -> Task { answer = co_await question(service); };
    Task task = wait(service, question, answer);
    EXPECT_TRUE(stage.wait_for([&] { return task.done(); }));
    return answer;
  }
  Value begin(LeaderboardService& service) { return ask(service, [](LeaderboardService& s) { return s.begin("Mali", "jane", "stage_01"); }); }
};

}  // namespace

TEST_F(Ranking, registers_once_and_keeps_its_token_for_the_owner_alone) {
  int registered = 0;
  server.on("/v1/register", [&](auto&) { return registered++, LoopbackServer::Answer{.body = R"({"token": "secret"})"}; });
  server.on("/v1/start", [](auto& call) { return LoopbackServer::Answer{.body = json::write(dict_of("run_id", call.header("authorization")))}; });
  choose(server.url("/"));
  for (int i = 0; i < 2; i++) {
    auto service = make<LeaderboardService>();
    EXPECT_EQ(begin(*service)["run_id"].text(), "Bearer secret");
  }
  EXPECT_EQ(registered, 1);
  struct stat facts {};
  ASSERT_EQ(::stat(files::user("leaderboard-identity.cfg").c_str(), &facts), 0);
  EXPECT_EQ(facts.st_mode & 0777, 0600u);
}

TEST_F(Ranking, speaks_only_where_nobody_can_listen) {
  struct Case { const char *address, *error; };
  for (const Case& c : {Case{"", "Online server not connected"}, Case{"http://127.0.0.1", "HTTPS server required"}, Case{"http://example.com:80", "HTTPS server required"},
                        Case{"http://127.0.0.1:80@example.com", "HTTPS server required"}}) {
    choose(c.address);
    auto service = make<LeaderboardService>();
    EXPECT_EQ(begin(*service)["error"].text(), c.error) << c.address;
  }
}

TEST_F(Ranking, answers_whatever_else_is_asked_at_the_address_of_the_build) {
  server.on("/v1/news", [](auto& call) { return LoopbackServer::Answer{.body = json::write(dict_of("asked", call.method + " " + call.body))}; });
  Value build = package::document("data/build.json");
  build.set("links", "leaderboard", server.url("/"));
  package::pretend("data/build.json", build);
  auto service = make<LeaderboardService>();
  EXPECT_EQ(ask(*service, [](LeaderboardService& s) { return s.request("/v1/news", dict_of("of", 1)); })["asked"].text(), R"(POST {"of":1})");
  EXPECT_EQ(ask(*service, [](LeaderboardService& s) { return s.request("/v1/news", Value::dict(), true); })["asked"].text(), "GET ");
}

TEST_F(Ranking, hands_on_what_the_service_says_and_names_what_it_does_not) {
  struct Case { int status; const char *body, *error; };
  const Case CASES[] = {{500, R"({"error": "Full"})", "Full"}, {503, "{}", "Server unavailable"}, {200, "<html>", "Invalid server response"}};
  choose(server.url());
  auto service = make<LeaderboardService>();
  for (const Case& c : CASES) {
    server.on("/v1/top", [&](auto&) { return LoopbackServer::Answer{.status = c.status, .body = c.body}; });
    EXPECT_EQ(ask(*service, [](LeaderboardService& s) { return s.top(); })["error"].text(), c.error);
  }
}
