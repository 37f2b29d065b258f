#include "game/online/live_feed.h"
#include <algorithm>
#include "base/clocks.h"
#include "base/module_state.h"
#include "game/hub/game.h"
#include "game/online/online_client.h"

namespace live_feed {
namespace {

constexpr double NEVER = -1000;

struct Feed {
  Value newest = Value::dict();
  double asked = NEVER;
  bool asking = false, answered = false;
  Signal<> heard;
};
ModuleState<Feed> feed;

bool has_server(const Game& game) { return game.online_client && game.online_client->address.found; }

// An answer without its lists comes from something else on the way: what was known still holds. Of endless ones the beginning counts.
void take(Value reply) {
  for (const auto& [name, most] : {std::pair("banners", size_t(20)), std::pair("event_pages", size_t(50))}) {
    const Value told = reply[name].is_list() ? reply[name] : feed->newest[name];
    Value list = Value::list();
    for (size_t i = 0; i < std::min(most, told.size()); i++) list.push(told[i]);
    reply.set(name, list);
  }
  feed->newest = std::move(reply);
}

Task ask(OnlineClient& client) {
  feed->asking = true;
  feed->asked = clocks::running();
  Guard ended([] { feed->asking = false; });
  Value reply = co_await client.get("/live");
  feed->answered = true;
  if (!reply.has("error")) take(reply);
  feed->heard.emit();
}

}  // namespace

void look(Game& game, double most_age) {
  if (feed->asking || clocks::running() - feed->asked < most_age || !has_server(game)) return;
  ask(*game.online_client);
}

Value newest() { return feed->newest; }
bool awaited(const Game& game) { return has_server(game) && !feed->answered; }
Signal<>& heard() { return feed->heard; }

}  // namespace live_feed
