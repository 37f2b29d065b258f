// What somebody tries who means no good: with the chat, with mail, with the service of a game without a server, and with the
// line itself.
#include <gtest/gtest.h>
#include <arpa/inet.h>
#include <cmath>
#include <ctime>
#include <functional>
#include <sys/socket.h>
#include <unistd.h>
#include "base/clocks.h"
#include "base/json.h"
#include "base/random.h"
#include "base/text.h"
#include "game/hub/places.h"
#include "game/rules/player_profile.h"
#include "game/social/social_client.h"
#include "game/social/staff_notices.h"
#include "server/accounts.h"
#include "server/first_setup.h"
#include "server/live.h"
#include "stage/town.h"

namespace {

Task put(SocialClient& social, std::string route, Value payload, Value& into) { into = co_await social.ask_in_turn(route, payload); }

int connect_to(const LoopbackServer& server) {
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_port = htons(uint16_t(text::to_whole(text::split(server.url(), ":")[2])));
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  const int line = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  EXPECT_EQ(::connect(line, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
  return line;
}

}  // namespace

TEST(Strangers, who_has_no_account_reaches_nothing_but_guilds_and_bosses) {
  Town t;
  Service& service = t.server.service;
  EXPECT_EQ(service.answer({"POST", "/register", "", dict_of("name", "Ada")}).status, 404) << "where others have accounts and pay for their guilds";
  service.of_one_game = true;
  const Value known = service.answer({"POST", "/register", "", dict_of("name", "Ada\n\u202E" + std::string(5000, 'x'))}).body;
  const std::string& token = known["token"].text();
  const Value words = dict_of("channel", "All", "text", "hello", "to", t.caller().name, "subject", "a", "body", "b", "uid", t.caller().uid);
  for (const char* path : {"/chat/send", "/chat/friend/add", "/chat/block", "/chat/rare/reveal", "/mail/send", "/transaction", "/social"})
    EXPECT_EQ(service.answer({"POST", path, token, words}).status, 404) << path;
  for (const char* path : {"/chat/poll", "/chat/friends", "/chat/search", "/profile", "/mail/list"}) EXPECT_EQ(service.answer({"GET", path, token}).status, 404) << path;
  EXPECT_EQ(t.caller().read(), "");
  const Value guild = service.answer({"POST", "/guild/create", token, dict_of("name", "Owls", "icon", "owl", "request_id", "1")}).body["guild"];
  EXPECT_EQ(guild["members"][0]["name"].text(), "Ada " + std::string(20, 'x'));
}

TEST(Strangers, without_a_name_of_their_own_are_not_heard) {
  Town t;
  Service& service = t.server.service;
  const Caller ann = t.caller();
  const Value nameless = accounts::signed_in(service, accounts::add(service, "guest"), true).body;
  for (const char* path : {"/chat/send", "/chat/friend/add", "/mail/send"}) {
    const Value all = dict_of("channel", "All", "text", "hello", "uid", ann.uid, "to", ann.name, "subject", "a", "body", "b");
    EXPECT_EQ(service.answer({"POST", path, nameless["token"].text(), all}).body["error"].text(), "Accept the Terms of Service first") << path;
  }
  EXPECT_EQ(ann.read(), "");
  EXPECT_TRUE(ann.get("/chat/friends")["incoming"].empty());
}

TEST(Strangers, cannot_hide_in_signs_that_nobody_sees) {
  Town t;
  const Caller ann = t.caller();
  for (const char* name : {"Mali\uFE0F", "Mali\u034F", "\u3164\u3164", "Mali\u200B", "Ma\u0301\u0301\u0301\u0301li", "\u0E31\u0E31"})
    EXPECT_STREQ(first_setup::name_problem(t.server.service, ann.id, name), "characters") << name;
  for (const char* name : {"Mali", "นก น้ำใส", "Zoe\u0301"}) EXPECT_EQ(first_setup::name_problem(t.server.service, ann.id, name), nullptr) << name;
  for (const char* words : {"\u200B\u2060", "\u3164", "\uFE0F\u200D", "\u202E"}) EXPECT_EQ(ann.say(words)["error"].text(), "Invalid request");
  EXPECT_EQ(ann.read(), "");
  t.server.service.change(ann.id, [](Value& state) { state.set("diamonds", 5000); });
  const Value unseen = dict_of("name", "\u3164", "icon", "fox", "request_id", "1");
  EXPECT_EQ(ann.social("/guild/create", unseen)["error"].text(), "Invalid guild name or icon");
}

TEST(Strangers, who_are_blocked_reach_a_player_by_no_way) {
  Town t;
  const Caller ann = t.caller(), bea = t.caller();
  ann.post("/chat/block", dict_of("uid", bea.uid));
  bea.say("for all");
  bea.say("for you", "Whisper", ann.name);
  EXPECT_FALSE(bea.post("/mail/send", dict_of("to", ann.name, "subject", "Read this", "body", "please")).has("error")) << "nobody is told that he is blocked";
  bea.post("/chat/friend/add", dict_of("uid", ann.uid));
  EXPECT_EQ(ann.read(), "");
  EXPECT_TRUE(t.server.service.record(ann.id)["mail"].empty());
  EXPECT_TRUE(ann.get("/chat/friends")["incoming"].empty());
  ann.post("/mail/send", dict_of("to", bea.name, "subject", "No", "body", "thanks"));
  EXPECT_EQ(t.server.service.record(bea.id)["mail"].size(), 1u);
}

TEST(Strangers, who_flood_the_chat_are_held_back_and_who_type_fast_are_not) {
  Town t;
  const Caller ann = t.caller(), bea = t.caller();
  auto say = [&](const std::string& words) { return bea.post("/chat/send", dict_of("channel", "All", "text", words))["error"].text(); };
  for (const char* words : {"1", "2", "3", "4", "5"}) EXPECT_EQ(say(words), "");
  EXPECT_EQ(say("6"), "Too many requests; retry later");
  clocks::advance(5);
  EXPECT_EQ(say("7"), "");
  EXPECT_EQ(ann.read(), "1|2|3|4|5|7|");
}

TEST(Strangers, in_a_new_guild_do_not_read_what_another_one_said) {
  Town t;
  const Caller ann = t.caller(), bea = t.caller();
  for (const Caller* one : {&ann, &bea}) t.server.service.change(one->id, [](Value& state) { state.set("diamonds", 5000); });
  ann.social("/guild/create", dict_of("name", "Owls", "icon", "owl", "request_id", "1"));
  ann.say("our secret", "Guild");
  ann.social("/guild/leave");
  EXPECT_FALSE(bea.social("/guild/create", dict_of("name", "Foxes", "icon", "fox", "request_id", "2")).has("error"));
  EXPECT_EQ(bea.read(), "");
}

TEST(Strangers, with_a_token_that_has_died_hear_nothing) {
  Town t;
  const Caller ann = t.caller();
  EXPECT_EQ(t.server.service.player_of(ann.token), ann.id);
  clocks::advance(91 * clocks::DAY);
  EXPECT_EQ(ann.get("/chat/poll")["error"].text(), "Sign in required");
  EXPECT_EQ(t.server.service.player_of(ann.token), "") << "the push channel asks this";
}

TEST(Strangers, who_send_nonsense_break_nothing) {
  using Names = std::vector<std::string>;
  const Names paths = {"/chat/send", "/chat/friend/add", "/chat/friend/accept", "/chat/friend/decline", "/chat/friend/remove", "/chat/block", "/chat/unblock",
                       "/chat/rare/reveal", "/mail/send", "/mail/read", "/social", "/register", "/shutdown", "/health"};
  const Names routes = {"/status", "/quest/event", "/world/claim", "/raid/start", "/raid/finish", "/guild/list", "/guild/create", "/guild/join", "/guild/request/cancel",
                        "/guild/leave", "/guild/settings", "/guild/notice", "/guild/quest/claim", "/guild/promote", "/guild/vice", "/guild/kick", "/guild/request/accept",
                        "/guild/request/reject", "/guild/boss/open", "/guild/boss/claim", "/guild/talent/upgrade", "/guild/talent/select"};
  const Names fields = {"channel", "text", "to", "uid", "subject", "body", "id", "name", "icon", "request_id", "guild", "player", "on", "join_mode", "quest", "boss",
                        "level", "tier", "week", "skill", "day", "run_id", "kind", "hero", "damage", "kills", "missions"};
  Town t;
  Service& service = t.server.service;
  Random dice(7);
  const Caller ann = t.caller(), bea = t.caller();
  for (const Caller* one : {&ann, &bea}) service.change(one->id, [](Value& state) { state.set("diamonds", 50'000); });
  service.of_one_game = true;
  const std::string alone = service.answer({"POST", "/register", "", dict_of("name", "x")}).body["token"].text();
  const Names tokens = {ann.token, bea.token};
  const std::vector<Value> odd = {
      Value(), true, -1, 0, 1, 3, INT64_MIN, INT64_MAX, 1e300, -0.5, std::nan(""), "", "'; DROP TABLE accounts; --", "%", std::string(3, '\0'), "\xff\xfe", std::string(20'000, 'x'),
      "1", "01", "All", "Guild", "Whisper", "world", "guild", "jane", "owl", "approval", "2026-09-21", "9999-99-99", ann.uid, bea.uid, ann.id, bea.id, ann.name, bea.name,
      Value::list(), Value::dict(), list_of(list_of(1)), dict_of("uid", ann.uid)};
  int taken = 0;
  constexpr int TIMES = 3000;
  for (int i = 0; i < TIMES; i++) {
    const bool by_game = dice.chance(0.3);
    const std::string route = dice.pick(routes), path = by_game ? route : dice.pick(paths);
    Value body = Value::dict();
    for (const std::string& field : fields) if (dice.chance(0.7)) body.set(field, dice.pick(odd));
    if (dice.chance(0.3)) body.set("icon", "owl");
    if (path == "/social") body = dict_of("route", route, "payload", body);
    const int status = service.answer({"POST", path, by_game ? alone : dice.pick(tokens), body}).status;
    EXPECT_TRUE(status == 200 || (status >= 400 && status < 500)) << path << " " << route << " " << status;
    taken += status == 200;
    if (i % 50 == 0) clocks::advance(3600);
  }
  EXPECT_GT(taken, TIMES / 4) << "some of it makes sense";
  for (const Caller* one : {&ann, &bea}) for (const Caller* other : {&ann, &bea}) one->post("/chat/unblock", dict_of("uid", other->uid));
  ann.say("all is well");
  EXPECT_TRUE(bea.read().ends_with("all is well|"));
  for (const Caller* one : {&ann, &bea}) {
    EXPECT_FALSE(one->social("/status").has("error"));
    EXPECT_TRUE(PlayerProfile::valid(service.record(one->id)));
  }
}

// What comes back for these bytes, and how many more it took to be hung up on.
struct Heard { std::string answer; size_t sent = 0; };
Heard send_to(LoopbackServer& server, const std::string& begin) {
  const std::string much(10'000, 'x');
  const int line = connect_to(server);
  Heard heard;
  ::send(line, begin.data(), begin.size(), MSG_NOSIGNAL);
  server.poll();
  while (server.open() && heard.sent < 3'000'000) {
    heard.sent += size_t(std::max<ssize_t>(0, ::send(line, much.data(), much.size(), MSG_NOSIGNAL | MSG_DONTWAIT)));
    server.poll();
  }
  char bytes[1000];
  if (const ssize_t got = ::recv(line, bytes, sizeof bytes, MSG_DONTWAIT); got > 0) heard.answer.assign(bytes, size_t(got));
  ::close(line);
  return heard;
}

TEST(Strangers, who_talk_without_end_are_hung_up_on) {
  LoopbackServer server;
  EXPECT_LE(send_to(server, "GET /").sent, 50'000u);
  for (const char* length : {"1000001", "99999999999", "-5"}) {
    const Heard heard = send_to(server, "POST / HTTP/1.1\r\nHost: localhost\r\nContent-Length: " + std::string(length) + "\r\n\r\n");
    EXPECT_EQ(heard.sent, 0u) << "it is refused before it comes";
    EXPECT_TRUE(text::contains(heard.answer, "413") && text::contains(heard.answer, "Request too large")) << heard.answer;
  }
}

TEST(Strangers, who_ask_without_listening_fill_no_memory) {
  LoopbackServer server;
  const std::string much(200'000, 'x');
  server.on("/", [&much](const LoopbackServer::Call&) { return LoopbackServer::Answer{.body = much}; });
  std::string questions, heard(1'000'000, ' ');
  for (int i = 0; i < 200; i++) questions += "GET / HTTP/1.1\r\nHost: localhost\r\n\r\n";
  const int line = connect_to(server);
  ::send(line, questions.data(), questions.size(), MSG_NOSIGNAL);
  for (int i = 0; i < 200; i++) server.poll();
  const size_t answered = server.calls.size();
  EXPECT_GT(answered, 0u);
  EXPECT_LT(answered, 100u) << "the line itself takes some megabytes";
  for (int i = 0; i < 100; i++) ::recv(line, heard.data(), heard.size(), MSG_DONTWAIT), server.poll();
  EXPECT_GT(server.calls.size(), answered) << "who listens again is answered again";
  ::close(line);
  for (int i = 0; i < 200 && server.open(); i++) server.poll();
  EXPECT_EQ(server.open(), 0);
}

// A name in the net may lead to this machine from one moment to the next, and its page then asks in the name of its own server.
TEST(Strangers, whose_page_takes_this_server_for_its_own_are_refused) {
  StandIn server;
  struct Row { const char* host; bool known; } rows[] = {
      {"127.0.0.1:8790", true}, {"localhost:8790", true}, {"localhost", true}, {"owls.example:8790", false}, {"127.0.0.1.owls.example", false}, {"", false}};
  for (const Row& row : rows) {
    const int line = connect_to(server.wire);
    const std::string question = "GET /health HTTP/1.1\r\nHost: " + std::string(row.host) + "\r\n\r\n";
    ::send(line, question.data(), question.size(), MSG_NOSIGNAL);
    server.wire.poll();
    char bytes[1000] = "";
    EXPECT_GT(::recv(line, bytes, sizeof bytes - 1, MSG_DONTWAIT), 0);
    EXPECT_EQ(text::contains(bytes, "\"ok\""), row.known) << row.host << ": " << bytes;
    ::close(line);
  }
}

TEST(Strangers, who_guess_passwords_keep_nobody_waiting) {
  Service service;
  auto sign_in = [&service](const char* password) {
    return service.answer({"POST", "/auth/login", "", dict_of("username", "ann", "password", password)}).body["error"].text();
  };
  const Value ann = dict_of("username", "ann", "password", "correct horse battery");
  ASSERT_FALSE(service.answer({"POST", "/auth/register", "", ann}).body.has("error"));
  int looked_at = 0;
  for (int guess = 0; guess < 100; guess++) looked_at += sign_in("wrong horse") == "Invalid login";
  EXPECT_LE(looked_at, 10);
  EXPECT_EQ(sign_in("correct horse battery"), "Too many requests; retry later");
  const Value bea = dict_of("username", "bea", "password", "another long horse");
  for (const char* path : {"/auth/register", "/auth/login"}) EXPECT_FALSE(service.answer({"POST", path, "", bea}).body.has("error")) << "nobody guesses hers";
  for (int guess = 0; guess < 100; guess++) service.tries.push_back({int64_t(clocks::unix_time()), std::to_string(guess)});
  EXPECT_TRUE(service.answer({"POST", "/auth/login", "", bea}).body.has("error")) << "each look takes its time, whoever is looked for";
  clocks::advance(60);
  EXPECT_EQ(sign_in("correct horse battery"), "");
}

TEST(Strangers, to_a_service_that_has_lost_its_memory_are_known_anew) {
  Stage stage;
  Game& game = stage.add<Game>();
  StandIn server;
  SocialClient& social = SocialClient::of(game);
  social.local->address = server.wire.url();
  server.service.of_one_game = true;
  game.profile->state.set("social_token", "of another time");
  game.profile->state.set("social_crystals_credited", 500);
  Value reply;
  Task task = put(social, "/status", Value::dict(), reply);
  ASSERT_TRUE(stage.wait_for([&] { return task.done(); }));
  EXPECT_FALSE(reply["player_id"].text().empty()) << reply["error"].text();
  EXPECT_EQ(game.profile->state["social_id"], reply["player_id"]);
  EXPECT_EQ(game.profile->state["social_crystals_credited"].whole(), 0) << "it awards anew, too";
}

namespace {

double processor_time(const std::function<void()>& work) {
  const std::clock_t before = std::clock();
  work();
  return double(std::clock() - before) / CLOCKS_PER_SEC;
}

}  // namespace

TEST(Strangers, who_write_without_end_do_not_hold_up_the_game) {
  Town t;
  std::string endless;
  while (endless.size() < 1'000'000) endless += "คำที่ไม่มีวันจบ and words without end ";
  t.client->address.found = true;
  staff_notices::ensure(t.game);
  live::say(t.server.service, endless, 10);
  t.give([&](Value& state) {
    state.push("mail", dict_of("id", "m", "title", endless, "body", endless, "sender", endless, "claimed", false, "rewards", dict_of("coins", 1), "read", false));
  });
  const double once = processor_time([&] { EXPECT_EQ(json::read(json::write(endless)).value().text(), endless); });
  const double all = processor_time([&] {
    places::open(t.game, "mail");
    EXPECT_TRUE(t.stage.wait_for([&] { return t.stage.has("MailRow_m") && t.stage.has("GmNotice"); }));
    t.stage.press("GmNotice");
    t.stage.run(0.5);
    t.stage.press("MailRow_m");
    t.stage.run(0.5);
  });
  EXPECT_LT(all, 60 * once) << "two seconds of play, the server's own work with them, against reading the words a single time";
}
