#include "game/online/heartbeat.h"
#include "game/online/online_client.h"

namespace heartbeat {

// An answer from before the record that the game has by now knows nothing new.
Task beat(OnlineClient& client) {
  if (!client.connected()) co_return;
  Value reply = co_await client.post("/heartbeat");
  if (client.connected() && !reply.has("error") && reply["revision"].whole(-1) >= client.revision()) client.set_waiting_mail(int(reply["mail_count"].whole()));
}

}  // namespace heartbeat
