#include "server/town.h"

Task enter_as_guest(OnlineClient& client, std::string& key) {
  const Value wish = dict_of("key", key, "stay", true);
  Value guest = co_await client.post("/auth/guest", wish);
  key = guest["guest_key"].text();
  client.token = guest["token"].text();
  Value profile = co_await client.get("/profile");
  client.sign_in(guest["token"].text(), guest["player_id"].text(), profile);
}
