#include "game/social/social_client.h"
#include <map>
#include "base/clocks.h"
#include "base/frame.h"
#include "game/fight/hero_stats.h"
#include "game/goods/announce_popup.h"
#include "game/hub/game.h"
#include "game/online/online_client.h"
#include "game/rules/guild_talents.h"
#include "game/rules/player_profile.h"
#include "game/rules/refusals.h"
#include "game/social/outbox.h"

namespace {

constexpr const char *NAME = "SocialClient", *STATUS = "/status";
constexpr double POLL = 5, LONGEST_WAIT = 5;           // seconds

Value failure(const char* reason) { return dict_of("error", reason); }

}  // namespace

SocialClient::SocialClient(Game& game) : local(make<LocalService>(game)), game_(game) {
  name = NAME;
  every(*this, POLL, [this] { poll(); });
}

SocialClient& SocialClient::of(Game& game) {
  SocialClient* there = game.child<SocialClient>(NAME);
  return there ? *there : game.add<SocialClient>(game);
}

const Value& SocialClient::status(const Game& game) {
  static const Value none;
  const SocialClient* there = game.child<SocialClient>(NAME);
  return there && there->heard_by_ == there->who() ? there->status_ : none;
}

bool SocialClient::just_said(const Game& game) {
  const SocialClient* there = game.child<SocialClient>(NAME);
  return there && there->heard_in_ == frame::number() && !status(game).is_none();
}

// Another sign-in is another listener, also of the same player.
std::string SocialClient::who() const { return game_.profile->online ? game_.online_client->token : "here"; }

// ---- questions ----

// The service on this machine may be founding a guild with it, and is asked one thing at a time.
bool SocialClient::only_looks(const std::string& route) const { return game_.profile->online && (route == STATUS || route == "/guild/list"); }

TaskOf<Value> SocialClient::ask(std::string route, Value payload) {
  const bool online = game_.profile->online, looks = only_looks(route);
  if (busy_ && !looks) co_return failure(BUSY);
  if (looks) looks_++;
  else busy_ = true;
  const Guard answered([this, looks] {
    if (looks) looks_--;
    else busy_ = false;
  });
  const int64_t turn = ++turn_;
  const std::string asking = who();
  Value reply;
  if (online) reply = co_await ask_server(route, payload);
  else reply = co_await local->ask(route, payload);
  if (who() != asking) co_return reply.has("error") ? reply : failure(refusals::SIGN_IN);
  if (looks && turn < heard_turn_ && !status(game_).is_none() && reply.has("earned_crystals")) co_return status_;
  if (reply.has("earned_crystals")) {
    heard_turn_ = std::max(heard_turn_, turn);
    hear(reply);
  }
  if (!online && route == STATUS && !reply.has("error")) {
    at_frame_end(*this, [this] {
      if (flushing_ || game_.profile->online || !game_.profile->persistent) return;
      outbox::queue_counters(*game_.profile);
      flush();
    });
  }
  co_return reply;
}

TaskOf<Value> SocialClient::ask_in_turn(std::string route, Value payload) {
  const double until = clocks::running() + LONGEST_WAIT;
  while (busy_ && !only_looks(route) && clocks::running() < until) co_await next_frame();
  Value reply = co_await ask(route, payload);
  co_return reply;
}

// The record that comes along is taken when it is no older than the one the game has.
TaskOf<Value> SocialClient::ask_server(std::string route, Value payload) {
  OnlineClient& client = *game_.online_client;
  const std::string asking = client.token;
  const Value question = dict_of("route", route, "payload", payload);
  Value answer = co_await client.post("/social", question);
  const Value reply = OnlineClient::with("reply", Value::DICT, answer);
  if (reply.has("error") || client.token != asking) co_return reply;
  client.take(reply);
  // A reply that was lost had a newer record in it.
  if (!reply.has("state") && reply["revision"].whole() > client.revision()) {
    Value record = co_await client.record();
    if (client.token == asking) client.take(record);
  }
  co_return reply["reply"];
}

TaskOf<bool> SocialClient::flush() {
  while (flushing_) co_await next_frame();             // whoever waits for the answer means what it has just put there
  flushing_ = true;
  const Guard flushed([this] { flushing_ = false; });
  const std::shared_ptr<PlayerProfile> profile = game_.profile;
  for (Value entry = outbox::first(*profile); !entry.is_none(); entry = outbox::first(*profile)) {
    while (busy_) co_await next_frame();
    if (game_.profile != profile) co_return false;     // somebody has signed in: it waits for this device's own player
    const std::string route = entry["route"].text();
    const Value payload = entry["payload"];
    Value reply = co_await ask(route, payload);
    if (reply.has("error") || !outbox::arrived(*profile, entry)) co_return false;
  }
  co_return true;
}

void SocialClient::tell_of_run(const std::string& run, bool won, int64_t kills) {
  if (game_.profile->online || !known()) return;
  if (outbox::queue(*game_.profile, "/quest/event", dict_of("id", run, "missions", won ? 1 : 0, "kills", kills))) flush();
}

// Who never was with the service is not taken there in silence: the first page that needs it does so.
bool SocialClient::known() const {
  const PlayerProfile& profile = *game_.profile;
  return profile.online || (profile.persistent && !profile.state["social_token"].text().empty());
}

void SocialClient::poll() {
  const PlayerProfile& profile = *game_.profile;
  if (busy() || !known() || (profile.online && profile.online->busy())) return;
  ask(STATUS, Value::dict());
}

// ---- what it says ----

void SocialClient::hear(const Value& status) {
  status_ = status;
  heard_by_ = who();
  heard_in_ = frame::number();
  apply_guild(status["guild"]);
}

void SocialClient::apply_guild(const Value& guild) {
  PlayerProfile& profile = *game_.profile;
  guild_talents::apply(profile, guild);
  const std::span<const Modifier> before = game_.stat_ledger.source("guild"), now = profile.guild_bonuses;
  if (!std::equal(before.begin(), before.end(), now.begin(), now.end())) {  // at once, also for who fights
    profile.apply_hero_rules(game_.stat_ledger);
    hero_stats::rebuild(game_);
  }

  // Who has just come, or come back, is not told what was changed before.
  const std::string id = guild["id"].id();
  const bool known = !id.empty() && id == guild_;
  guild_ = id;
  std::map<int64_t, std::string> changes;              // by their numbers: a service may name the newest first
  for (const Value& event : guild["buff_events"].items()) changes[event["id"].whole()] = event["skill"].id();
  const int64_t seen = known ? newest_buff_ : 0;
  newest_buff_ = changes.empty() ? seen : std::max(seen, changes.rbegin()->first);
  if (!known) return;
  for (auto change = changes.upper_bound(seen); change != changes.end(); ++change)
    announce_popup::announce(game_, announce_popup::Kind::BUFF, fill("Guild buff changed: %s", guild_talents::title(change->second)).shown(), {}, {}, false);
}
