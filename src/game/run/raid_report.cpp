#include "game/run/raid_report.h"
#include "base/files.h"
#include "base/frame.h"
#include "base/json.h"
#include "game/hub/game.h"
#include "game/online/growing_pause.h"
#include "game/online/server_run.h"
#include "game/rules/player_profile.h"
#include "game/run/player_file.h"
#include "game/social/outbox.h"
#include "game/social/social_client.h"

namespace raid_report {
namespace {

constexpr const char* ROUTE = "/raid/finish";

std::string file(const Game& game) { return player_file(game, "raid_result"); }

Value kept(const std::string& path) { return json::read_object(files::read_patiently(path).value_or("")); }

TaskOf<Value> send_here(Game& game) {
  if (outbox::first(*game.profile).is_none()) co_return Value::dict();
  bool arrived = co_await SocialClient::of(game).flush();
  co_return arrived ? Value::dict() : dict_of("error", "Score pending / retry to sync");
}

}  // namespace

bool keep(Game& game, const Value& result) {
  if (!game.profile->online) return outbox::queue(*game.profile, ROUTE, result);
  if (kept(file(game)) == result) return true;
  spare_unread(file(game));
  return files::save(file(game), json::write(result)) == 0;
}

TaskOf<Value> send(Game& game) {
  if (!game.profile->online) {
    Value reply = co_await send_here(game);
    co_return reply;
  }
  const std::string path = file(game);                 // another player may have signed in before the answer comes
  const Value result = kept(path);
  if (result.empty()) co_return Value::dict();
  Value reply = co_await SocialClient::of(game).ask_in_turn(ROUTE, result);
  const bool told = !reply.has("error") || server_run::for_good(reply);
  if (told && kept(path) == result) files::remove(path);  // else the next one waits there by now
  co_return reply;
}

Task deliver(Game& game) {
  for (GrowingPause pause;;) {
    Value reply = co_await send(game);
    if (!reply.has("error") || !game.profile->online || server_run::for_good(reply)) co_return;
    co_await seconds(pause.next(reply));
  }
}

}  // namespace raid_report
