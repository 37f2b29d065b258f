/*
 * Keeps each guild as one JSON record and carries out what its members ask. A change takes one
 * path: of() or by_id() reads a copy, the rules are checked, the copy is altered and keep() writes
 * it back whole; a return before keep() leaves the stored record as it was. guild_members tells
 * which guild a player is in and has to agree with the members in the record, so both change in
 * the same call. Quests and bosses are filed under a day or week and start afresh with the next.
 * prepare() makes the tables and comes first.
 */
#include "server/guilds.h"
#include <algorithm>
#include "base/clocks.h"
#include "base/json.h"
#include "base/text.h"
#include "base/typed_text.h"
#include "game/rules/guild_rules.h"
#include "game/rules/guild_talents.h"
#include "game/rules/progression_rules.h"
#include "server/accounts.h"
#include "server/raids.h"
#include "server/social.h"
#include "server/topic.h"

namespace guilds {
namespace {

using namespace topic;
using guild_rules::Right;
using social::refusal;

constexpr const char* NOT_ALLOWED = "Social operation not allowed";
constexpr int64_t AWAY = 6 * 3600, REQUEST_HOLDS = 7 * clocks::DAY, ONLINE = 120;  // seconds
constexpr int POINTS_A_LEVEL = 5;
constexpr int64_t MOST_AT_ONCE = 1'000'000;            // of any deed, however much a game tells
constexpr size_t EVENTS_KEPT = 20;                     // changes of its buffs; a game looks every few seconds

// `deed` is what is counted, `id` what is claimed. Two quests may share a deed: "missions" has a
// target of 10 for the day and 50 for the week, and the two periods are counted apart. The targets
// are for the whole guild, and the xp goes to the guild.
struct Quest { const char *id, *deed; bool daily; int64_t target, xp; };
constexpr Quest QUESTS[] = {
    {"daily_missions", "missions", true,  10,     50},
    {"daily_kills",    "kills",    true,  3'000,  50},
    {"daily_world",    "world",    true,  3,      50},
    {"draws",          "draws",    true,  10,     40},
    {"hunts",          "hunts",    true,  5,      40},
    {"missions",       "missions", false, 50,     200},
    {"kills",          "kills",    false, 20'000, 200},
    {"raids",          "raids",    false, 15,     200},
};

// Bosses that are not live are still listed for the game, but open_boss() refuses them.
struct Boss { const char *id, *name, *thai; bool live; };
constexpr Boss BOSSES[] = {{"gatetitan", "Golem", "โกเลม", false},
                           {"gatequeen", "Violetta, Queen of the Dimension Gate", "วิโอเลตตา ราชินีประตูมิติ", true},
                           {"voiddragon", "Dragon", "มังกร", false}};
bool is_live(const std::string& id) { return std::any_of(std::begin(BOSSES), std::end(BOSSES), [&id](const Boss& boss) { return boss.live && id == boss.id; }); }

// `damage` multiplies what a tier needs and `reward` its crystals; `guild_level` is what the guild
// must have reached to choose it.
struct BossLevel { int level, guild_level; double damage, reward; };
// Keep these in order and without gaps: a level is looked up as LEVELS[level - 1].
constexpr BossLevel LEVELS[] = {{1, 1, 1, 1}, {2, 3, 2, 1.5}, {3, 5, 4, 2}, {4, 7, 8, 2.5}, {5, 10, 16, 3}};
struct Tier { double damage; int64_t crystals; };
// At boss level 3 the first tier needs 250,000 * 4 = 1,000,000 damage and gives 30 * 2 = 60
// crystals.
constexpr Tier TIERS[] = {{250e3, 30}, {1e6, 60}, {4e6, 120}, {15e6, 240}};  // four beginners deal the first in two evenings
// These grow with the number of the level, not with its reward scale: level 3 gives 1,500 gold and
// 60 iron for each tier.
constexpr int64_t GOLD = 500, IRON = 20;               // of each tier, times the level

// {name, icon, xp, notice, join_mode, members: {id: {role, joined}}, requests: {id: created}, counts: {day, week}, bosses: {week: {boss, level}},
//  talents, active_buffs, spent, buff_events}
struct Guild {
  // Empty when there is no guild, which is what the test as a bool asks. A Guild is a copy of its
  // row: two copies of the same guild do not see each other's changes, and the one kept last wins.
  std::string id;
  Value record;
  explicit operator bool() const { return !id.empty(); }
  std::string role(const std::string& player) const { return record["members"][player]["role"].text(); }
  bool has(const std::string& player) const { return record["members"].has(player); }
  // Membership is asked first, so a stranger's empty role does not reach the rules. Without a
  // guild this is false too, so callers need no test of their own.
  bool may(const std::string& player, Right right) const { return has(player) && guild_rules::may(role(player), right); }
  int level() const { return guild_rules::level_of(record["xp"].whole()).level; }
  bool full() const { return record["members"].size() >= size_t(guild_rules::MAX_MEMBERS); }
};

Guild by_id(Service& service, const std::string& id) {
  const auto rows = service.database.ask("SELECT record FROM guilds WHERE id = ?", text::to_whole(id));
  return rows.empty() ? Guild() : Guild{id, json::read_object(rows[0]["record"].text())};
}

Guild of(Service& service, const std::string& player) {
  const auto rows = service.database.ask("SELECT guild FROM guild_members WHERE player = ?", player);
  // A row that points to a guild no longer there also gives an empty Guild.
  return rows.empty() ? Guild() : by_id(service, rows[0]["guild"].id());
}

// Writes the whole record, so `guild` must come from a read with no other write to that row since,
// or that write is lost. The empty dictionary is what callers pass on as success.
Value keep(Service& service, const Guild& guild) {
  service.database.ask("UPDATE guilds SET record = ? WHERE id = ?", json::write(guild.record), text::to_whole(guild.id));
  return Value::dict();
}

// Whoever is in asks nobody else any more, so no other guild can take them when they have just left this one.
void forget_requests(Service& service, const std::string& player, const std::string& but_at) {
  // The search finds the id anywhere in the JSON and just narrows the rows; erase() then tells
  // whether there was a request. `but_at` is left out because the caller holds that guild in
  // memory and its own keep() would overwrite a change made here.
  for (const Value& row : service.database.ask("SELECT id, record FROM guilds WHERE instr(record, ?) > 0", player)) {
    Guild other{row["id"].id(), json::read_object(row["record"].text())};
    if (other.id != but_at && other.record.erase("requests", player)) keep(service, other);
  }
}

// The tables are written at once, but the record is changed in memory only: the caller has to
// keep() the guild afterwards, or the two disagree. Joining also ends the wait after leaving an
// earlier guild.
void add_member(Service& service, Guild& guild, const std::string& player, const char* role) {
  forget_requests(service, player, guild.id);
  guild.record.set("members", player, dict_of("role", role, "joined", now()));
  guild.record.erase("requests", player);
  service.database.ask("INSERT OR REPLACE INTO guild_members VALUES (?, ?)", player, text::to_whole(guild.id));
  service.database.ask("DELETE FROM guild_left WHERE player = ?", player);
}

int64_t away_until(Service& service, const std::string& player) {
  // The upper bound is for a clock that was set back. Somebody who leaves at 12:00 waits until
  // 18:00; if the clock then shows the day before, 18:00 is more than six hours ahead and holds
  // nobody.
  const auto rows = service.database.ask("SELECT until FROM guild_left WHERE player = ? AND until > ? AND until <= ?", player, now(), now() + AWAY);
  return rows.empty() ? 0 : rows[0]["until"].whole();
}

// Nothing means that he may join. The wait is told with its own code and its end, so that a game
// can show how long it lasts.
Value why_not(Service& service, const std::string& player) {
  if (of(service, player)) return refusal("Leave your current guild first");
  const int64_t until = away_until(service, player);
  return until ? dict_of("error", "You left a guild recently", "code", "guild_cooldown", "until", until) : Value();
}

// Somebody without a row is shown by his id alone. `power` is left out when it is not known, which
// is not the same as 0. The inner query renames its player column, so that `player` in the
// condition means one column.
Value seen_as(Service& service, const std::string& player) {
  const auto rows = service.database.ask("SELECT * FROM social_players LEFT JOIN (SELECT player AS weighed, power FROM social_powers) ON weighed = player WHERE player = ?", player);
  if (rows.empty()) return dict_of("id", player);
  const Value& row = rows[0];
  Value seen = dict_of("id", player, "name", row["name"].text(), "hero", row["hero"].text(), "uid", row["uid"].text(), "tag", row["tag"].text(),
                       "online", lately(row["seen"].whole(), ONLINE));
  if (!row["power"].is_none()) seen.set("power", row["power"]);
  return seen;
}

// Of all its members; none where nobody knows how strong they are.
Value power_of(Service& service, const std::string& guild) {
  // sum() gives one row even when nothing matches, with NULL in it, so [0] is there and reads as
  // none. Members whose power is not known add nothing.
  return service.database.ask("SELECT sum(power) AS power FROM social_powers JOIN guild_members USING (player) WHERE guild = ?", text::to_whole(guild))[0]["power"];
}

// A request older than seven days counts as none although it still stands in the record. Asking
// again writes a new time.
bool asks(const Guild& guild, const std::string& player) {  // to be let in
  const Value& created = guild.record["requests"][player];
  return !created.is_none() && lately(created.whole(), REQUEST_HOLDS);
}

// ---- quests ----

const char* period(bool daily) { return daily ? "day" : "week"; }
// Gives a copy: once the period is over it is a new one with nothing but the key, so the counts
// and the claimed quests drop out together. Nothing is stored until the caller puts it back into
// the record.
Value counts(const Guild& guild, bool daily) {
  const Value& known = guild.record["counts"][period(daily)];
  const std::string key = daily ? progression_rules::day() : social::week();
  // The keys compare as text, and a week of "2026-03-02" comes before "2026-03-09". A key later
  // than now is kept, unless it is so far ahead that it would block the counting.
  const bool over = known["key"].text() < key || progression_rules::is_far_ahead(known["key"].text());  // a clock that went back gives nothing twice
  return over ? dict_of("key", key) : known;
}

// The count is shown as it is and may pass the target. Claiming does not lower it.
Value quests(const Guild& guild) {
  Value all = Value::list();
  for (const Quest& quest : QUESTS) {
    const Value counted = counts(guild, quest.daily);
    const int64_t count = counted[quest.deed].whole();
    all.push(dict_of("id", quest.id, "period", quest.daily ? "daily" : "weekly", "count", count, "target", quest.target, "xp", quest.xp,
                     "complete", count >= quest.target, "claimed", counted["claimed"].lists(quest.id)));
  }
  return all;
}

// ---- the week's boss ----

Value damage_in(Service& service, const Guild& guild, const std::string& week) {  // by player, the most first
  // Adds up the fights of each player that have a damage entered. It goes by the fights and not by
  // the members, so what somebody dealt stays in the guild's total after he has left.
  Value ranking = Value::list();
  for (const Value& row : service.database.ask("SELECT player, sum(damage) AS dealt FROM raids WHERE kind = 'guild' AND guild = ? AND week = ? AND damage IS NOT NULL"
                                               " GROUP BY player ORDER BY dealt DESC", guild.id, week)) {
    Value line = seen_as(service, row["player"].text());
    line.set("damage", row["dealt"]);
    ranking.push(line);
  }
  return ranking;
}

double total(const Value& ranking) {
  double all = 0;
  for (const Value& line : ranking.items()) all += line["damage"].real();
  return all;
}
bool fought(const Value& ranking, const std::string& player) {
  const auto lines = ranking.items();
  return std::any_of(lines.begin(), lines.end(), [&player](const Value& line) { return line["id"].text() == player; });
}

// Once a week, in whatever guild: nobody goes from one to the next and takes what each has reached.
std::string claimed_as(const std::string& week, int64_t tier) { return "guild boss " + week + " " + std::to_string(tier); }

// `damage` is the total of the guild, so `reached` is the same for all its members, while
// `claimed` is about this player. Tiers count from 0, and that number is part of the text under
// which a claim is remembered: another order of TIERS would mix up claims already made.
Value tiers(Service& service, const Guild& guild, const std::string& player, const std::string& week, double damage) {
  // A week without a choice counts as level 1. The clamp keeps the index inside LEVELS whatever
  // stands in the record.
  const int64_t chosen = std::clamp<int64_t>(guild.record["bosses"][week]["level"].whole(1), 1, std::size(LEVELS));
  const BossLevel& level = LEVELS[chosen - 1];
  Value all = Value::list();
  for (size_t i = 0; i < std::size(TIERS); i++) {
    const double needs = TIERS[i].damage * level.damage;
    all.push(dict_of("tier", i, "damage", needs, "crystals", int64_t(double(TIERS[i].crystals) * level.reward), "items", dict_of("coins", GOLD * chosen, "iron", IRON * chosen),
                     "reached", damage >= needs, "claimed", social::was_done(service, player, claimed_as(week, int64_t(i)))));
  }
  return all;
}

// Adds the fields about the boss to what shown_to() made. Until somebody has opened one, "boss"
// holds the gatequeen at level 1 as a suggestion, and "boss_open" and "chosen" tell that it is no
// more than that.
void add_boss(Service& service, const Guild& guild, const std::string& player, Value& shown) {
  const std::string week = social::week(), last = social::week(1);
  const Value pick = guild.record["bosses"][week], ranking = damage_in(service, guild, week), before = damage_in(service, guild, last);
  Value levels = Value::list(), bosses = Value::list();
  for (const Boss& boss : BOSSES) bosses.push(dict_of("id", boss.id, "live", boss.live, "name", boss.name, "name_th", boss.thai));
  for (const BossLevel& rule : LEVELS)
    levels.push(dict_of("level", rule.level, "guild_level", rule.guild_level, "unlocked", guild.level() >= rule.guild_level, "damage_scale", rule.damage,
                        "reward_scale", rule.reward, "gold", GOLD * rule.level, "iron", IRON * rule.level));
  shown.set("boss_open", pick.is_dict());
  shown.set("boss", dict_of("boss", pick["boss"].text("gatequeen"), "level", pick["level"].whole(1), "chosen", pick.is_dict()));
  shown.set("bosses", bosses);
  shown.set("boss_levels", levels);
  shown.set("boss_milestones", tiers(service, guild, player, week, total(ranking)));
  // Last week's tiers are shown to those who fought then, as claim_boss() still pays them out for
  // one week more.
  if (fought(before, player)) shown.set("boss_last_week", dict_of("week", last, "milestones", tiers(service, guild, player, last, total(before))));
  shown.set("boss_fought", fought(ranking, player));
  shown.set("boss_damage", total(ranking));
  shown.set("boss_joined", ranking.size());
  // The week's first midnight is one in the game's zone. Taking off the zone makes it unix time,
  // and seven days later the next week begins.
  shown.set("boss_reset_at", clocks::unix_time(week + "T00:00:00") - clocks::GAME_ZONE + 7 * clocks::DAY);
  shown.set("ranking", ranking);
  shown.set("my_boss", raids::own_score(service, player, guild.id, week));
}

// ---- the record as its members see it ----

Value shown_to(Service& service, const Guild& guild, const std::string& player) {
  // Splits the xp into the level, what is left over within it and what the next one needs.
  const guild_rules::Level level = guild_rules::level_of(guild.record["xp"].whole());
  Value members = Value::list(), requests = Value::list();
  std::string leader;
  for (const auto& [id, member] : guild.record["members"].entries()) {
    Value one = seen_as(service, id);
    one.set("role", member["role"]);
    members.push(one);
    if (member["role"].text() == "leader") leader = id;
  }
  // Others get an empty list, so they do not learn who has asked.
  if (guild.may(player, Right::REQUESTS)) {
    for (const auto& [id, created] : guild.record["requests"].entries()) {
      if (!asks(guild, id)) continue;
      Value one = seen_as(service, id);
      if (one.has("power")) one.set("cp", one["power"]);
      one.set("created", created);
      one.set("country", accounts::of(service, id)["country"].text());
      // The level comes from the player's own state and is left out when that has none.
      if (const Value level = service.player(id).state["account"]["level"]; !level.is_none()) one.set("level", level);
      requests.push(one);
    }
  }
  Value shown = dict_of("id", guild.id, "name", guild.record["name"], "icon", guild.record["icon"], "level", level.level, "level_xp", level.rest, "next_xp", level.need,
                        "leader", leader, "members", members, "member_count", members.size(), "limit", guild_rules::MAX_MEMBERS, "notice", guild.record["notice"].text(),
                        "join_mode", guild.record["join_mode"], "my_role", guild.role(player), "vice_max", guild_rules::VICE_MAX, "quests", quests(guild));
  if (const Value power = power_of(service, guild.id); !power.is_none()) shown.set("power", power);
  shown.set("requests", requests);
  shown.set("talents", guild.record["talents"]);
  shown.set("active_buffs", guild.record["active_buffs"]);
  shown.set("buff_events", guild.record["buff_events"]);
  // Five points a level, less those spent: level 3 with 12 spent leaves 3. It does not go below 0.
  shown.set("talent_points", std::max<int64_t>(0, POINTS_A_LEVEL * level.level - guild.record["spent"].whole()));
  return shown;
}

// Whoever is meant by a wish about a member.
std::string meant(const Value& payload) { return payload["player"].id(); }

// The first entry is heir until a vice comes, and a vice is not replaced by a later one. With a
// member, a vice and another vice in this order, the first vice leads. There must be somebody
// left, as an empty heir would be entered as a member; leave() closes an empty guild before it
// gets here.
void hand_over(Guild& guild) {
  std::string heir;
  for (const auto& [id, member] : guild.record["members"].entries()) if (heir.empty() || (member["role"].text() == "vice" && guild.role(heir) != "vice")) heir = id;
  guild.record.set("members", heir, "role", "leader");
}

}  // namespace

void prepare(Service& service) {
  // No number comes twice: what was said and won in a guild that has closed is nobody else's.
  service.database.ask("CREATE TABLE IF NOT EXISTS guilds (id INTEGER PRIMARY KEY AUTOINCREMENT, record TEXT)");
  // The player is the key, so nobody can be in two guilds.
  service.database.ask("CREATE TABLE IF NOT EXISTS guild_members (player TEXT PRIMARY KEY, guild INTEGER)");
  service.database.ask("CREATE TABLE IF NOT EXISTS guild_left (player TEXT PRIMARY KEY, until INTEGER)");
}

void describe(Service& service, const std::string& player, Value& status) {
  status.set("guild_cooldown_until", away_until(service, player));
  // For those without a guild this 0 stands. Members get what is left of today's tries further
  // down.
  status.set("remaining", "guild", 0);
  const Guild guild = of(service, player);
  if (!guild) return;
  Value shown = shown_to(service, guild, player);
  add_boss(service, guild, player, shown);
  status.set("guild", shown);
  status.set("remaining", "guild", std::max(0, guild_rules::GUILD_TRIES - raids::fights(service, player, "guild", progression_rules::day())));
}

void lay_into(Service& service, const std::string& player, Value& state) {
  // Without the boss, whose rankings describe() works out from the fights.
  if (const Guild guild = of(service, player)) state.set("online_guild", shown_to(service, guild, player));
}

Value skills(Service& service, const std::string& player) {
  const Guild guild = of(service, player);
  return guild ? dict_of("level", guild.level(), "talents", guild.record["talents"], "active_buffs", guild.record["active_buffs"]) : Value();
}

Value named(Service& service, const std::string& player) {
  const Guild guild = of(service, player);
  return guild ? dict_of("id", guild.id, "name", guild.record["name"]) : Value();
}

// Adds the same deeds to the day and to the week. Since counts() starts a new period by itself,
// the first deed after midnight also clears yesterday's numbers.
void count(Service& service, const std::string& player, const Value& deeds) {
  Guild guild = of(service, player);
  if (!guild) return;
  for (bool daily : {true, false}) {
    Value counted = counts(guild, daily);
    for (const char* deed : {"missions", "kills", "draws", "hunts", "raids", "world"})
      if (const int64_t more = std::min(deeds[deed].whole(), MOST_AT_ONCE); more > 0) counted.set(deed, counted[deed].whole() + more);
    guild.record.set("counts", period(daily), counted);
  }
  keep(service, guild);
}

Value open_boss_of(Service& service, const std::string& player) {
  // No test for a missing guild is needed: its record is empty, so the pick reads as nothing.
  const Guild guild = of(service, player);
  const Value pick = guild.record["bosses"][social::week()];
  return pick.is_dict() ? dict_of("guild", guild.id, "boss", pick["boss"], "level", pick["level"]) : Value();
}

// ---- coming and going ----

Value list(Service& service, const std::string& player, const Value&) {
  Value all = Value::list();
  for (const Value& row : service.database.ask("SELECT id, record FROM guilds ORDER BY id")) {
    const Guild guild{row["id"].id(), json::read_object(row["record"].text())};
    std::string leader;
    for (const auto& [id, member] : guild.record["members"].entries()) if (member["role"].text() == "leader") leader = seen_as(service, id)["name"].text();
    Value entry = dict_of("id", guild.id, "name", guild.record["name"], "icon", guild.record["icon"], "level", guild.level(), "xp", guild.record["xp"].whole(),
                          "count", guild.record["members"].size(), "limit", guild_rules::MAX_MEMBERS, "full", guild.full(), "join_mode", guild.record["join_mode"],
                          "requested", asks(guild, player), "leader_name", leader);
    if (const Value power = power_of(service, guild.id); !power.is_none()) entry.set("power", power);
    all.push(entry);
  }
  return dict_of("guilds", all);
}

// The mark under which a founding is remembered, by the id that the game gave the request.
std::string founding(const Value& form) { return "found " + form["request_id"].text(); }

Value found(Service& service, const std::string& player, const Value& form) {
  // Asked before anything else. The founder is in his new guild by now, so the same request sent
  // again would otherwise be told to leave it first.
  if (social::was_done(service, player, founding(form))) return Value::dict();
  const std::string name = text::trim(form["name"].text()), &icon = form["icon"].text();
  const bool fits = !name.empty() && name == typed_text::one_line(name) && text::length(name) <= guild_rules::LONGEST_NAME && guild_rules::is_icon(icon);
  if (!fits) return refusal("Invalid guild name or icon");
  if (const Value reason = why_not(service, player); !reason.is_none()) return reason;
  // An empty record is inserted to get a number. That has to be read at once, as
  // last_insert_rowid() tells the latest insert of the connection and add_member() inserts too.
  // The real record is written by keep() at the end.
  service.database.ask("INSERT INTO guilds (record) VALUES ('{}')");
  Guild guild{service.database.ask("SELECT last_insert_rowid() AS id")[0]["id"].id(), dict_of("name", name, "icon", icon, "xp", 0, "join_mode", "open")};
  add_member(service, guild, player, "leader");
  social::first_time(service, player, founding(form));
  return keep(service, guild);
}

Value enter(Service& service, const std::string& player, const Value& payload) {
  Guild guild = by_id(service, payload["guild"].id());
  if (!guild) return refusal("Not found");
  // Already in: the call is a repeat and succeeds.
  if (guild.has(player)) return Value::dict();
  if (const Value reason = why_not(service, player); !reason.is_none()) return reason;
  const std::string mode = guild.record["join_mode"].text();
  if (mode == "closed") return refusal(NOT_ALLOWED);
  // Comes before the mode is looked at again, so a full guild takes no requests either.
  if (guild.full()) return refusal("Guild full");
  // Asking once more sets a new time, and the seven days begin again.
  if (mode == "approval") guild.record.set("requests", player, now());
  else add_member(service, guild, player, "member");
  return keep(service, guild);
}

Value cancel(Service& service, const std::string& player, const Value& payload) {
  Guild guild = by_id(service, payload["guild"].id());
  // Without a request, or without such a guild, nothing is erased and the answer is still a
  // success.
  return guild.record.erase("requests", player) ? keep(service, guild) : Value::dict();
}

// The guild goes on under its vice-leader, or whoever is there longest. Without anybody it closes.
Value leave(Service& service, const std::string& player, const Value&) {
  Guild guild = of(service, player);
  if (!guild) return Value::dict();
  // Has to be read before the member is erased, for afterwards the role is empty.
  const bool led = guild.role(player) == "leader";
  guild.record.erase("members", player);
  service.database.ask("DELETE FROM guild_members WHERE player = ?", player);
  // Written for those who leave by themselves. kick() writes no such row, so somebody sent away
  // can join another guild at once.
  service.database.ask("INSERT OR REPLACE INTO guild_left VALUES (?, ?)", player, now() + AWAY);
  if (guild.record["members"].empty()) {
    service.database.ask("DELETE FROM guilds WHERE id = ?", text::to_whole(guild.id));
    return Value::dict();
  }
  if (led) hand_over(guild);
  return keep(service, guild);
}

// ---- what a role may do ----

Value set_join_mode(Service& service, const std::string& player, const Value& payload) {
  // A new mode leaves the waiting requests alone: "open" lets nobody in by itself, and accept()
  // still works in a closed guild.
  Guild guild = of(service, player);
  const std::string mode = payload["join_mode"].text();
  if (!guild.may(player, Right::JOIN_MODE) || (mode != "open" && mode != "approval" && mode != "closed")) return refusal(NOT_ALLOWED);
  guild.record.set("join_mode", mode);
  return keep(service, guild);
}

Value set_notice(Service& service, const std::string& player, const Value& payload) {
  Guild guild = of(service, player);
  // Measured after it has been brought into the form that is stored. An empty text passes the
  // length test and clears the notice.
  const std::string words = guild_rules::kept_notice(text::trim(payload["text"].text()));
  if (!guild.may(player, Right::NOTICE) || text::length(words) > guild_rules::NOTICE_MAX) return refusal(NOT_ALLOWED);
  guild.record.set("notice", words);
  return keep(service, guild);
}

Value promote(Service& service, const std::string& player, const Value& payload) {
  Guild guild = of(service, player);
  const std::string other = meant(payload);
  // The call may be a repeat: the other leads already and the caller is a plain member by now.
  // This has to come before the rights, which he no longer has.
  if (guild.role(other) == "leader" && other != player) return Value::dict();
  if (!guild.may(player, Right::ROLES) || !guild.has(other)) return refusal(NOT_ALLOWED);
  // The order matters when a leader names himself: he becomes a member and then leader again. The
  // other way round the guild would have none.
  guild.record.set("members", player, "role", "member");
  guild.record.set("members", other, "role", "leader");
  return keep(service, guild);
}

Value set_vice(Service& service, const std::string& player, const Value& payload) {
  Guild guild = of(service, player);
  const std::string other = meant(payload), role = payload["on"].flag() ? "vice" : "member";
  // Naming oneself is refused, or a leader could make himself a vice or a member and leave the
  // guild without one.
  if (!guild.may(player, Right::ROLES) || !guild.has(other) || other == player) return refusal(NOT_ALLOWED);
  int vices = 0;
  // The one meant is not counted, so a vice who is named again passes although all places are
  // taken.
  for (const auto& [id, member] : guild.record["members"].entries()) vices += id != other && member["role"].text() == "vice";
  if (role == "vice" && vices >= guild_rules::VICE_MAX) return refusal(NOT_ALLOWED);
  guild.record.set("members", other, "role", role);
  return keep(service, guild);
}

Value kick(Service& service, const std::string& player, const Value& payload) {
  Guild guild = of(service, player);
  const std::string other = meant(payload);
  if (!guild || other == player) return refusal(NOT_ALLOWED);
  if (!guild.has(other)) return Value::dict();           // gone already
  // Goes by the two roles and not by a right, since who may be sent away depends on both.
  if (!guild_rules::may_remove(guild.role(player), guild.role(other))) return refusal(NOT_ALLOWED);
  guild.record.erase("members", other);
  service.database.ask("DELETE FROM guild_members WHERE player = ?", other);
  return keep(service, guild);
}

Value accept(Service& service, const std::string& player, const Value& payload) {
  Guild guild = of(service, player);
  const std::string other = meant(payload);
  // The order of the tests decides the answer: a repeat for somebody already in succeeds even when
  // the guild is now full or his request is gone.
  if (!guild.may(player, Right::REQUESTS)) return refusal(NOT_ALLOWED);
  if (guild.has(other)) return Value::dict();
  if (!asks(guild, other)) return refusal("Not found");
  if (guild.full()) return refusal("Guild full");
  // The old request is taken out and kept so, and the answer is a success although nobody was let
  // in.
  if (of(service, other)) guild.record.erase("requests", other);  // another guild was quicker
  else add_member(service, guild, other, "member");
  return keep(service, guild);
}

Value reject(Service& service, const std::string& player, const Value& payload) {
  Guild guild = of(service, player);
  if (!guild.may(player, Right::REQUESTS)) return refusal(NOT_ALLOWED);
  // If there is no such request nothing changes, and the answer is a success as well.
  guild.record.erase("requests", meant(payload));
  return keep(service, guild);
}

// ---- what they reach together ----

Value claim_quest(Service& service, const std::string& player, const Value& payload) {
  // Any member may claim, whatever his role. It counts once for the guild in each period: 20,000
  // kills in a week give 200 xp, not 200 for each member.
  Guild guild = of(service, player);
  for (const Quest& quest : QUESTS) {
    if (!guild || payload["quest"].text() != quest.id) continue;
    Value counted = counts(guild, quest.daily);
    if (counted["claimed"].lists(quest.id)) return Value::dict();
    // Leaves the loop for the refusal below, where an unknown quest and a player without a guild
    // end too.
    if (counted[quest.deed].whole() < quest.target) break;
    // A new period has no list yet. It is kept beside the counts, so it goes when they go.
    if (!counted.has("claimed")) counted.set("claimed", Value::list());
    counted.push("claimed", quest.id);
    guild.record.set("counts", period(quest.daily), counted);
    guild.record.set("xp", guild.record["xp"].whole() + quest.xp);
    return keep(service, guild);
  }
  return refusal(NOT_ALLOWED);
}

Value open_boss(Service& service, const std::string& player, const Value& payload) {
  Guild guild = of(service, player);
  const std::string week = social::week(), boss = payload["boss"].text("gatequeen");
  const int64_t level = payload["level"].whole(1);
  if (!guild.may(player, Right::BOSS)) return refusal(NOT_ALLOWED);
  // The first choice stands for the whole week. A second call succeeds and changes nothing, even
  // with another boss or level.
  if (guild.record["bosses"].has(week)) return Value::dict();
  // The range is tested before LEVELS is read at that place. Level 4, for example, needs a guild
  // of level 7.
  const bool stands = is_live(boss) && level >= 1 && level <= int64_t(std::size(LEVELS)) && guild.level() >= LEVELS[level - 1].guild_level;
  if (!stands) return refusal(NOT_ALLOWED);
  guild.record.set("bosses", week, dict_of("boss", boss, "level", level));
  return keep(service, guild);
}

Value claim_boss(Service& service, const std::string& player, const Value& payload) {
  const Guild guild = of(service, player);
  const std::string week = payload["week"].text(social::week());
  const int64_t tier = payload["tier"].whole(-1);
  // This week and the one before can be claimed, nothing older.
  if (!guild || (week != social::week() && week != social::week(1))) return refusal(NOT_ALLOWED);
  // Worked out again from the fights and the level chosen in that week; of the payload just the
  // week and the tier are used.
  const Value ranking = damage_in(service, guild, week), chosen = tiers(service, guild, player, week, total(ranking))[tier];
  if (chosen["claimed"].flag()) return Value::dict();
  // It takes both: the guild's total must reach the tier, and the player must have dealt damage
  // for this guild in that week. Whoever joined later gets nothing from it.
  if (!chosen["reached"].flag() || !fought(ranking, player)) return refusal("Nothing to claim yet");
  Value items = chosen["items"];
  items.set("crystals", chosen["crystals"]);
  // The mark is the one that tiers() looks for, and it names no guild. Having claimed tier 0 here,
  // he finds it claimed in his next guild too.
  social::first_time(service, player, claimed_as(week, tier));
  social::award(service, player, items);
  return Value::dict();
}

Value upgrade_skill(Service& service, const std::string& player, const Value& payload) {
  Guild guild = of(service, player);
  const std::string skill = payload["skill"].text();
  const int64_t rank = guild.record["talents"][skill].whole(), spent = guild.record["spent"].whole();
  if (!guild.may(player, Right::SKILLS)) return refusal(NOT_ALLOWED);
  // A repeated request must not spend a second point, so it ends here as a success. The right is
  // tested before, so a member without it leaves no mark.
  if (!social::first_time(service, player, "skill " + payload["request_id"].text())) return Value::dict();
  bool known = false;
  for (const Value& one : guild_talents::definitions().items()) known |= one["id"].text() == skill;
  // A guild of level 3 has 15 points; with 15 spent the next rank is refused.
  if (!known || rank >= guild_talents::MAX_RANK || spent >= POINTS_A_LEVEL * guild.level()) return refusal(NOT_ALLOWED);
  guild.record.set("talents", skill, rank + 1);
  // Goes up together with the rank. The points left are worked out from this number and not from
  // the ranks.
  guild.record.set("spent", spent + 1);
  return keep(service, guild);
}

Value select_skill(Service& service, const std::string& player, const Value& payload) {
  Guild guild = of(service, player);
  const std::string skill = payload["skill"].text();
  // A skill without a rank cannot be made active.
  if (!guild.may(player, Right::SKILLS) || guild.record["talents"][skill].whole() < 1) return refusal(NOT_ALLOWED);
  for (const Value& one : guild_talents::definitions().items()) {
    const std::string row = one["row"].id();
    // One skill is active in each row, so choosing another of the same row replaces it. One that
    // is active already adds no event and ends in the empty answer below.
    if (one["id"].text() != skill || guild.record["active_buffs"][row].text() == skill) continue;
    const size_t events = guild.record["buff_events"].size();
    // Numbers go on from the last event and not from the length of the list, so they keep rising
    // after old ones are dropped, and a game can tell by them which it has seen.
    const int64_t last = events ? guild.record["buff_events"][events - 1]["id"].whole() : 0;
    if (!events) guild.record.set("buff_events", Value::list());
    guild.record.set("active_buffs", row, skill);
    guild.record.push("buff_events", dict_of("id", last + 1, "skill", skill));
    // With 20 kept already the new one makes 21, and the oldest, at place 0, goes.
    if (events >= EVENTS_KEPT) guild.record.erase("buff_events", 0);
    return keep(service, guild);
  }
  return Value::dict();
}

}  // namespace guilds
