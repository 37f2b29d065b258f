/*
 * Runs the fights against the world's boss and the guilds' bosses. start() adds a row without
 * damage and finish() fills the damage in; only rows with damage count as tries. From the sum of a
 * day's world fights describe() makes the rewards and the ranking, and claim() pays a reward once
 * for each player, day and step. prepare() creates the table that all of this reads, so it has to
 * come first.
 */
#include "server/raids.h"
#include <algorithm>
#include <cmath>
#include "base/clocks.h"
#include "base/hashes.h"
#include "game/rules/guild_rules.h"
#include "game/rules/progression_rules.h"
#include "game/rules/world_boss_rewards.h"
#include "server/guilds.h"
#include "server/records.h"
#include "server/social.h"
#include "server/topic.h"

namespace raids {
namespace {

using namespace topic;

constexpr int OPENS = 18, ENDS = 24;                   // hours of the game's day
constexpr int64_t BLOCKS = 120;                        // seconds: a fight that nobody reported stands in the way of the next
constexpr int DAYS_KEPT = 7;                           // what was reached can be claimed so long
constexpr double LONGEST = 60, GROWN = 3;              // seconds of a fight; in it heroes are up to so many times as strong as by their stats
constexpr size_t LINES = 100;

// The damage is what all players together must deal in one day; the rest is what each who fought
// may then claim.
struct Step { int64_t damage, crystals, tickets, iron, pick_axes; };
constexpr Step STEPS[] = {
    {   100'000'000,  50,  1, 20, 0},
    {   500'000'000, 100,  2, 40, 0},
    { 1'000'000'000, 200,  3,  0, 1},
    {10'000'000'000, 500, 10,  0, 3},
};

int64_t hour() { return clocks::date(now() + clocks::GAME_ZONE).hour; }
// Hours run from 0 to 23, so an end at 24 means open until midnight in the game's zone.
bool is_open() { return hour() >= OPENS && hour() < ENDS; }
// Whatever is not "world" gets the guild's number, so start() refuses unknown kinds before it
// asks.
int tries(const std::string& kind) { return kind == "world" ? world_boss_rewards::TRIES : guild_rules::GUILD_TRIES; }

// Amounts of zero are left out: the first step gives one ticket and 20 iron, and no entry for
// pick_axes. Crystals are not among them, and claim() adds them itself.
Value items_of(const Step& step) {
  Value items = Value::dict();
  for (const auto& [id, amount] : {std::pair("tickets", step.tickets), std::pair("iron", step.iron), std::pair("pick_axes", step.pick_axes)})
    if (amount > 0) items.set(id, amount);
  return items;
}

double damage_on(Service& service, const std::string& day) {
  return service.database.ask("SELECT sum(damage) AS dealt FROM raids WHERE kind = 'world' AND day = ?", day)[0]["dealt"].real();
}

// The threshold is part of the mark. If a step's damage is changed, old marks no longer match, and
// players can claim that step again for days still open.
std::string claimed_as(const std::string& day, const Step& step) { return "world " + day + " " + std::to_string(step.damage); }

void add_rewards(Service& service, const std::string& player, const std::string& day, Value& rewards) {
  const double damage = damage_on(service, day);
  const bool fought = fights(service, player, "world", day) > 0;
  for (const Step& step : STEPS) {
    // With 600 million dealt by all, the first two steps are open to whoever has a reported fight
    // that day, and none to the others.
    const bool unlocked = fought && damage >= double(step.damage);
    rewards.push(dict_of("day", day, "threshold", double(step.damage), "crystals", step.crystals, "items", items_of(step), "unlocked", unlocked,
                         "claimed", social::was_done(service, player, claimed_as(day, step))));
  }
}

void add_ranking(Service& service, const std::string& player, const std::string& day, Value& status) {
  const auto rows = service.database.ask("SELECT player, name, sum(damage) AS dealt FROM raids JOIN social_players USING (player)"
                                         " WHERE kind = 'world' AND day = ? AND damage IS NOT NULL GROUP BY player ORDER BY dealt DESC", day);
  Value ranking = Value::list();
  // Goes through all rows, not just the first LINES, so that a player in place 250 still finds his
  // own rank. Who has not fought gets no "world_me".
  for (size_t i = 0; i < rows.size(); i++) {
    if (i < LINES) ranking.push(dict_of("rank", i + 1, "name", rows[i]["name"], "damage", rows[i]["dealt"]));
    if (rows[i]["player"].text() == player) status.set("world_me", dict_of("rank", i + 1, "damage", rows[i]["dealt"]));
  }
  status.set("world_ranking", ranking);
  status.set("world_players", rows.size());
}

}  // namespace

void prepare(Service& service) {
  // Damage stays NULL until the fight is reported, and the queries here tell open fights from
  // counted ones by that. start() inserts by position, so the order of the columns matters.
  service.database.ask("CREATE TABLE IF NOT EXISTS raids (run TEXT PRIMARY KEY, player TEXT, kind TEXT, guild TEXT, day TEXT, week TEXT, started INTEGER, damage REAL)");
}

int fights(Service& service, const std::string& player, const std::string& kind, const std::string& day) {
  return int(service.database.ask("SELECT count(*) AS fights FROM raids WHERE player = ? AND kind = ? AND day = ? AND damage IS NOT NULL", player, kind, day)[0]["fights"].whole());
}

Value own_score(Service& service, const std::string& player, const std::string& guild, const std::string& week) {
  double damage = 0, last = 0;
  const auto rows = service.database.ask("SELECT damage FROM raids WHERE kind = 'guild' AND player = ? AND guild = ? AND week = ? AND damage IS NOT NULL ORDER BY rowid", player, guild, week);
  // The inner assignment comes first: fights of 5 and 7 give a damage of 12 and a last of 7. By
  // rowid, the last is the one started last, not the one reported last.
  for (const Value& row : rows) damage += last = row["damage"].real();
  return dict_of("damage", damage, "last", last, "tries", rows.size());
}

void describe(Service& service, const std::string& player, Value& status) {
  const std::string today = progression_rules::day();
  Value milestones = Value::list(), rewards = Value::list();
  for (const Step& step : STEPS) milestones.push(dict_of("damage", double(step.damage), "crystals", step.crystals, "items", items_of(step)));
  // Today and the seven days before it, the same reach as in claim(). Today is shown even to who
  // has not fought; older days only if he has.
  for (int before = 0; before <= DAYS_KEPT; before++) {
    const std::string day = progression_rules::day(double(now() - before * clocks::DAY));
    if (!before || fights(service, player, "world", day)) add_rewards(service, player, day, rewards);
  }
  status.set("world_hours", list_of(OPENS, ENDS));
  status.set("world_open", is_open());
  status.set("world_damage", damage_on(service, today));
  status.set("milestones", milestones);
  status.set("rewards", rewards);
  status.set("remaining", "world", std::max(0, tries("world") - fights(service, player, "world", today)));
  add_ranking(service, player, today, status);
}

// A fight counts when it is reported: one whose reply was lost costs nothing but the wait.
Value start(Service& service, const std::string& player, const Value& payload) {
  const std::string &kind = payload["kind"].text(), today = progression_rules::day();
  const bool world = kind == "world";
  const Value pick = world ? Value() : guilds::open_boss_of(service, player);
  if (world && !is_open()) return social::refusal("Opens at 18:00");
  if (!world && (kind != "guild" || pick.is_none())) return social::refusal("Social operation not allowed");
  // After BLOCKS an open fight no longer stands in the way, but its row remains and finish() still
  // takes it.
  const auto running = service.database.ask("SELECT run FROM raids WHERE player = ? AND damage IS NULL AND abs(? - started) < ?", player, now(), BLOCKS);
  if (!running.empty()) return social::refusal("A raid is already running");
  if (fights(service, player, kind, today) >= tries(kind)) return social::refusal("No challenges left today");
  const std::string run = hashes::secret_hex(12);
  // Day and week are fixed here, so a fight that begins before midnight and is reported after it
  // counts for the day it began.
  service.database.ask("INSERT INTO raids VALUES (?, ?, ?, ?, ?, ?, ?, NULL)", run, player, kind, pick["guild"], today, social::week(), now());
  return world ? dict_of("run_id", run) : dict_of("run_id", run, "boss", pick["boss"]);
}

// One that is counted already, or never will be, is answered like any other: else it would be sent again for ever.
Value finish(Service& service, const std::string& player, const Value& payload) {
  // Missing damage becomes -1 and is turned away below with the other negative values.
  const double damage = payload["damage"].real(-1);
  const auto open = service.database.ask("SELECT kind, day, started FROM raids WHERE run = ? AND player = ? AND damage IS NULL", payload["run_id"].text(), player);
  if (open.empty() || !std::isfinite(damage) || damage < 0) return Value::dict();
  const int64_t passed = now() - open[0]["started"].whole();
  // Times are whole seconds, so one is added: a fight reported in the second it began counts as 1,
  // one after 30 seconds as 31, and one after 200 as 60.
  const double fought = passed < 0 ? LONGEST : std::min(LONGEST, double(passed + 1));  // the clock was put right meanwhile
  if (!records::can_have_dealt(service, service.player(player), damage, fought, GROWN)) return Value::dict();
  const std::string kind = open[0]["kind"].text();
  // Asked again here, since several fights can have been started while one try was left. It looks
  // at the day of the start, not at today.
  if (fights(service, player, kind, open[0]["day"].text()) >= tries(kind)) return Value::dict();
  // Once damage is set, the query above no longer finds the run, so a repeated report does not
  // count for the guild twice.
  service.database.ask("UPDATE raids SET damage = ? WHERE run = ?", damage, payload["run_id"].text());
  guilds::count(service, player, kind == "world" ? dict_of("raids", 1, "world", 1) : dict_of("raids", 1));
  return Value::dict();
}

Value claim(Service& service, const std::string& player, const Value& payload) {
  const std::string day = payload["day"].text(), oldest = progression_rules::day(double(now() - DAYS_KEPT * clocks::DAY));
  for (const Step& step : STEPS) {
    // Comparing for equality works because doubles hold whole numbers of this size exactly, and
    // describe() sends the same values out.
    if (double(step.damage) != payload["threshold"].real()) continue;
    // Comes before the other checks, so a claim sent again after a lost reply gets no refusal,
    // even when the day has meanwhile become too old.
    if (social::was_done(service, player, claimed_as(day, step))) return Value::dict();
    // The days are compared as text, which is right only as long as their text sorts like the
    // dates.
    if (day < oldest || !fights(service, player, "world", day) || damage_on(service, day) < double(step.damage)) break;
    Value items = items_of(step);
    items.set("crystals", step.crystals);
    // Sets the mark that was_done() looks for above; without it the same step would be paid again.
    social::first_time(service, player, claimed_as(day, step));
    social::award(service, player, items);
    return Value::dict();
  }
  return social::refusal("Nothing to claim yet");
}

}  // namespace raids
