#include "stage/town.h"
#include "base/clocks.h"
#include "base/hashes.h"
#include "server/accounts.h"
#include "server/first_setup.h"

namespace {

Task enter(OnlineClient& client, std::string token, std::string player) {
  client.token = token;
  Value profile = co_await client.get("/profile");
  client.sign_in(token, player, profile);
}

}  // namespace

Town::Town(const std::string& file) : server(file) {
  server.service.anybody_is_strong = true;
  sign_in(add_player());
}

std::string Town::add_player() {
  const std::string player = accounts::add(server.service, "google");
  first_setup::finish(server.service, player);
  return player;
}

Caller Town::caller(const std::string& known) {
  const std::string id = known.empty() ? add_player() : known;
  const Value account = accounts::of(server.service, id);
  return {&server.service, id, server.service.open_session(id, true), account["uid"].text(), account["name"].text()};
}

Value Caller::social(const std::string& route, const Value& payload) const {
  const Value answer = post("/social", dict_of("route", route, "payload", payload));
  return answer.has("error") ? answer : answer["reply"];
}

Value Caller::transact(const std::string& operation, const Value& arguments) const {
  return post("/transaction", dict_of("op", operation, "args", arguments, "revision", service->revision(id), "request_id", hashes::secret_hex(20)));
}

Value Caller::say(const std::string& words, const std::string& channel, const std::string& to) const {
  clocks::advance(2);
  return post("/chat/send", dict_of("channel", channel, "text", words, "to", to));
}

std::string Caller::read(const std::string& separator) const {
  std::string all;
  for (const Value& line : get("/chat/poll", "after=0")["messages"].items()) all += line["text"].text() + separator;
  return all;
}

void Town::age_run() {
  constexpr int64_t MISSION = 20 * 60;  // seconds
  Service::Player player = server.service.player(this->player());
  const Value& run = player.own["run"];
  if (run.is_dict()) player.own.set("run", "started", run["started"].whole() - MISSION);
  server.service.keep(player);
}

void Town::sign_in(const std::string& as) {
  const std::string player = as.empty() ? client->player_id : as;
  if (client) client->remove();
  client = game.online_client = &game.add<OnlineClient>(game);
  client->address.base = server.wire.url();
  const Value signed_in = accounts::signed_in(server.service, player, true).body;
  Task task = enter(*client, signed_in["token"].text(), player);
  EXPECT_TRUE(stage.wait_for([&] { return task.done(); }));
  EXPECT_TRUE(client->connected());
}
