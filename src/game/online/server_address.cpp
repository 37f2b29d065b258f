#include "game/online/server_address.h"
#include <cstdlib>
#include "base/edition.h"
#include "base/frame.h"
#include "base/json.h"
#include "base/text.h"
#include "engine/net/http.h"

namespace {

constexpr const char* PUBLIC_SERVER = "https://trelvo.example/api";  // set when the game is released
constexpr const char* LOCAL_SERVERS[] = {"http://127.0.0.1:8765/api", "http://127.0.0.1:8790"};  // the first that answers
constexpr double PROBE_SECONDS = 1.5;

bool is_server(const http::Transfer& probe) {
  return probe.reply().ready() && probe.reply().value().result == http::Reply::DONE && json::read_object(probe.reply().value().body)["ok"].flag();
}

}  // namespace

ServerAddress::ServerAddress() : base(edition().developer ? LOCAL_SERVERS[0] : PUBLIC_SERVER), found(!edition().developer) {
  const char* chosen = std::getenv("ZOMBIE_ONLINE_URL");
  if (!chosen || !*chosen) return;
  base = chosen;
  if (text::ends(base, "/")) base.pop_back();
  found = true;
}

TaskOf<bool> ServerAddress::find(Object& /*owner*/, ServerAddress& address) {
  if (address.found) co_return true;
  std::vector<http::Transfer> probes;
  for (const char* server : LOCAL_SERVERS) probes.push_back(http::send({.url = std::string(server) + "/health", .seconds = PROBE_SECONDS}));
  auto under_way = [&probes] { return std::any_of(probes.begin(), probes.end(), [](auto& probe) { return !probe.reply().ready(); }); };
  while (under_way() && !is_server(probes[0])) co_await next_frame();
  auto first = std::find_if(probes.begin(), probes.end(), is_server);
  address.found = first != probes.end();
  if (address.found) address.base = LOCAL_SERVERS[first - probes.begin()];
  co_return address.found;
}
