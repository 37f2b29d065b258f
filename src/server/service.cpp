#include "server/service.h"
#include "base/clocks.h"
#include "base/hashes.h"
#include "base/json.h"
#include "game/rules/game_clock.h"
#include "game/rules/game_data.h"
#include "game/rules/refusals.h"
#include "server/accounts.h"
#include "server/calendars.h"
#include "server/cash_shop.h"
#include "server/chat.h"
#include "server/codes.h"
#include "server/first_setup.h"
#include "server/guilds.h"
#include "server/live.h"
#include "server/mail.h"
#include "server/providers.h"
#include "server/records.h"
#include "server/runs.h"
#include "server/scores.h"
#include "server/social.h"
#include "server/topic.h"

namespace {

using namespace topic;

constexpr void (*TOPICS[])(Service&) = {accounts::join, providers::join, first_setup::join, records::join, runs::join, scores::join, chat::join, cash_shop::join, social::join,
                                          mail::join, codes::join, live::join, calendars::join};

constexpr int64_t DAYS_STAYING = 90, DAYS_ELSE = 1;  // a token that nobody uses for so long is dead
constexpr int64_t SEEN_EVERY = 15;                   // seconds: not every request writes when it came

bool is_dead(const Value& session) {
  const int64_t days = session["stay"].whole() ? DAYS_STAYING : DAYS_ELSE;
  return now() - session["used"].whole() > days * clocks::DAY;
}

Service::Reply health(Service&, const Service::Request&) { return {200, dict_of("ok", true)}; }

}  // namespace

Service::Service(const std::string& file) : database(file), content(game_data::read_all()) {
  Database::Step step(database);
  database.ask("CREATE TABLE IF NOT EXISTS players (id TEXT PRIMARY KEY, revision INTEGER, record TEXT, own TEXT)");
  database.ask("CREATE TABLE IF NOT EXISTS sessions (token TEXT PRIMARY KEY, player TEXT, stay INTEGER, device TEXT, used INTEGER, ended TEXT)");
  database.ask("CREATE TABLE IF NOT EXISTS shared (name TEXT PRIMARY KEY, value TEXT)");
  on("GET /health", health);
  for (auto join : TOPICS) join(*this);
  step.keep();
}

Service::Reply Service::answer(const Request& request) {
  const game_clock::OwnTime own;
  touched_.clear();
  Database::Step step(database);
  Reply reply = route(request);
  if (step.failed() || (reply.status < 400 && !step.keep())) reply = refusal(503, refusals::NOT_KEPT);
  if (reply.status >= 400) forget_touched();
  if (reply.page.empty()) reply.body.set("server_time", clocks::unix_time());
  return reply;
}

Service::Reply Service::route(const Request& request) {
  const std::string asked = request.method + " " + request.path;
  if (auto route = for_all_.find(asked); route != for_all_.end()) return route->second(*this, request);
  const auto sessions = database.ask("SELECT player, stay, used, ended FROM sessions WHERE token = ?", hashes::sha256(request.token));
  const Value session = sessions.empty() ? Value() : sessions[0];
  if (!session["ended"].text().empty()) return refusal(401, session["ended"].text());
  const Player& asking = player(session["player"].text());
  const Whose whose = asking.state.empty() ? Whose::GAME_ALONE : Whose::ACCOUNT;
  // A game that keeps its own record cannot sign in again: with its token it would lose its guild.
  if (sessions.empty() || (whose == Whose::ACCOUNT && is_dead(session))) return refusal(401, refusals::SIGN_IN);
  auto route = for_players_.find(asked);
  if (route == for_players_.end() || route->second.second != whose || (whose == Whose::GAME_ALONE && !of_one_game)) return refusal(404, "Not found");
  if (!lately(session["used"].whole(), SEEN_EVERY)) database.ask("UPDATE sessions SET used = ? WHERE token = ?", now(), hashes::sha256(request.token));
  return route->second.first(*this, asking, request);
}

// ---- players ----

const Service::Player& Service::player(const std::string& id) {
  if (auto known = players_.find(id); known != players_.end()) return known->second;
  const auto rows = database.ask("SELECT revision, record, own FROM players WHERE id = ?", id);
  static const Player NOBODY;
  if (rows.empty()) return NOBODY;                       // the database does not answer
  return players_[id] = {id, rows[0]["revision"].whole(), json::read_object(rows[0]["record"].text()), json::read_object(rows[0]["own"].text())};
}

std::string Service::add_player(const Value& state) {
  const std::string id = "p" + hashes::secret_hex(8);
  database.ask("INSERT INTO players (id) VALUES (?)", id);
  keep({id, 1, state, Value::dict()});
  return id;
}

void Service::keep(const Player& player) {
  touched_.insert(player.id);
  database.ask("UPDATE players SET revision = ?, record = ?, own = ? WHERE id = ?", player.revision, json::write(player.state), json::write(player.own), player.id);
  players_[player.id] = Player(player);
}

// They are read again, as they stand in the database.
void Service::forget_touched() { for (const std::string& id : touched_) players_.erase(id); }

void Service::change(const std::string& id, const std::function<void(Value& state)>& how) {
  Player changed = player(id);
  how(changed.state);
  changed.revision++;
  keep(changed);
}

Service::Reply Service::with_record(const Player& player, Value answer) {
  Value state = player.state;
  guilds::lay_into(*this, player.id, state);
  answer.set("state", state);
  answer.set("revision", player.revision);
  return {200, answer};
}

Value Service::shared(const std::string& name) {
  const auto rows = database.ask("SELECT value FROM shared WHERE name = ?", name);
  return rows.empty() ? Value::dict() : json::read_object(rows[0]["value"].text());
}

void Service::keep_shared(const std::string& name, const Value& value) {
  database.ask("INSERT OR REPLACE INTO shared VALUES (?, ?)", name, json::write(value));
}

// ---- who is signed in ----

std::string Service::open_session(const std::string& player, bool stay) {
  const std::string token = hashes::secret_hex(32);
  database.ask("INSERT INTO sessions VALUES (?, ?, ?, '', ?, '')", hashes::sha256(token), player, stay, now());
  return token;
}

std::string Service::player_of(const std::string& token) {
  const auto rows = database.ask("SELECT player, stay, used FROM sessions WHERE token = ? AND ended = ''", hashes::sha256(token));
  return rows.empty() || is_dead(rows[0]) ? "" : rows[0]["player"].text();
}

void Service::end_sessions(const std::string& player, const std::string& reason) {
  database.ask("UPDATE sessions SET ended = ? WHERE player = ? AND ended = ''", reason, player);
}

void Service::go_on_after_its_death() {
  database.go_on_from_copy();
  players_.clear();
}
