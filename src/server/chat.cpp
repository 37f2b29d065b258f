/*
 * Keeps the chat, the announcements of rare cards and the ties between players. send and reveal
 * both store lines through write, and news picks those a player may read. A tie is a directed row
 * of friend, asked or blocked: relate changes it, while relation, friends and news read it, so a
 * block also decides which lines are seen. note_cards leaves rare draws in the player's own data
 * until reveal announces and erases them.
 */
#include "server/chat.h"
#include <algorithm>
#include "base/clocks.h"
#include "base/json.h"
#include "base/text.h"
#include "base/typed_text.h"
#include "game/rules/refusals.h"
#include "server/accounts.h"
#include "server/browser_page.h"
#include "server/first_setup.h"
#include "server/guilds.h"
#include "server/records.h"
#include "server/topic.h"

namespace chat {
namespace {

using namespace topic;

constexpr size_t LONGEST = 80;                       // characters of a line
// KEPT bounds both what stays in the table and what a later poll returns; AT_ONCE is for a reader
// who has nothing yet.
constexpr int64_t KEPT = 500, AT_ONCE = 50;          // lines
constexpr int64_t FRIENDS = 100, LISTED = 200, FOUND = 20;
constexpr double SAME = 5;                           // seconds: the same words within them are the same line
constexpr int64_t IN_A_ROW = 5;                      // lines within as many seconds: who types fast is no nuisance
constexpr int64_t HERE = 120;                        // who was heard within so many seconds is playing
constexpr const char* RARE = "rare_cards";           // in what is kept of a player beside the record: drawn, and not told of yet
// Stored in ties.kind. Some queries spell the same words out in their SQL, so a change here must
// be made there too.
constexpr const char *FRIEND = "friend", *ASKED = "asked", *BLOCKED = "blocked";

// ---- lines ----

const std::string LINES =
    "SELECT l.*, a.name AS who, a.uid, a.tag, b.name AS to_name, b.uid AS to_uid, b.tag AS to_tag, c.card FROM chat_lines l"
    " JOIN accounts a ON a.player = l.player LEFT JOIN accounts b ON b.player = l.to_player LEFT JOIN chat_cards c ON c.line = l.id";

Value message(const Value& row, const std::string& reader) {
  // `mine` depends on the reader, so a message built for one player does not fit another.
  Value line = dict_of("id", row["id"], "channel", row["channel"], "who", row["who"], "text", row["text"], "uid", row["uid"], "mine", row["player"].text() == reader, "at", row["at"]);
  // The outer joins in LINES leave these null for a line without a receiver or a card, and then
  // the field is left out.
  if (row["to_name"].is_text()) line.set("to", row["to_name"]);
  for (const char* name : {"to_uid", "tag", "to_tag"}) if (row[name].is_text()) line.set(name, row[name]);
  if (row["card"].is_text()) line.set("card", json::read_object(row["card"].text()));
  return line;
}

void write(Service& service, const std::string& player, const std::string& channel, const std::string& words, const std::string& to, const std::string& guild) {
  service.database.ask("INSERT INTO chat_lines (channel, player, text, to_player, guild, at, hidden) VALUES (?, ?, ?, ?, ?, ?, 0)", channel, player, words, to, guild, clocks::unix_time());
  // With 1200 as the newest id, lines up to 700 go and the last 500 stay. Cards are cut by the ids
  // of the lines, so they go together with them.
  for (const char* sql : {"DELETE FROM chat_lines WHERE id <= (SELECT max(id) FROM chat_lines) - ?", "DELETE FROM chat_cards WHERE line <= (SELECT max(id) FROM chat_lines) - ?"})
    service.database.ask(sql, KEPT);
}

Reply poll(Service& service, const Player& asking, const Request& request) { return {200, news(service, asking.id, text::to_whole(parameter(request.query, "after")))}; }

Reply send(Service& service, const Player& asking, const Request& request) {
  // The guild is looked up here and not taken from the request. It is stored with a line of any
  // channel, but news compares it for Guild lines only.
  const std::string &channel = request.body["channel"].text(), words = typed_text::one_line(request.body["text"].text()), guild = guilds::named(service, asking.id)["id"].id();
  if (words.empty() || text::length(words) > LONGEST || (channel != "All" && channel != "Guild" && channel != "Whisper")) return Service::refusal(400, refusals::INVALID);
  if (first_setup::owed(service, asking.id)) return Service::refusal(403, refusals::TERMS_OWED);
  if (channel == "Guild" && guild.empty()) return Service::refusal(409, "Join a guild first");
  std::string to;
  if (channel == "Whisper") {
    const auto found = service.database.ask("SELECT player FROM accounts WHERE name_key = ?", text::lower(text::trim(request.body["to"].text())));
    if (found.empty()) return Service::refusal(404, refusals::NO_SUCH_PLAYER);
    to = found[0]["player"].text();
  }
  const double now = clocks::unix_time();
  // System lines are left out, or an announced card would pass for the last thing the player
  // wrote.
  const std::string newest = LINES + " WHERE l.player = ? AND l.channel <> 'System' ORDER BY l.id DESC LIMIT 1";
  const auto before = service.database.ask(newest.c_str(), asking.id);
  if (!before.empty()) {
    const Value& last = before[0];
    // Without abs, a clock set back would make the difference negative, and the same words would
    // pass for a repeat until the clock had caught up.
    const double ago = std::abs(now - last["at"].real());
    const bool same = last["text"].text() == words && last["channel"].text() == channel && last["to_player"].text() == to;
    // A repeat gets the stored line back as a success, before the limit below is looked at.
    // Sending again after a lost reply thus makes no second line.
    if (same && ago < SAME) return {200, dict_of("message", message(last, asking.id))};
  }
  // Five different lines within five seconds are let through, and a sixth is refused.
  const auto latest = service.database.ask("SELECT count(*) AS lines FROM chat_lines WHERE player = ? AND channel <> 'System' AND abs(? - at) < ?", asking.id, now, IN_A_ROW);
  if (latest[0]["lines"].whole() >= IN_A_ROW) return Service::refusal(429, refusals::TOO_MANY);
  write(service, asking.id, channel, words, to, guild);
  // Read back through LINES, because the id and the names come from the database.
  return {200, dict_of("message", message(service.database.ask(newest.c_str(), asking.id)[0], asking.id))};
}

// ---- rare cards ----

// The player has seen them: now others hear of it, once.
Reply reveal(Service& service, const Player& asking, const Request&) {
  const Value cards = asking.own[RARE];
  if (cards.empty()) return {};
  for (const Value& card : cards.items()) {
    const std::string hero = service.content["heroes"][card["hero_id"].text()]["display_name"].text();
    write(service, asking.id, "System", "[" + hero + " · " + text::upper(card["tier"].text()) + "]", "", "");
    // last_insert_rowid is the line that write has just added; the deletes in write do not change
    // it. Another insert in between would tie the card to the wrong line.
    service.database.ask("INSERT INTO chat_cards VALUES (last_insert_rowid(), ?)", json::write(card));
  }
  Player next = asking;
  // Once they are erased and kept so, a second reveal finds nothing to tell.
  next.own.erase(RARE);
  service.keep(next);
  return {};
}

// ---- who knows whom ----

std::string tie(Service& service, const std::string& player, const std::string& other) {
  // A tie has a direction: this is what `player` holds towards `other`, and the way back is a row
  // of its own. No row gives an empty text.
  const auto rows = service.database.ask("SELECT kind FROM ties WHERE player = ? AND other = ?", player, other);
  return rows.empty() ? "" : rows[0]["kind"].text();
}
void bind(Service& service, const std::string& player, const std::string& other, const char* kind) {
  // The pair is the key, so a new kind replaces the old one: blocking a friend ends the friendship
  // on this side.
  service.database.ask("INSERT OR REPLACE INTO ties VALUES (?, ?, ?)", player, other, kind);
}
void part(Service& service, const std::string& player, const std::string& other) { service.database.ask("DELETE FROM ties WHERE player = ? AND other = ?", player, other); }

std::string relation(Service& service, const std::string& player, const std::string& other) {
  if (player == other) return "self";
  const std::string own = tie(service, player, other);
  if (own == FRIEND) return "friend";
  if (own == ASKED) return "outgoing";
  // A request from somebody the player has blocked reads as "none"; card tells of the block in a
  // field of its own.
  return own != BLOCKED && tie(service, other, player) == ASKED ? "incoming" : "none";
}

bool plays_now(Service& service, const std::string& player) {
  // A session that has ended no longer counts, however lately it was used.
  const auto rows = service.database.ask("SELECT max(used) AS used FROM sessions WHERE player = ? AND ended = ''", player);
  return lately(rows[0]["used"].whole(), HERE);
}

// What others may know of a player.
Value about(Service& service, const Value& account) {
  const std::string id = account["player"].text();
  const Player& player = service.player(id);
  const records::Seen best = records::seen(service, player);
  Value all = dict_of("uid", account["uid"], "name", account["name"], "online", plays_now(service, id), "hero", best.hero, "level", player.state["account"]["level"].whole(1), "cp", best.power,
                      "guild", guilds::named(service, id)["name"].text(), "country", account["country"].text());
  if (account["tag"].is_text()) all.set("tag", account["tag"]);
  if (player.state["player_portrait"].is_dict()) all.set("portrait", player.state["player_portrait"]);
  return all;
}

Value card(Service& service, const Player& asking, const Value& account) {
  Value all = about(service, account);
  const std::string other = account["player"].text();
  all.set("friend", relation(service, asking.id, other));
  all.set("blocked", tie(service, asking.id, other) == BLOCKED);
  return all;
}

Value account_of(Service& service, const std::string& uid, const std::string& name) {
  // Names are compared by their lower-case key, as in send. An account that has no name yet is not
  // found, even by its uid.
  const auto found = service.database.ask("SELECT * FROM accounts WHERE name IS NOT NULL AND (uid = ? OR name_key = ?)", uid, text::lower(text::trim(name)));
  return found.empty() ? Value() : found[0];
}

Reply player(Service& service, const Player& asking, const Request& request) {
  const Value account = account_of(service, parameter(request.query, "uid"), parameter(request.query, "name"));
  if (account.is_none()) return Service::refusal(404, refusals::NO_SUCH_PLAYER);
  return {200, card(service, asking, account)};
}

Reply search(Service& service, const Player& asking, const Request& request) {
  const std::string wanted = text::lower(text::trim(parameter(request.query, "name")));
  // instr finds an empty text in any name, so an empty search would match everybody.
  if (wanted.empty()) return Service::refusal(400, refusals::INVALID);
  Value players = Value::list();
  // A uid must match as a whole, while a name may match in part.
  for (const Value& account : service.database.ask("SELECT * FROM accounts WHERE player <> ? AND name IS NOT NULL AND (uid = ? OR instr(name_key, ?) > 0) ORDER BY name_key LIMIT ?", asking.id, wanted, wanted, FOUND))
    players.push(about(service, account));
  return {200, dict_of("players", players)};
}

Reply friends(Service& service, const Player& asking, const Request&) {
  // `own` is the column that holds the asking player, `other` the one whose accounts are listed.
  // Swapping them turns the requests he made into those made to him.
  auto all = [&](const char* own, const char* other, const char* kind) {
    Value players = Value::list();
    const std::string sql = std::string("SELECT a.* FROM ties t JOIN accounts a ON a.player = t.") + other + " WHERE t." + own + " = ? AND t.kind = ? ORDER BY a.name_key LIMIT ?";
    // The check matters for incoming requests: a blocked player can still ask, and his row would
    // show up here. The other lists rest on the asking player's own tie, and he has one kind for
    // each person.
    for (const Value& account : service.database.ask(sql.c_str(), asking.id, kind, LISTED))
      if (std::string_view(kind) == BLOCKED || !is_blocked(service, account["player"].text(), asking.id)) players.push(about(service, account));
    return players;
  };
  return {200, dict_of("friends", all("player", "other", FRIEND), "outgoing", all("player", "other", ASKED), "incoming", all("other", "player", ASKED),
                       "blocked", all("player", "other", BLOCKED), "limit", FRIENDS)};
}

bool full(Service& service, const std::string& player) {
  // Requests still open do not count, so a list can fill up between asking and accepting.
  return service.database.ask("SELECT count(*) AS friends FROM ties WHERE player = ? AND kind = 'friend'", player)[0]["friends"].whole() >= FRIENDS;
}

// Whatever is so already succeeds without a change. Who is blocked hears nothing of it: what he asks for leads nowhere.
Reply relate(Service& service, const Player& asking, const Request& request) {
  if (first_setup::owed(service, asking.id)) return Service::refusal(403, refusals::TERMS_OWED);
  const Value account = account_of(service, request.body["uid"].text(), "");
  const std::string &me = asking.id, other = account["player"].text(), &path = request.path;
  if (account.is_none() || other == me) return Service::refusal(404, refusals::NO_SUCH_PLAYER);
  // Both directions are read once, before any change, and the branches below judge by that state.
  const std::string own = tie(service, me, other), theirs = tie(service, other, me);
  const bool accepts = path == "/chat/friend/accept" || path == "/chat/friend/add";
  // Adding somebody who has already asked makes both friends at once. Accepting where nobody asked
  // changes nothing, and neither works on a player one has blocked.
  if (accepts && own != FRIEND && own != BLOCKED) {
    if (full(service, me)) return Service::refusal(409, "Your friend list is full");
    // A friendship is two rows, one for either side, so both lists need room.
    if (theirs == ASKED && full(service, other)) return Service::refusal(409, "Their friend list is full");
    if (theirs == ASKED) {
      bind(service, me, other, FRIEND);
      bind(service, other, me, FRIEND);
    } else if (path == "/chat/friend/add") {
      bind(service, me, other, ASKED);
    }
  }
  // Declining deletes the row of the one who asked, not one's own.
  if (path == "/chat/friend/decline" && theirs == ASKED) part(service, other, me);
  // This also takes back a request of one's own. A friendship ends on both sides, but a block set
  // by either stays.
  if (path == "/chat/friend/remove" && own != BLOCKED) {
    part(service, me, other);
    if (theirs == FRIEND) part(service, other, me);
  }
  if (path == "/chat/block") {
    bind(service, me, other, BLOCKED);
    // The other's friendship or request goes, but his own block must stay, or blocking and
    // unblocking him would lift it.
    if (theirs != BLOCKED) part(service, other, me);
  }
  if (path == "/chat/unblock" && own == BLOCKED) part(service, me, other);
  // card reads the ties anew and so shows them as they are after the change.
  return {200, dict_of("player", card(service, asking, account))};
}

}  // namespace

Value news(Service& service, const std::string& player, int64_t after) {
  // A block hides lines in both directions, in the guild and among the announcements too. The
  // question marks are filled by position, so a new condition must keep the order of the values
  // passed below.
  const std::string readable =
      " WHERE l.id > ? AND NOT l.hidden AND (l.channel IN ('All', 'System') OR l.player = ? OR l.to_player = ? OR (l.channel = 'Guild' AND l.guild = ?))"
      " AND NOT EXISTS (SELECT 1 FROM ties t WHERE t.kind = 'blocked' AND ((t.player = ? AND t.other = l.player) OR (t.player = l.player AND t.other = ?)))"
      " ORDER BY l.id DESC LIMIT ?";
  // The newest lines are picked first so that the limit cuts off the old ones; the loop below
  // turns them round, oldest first. With `after` at 0 a reader gets up to 50, later up to 500.
  const auto rows = service.database.ask((LINES + readable).c_str(), after, player, player, guilds::named(service, player)["id"].id(), player, player, after > 0 ? KEPT : AT_ONCE);
  Value messages = Value::list(), hidden = Value::list();
  for (auto row = rows.rbegin(); row != rows.rend(); ++row) messages.push(message(*row, player));
  // Ids of withdrawn lines are sent whatever `after` is, because the reader may have received
  // those lines before.
  for (const Value& row : service.database.ask("SELECT id FROM chat_lines WHERE hidden")) hidden.push(row["id"]);
  // `last` also covers lines that this player may not read, so a next poll from there does not go
  // over them again.
  return dict_of("messages", messages, "hidden", hidden, "last", service.database.ask("SELECT max(id) AS last FROM chat_lines")[0]["last"].whole());
}

void note_cards(Value& own, const std::string& operation, const Value& result) {
  struct Source { const char *operation, *name; };
  constexpr Source SOURCES[] = {{"player_profile.draw_cards", "pack"}, {"pass_rules.open_packs", "box"}, {"fusion_rules.", "fusion"}};
  // Operations are compared by their beginning, so "fusion_rules." stands for a whole group of
  // them.
  const auto source = std::find_if(std::begin(SOURCES), std::end(SOURCES), [&operation](const Source& one) { return text::begins(operation, one.operation); });
  if (source == std::end(SOURCES) || !result.is_list()) return;
  Value rare = Value::list();
  for (const Value& card : result.items()) {
    const std::string& tier = card["tier_id"].text();
    // A card without `success` counts as won; one marked false is not told of. `count` is the size
    // of the whole draw: ten cards with one "ur" leave one entry with count 10.
    if ((tier == "ssr" || tier == "ur") && card["hero_id"].is_text() && card["success"].flag(true))
      rare.push(dict_of("tier", tier, "hero_id", card["hero_id"], "source", source->name, "count", result.size()));
  }
  // Set even when nothing rare was drawn, so a new draw replaces what was not yet revealed.
  own.set(RARE, rare);
}

// The tie belongs to `by`, so the two names change places in the call.
bool is_blocked(Service& service, const std::string& player, const std::string& by) { return tie(service, by, player) == BLOCKED; }

// The line is hidden and not deleted, so that news can name its id to those who already have it.
void withdraw(Service& service, int64_t line) { service.database.ask("UPDATE chat_lines SET hidden = 1 WHERE id = ?", line); }

void join(Service& service) {
  // AUTOINCREMENT never gives an id twice, which the `after` of a poll relies on.
  service.database.ask("CREATE TABLE IF NOT EXISTS chat_lines (id INTEGER PRIMARY KEY AUTOINCREMENT, channel TEXT, player TEXT, text TEXT, to_player TEXT, guild TEXT, at REAL, hidden INTEGER)");
  service.database.ask("CREATE TABLE IF NOT EXISTS ties (player TEXT, other TEXT, kind TEXT, PRIMARY KEY (player, other))");
  service.database.ask("CREATE TABLE IF NOT EXISTS chat_cards (line INTEGER PRIMARY KEY, card TEXT)");
  service.on("GET /chat/poll", poll);
  service.on("POST /chat/rare/reveal", reveal);
  service.on("POST /chat/send", send);
  for (const char* path : {"GET /chat/player", "GET /players/find"}) service.on(path, player);
  service.on("GET /chat/search", search);
  service.on("GET /chat/friends", friends);
  // relate tells these paths apart by request.path, so a new one needs a branch there.
  for (const char* path : {"/chat/friend/add", "/chat/friend/accept", "/chat/friend/decline", "/chat/friend/remove", "/chat/block", "/chat/unblock"})
    service.on(std::string("POST ") + path, relate);
}

}  // namespace chat
