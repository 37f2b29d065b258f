#include "server/service.h"
#include "base/clocks.h"
#include "base/hashes.h"
#include "base/json.h"
#include "game/rules/game_data.h"
#include "game/rules/operations.h"

namespace {

constexpr int64_t REPLIES_KEPT = 7 * clocks::DAY;

Service::Reply refusal(int status, const std::string& reason) { return {status, dict_of("error", reason)}; }

}  // namespace

Service::Service(const std::string& file) : database_(file), content_(game_data::read_all()) {
  database_.ask("CREATE TABLE IF NOT EXISTS players (id TEXT PRIMARY KEY, guest_key TEXT UNIQUE, revision INTEGER, record TEXT)");
  database_.ask("CREATE TABLE IF NOT EXISTS sessions (token TEXT PRIMARY KEY, player TEXT, ended TEXT)");
  database_.ask("CREATE TABLE IF NOT EXISTS replies (player TEXT, request TEXT, result TEXT, at INTEGER, PRIMARY KEY (player, request))");
}

Service::Reply Service::answer(const Request& request) {
  auto reply = [&]() -> Reply {
    if (request.path == "/health") return {200, dict_of("ok", true)};
    if (request.path == "/auth/guest") return guest(request.body);
    auto session = database_.ask("SELECT player, ended FROM sessions WHERE token = ?", hashes::sha256(request.token));
    if (session.empty()) return refusal(401, "Sign in required");
    if (!session[0][1].text().empty()) return refusal(401, session[0][1].text());
    Player& asking = *player(session[0][0].text());
    if (request.path == "/profile") return profile(asking);
    if (request.path == "/transaction") return transaction(asking, request.body);
    if (request.path == "/heartbeat") return {200, dict_of("revision", asking.revision, "mail_count", 0)};
    return refusal(404, "Not found");
  }();
  reply.body.set("server_time", clocks::unix_time());
  return reply;
}

// ---- players ----

Service::Reply Service::guest(const Value& body) {
  std::string key = body["key"].text();
  if (!key.empty()) {
    auto known = database_.ask("SELECT id FROM players WHERE guest_key = ?", hashes::sha256(key));
    if (known.empty()) return refusal(404, "Guest account not found");
    return {200, dict_of("token", open_session(known[0][0].text()), "player_id", known[0][0], "kind", "guest", "guest_key", key)};
  }
  key = hashes::secret_hex(32);
  auto fresh = make<PlayerProfile>();
  fresh->load_profile();  // in memory: what every new player begins with
  Player made{"p" + std::to_string(database_.ask("SELECT COUNT(*) FROM players")[0][0].whole() + 1), 1, fresh->state};
  Database::Step step(database_);
  database_.ask("INSERT INTO players VALUES (?, ?, ?, ?)", made.id, hashes::sha256(key), made.revision, json::write(made.state));
  const std::string token = open_session(made.id);
  step.keep();
  players_[made.id] = made;
  return {200, dict_of("token", token, "player_id", made.id, "kind", "guest", "guest_key", key)};
}

std::string Service::open_session(const std::string& player) {
  std::string token = hashes::secret_hex(32);
  database_.ask("INSERT INTO sessions VALUES (?, ?, '')", hashes::sha256(token), player);
  return token;
}

std::string Service::player_of(const std::string& token) {
  auto rows = database_.ask("SELECT player FROM sessions WHERE token = ? AND ended = ''", hashes::sha256(token));
  return rows.empty() ? "" : rows[0][0].text();
}

void Service::end_sessions(const std::string& player, const std::string& reason) {
  database_.ask("UPDATE sessions SET ended = ? WHERE player = ? AND ended = ''", reason, player);
}

Service::Player* Service::player(const std::string& id) {
  if (auto known = players_.find(id); known != players_.end()) return &known->second;
  auto rows = database_.ask("SELECT revision, record FROM players WHERE id = ?", id);
  if (rows.empty()) return nullptr;
  return &(players_[id] = {id, rows[0][0].whole(), json::read_object(rows[0][1].text())});
}

void Service::keep(const Player& player) {
  database_.ask("UPDATE players SET revision = ?, record = ? WHERE id = ?", player.revision, json::write(player.state), player.id);
}

Value Service::record(const std::string& id) { return player(id)->state; }
int64_t Service::revision(const std::string& id) { return player(id)->revision; }

void Service::change(const std::string& id, const std::function<void(Value& state)>& how) {
  Player& changed = *player(id);
  how(changed.state);
  changed.revision++;
  keep(changed);
}

// ---- the record ----

Service::Reply Service::with_record(const Player& player, Value answer) {
  answer.set("state", player.state);
  answer.set("revision", player.revision);
  return {200, answer};
}

Service::Reply Service::profile(Player& player) { return with_record(player); }

// The order matters: a request that is done already is recognised before its revision is looked at, since the lost reply
// itself has moved that.
Service::Reply Service::transaction(Player& player, const Value& envelope) {
  const std::string& request = envelope["request_id"].text();
  if (request.empty()) return refusal(400, "Invalid request");
  auto done = database_.ask("SELECT result FROM replies WHERE player = ? AND request = ?", player.id, request);
  if (!done.empty()) return with_record(player, dict_of("result", json::read(done[0][0].text()).value_or(Value())));
  if (envelope["revision"].whole(-1) != player.revision) return refusal(409, "Profile changed; refresh and retry");
  const auto* operation = operations::find(envelope["op"].text());
  if (!operation) return refusal(400, "Operation not allowed");

  auto copy = make<PlayerProfile>();
  copy->state = player.state;
  bool changed = false;
  copy->inventory_committed.connect([&changed] { changed = true; });
  const Value result = operation->run({*copy, content_, random, envelope["args"]});
  if (!changed) return with_record(player, dict_of("result", result));  // some rules tidy the record before they refuse
  if (!PlayerProfile::valid(copy->state)) return refusal(500, "Transaction produced invalid profile");

  Player next{player.id, player.revision + 1, copy->state};
  Database::Step step(database_);
  keep(next);
  database_.ask("INSERT INTO replies VALUES (?, ?, ?, ?)", player.id, request, json::write(result), int64_t(clocks::unix_time()));
  database_.ask("DELETE FROM replies WHERE at < ?", int64_t(clocks::unix_time()) - REPLIES_KEPT);
  step.keep();
  player = next;
  if (carried_out) carried_out(envelope, result);
  return with_record(player, dict_of("result", result));
}
