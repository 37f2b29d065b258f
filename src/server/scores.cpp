#include "server/scores.h"
#include <algorithm>
#include "base/hashes.h"
#include "game/rules/refusals.h"
#include "server/records.h"
#include "server/topic.h"

namespace scores {
namespace {

using namespace topic;

constexpr int64_t SHORTEST = 10, LONGEST = 600;  // seconds from the start of a test of 30 s to its score: some play faster, some pause
constexpr double TEST = 30, GROWN = 30;          // seconds of a test; after a mission heroes are so many times as strong
constexpr size_t LINES = 100;

Value line(const Value& account) {
  Value entry = dict_of("name", account["name"], "uid", account["uid"]);
  if (account["tag"].is_text()) entry.set("tag", account["tag"]);
  return entry;
}

// ---- boards ----

Reply top(Service& service, const std::string& stage) {
  const auto rows = service.database.ask("SELECT name, uid, tag, hero, max(damage) AS damage FROM scores JOIN accounts USING (player) WHERE ? IN ('', stage)"
                                         " GROUP BY player ORDER BY damage DESC, at LIMIT ?", stage, LINES);
  Value entries = Value::list();
  for (const Value& row : rows) {
    Value entry = line(row);
    entry.set("hero_id", row["hero"]);
    entry.set("damage", row["damage"]);
    entries.push(entry);
  }
  return {200, dict_of("entries", entries)};
}

Reply strongest(Service& service) {
  std::vector<Value> all;
  for (const Value& account : service.database.ask("SELECT player, name, uid, tag FROM accounts WHERE name IS NOT NULL")) {
    const records::Seen best = records::seen(service, service.player(account["player"].text()));
    Value entry = line(account);
    entry.set("hero_id", best.hero);
    entry.set("cp", best.power);
    all.push_back(entry);
  }
  std::stable_sort(all.begin(), all.end(), [](const Value& a, const Value& b) { return a["cp"].whole() > b["cp"].whole(); });
  all.resize(std::min(all.size(), LINES));
  return {200, dict_of("entries", Value::list(all))};
}

// ---- one test ----

Reply start(Service& service, const Player& asking, const Value& body) {
  const std::string &hero = body["hero"].text(), &stage = body["stage"].text();
  const Value& running = asking.own["score_run"];
  if (!service.content["stages"][stage]["enabled"].flag()) return Service::refusal(400, "Invalid stage");
  if (!asking.state["owned_heroes"].lists(hero)) return Service::refusal(409, "Hero not owned");
  const bool fresh = running.is_dict() && lately(running["started"].whole(), AGAIN);
  const bool same = running["hero"].text() == hero && running["stage"].text() == stage;
  if (fresh && !same) return Service::refusal(409, "A damage test is already running");
  if (fresh) return {200, dict_of("run_id", running["run_id"])};
  Player next = asking;
  next.own.set("score_run", dict_of("run_id", hashes::secret_hex(12), "hero", hero, "stage", stage, "started", now()));
  service.keep(next);
  return {200, dict_of("run_id", next.own["score_run"]["run_id"])};
}

Reply submit(Service& service, const Player& asking, const Value& body) {
  const Value run = asking.own["score_run"];
  const double damage = body["damage"].real(-1);
  if (run.is_none() || run["run_id"].text() != body["run_id"].text()) return Service::refusal(404, refusals::NO_SUCH_RUN);
  const int64_t took = now() - run["started"].whole();
  if (took < SHORTEST || took > LONGEST) return Service::refusal(400, "Invalid score timing");
  if (damage < 0 || !records::can_have_dealt(service, asking, damage, TEST, GROWN)) return Service::refusal(400, "Invalid score");
  Player next = asking;
  next.own.erase("score_run");
  service.keep(next);
  service.database.ask("INSERT INTO scores VALUES (?, ?, ?, ?, ?) ON CONFLICT (player, stage) DO UPDATE SET hero = excluded.hero, damage = excluded.damage,"
                       " at = excluded.at WHERE excluded.damage > damage", asking.id, run["stage"], run["hero"], damage, now());
  return {};
}

Reply score(Service& service, const Player& asking, const Request& request) {
  const std::string& route = request.body["route"].text();
  if (route == "top") return top(service, request.body["stage"].text());
  if (route == "cp") return strongest(service);
  if (route == "start") return start(service, asking, request.body);
  if (route == "submit") return submit(service, asking, request.body);
  return Service::refusal(404, "Unknown route");
}

}  // namespace

void join(Service& service) {
  service.database.ask("CREATE TABLE IF NOT EXISTS scores (player TEXT, stage TEXT, hero TEXT, damage REAL, at INTEGER, PRIMARY KEY (player, stage))");
  service.on("POST /score", score);
}

}  // namespace scores
