#include "game/rules/run_report.h"
#include "base/clocks.h"
#include "base/maths.h"
#include "game/rules/combat_rules.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/game_clock.h"
#include "game/rules/operations.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_progression.h"
#include "game/rules/progression_rules.h"
#include "game/rules/refusals.h"

namespace run_report {
namespace {

// What a mission's kills give: every wave boss these, any other enemy a piece of iron now and then. A hunt pays at its end.
constexpr uint8_t BOSS_CRYSTALS = 5, BOSS_IRON = 2;
constexpr double IRON_CHANCE = 0.01;
constexpr int64_t MOST_KILLS = 1'000'000, FOLDED = 1000;

bool event_valid(const Value& event) {
  return !event["id"].id().empty() && event["day"].is_text() && maths::is_whole(event["kills"], 0, MOST_KILLS) && maths::is_whole(event["bosses"], 0, 1);
}

bool valid(const Value& report) {
  if (report["won"].kind() != Value::FLAG || !report["events"].is_list()) return false;
  if (report.has("hunt_damage") && !(report["hunt_damage"].is_number() && report["hunt_damage"].real() >= 0)) return false;
  int64_t kills = 0;
  for (const auto& event : report["events"].items()) {
    if (!event_valid(event)) return false;
    kills += event["kills"].whole();
  }
  return kills <= MOST_KILLS;
}

// A server has not seen the fight, but knows since when it can have lasted: each wave has its time, and one boss at its end.
const char* unbelievable(const Value& run, const Value& report) {
  constexpr double FASTEST = 16, KILLS_A_SECOND = 100;  // nobody plays faster than testers may
  const double fought = (clocks::unix_time() - run["started"].real()) * FASTEST;
  if (fought < 0) return nullptr;       // the server's clock was put right meanwhile
  const Value waves = combat_rules::read_data()["waves"];
  int64_t kills = 0, bosses = 0, passed = 0;
  double end = 0;
  for (const Value& event : report["events"].items()) {
    kills += event["kills"].whole();
    bosses += event["bosses"].whole();
  }
  for (const Value& wave : waves.items()) passed += (end += wave["duration"].real()) <= fought;
  if (bosses > passed) return "Boss count outside bounds";
  if (double(kills) > fought * KILLS_A_SECOND) return "Kill count outside bounds";
  return report["won"].flag() && fought < end ? "Run completed too quickly" : nullptr;
}

// The events with what they give, which is the server's to say. Plain kills come as a number: each may give iron.
Value with_goods(const Value& events, bool hunt, Random& random) {
  Value complete = events;
  for (size_t i = 0; i < events.size(); i++) {
    const int64_t bosses = hunt ? 0 : events[i]["bosses"].whole();
    int64_t iron = bosses * BOSS_IRON;
    if (!hunt) for (int64_t kill = events[i]["kills"].whole(); kill > 0; kill--) iron += random.chance(IRON_CHANCE);
    complete.set(i, "crystals", bosses * BOSS_CRYSTALS);
    complete.set(i, "iron", iron);
  }
  return complete;
}

// A hunt that gives nothing any more today is over all the same.
bool close_unpaid(PlayerProfile& profile, const std::string& run_id) {
  const Value previous = profile.state;
  profile_progression::record_run(profile.state, run_id);
  return profile.commit(previous);
}

Value event(const std::string& run_id, const Kill& kill) {
  return dict_of("id", run_id + "_kill_" + std::to_string(kill.number), "day", progression_rules::day(kill.at), "kills", kill.boss ? 0 : 1,
                 "bosses", kill.wave_boss ? 1 : 0, "crystals", kill.crystals, "iron", kill.iron);
}

Value refused(operations::ServerSide& server, const char* reason) {
  server.refusal = reason;
  return Value::dict();
}

}  // namespace

Kill note(int64_t number, bool boss, From from, bool hunt, Random& random) {
  Kill kill{number, game_clock::dating(), boss, boss && from == From::WAVE};
  if (hunt) return kill;
  if (kill.wave_boss) {
    kill.crystals = BOSS_CRYSTALS;
    kill.iron = BOSS_IRON;
  } else if (from != From::WOOD_CHALLENGE) {
    kill.iron = random.chance(IRON_CHANCE);
  }
  return kill;
}

double usual_iron(int64_t kills, int64_t wave_bosses) { return double(wave_bosses) * BOSS_IRON + double(kills - wave_bosses) * IRON_CHANCE; }

Value events(const std::string& run_id, std::span<const Kill> kills) {
  Value all = Value::list();
  for (const Kill& kill : kills) all.push(event(run_id, kill));
  return all;
}

Value folded_events(const std::string& run_id, std::span<const Kill> kills) {
  Value all = Value::list();
  int64_t plain = 0;
  double last = 0;
  for (const Kill& kill : kills) {
    if (kill.boss) all.push(event(run_id, kill));
    else plain++, last = kill.at;
  }
  for (int64_t lot = 0; lot * FOLDED < plain; lot++)
    all.push(dict_of("id", run_id + "_kills_" + std::to_string(lot), "day", progression_rules::day(last), "kills", std::min(FOLDED, plain - lot * FOLDED),
                     "bosses", 0, "crystals", 0, "iron", 0));
  return all;
}

Value finish(PlayerProfile& profile, const Value& content, const Value& report, Random& random, operations::ServerSide* server) {
  if (auto reply = profile.server("run_finish", report)) return *reply;
  if (!server) return Value::dict();
  const Value run = server->run;  // stage and kind are as they were started, whatever the report says
  const std::string run_id = run["run_id"].text(), stage = run["stage"].text();
  if (run_id.empty() || report["run_id"].text() != run_id) return refused(*server, refusals::NO_SUCH_RUN);
  if (!valid(report)) return refused(*server, "Invalid run report");

  const bool won = report["won"].flag(), hunt = run["boss"].flag();
  if (const char* reason = hunt ? nullptr : unbelievable(run, report)) return refused(*server, reason);

  const uint64_t dice = random.state();
  const Value events = with_goods(report["events"], hunt, random);
  const Value result = hunt ? expedition_rules::finish_boss(profile, stage, run_id, random, won, report["hunt_damage"].real(), events)
                            : profile_progression::finish(profile, content, stage, int(run["floor"].whole()), run_id, random, won, events);
  if (result.empty() || result.has("error")) {
    random.set_state(dice);
    return refused(*server, "Invalid run report");
  }
  if (result["already_claimed"].flag() && !close_unpaid(profile, run_id)) return Value::dict();
  server->run = Value();
  return result;
}

operations::List offered() {
  static const operations::Operation LIST[] = {
    {"run_finish", "report", [](const operations::Call& c) { return finish(c.profile, c.content, c[0], c.random, c.server); }},
  };
  return LIST;
}

}  // namespace run_report
