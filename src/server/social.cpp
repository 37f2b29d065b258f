#include "server/social.h"
#include "base/clocks.h"
#include "base/files.h"
#include "base/json.h"
#include "base/text.h"
#include "base/typed_text.h"
#include "game/rules/guild_rules.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/progression_rules.h"
#include "game/rules/refusals.h"
#include "game/rules/social_rewards.h"
#include "server/accounts.h"
#include "server/guilds.h"
#include "server/raids.h"
#include "server/records.h"
#include "server/topic.h"

namespace social {
namespace {

using namespace topic;

constexpr const char *FOUND = "/guild/create", *PLAYED = "/quest/event", *SKILLS = "/guild/talent/";

Value nothing(Service&, const std::string&, const Value&) { return Value::dict(); }

// What a game without a server has played. It tells it again when the answer was lost.
Value played(Service& service, const std::string& player, const Value& event) {
  if (first_time(service, player, "event " + event["id"].text())) guilds::count(service, player, event);
  return Value::dict();
}

const std::map<std::string, Wish> WISHES = {
    {"/status", nothing}, {PLAYED, played},
    {"/world/claim", raids::claim}, {"/raid/start", raids::start}, {"/raid/finish", raids::finish},
    {"/guild/list", guilds::list}, {FOUND, guilds::found}, {"/guild/join", guilds::enter}, {"/guild/request/cancel", guilds::cancel},
    {"/guild/leave", guilds::leave}, {"/guild/settings", guilds::set_join_mode}, {"/guild/notice", guilds::set_notice},
    {"/guild/quest/claim", guilds::claim_quest}, {"/guild/promote", guilds::promote}, {"/guild/vice", guilds::set_vice},
    {"/guild/kick", guilds::kick}, {"/guild/request/accept", guilds::accept}, {"/guild/request/reject", guilds::reject},
    {"/guild/boss/open", guilds::open_boss}, {"/guild/boss/claim", guilds::claim_boss},
    {"/guild/talent/upgrade", guilds::upgrade_skill}, {"/guild/talent/select", guilds::select_skill},
};

void know(Service& service, const std::string& player, const Value& account, const std::string& hero) {
  service.database.ask("INSERT INTO social_players VALUES (?, ?, ?, ?, ?, ?) ON CONFLICT (player) DO UPDATE SET name = excluded.name,"
                       " hero = CASE excluded.hero WHEN '' THEN hero ELSE excluded.hero END, uid = excluded.uid, tag = excluded.tag, seen = excluded.seen",
                       player, account["name"], hero, account["uid"], account["tag"], now());
}

// A guild's members see whose face a player has and how strong they are. It is worked out anew when the record has changed, or what
// the guild adds.
void weigh(Service& service, const Player& player) {
  const std::string stands = std::to_string(player.revision) + " " + json::write(guilds::skills(service, player.id));
  const auto known = service.database.ask("SELECT revision FROM social_powers WHERE player = ?", player.id);
  if (!known.empty() && known[0]["revision"].text() == stands) return;
  const records::Seen seen = records::seen(service, player);
  service.database.ask("INSERT OR REPLACE INTO social_powers VALUES (?, ?, ?)", player.id, stands, seen.power);
  service.database.ask("UPDATE social_players SET hero = ? WHERE player = ?", seen.hero, player.id);
}

void weigh_guild(Service& service, const std::string& player) {
  const char* members = "SELECT player FROM guild_members WHERE guild = (SELECT guild FROM guild_members WHERE player = ?)";
  for (const Value& member : service.database.ask(members, player)) weigh(service, service.player(member["player"].text()));
}

// Every reply says how things stand, so that no page has to ask twice.
Value answer(Service& service, const std::string& player, const std::string& route, const Value& payload) {
  const auto wish = WISHES.find(route);
  if (wish == WISHES.end()) return refusal("Not found");
  const Value own = wish->second(service, player, payload);
  if (own.has("error")) return own;
  Value items = Value::dict();
  for (const Value& row : service.database.ask("SELECT item, amount FROM social_earned WHERE player = ?", player)) items.set(row["item"].text(), row["amount"]);
  const int64_t crystals = items["crystals"].whole();
  items.erase("crystals");
  Value reply = dict_of("player_id", player, "day", progression_rules::day(), "week", week(), "server_time", clocks::unix_time(),
                        "earned_crystals", crystals, "earned_items", items);
  raids::describe(service, player, reply);
  guilds::describe(service, player, reply);
  for (const auto& [name, value] : own.entries()) reply.set(name, value);
  return reply;
}

// ---- behind the game's server ----

// A guild's quests count what its members play: whatever has grown in a record since it was last looked at.
bool count_play(Service& service, Player& player) {
  const Value daily = player.state["daily"], before = player.own["counted"];
  const bool same_day = before["day"] == daily["day"];
  Value now = dict_of("day", daily["day"]), grown = Value::dict();
  for (const auto& [counter, quest] : {std::pair("wins", "missions"), std::pair("kills", "kills"), std::pair("draws", "draws"), std::pair("hunts", "hunts")}) {
    const int64_t count = daily[counter].whole(), more = count - (same_day ? before[counter].whole() : 0);
    now.set(counter, count);
    if (more > 0) grown.set(quest, more);
  }
  if (grown.empty()) return false;
  player.own.set("counted", now);
  guilds::count(service, player.id, grown);
  return true;
}

Reply behind_server(Service& service, const Player& asking, const Request& request) {
  const std::string& route = request.body["route"].text();
  const Value& payload = request.body["payload"];
  if (route == PLAYED) return Service::refusal(404, "Not found");  // their records say what they have played
  Player next = asking;
  know(service, next.id, accounts::of(service, next.id), "");
  weigh(service, next);
  if (route == "/raid/start" && !next.state["owned_heroes"].lists(payload["hero"].text())) return Service::refusal(409, "Hero not owned");
  const bool pays = route == FOUND && !was_done(service, next.id, guilds::founding(payload));
  const bool counted = count_play(service, next);
  const Value reply = answer(service, next.id, route, payload);
  if (reply.has("error")) return {409, reply};
  if (text::begins(route, SKILLS)) weigh_guild(service, next.id);

  const Value before = next.state;
  const bool credited = social_rewards::credit_rewards(next.state, reply);
  if (!credited) next.state = before;                  // it has rolled the day over at most
  if (pays && !outpost_shop::spend_cash(next.state, guild_rules::CREATION_COST)) return Service::refusal(409, refusals::NO_CASH);
  const bool changed = credited || pays;
  next.revision += changed;
  if (changed || counted) service.keep(next);
  if (changed) return service.with_record(next, dict_of("reply", reply));
  return {200, dict_of("reply", reply, "revision", next.revision)};
}

// ---- for a game without a server ----

Reply health(Service&, const Request&) {
  return {200, dict_of("service", "zombie-local-social-v1", "code_time", files::modified("/proc/self/exe"))};
}

Reply shut_down(Service& service, const Request&) {
  if (!service.of_one_game) return Service::refusal(404, "Not found");
  service.ended = true;
  return {};
}

void introduce(Service& service, const std::string& player, const Value& self) {
  know(service, player, dict_of("name", typed_text::one_line(self["name"].text(), guild_rules::LONGEST_NAME)), self["hero"].text());
}

Reply sign_up(Service& service, const Request& request) {
  if (!service.of_one_game) return Service::refusal(404, "Not found");  // they would get for nothing what others pay for
  const std::string player = service.add_player(Value::dict());
  introduce(service, player, request.body);
  return {200, dict_of("token", service.open_session(player, true), "player_id", player)};
}

// Such a game pays by itself. Whoever has a record here pays with that, by the other path, and is not let in by this one.
Reply alone(Service& service, const Player& asking, const Request& request) {
  const std::string player = asking.id;
  if (request.body.has("name") && request.path == "/status") introduce(service, player, request.body);
  const Value reply = answer(service, player, request.path, request.body);
  return {reply.has("error") ? 409 : 200, reply};
}

}  // namespace

void join(Service& service) {
  service.database.ask("CREATE TABLE IF NOT EXISTS social_players (player TEXT PRIMARY KEY, name TEXT, hero TEXT, uid TEXT, tag TEXT, seen INTEGER)");
  service.database.ask("CREATE TABLE IF NOT EXISTS social_powers (player TEXT PRIMARY KEY, revision INTEGER, power INTEGER)");
  service.database.ask("CREATE TABLE IF NOT EXISTS social_done (player TEXT, what TEXT, PRIMARY KEY (player, what))");
  service.database.ask("CREATE TABLE IF NOT EXISTS social_earned (player TEXT, item TEXT, amount INTEGER, PRIMARY KEY (player, item))");
  raids::prepare(service);
  guilds::prepare(service);
  service.on("POST /social", behind_server);
  service.on("POST /health", health);
  service.on("POST /register", sign_up);
  service.on("POST /shutdown", shut_down);
  for (const auto& [route, wish] : WISHES) service.on("POST " + route, alone, Service::Whose::GAME_ALONE);
}

Value refusal(const std::string& reason) { return dict_of("error", reason); }

bool was_done(Service& service, const std::string& player, const std::string& what) {
  return !service.database.ask("SELECT what FROM social_done WHERE player = ? AND what = ?", player, what).empty();
}

bool first_time(Service& service, const std::string& player, const std::string& what) {
  if (was_done(service, player, what)) return false;
  service.database.ask("INSERT INTO social_done VALUES (?, ?)", player, what);
  return true;
}

void award(Service& service, const std::string& player, const Value& items) {
  for (const auto& [item, amount] : items.entries())
    service.database.ask("INSERT INTO social_earned VALUES (?, ?, ?) ON CONFLICT (player, item) DO UPDATE SET amount = amount + excluded.amount", player, item, amount);
}

std::string week(int before) {
  return progression_rules::day(double(start_of(monday() - 7 * before)));
}

}  // namespace social
