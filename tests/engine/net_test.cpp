// Requests and the push channel, against a server on the loopback address.
#include <gtest/gtest.h>
#include <csignal>
#include "base/files.h"
#include "base/text.h"
#include "engine/net/http.h"
#include "engine/net/socket.h"
#include "engine/system/machine.h"
#include "server/loopback_server.h"
#include "stage/scratch.h"
#include "stage/stage.h"

namespace {

using Answer = LoopbackServer::Answer;
using http::Reply;

struct Net : testing::Test {
  Stage stage;
  LoopbackServer server;

  const Reply& wait(const http::Transfer& transfer) {
    static const Reply none;
    bool came = stage.wait_for([&] { return transfer.reply().ready(); });
    EXPECT_TRUE(came);
    return came ? transfer.reply().value() : none;
  }
  const Reply& ask(http::Request request) {
    last = http::send(std::move(request));
    return wait(last);
  }
  http::Transfer last;
};

TEST_F(Net, a_request_goes_out_whole_and_its_reply_comes_back) {
  server.on("/api/mail", [](const LoopbackServer::Call& call) { return Answer{.status = 409, .body = call.method + call.body + call.header("authorization"), .headers = {{"X-Mood", "good"}}}; });
  http::Request request{.url = server.url("/api/mail?a=1"), .method = "POST", .headers = {{"Authorization", "Bearer 7"}, {"Content-Type", "application/json"}}, .body = "{}"};
  const Reply& reply = ask(request);
  EXPECT_EQ(reply.result, Reply::DONE);
  EXPECT_EQ(reply.status, 409);
  EXPECT_FALSE(reply.ok());
  EXPECT_EQ(reply.body, "POST{}Bearer 7");
  EXPECT_EQ(reply.header("x-mood"), "good");
  EXPECT_EQ(server.calls[0].query, "a=1");
  EXPECT_EQ(server.calls[0].header("content-type"), "application/json");
}

TEST_F(Net, what_goes_wrong_has_a_name) {
  server.on("/large", [](auto&) { return Answer{.body = std::string(1001, 'x')}; });
  server.on("/exact", [](auto&) { return Answer{.body = std::string(1000, 'x')}; });
  server.on("/broken", [](auto&) { return Answer{.body = std::string(1000, 'x'), .cut_after = 10}; });
  server.on("/never", [](auto&) { return Answer{.silent = true}; });
  server.on("/no-gzip", [](auto&) { return Answer{.body = "plain", .headers = {{"Content-Encoding", "gzip"}}}; });
  LoopbackServer gone;
  gone.stop_listening();
  struct { std::string url; Reply::Result result; } cases[] = {
    {server.url("/exact"), Reply::DONE},     {server.url("/large"), Reply::TOO_LARGE}, {server.url("/broken"), Reply::FAILED},
    {server.url("/never"), Reply::TIMED_OUT}, {server.url("/no-gzip"), Reply::FAILED}, {gone.url(), Reply::FAILED},
    {"file:///etc/passwd", Reply::NOT_STARTED}, {"nonsense", Reply::NOT_STARTED},
  };
  for (auto& [url, result] : cases) {
    const Reply& reply = ask({.url = url, .seconds = 0.3, .most_bytes = 1000});
    EXPECT_EQ(reply.result, result) << url << ": " << reply.problem;
    EXPECT_EQ(reply.body.size(), result == Reply::DONE ? 1000u : 0u) << url;
  }
}

// A kept connection that breaks before the answer: the server may have acted, so only the caller may send again.
TEST_F(Net, what_changes_something_is_sent_once) {
  server.on("/", [](auto&) { return Answer{}; });
  server.on("/buy", [](auto&) { return Answer{.hang_up = true}; });
  for (const char* body : {"{}", ""}) {
    ask({.url = server.url("/")});
    server.calls.clear();
    const Reply& reply = ask({.url = server.url("/buy"), .method = "POST", .body = body});
    EXPECT_EQ(reply.result, Reply::FAILED);
    EXPECT_EQ(server.calls.size(), 1u) << body;
  }
}

TEST_F(Net, an_answer_that_comes_twice_is_none_to_the_next_question) {
  server.on("/", [](const LoopbackServer::Call& call) { return Answer{.body = call.body, .twice = true}; });
  for (const char* body : {"1", "2", "3"}) {
    EXPECT_EQ(ask({.url = server.url("/"), .method = "POST", .body = body}).body, body);
    stage.run(0.1);
  }
}

TEST_F(Net, the_limit_counts_what_comes_over_the_wire) {
  server.on("/", [](auto& call) { return Answer{.body = std::string(50'000, 'x'), .gzip = call.header("accept-encoding") == "gzip"}; });
  const Reply& reply = ask({.url = server.url("/"), .most_bytes = 1000});
  EXPECT_EQ(reply.result, Reply::DONE) << reply.problem;
  EXPECT_EQ(reply.body.size(), 50'000u);
  EXPECT_LT(last.received(), 1000);
}

TEST_F(Net, connections_are_used_again_and_at_most_three_wait) {
  server.on("/", [](auto&) { return Answer{}; });
  for (int i = 0; i < 5; i++) ask({.url = server.url("/")});
  EXPECT_EQ(server.connections, 1);
  std::vector<http::Transfer> many;
  for (int i = 0; i < 6; i++) many.push_back(http::get(server.url("/")));
  for (auto& one : many) EXPECT_TRUE(wait(one).ok());
  stage.run(0.1);
  EXPECT_LE(server.open(), 3);
  http::close_idle();
  stage.run();
  EXPECT_EQ(server.open(), 0);
}

TEST_F(Net, only_questions_are_sent_on_to_another_address) {
  LoopbackServer other;
  other.on("/new", [](auto& call) { return Answer{.body = "found" + call.header("authorization")}; });
  server.on("/old", [&](auto&) { return Answer{.status = 302, .headers = {{"Location", other.url("/new")}}}; });
  server.on("/out", [&](auto&) { return Answer{.status = 302, .headers = {{"Location", "file:///etc/passwd"}}}; });
  EXPECT_EQ(ask({.url = server.url("/old"), .headers = {{"Authorization", "Bearer 7"}}}).body, "found") << "the token stays with its server";
  EXPECT_EQ(ask({.url = server.url("/old"), .method = "POST"}).status, 302);
  EXPECT_EQ(ask({.url = server.url("/out")}).result, Reply::FAILED);
  EXPECT_EQ(other.calls.size(), 1u);
}

TEST_F(Net, a_download_shows_how_far_it_is_and_leaves_no_half_file) {
  std::string file = files::user("patch.tmp");
  server.on("/patch", [](auto&) { return Answer{.body = std::string(40'000, 'p'), .per_frame = 10'000}; });
  server.on("/missing", [](auto&) { return Answer{.status = 404, .body = "<html>"}; });
  auto transfer = http::send({.url = server.url("/patch"), .to_file = file});
  while (transfer.received() == 0 && !transfer.reply().ready()) stage.run();
  EXPECT_EQ(transfer.announced(), 40'000);
  EXPECT_LT(transfer.received(), 40'000);
  EXPECT_TRUE(wait(transfer).ok());
  EXPECT_EQ(files::read(file).value_or("").size(), 40'000u);

  transfer = http::send({.url = server.url("/patch"), .to_file = file});
  while (transfer.received() == 0 && !transfer.reply().ready()) stage.run();
  transfer.cancel();
  EXPECT_EQ(transfer.reply().value().result, Reply::CANCELLED);
  EXPECT_FALSE(files::exists(file));
  EXPECT_EQ(ask({.url = server.url("/missing"), .to_file = file}).status, 404);
  EXPECT_FALSE(files::exists(file));
}

TEST_F(Net, a_long_download_ends_when_nothing_arrives_any_more) {
  server.on("/patch", [](auto&) { return Answer{.silent = true}; });
  EXPECT_EQ(ask({.url = server.url("/patch"), .seconds = 0, .silent_seconds = 1, .to_file = files::user("patch.tmp")}).result, Reply::TIMED_OUT);
}

TEST_F(Net, a_reply_may_start_and_stop_other_requests) {
  server.on("/", [](auto&) { return Answer{}; });
  server.on("/slow", [](auto&) { return Answer{.delay = 5}; });
  auto slow = http::get(server.url("/slow"));
  http::Transfer next;
  auto first = http::get(server.url("/"));
  first.reply().then([&](const Reply&) { slow.cancel(), next = http::get(server.url("/")); });
  wait(first);
  EXPECT_EQ(slow.reply().value().result, Reply::CANCELLED);
  EXPECT_TRUE(wait(next).ok());
}

TEST_F(Net, a_server_that_nobody_vouches_for_is_refused) {
  std::string key = files::user("key.pem"), paper = files::user("paper.pem");
  std::string make = "openssl req -x509 -newkey rsa:2048 -nodes -days 2 -subj /CN=localhost -keyout '" + key + "' -out '" + paper + "' 2>/dev/null";
  if (std::system(make.c_str()) != 0) GTEST_SKIP() << "openssl is not installed";
  std::string address;
  {
    LoopbackServer free;  // whose port nobody else uses
    address = free.url().substr(7);
  }
  int64_t program = machine::start({"openssl", "s_server", "-quiet", "-www", "-accept", address, "-key", key, "-cert", paper});
  ASSERT_NE(program, 0);
  Guard end([program] { ::kill(pid_t(program), SIGTERM); });
  std::string problem;
  ASSERT_TRUE(stage.wait_for([&] { return problem = ask({.url = "https://" + address}).problem, !text::contains(problem, "connect"); }));
  EXPECT_TRUE(text::contains(problem, "certificate")) << problem;
  Socket socket("wss://" + address);
  ASSERT_TRUE(stage.wait_for([&] { return socket.poll(), socket.state() == Socket::CLOSED; }));
  EXPECT_TRUE(scratch::said("SSL") || scratch::said("cert")) << "it was the certificate, nothing else";
}

TEST_F(Net, the_push_channel_carries_texts_both_ways_until_it_breaks) {
  Socket socket(server.push_url("/chat"));
  auto until = [&](auto reached) { return stage.wait_for([&] { return socket.poll(), reached(); }); };
  EXPECT_FALSE(socket.send("too early"));
  ASSERT_TRUE(until([&] { return socket.state() == Socket::OPEN; }));
  std::string thai = "สวัสดี", large(70'000, 'x');
  server.push(thai);
  server.push(large);
  EXPECT_TRUE(socket.send("hello"));
  EXPECT_TRUE(socket.send(thai));
  std::vector<std::string> got;
  until([&] { while (auto text = socket.receive()) got.push_back(*text); return got.size() == 2 && server.heard.size() == 2; });
  EXPECT_EQ(got, (std::vector{thai, large}));
  EXPECT_EQ(server.heard, (std::vector<std::string>{"hello", thai}));
  server.hang_up();
  EXPECT_TRUE(until([&] { return socket.state() == Socket::CLOSED; }));
  EXPECT_FALSE(socket.send("too late"));

  Socket second(server.push_url()), wrong("http://127.0.0.1/"), nobody("ws://127.0.0.1:1/");
  EXPECT_EQ(wrong.state(), Socket::CLOSED);
  EXPECT_TRUE(until([&] { return second.poll(), nobody.poll(), second.state() == Socket::OPEN && nobody.state() == Socket::CLOSED; }));
  second.close();
  EXPECT_TRUE(until([&] { return second.poll(), second.state() == Socket::CLOSED; }));
}

}  // namespace
