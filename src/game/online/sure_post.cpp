#include "game/online/sure_post.h"
#include "game/online/online_client.h"
#include "game/online/server_words.h"

TaskOf<Value> sure_post(OnlineClient& client, std::string path, Value payload) {
  Value reply = co_await client.post(path, payload);
  if (server_words::goes_again(reply)) reply = co_await client.post(path, payload);
  co_return reply;
}
