/*
 * Carries a sign-in from a browser page to the game through one row in hand_offs. start() or
 * begin_link() makes the row and confirm() writes the player or the problem into it. The game
 * learns of it from poll(), or from the address to which confirm() sends the browser back, and
 * redeem() turns the login code into a signed-in player. A row with "linking" set ties the name to
 * that player instead and cannot be redeemed. The table holds only hashes of the number and the
 * code, so whoever looks one up hashes it first.
 */
#include "server/providers.h"
#include "base/hashes.h"
#include "base/text.h"
#include "game/online/confirmation_code.h"
#include "game/rules/refusals.h"
#include "server/accounts.h"
#include "server/browser_page.h"
#include "server/topic.h"

namespace providers {
namespace {

using namespace topic;

constexpr int64_t HOLDS = 600;              // seconds
constexpr size_t DIGITS = 48;               // of a hand-off
constexpr const char *COOKIE = "trelvo_link", *LINKS = "link";

// Exactly 48 lower-case hex digits, which is what secret_hex(DIGITS / 2) yields. Such a number can
// go into an address or a cookie as it is, without escaping.
bool is_hand_off(const std::string& id) { return id.size() == DIGITS && id.find_first_not_of("0123456789abcdef") == std::string::npos; }
// The word in front makes the code differ from sha256(id), which stands in the table. Since it
// follows from the number, confirm() and poll() work it out again and nobody has to store it.
std::string login_code(const std::string& id) { return hashes::sha256("login " + id); }  // it is as secret as the number itself

// Empty when there is no such row or it is too old: after 600 seconds it still counts, after 601
// no more.
Value hand_off(Service& service, const std::string& id) {
  const auto rows = service.database.ask("SELECT * FROM hand_offs WHERE id = ? AND abs(? - made) <= ?", hashes::sha256(id), now(), HOLDS);
  return rows.empty() ? Value() : rows[0];
}

// REPLACE removes an older row of the same number, and the columns not named here begin as NULL.
// So this forgets a player, a problem and a use that were noted before.
void begin(Service& service, const std::string& id, const std::string& linking) {
  service.database.ask("INSERT OR REPLACE INTO hand_offs (id, code, linking, made) VALUES (?, ?, ?, ?)", hashes::sha256(id), hashes::sha256(login_code(id)), linking, now());
}

bool is_linked(Service& service, const std::string& player, const std::string& provider) {
  return !service.database.ask("SELECT 1 FROM linked WHERE player = ? AND provider = ?", player, provider).empty();
}

Reply options(Service&, const Request&) { return {200, dict_of("google", true, "facebook", true, "guest", true)}; }

// ---- in the browser ----

std::string provider_of(const Request& request) { return text::split(request.path, "/")[2]; }

constexpr const char* EXPIRED = "Sign-in expired. Please start again in the game.";

// Without the cookie the number is empty, finds no row, and start() answers that the sign-in has
// expired.
std::string number_in(const std::string& cookies) {
  const std::string name = std::string(COOKIE) + "=";
  const size_t at = cookies.find(name);
  return at == std::string::npos ? "" : cookies.substr(at + name.size(), DIGITS);
}

// A game in a browser leaves its page for this one. It has no number yet, or one in a cookie when it links an account. That cookie
// stays for a while, and counts only on the way that it was made for: the next who signs in there may be somebody else.
Reply start(Service& service, const Request& request) {
  std::string id = parameter(request.query, "app");
  // There are three ways in: a number in "app", a number in the cookie when the address says
  // "link", or neither, and then a new number is made here.
  const bool from_page = id.empty(), links = !parameter(request.query, LINKS).empty();
  if (from_page) id = links ? number_in(request.cookie) : hashes::secret_hex(DIGITS / 2);
  // A link needs the row from begin_link(). Without this check a new row with an empty "linking"
  // would be made below, and the browser would sign in instead of linking.
  if (links && hand_off(service, id).empty()) return Service::refusal(400, EXPIRED);
  if (!is_hand_off(id)) return Service::refusal(400, refusals::INVALID);
  // Only when there is none: loading the page again must not wipe whom the row links, or how it
  // ended.
  if (hand_off(service, id).empty()) begin(service, id, "");
  const std::string provider = text::first_upper(provider_of(request));
  BrowserPage page{.title = provider, .words = "Any name will do here: the same name is the same account.", .field = "Your name with " + provider, .button = "Confirm",
                   .done = "Done. The game goes on by itself.", .fixed = dict_of("app", id)};
  // The form carries the game's page on to confirm(), which can lead back there. With a number
  // from outside, the player compares a code instead.
  if (from_page) page.fixed.set("game", request.came_from);
  else page.words += "<br>Does the game show this code?<br><b>" + confirmation_code(id) + "</b>";
  return show(page);
}

std::string owner_of(Service& service, const std::string& provider, const std::string& name) {
  const auto known = service.database.ask("SELECT player FROM linked WHERE provider = ? AND name = ?", provider, name);
  return known.empty() ? "" : known[0]["player"].text();
}

// Whose account this is, or what went wrong.
struct Found { std::string player, problem; };
// A known name gives its owner, or a problem if somebody else wants to link it: when A has "ann",
// B gets already_linked. An unknown name goes to the linking player or to a new account. Asked
// again with a known name it writes nothing, and confirm() relies on that.
Found find(Service& service, const std::string& provider, const std::string& name, const std::string& linking) {
  const std::string owner = owner_of(service, provider, name);
  if (!owner.empty()) return linking.empty() || linking == owner ? Found{owner, ""} : Found{"", "already_linked"};
  const std::string player = linking.empty() ? accounts::add(service, provider) : linking;
  service.database.ask("INSERT INTO linked VALUES (?, ?, ?)", provider, name, player);
  service.database.ask("UPDATE accounts SET kind = 'social' WHERE player = ? AND kind = 'guest'", player);
  return {player, ""};
}

// "http://127.0.0.1:80@elsewhere/" is not.
bool is_of_this_machine(const std::string& page) {
  // The colon ends the host's name, so a longer name that merely begins like localhost does not
  // pass.
  const bool local = text::begins(page, "http://127.0.0.1:") || text::begins(page, "http://localhost:");
  return local && !text::contains(page, "@");
}

Reply confirm(Service& service, const Request& request) {
  // Trimmed and in lower case, so " Ann" and "ann" are the same account.
  const std::string id = request.body["app"].text(), name = text::lower(text::trim(request.body["typed"].text())), &game = request.body["game"].text();
  const Value known = hand_off(service, id);
  if (known.empty()) return Service::refusal(400, EXPIRED);
  if (name.empty()) return Service::refusal(400, "Please type a name.");
  const std::string provider = provider_of(request);
  const bool over = !known["player"].text().empty() || !known["problem"].text().empty();  // only a lost answer is given again
  // Before find(), which would make an account or a link for a name that nobody has.
  if (over && owner_of(service, provider, name).empty()) return Service::refusal(400, EXPIRED);
  const Found found = find(service, provider, name, known["linking"].text());
  if (over && (found.player != known["player"].text() || found.problem != known["problem"].text())) return Service::refusal(400, EXPIRED);
  service.database.ask("UPDATE hand_offs SET player = ?, problem = ? WHERE id = ?", found.player, found.problem, hashes::sha256(id));
  // For any other page the answer bears no code; the game gets its result through poll().
  if (!is_of_this_machine(game)) return {};
  // An old fragment is cut off before the new one is added. Browsers do not send fragments to the
  // server, so the code stays out of that request.
  const std::string page = text::split(game, "#")[0];
  if (!found.problem.empty()) return {200, dict_of("next", page + "#login_error=" + found.problem)};
  return {200, dict_of("next", known["linking"].text().empty() ? page + "#login=" + login_code(id) : page)};
}

// ---- in the game ----

Reply poll(Service& service, const Request& request) {
  const std::string& id = request.body["id"].text();
  if (!is_hand_off(id)) return Service::refusal(400, refusals::INVALID);
  const Value known = hand_off(service, id);
  // The problem comes first, since such a row has no player and would look pending for ever.
  if (!known["problem"].text().empty()) return {200, dict_of("login_error", known["problem"])};
  // A number without a row is pending too: the game may ask before the browser has opened the
  // page, and start() may make the row only then.
  if (known["player"].text().empty()) return {200, dict_of("pending", true)};
  if (!known["linking"].text().empty()) return {200, dict_of("linked", true)};
  return {200, dict_of("login", login_code(id))};
}

Reply redeem(Service& service, const Request& request) {
  const std::string code = hashes::sha256(request.body["code"].text());
  const auto known = service.database.ask("SELECT player FROM hand_offs WHERE code = ? AND player <> '' AND linking = '' AND abs(? - made) <= ? AND (used IS NULL OR abs(? - used) <= ?)",
                                          code, now(), HOLDS, now(), AGAIN);
  if (known.empty()) return Service::refusal(400, "Sign-in failed");
  // coalesce keeps the time of the first use, so repeats within AGAIN work but do not lengthen
  // that time.
  service.database.ask("UPDATE hand_offs SET used = coalesce(used, ?) WHERE code = ?", now(), code);
  return accounts::signed_in(service, known[0]["player"].text(), request.body["stay"].flag());
}

Reply begin_link(Service& service, const Player& asking, const Request& request) {
  const std::string &provider = request.body["provider"].text(), &app = request.body["app"].text();
  if (provider != "google" && provider != "facebook") return Service::refusal(404, "Not found");
  if (is_linked(service, asking.id, provider)) return Service::refusal(409, "This account is linked already");
  const std::string id = app.empty() ? hashes::secret_hex(DIGITS / 2) : app, page = service.address + "/auth/" + provider + "/start";
  if (!is_hand_off(id)) return Service::refusal(400, refusals::INVALID);
  begin(service, id, asking.id);
  if (!app.empty()) return {200, dict_of("url", page + "?app=" + id)};
  // The cookie lasts as long as the row, and start() reads the number from it.
  return {200, dict_of("url", page + "?" + LINKS + "=yes", "cookie", std::string(COOKIE) + "=" + id + "; path=/; max-age=" + std::to_string(HOLDS) + "; samesite=lax")};
}

Reply methods(Service& service, const Player& asking, const Request&) {
  const Value account = accounts::of(service, asking.id);
  // Of the password, the reply says only whether there is one.
  Value reply = dict_of("google", is_linked(service, asking.id, "google"), "facebook", is_linked(service, asking.id, "facebook"),
                        "password", account["password"].is_text(), "kind", account["kind"]);
  if (account["username"].is_text()) reply.set("username", account["username"]);
  return {200, reply};
}

}  // namespace

void join(Service& service) {
  service.database.ask("CREATE TABLE IF NOT EXISTS linked (provider TEXT, name TEXT, player TEXT, PRIMARY KEY (provider, name))");
  service.database.ask("CREATE TABLE IF NOT EXISTS hand_offs (id TEXT PRIMARY KEY, code TEXT UNIQUE, linking TEXT, player TEXT, problem TEXT, made INTEGER, used INTEGER)");
  service.on("GET /auth/options", options);
  // The page and its form share a path, and provider_of() takes the provider from its third piece:
  // "", "auth", "google", "start". A route of another shape would break it.
  for (const char* provider : {"google", "facebook"}) {
    service.on("GET /auth/" + std::string(provider) + "/start", start);
    service.on("POST /auth/" + std::string(provider) + "/start", confirm);
  }
  service.on("POST /auth/app/poll", poll);
  service.on("POST /auth/redeem", redeem);
  service.on("POST /auth/link/begin", begin_link);
  service.on("GET /auth/methods", methods);
}

}  // namespace providers
