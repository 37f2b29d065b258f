#include "server/town.h"
#include "server/accounts.h"
#include "server/first_setup.h"

namespace {

Task enter(OnlineClient& client, std::string token, std::string player) {
  client.token = token;
  Value profile = co_await client.get("/profile");
  client.sign_in(token, player, profile);
}

}  // namespace

Town::Town(const std::string& file) : server(file) { sign_in(add_player()); }

std::string Town::add_player() {
  const std::string player = accounts::add(server.service, "google");
  first_setup::finish(server.service, player);
  return player;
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
