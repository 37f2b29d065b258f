#include "server/accounts.h"
#include <algorithm>
#include <sodium.h>
#include "base/hashes.h"
#include "base/must.h"
#include "base/text.h"
#include "game/rules/player_profile.h"
#include "game/rules/refusals.h"
#include "server/browser_page.h"
#include "server/topic.h"

namespace accounts {
namespace {

using namespace topic;

constexpr int64_t CODE_HOLDS = 3600;              // seconds
constexpr int64_t ANOTHER_SCREEN = 120;           // a device that was heard within so many seconds is playing
constexpr size_t CODE_LETTERS = 10;

// ---- passwords ----

std::string hashed(const std::string& password) {
  char hash[crypto_pwhash_STRBYTES] = "";
  const int failed = crypto_pwhash_str(hash, password.data(), password.size(), crypto_pwhash_OPSLIMIT_INTERACTIVE, crypto_pwhash_MEMLIMIT_INTERACTIVE);
  must(!failed, "there is memory to hash a password");
  return hash;
}

// Who guesses the password of a name waits for the next minute, and so do those who come with that name; the others go in and out. Only
// a look at a password takes so long that nobody else is answered meanwhile: more than some of them a minute would hold up everybody.
bool too_many(Service& service, const std::string& username) {
  constexpr ptrdiff_t FOR_A_NAME = 10;
  constexpr size_t FOR_ALL = 100;
  constexpr int64_t WITHIN = 60;  // seconds
  const std::string name = text::lower(username);
  while (!service.tries.empty() && std::abs(now() - service.tries.front().at) >= WITHIN) service.tries.pop_front();
  const auto of_name = std::count_if(service.tries.begin(), service.tries.end(), [&name](const Service::Try& one) { return one.name == name; });
  if (of_name >= FOR_A_NAME || service.tries.size() >= FOR_ALL) return true;
  service.tries.push_back({now(), name});
  return false;
}
const Reply HELD_BACK = Service::refusal(429, refusals::TOO_MANY);

// Takes as long for a name that nobody has.
bool is_password(const Value& account, const std::string& password) {
  static const std::string nobodys = hashed(hashes::secret_hex(16));
  const std::string hash = account["password"].text(nobodys);
  return crypto_pwhash_str_verify(hash.c_str(), password.data(), password.size()) == 0 && hash != nobodys;
}

const char* why_not(const std::string& username, const std::string& password) {
  const bool letters = std::all_of(username.begin(), username.end(), [](char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; });
  if (!letters || username.size() < 3 || username.size() > 24) return "Username: 3–24 letters, numbers or underscore";
  const size_t length = text::length(password);
  return length < 12 || length > 128 ? "Password must contain 12–128 characters" : nullptr;
}

Value with_username(Service& service, const std::string& username) {
  const auto rows = service.database.ask("SELECT * FROM accounts WHERE username = ?", username);
  return rows.empty() ? Value() : rows[0];
}

void set_password(Service& service, const std::string& player, const Value& body) {
  service.database.ask("UPDATE accounts SET kind = 'password', username = ?, password = ?, email = ? WHERE player = ?", body["username"],
                       hashed(body["password"].text()), body["email"], player);
}

Reply login(Service& service, const Request& request) {
  if (too_many(service, request.body["username"].text())) return HELD_BACK;
  const Value account = with_username(service, request.body["username"].text());
  if (!is_password(account, request.body["password"].text())) return Service::refusal(401, "Invalid login");
  return signed_in(service, account["player"].text(), request.body["stay"].flag());
}

// Who registers again because the reply was lost is signed in.
Reply sign_up(Service& service, const Request& request) {
  const std::string &username = request.body["username"].text(), &password = request.body["password"].text();
  if (const char* reason = why_not(username, password)) return Service::refusal(400, reason);
  if (too_many(service, username)) return HELD_BACK;
  const Value known = with_username(service, username);
  const bool again = lately(known["created"].whole(), AGAIN) && is_password(known, password);
  if (!known.empty() && !again) return Service::refusal(409, "Username already exists");
  const std::string player = again ? known["player"].text() : add(service, "password");
  if (!again) set_password(service, player, request.body);
  return signed_in(service, player, request.body["stay"].flag());
}

// ---- guests ----

Reply guest(Service& service, const Request& request) {
  std::string key = request.body["key"].text();
  std::string player;
  if (key.empty()) {
    key = hashes::secret_hex(32);
    player = add(service, "guest");
    service.database.ask("UPDATE accounts SET guest_key = ? WHERE player = ?", hashes::sha256(key), player);
  } else {
    const auto known = service.database.ask("SELECT player, kind, uid FROM accounts WHERE guest_key = ?", hashes::sha256(key));
    if (known.empty()) return Service::refusal(404, "Guest account not found");
    player = known[0]["player"].text();
    if (known[0]["kind"].text() != "guest") {
      const auto linked = service.database.ask("SELECT provider FROM linked WHERE player = ?", player);
      const std::string method = linked.empty() ? known[0]["kind"].text() : linked[0]["provider"].text();
      return {409, dict_of("error", "This guest is linked", "code", "guest_linked", "method", method, "uid", known[0]["uid"])};
    }
  }
  Reply reply = signed_in(service, player, request.body["stay"].flag());
  reply.body.set("guest_key", key);
  return reply;
}

// Nobody else: with a stolen token one would set a new password, and have the account for good.
Reply upgrade_guest(Service& service, const Player& asking, const Request& request) {
  const std::string &username = request.body["username"].text(), &password = request.body["password"].text();
  if (const char* reason = why_not(username, password)) return Service::refusal(400, reason);
  if (too_many(service, username)) return HELD_BACK;
  const Value known = with_username(service, username);
  if (known["player"].text() == asking.id && is_password(known, password)) return {};  // the first reply was lost
  if (!known.empty()) return Service::refusal(409, "Username already exists");
  if (accounts::of(service, asking.id)["kind"].text() != "guest") return Service::refusal(403, refusals::NOT_ALLOWED);
  set_password(service, asking.id, request.body);
  return {};
}

// ---- a lost password ----

constexpr const char* WRONG_CODE = "This recovery code is wrong or has expired. Ask an admin for a new one.";

// Whose code it is; empty when it holds no more.
std::string use(Service& service, const std::string& typed) {
  const std::string code = hashes::sha256(text::upper(text::trim(typed)));
  const auto known = service.database.ask("SELECT player FROM recovery WHERE code = ? AND abs(? - made) < ? AND (used IS NULL OR abs(? - used) <= ?)", code, now(), CODE_HOLDS, now(), AGAIN);
  if (known.empty()) return {};
  service.database.ask("UPDATE recovery SET used = coalesce(used, ?) WHERE code = ?", now(), code);
  return known[0]["player"].text();
}

// An address that nobody has gets the same answer.
Reply forgot(Service& service, const Request& request) {
  const auto known = service.database.ask("SELECT player, email, username FROM accounts WHERE email = ? AND email <> ''", request.body["email"]);
  for (const Value& account : known) {
    const std::string link = service.address + "/auth/reset?code=" + recovery_code(service, account["player"].text());
    service.send_mail(account["email"].text(), "A new password for " + account["username"].text() + ": " + link);
  }
  return {};
}

Reply reset_page(Service&, const Request& request) {
  return show({.title = "New password", .words = "From now on you sign in with this one.", .field = "12 characters or more", .kind = "password",
               .button = "Save", .done = "Saved. Sign in with it in the game.", .fixed = dict_of("code", parameter(request.query, "code"))});
}

Reply reset(Service& service, const Request& request) {
  const std::string& password = request.body["typed"].text();
  if (const char* reason = why_not("any", password)) return Service::refusal(400, reason);
  const std::string player = use(service, request.body["code"].text());
  if (player.empty()) return Service::refusal(400, "This link has expired.");
  service.database.ask("UPDATE accounts SET password = ? WHERE player = ?", hashed(password), player);
  service.end_sessions(player, refusals::SIGN_IN);
  return {};
}

Reply recover(Service& service, const Request& request) {
  const std::string player = use(service, request.body["code"].text());
  return player.empty() ? Service::refusal(400, WRONG_CODE) : signed_in(service, player, request.body["stay"].flag());
}

// ---- devices ----

// A new sign-in takes the place of the one before on the same device. Other devices play on until somebody insists.
Reply claim(Service& service, const Player& asking, const Request& request) {
  Database& database = service.database;
  const std::string token = hashes::sha256(request.token), &device = request.body["device"].text();
  if (device.size() != 32) return Service::refusal(400, "Invalid device");
  database.ask("UPDATE sessions SET device = ? WHERE token = ?", device, token);
  database.ask("UPDATE sessions SET ended = 'Sign in required' WHERE player = ? AND device = ? AND token <> ? AND ended = ''", asking.id, device, token);
  if (request.body["force"].flag())
    database.ask("UPDATE sessions SET ended = 'Signed in on another screen' WHERE player = ? AND token <> ? AND ended = ''", asking.id, token);
  const auto others = database.ask("SELECT count(*) AS screens FROM sessions WHERE player = ? AND device NOT IN ('', ?) AND ended = '' AND abs(? - used) <= ?",
                                   asking.id, device, now(), ANOTHER_SCREEN);
  return {200, dict_of("others", others[0]["screens"])};
}

Reply logout(Service& service, const Player&, const Request& request) {
  service.database.ask("UPDATE sessions SET ended = 'Sign in required' WHERE token = ?", hashes::sha256(request.token));
  return {};
}

}  // namespace

void join(Service& service) {
  service.database.ask(
      "CREATE TABLE IF NOT EXISTS accounts (player TEXT PRIMARY KEY, kind TEXT, uid TEXT UNIQUE, created INTEGER, guest_key TEXT UNIQUE,"
      " username TEXT UNIQUE COLLATE NOCASE, password TEXT, email TEXT COLLATE NOCASE, name TEXT, name_key TEXT UNIQUE, terms TEXT, terms_at INTEGER,"
      " country TEXT, country_at INTEGER, tester INTEGER, tag TEXT)");
  service.database.ask("CREATE TABLE IF NOT EXISTS recovery (code TEXT PRIMARY KEY, player TEXT, made INTEGER, used INTEGER)");
  service.on("POST /auth/login", login);
  service.on("POST /auth/register", sign_up);
  service.on("POST /auth/guest", guest);
  service.on("POST /auth/guest/upgrade", upgrade_guest);
  service.on("POST /auth/forgot", forgot);
  service.on("GET /auth/reset", reset_page);
  service.on("POST /auth/reset", reset);
  service.on("POST /auth/recover", recover);
  service.on("POST /auth/claim", claim);
  service.on("POST /auth/logout", logout);
}

Reply signed_in(Service& service, const std::string& player, bool stay) {
  const Value account = of(service, player);
  return {200, dict_of("token", service.open_session(player, stay), "player_id", player, "kind", account["kind"], "uid", account["uid"])};
}

std::string add(Service& service, const std::string& kind) {
  auto fresh = make<PlayerProfile>();  // in memory; what this device has saved is not looked at
  fresh->state = PlayerProfile::migrate(PlayerProfile::fresh());
  const bool ready = fresh->ensure_gear(service.content) && fresh->grant_starter_tickets();
  must(ready, "a new player can begin");
  const std::string player = service.add_player(fresh->state);
  std::string uid;
  do uid = std::to_string(10'000'000 + randombytes_uniform(90'000'000));
  while (!service.database.ask("SELECT 1 FROM accounts WHERE uid = ?", uid).empty());
  service.database.ask("INSERT INTO accounts (player, kind, uid, created) VALUES (?, ?, ?, ?)", player, kind, uid, now());
  return player;
}

Value of(Service& service, const std::string& player) {
  const auto rows = service.database.ask("SELECT * FROM accounts WHERE player = ?", player);
  return rows.empty() ? Value::dict() : rows[0];
}

std::string recovery_code(Service& service, const std::string& player) {
  std::string code;
  for (size_t i = 0; i < CODE_LETTERS; i++) code += char('A' + randombytes_uniform(26));
  service.database.ask("INSERT INTO recovery (code, player, made) VALUES (?, ?, ?)", hashes::sha256(code), player, now());
  return code;
}

}  // namespace accounts
