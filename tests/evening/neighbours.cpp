#include "evening/neighbours.h"
#include <gtest/gtest.h>
#include "server/accounts.h"
#include "server/first_setup.h"

namespace neighbours {
namespace {

constexpr const char* RICH[] = {"coins", "diamonds", "iron"};

// The first players of this server, in the order in which they came.
std::vector<std::string> all(Service& service) {
  std::vector<std::string> players;
  for (const Value& row : service.database.ask("SELECT player FROM accounts WHERE kind = 'google' ORDER BY rowid")) players.push_back(row["player"].text());
  return players;
}

Value ask(Service& service, const std::string& player, const char* path, const Value& body) {
  const Value answer = service.answer({"POST", path, service.open_session(player, true), body}).body;
  EXPECT_FALSE(answer.has("error")) << path << ": " << answer["error"].text();
  return answer;
}

void operate(Service& service, const std::string& player, const char* operation, const Value& arguments) {
  const std::string request = std::to_string(service.random.bits()) + std::to_string(service.random.bits());
  const Value envelope = dict_of("op", operation, "args", arguments, "request_id", request, "revision", service.revision(player));
  EXPECT_TRUE(ask(service, player, "/transaction", envelope)["result"].flag()) << operation;
}

}  // namespace

void move_in(Service& service) {
  for (int i = 0; i < 2; i++) {
    const std::string player = accounts::add(service, "google");
    first_setup::finish(service, player);
    service.change(player, [](Value& state) {
      for (const char* goods : RICH) state.set(goods, 1'000'000);
      state.set("market_license", true);
    });
  }
  const std::string host = all(service)[0];
  ask(service, host, "/social", dict_of("route", "/guild/create", "payload", dict_of("name", "โคมไฟ", "icon", "fox", "request_id", "the first guild")));
  ask(service, host, "/chat/send", dict_of("channel", "All", "text", "สวัสดี!"));
  trade(service);
}

std::vector<std::string> names(Service& service) {
  std::vector<std::string> called;
  for (const std::string& player : all(service)) called.push_back(service.record(player)["display_name"].text());
  return called;
}

void trade(Service& service) { operate(service, all(service)[1], "market.sell_material", list_of("iron", 100, 2, 24)); }

}  // namespace neighbours
