/*
 * Talks to the social service over HTTP and keeps the player's record in step with its answers.
 * ask is the way in: connect has find start or replace the program if need be and registers a
 * player who has no token, request sends the JSON, and then a guild's price is settled and awards
 * are credited. The token, the paid form and the purses live in the profile's state, so a change
 * to them is committed against a copy taken before it.
 */
#include "game/social/local_service.h"
#include "base/edition.h"
#include "base/files.h"
#include "base/frame.h"
#include "base/json.h"
#include "base/package.h"
#include "engine/net/http.h"
#include "engine/system/machine.h"
#include "game/goods/player_name.h"
#include "game/hub/game.h"
#include "game/online/server_words.h"
#include "game/rules/game_clock.h"
#include "game/rules/guild_rules.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_look.h"
#include "game/rules/player_profile.h"
#include "game/rules/refusals.h"
#include "game/rules/social_rewards.h"
#include "game/rules/state_rules.h"

namespace {

constexpr const char *SERVICE = "zombie-local-social-v1", *FOUND = "/guild/create", *STATUS = "/status";
constexpr const char *AWAY = refusals::SERVICE_SILENT, *NONSENSE = refusals::SERVICE_NONSENSE;
constexpr const char *PENDING = "guild_creation_pending", *TOKEN = "social_token";
constexpr double PATIENCE = 6;

Value failure(const std::string& reason) { return dict_of("error", reason); }

// What has been paid for a guild, from either purse.
struct Payment { int64_t market = 0, topup = 0; };

// Price and form go into the record with one commit, so that neither is saved without the other.
// paid is what each purse lost: cash_market falling from 300 to 0 and diamonds from 900 to 700
// make it {300, 200}.
bool pay(PlayerProfile& profile, const Value& form, Payment& paid) {
  const Value before = profile.state;
  if (!outpost_shop::spend_cash(profile.state, guild_rules::CREATION_COST)) {
    profile.error = refusals::NO_CASH;
    return false;
  }
  paid = {before["cash_market"].whole() - profile.state["cash_market"].whole(), before["diamonds"].whole() - profile.state["diamonds"].whole()};
  profile.state.set(PENDING, form);
  return profile.commit(before);
}

// While nobody has answered, it stays paid, and the same form is sent again. A refusal gives back what was taken.
bool settle(PlayerProfile& profile, const Value& reply, const Payment& paid) {
  const std::string reason = reply["error"].text();
  // Neither reason tells whether the guild was founded, so PENDING stays and nothing is given back
  // yet.
  if (reason == AWAY || reason == NONSENSE) return true;
  const Value before = profile.state;
  profile.state.erase(PENDING);
  if (reply.has("error")) {
    state_rules::gain(profile.state, "cash_market", paid.market);
    state_rules::gain(profile.state, "diamonds", paid.topup);
  }
  return profile.commit(before);
}

// Its database has gone, and with it whom it knew and what it had awarded.
bool forget_service(PlayerProfile& profile) {
  const Value before = profile.state;
  for (const char* known : {TOKEN, "social_id", "social_crystals_credited", "social_items_credited"}) profile.state.erase(known);
  return profile.commit(before);
}

void credit(PlayerProfile& profile, const Value& reply) {
  const Value before = profile.state;
  // credit_rewards works on the state itself, so when it answers false the copy is put back.
  if (social_rewards::credit_rewards(profile.state, reply)) profile.commit(before);
  else profile.state = before;
}

}  // namespace

LocalService::LocalService(Game& game) : program(package::home("build/play/src/server/server")), game_(game) {}

// As guilds show this player: names and heroes change.
Value LocalService::introduction() const {
  return dict_of("name", player_name(game_, "Player"), "hero", player_look::face(*game_.profile, game_.content, game_.data));
}

// The parameters come by value because a coroutine keeps such copies while it waits; a reference
// could outlive what it points to.
TaskOf<Value> LocalService::request(std::string token, std::string route, Value payload) {
  http::Request request{.url = address + route, .method = "POST", .headers = {{"Content-Type", "application/json"}}, .body = json::write(payload), .seconds = PATIENCE};
  if (!token.empty()) request.headers.emplace_back("Authorization", "Bearer " + token);
  http::Transfer transfer = http::send(request);
  http::Reply reply = co_await transfer;
  // Only a transfer that did not finish counts as silence. A finished one is judged by its body,
  // not by its HTTP status: anything but a JSON object becomes NONSENSE.
  if (reply.result != http::Reply::DONE) co_return dict_of("error", AWAY, server_words::SILENT, reply.result == http::Reply::TIMED_OUT);
  const Value answer = json::read(reply.body).value_or(Value());
  co_return answer.is_dict() ? answer : failure(NONSENSE);
}

// It is started once. One whose program was built anew since then makes room for the new one.
TaskOf<Value> LocalService::find() {
  constexpr double GOES = 0.5, LOOKS = 0.4;              // seconds
  constexpr int LOOKS_SO_OFTEN = 12;
  const std::string nobody, health = "/health", end = "/shutdown";
  const Value nothing = Value::dict();
  Value found = co_await request(nobody, health, nothing);
  const bool may_start = game_.profile->persistent && game_.dev_tools_enabled() && edition().signs_in;
  // With zero here nothing is stopped or started, and the first answer is returned as it is.
  const int64_t built = may_start ? files::modified(program) : 0;
  if (!built) co_return found;
  // A running service whose code_time differs from the file's time is asked to end. If that brings
  // an error, stays_ is set and it is not asked again.
  if (found["service"].text() == SERVICE && found["code_time"].whole() != built && !stays_) {
    Value ended = co_await request(nobody, end, nothing);
    stays_ = ended.has("error");                         // somebody else has started it, and keeps it
    if (stays_) co_return found;
    co_await seconds(GOES);
    // With an error in found and started_ cleared, the start below runs for the new program.
    found = failure(AWAY);
    started_ = false;
  }
  if (!found.has("error") || started_) co_return found;
  started_ = true;
  // The port is what follows the last colon, so address must end with it: ":8788" gives "8788",
  // while a slash after it would be passed along too.
  machine::start({program, "--database", files::user("local_social.sqlite3"), "--port", address.substr(address.rfind(':') + 1), "--idle", "600"});
  // At most 12 looks with 0.4 seconds before each, so 4.8 seconds and whatever the requests
  // themselves take.
  for (int looked = 0; looked < LOOKS_SO_OFTEN && found.has("error"); looked++) {
    co_await seconds(LOOKS);
    found = co_await request(nobody, health, nothing);
  }
  co_return found;
}

// The service is there, and knows this player.
TaskOf<Value> LocalService::connect(Profile profile) {
  if (!edition().developer) co_return failure("Available online only");
  const std::string nobody;
  const Value nothing = Value::dict();
  Value health = co_await find();
  if (health["service"].text() != SERVICE) co_return failure("Local service unavailable. Please try again.");
  // A token in the record is not checked here. If the service does not know it, ask learns so from
  // SIGN_IN, forgets it and calls connect again.
  if (!profile->state[TOKEN].text().empty()) co_return nothing;
  const Value self = introduction();
  Value known = co_await request(nobody, "/register", self);
  if (known["token"].text().empty()) co_return failure(known["error"].text("Registration failed"));
  const Value before = profile->state;
  profile->state.set(TOKEN, known["token"]);
  profile->state.set("social_id", known["player_id"]);
  co_return profile->commit(before) ? nothing : failure(profile->error);
}

TaskOf<Value> LocalService::ask(std::string route, Value payload) {
  const Profile profile = game_.profile;
  Value connected = co_await connect(profile);
  if (connected.has("error")) co_return connected;
  const Value pending = profile->state[PENDING];
  // A waiting form turns the status question into another attempt at founding. Below, it also
  // replaces the payload of a new founding call, so that no second price is taken while one is
  // pending.
  if (route == STATUS && !pending.empty()) route = FOUND;
  const bool founds = route == FOUND;
  if (route == STATUS) payload = introduction();
  // The record does not keep which purse paid, so for a form that was already waiting a refund
  // goes wholly to diamonds. For a new one pay overwrites this.
  Payment paid{0, guild_rules::CREATION_COST};
  if (founds && !pending.empty()) payload = pending;
  else if (founds && !pay(*profile, payload, paid)) co_return failure(profile->error);

  const std::string token = profile->state[TOKEN].text();
  Value reply = co_await request(token, route, payload);
  if (reply["error"].text() == refusals::SIGN_IN && forget_service(*profile)) {
    Value known = co_await connect(profile);
    // Failing to register again says nothing about the guild. As AWAY it makes settle keep the
    // payment, where connect's own error would count as a refusal and refund it.
    reply = known.has("error") ? failure(AWAY) : known;
    // connect has stored a new token, so the copy taken above no longer serves.
    const std::string fresh = profile->state[TOKEN].text();
    if (!reply.has("error")) reply = co_await request(fresh, route, payload);
  }
  if (founds && !settle(*profile, reply, paid)) co_return failure(profile->error);
  if (!reply.has("earned_crystals")) co_return reply;
  game_clock::sync(reply["server_time"].real());
  credit(*profile, reply);                               // what could not be saved now comes with the next answer
  co_return reply;
}
