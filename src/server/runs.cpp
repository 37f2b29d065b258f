#include "server/runs.h"
#include <algorithm>
#include "base/hashes.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/farm_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/refusals.h"
#include "server/first_setup.h"
#include "server/topic.h"

namespace runs {
namespace {

using namespace topic;

constexpr int64_t LONGEST = 6 * 3600;  // seconds

const char* why_not(Service& service, const PlayerProfile& profile, const std::string& stage, int floor, bool boss) {
  const Value& state = profile.state;
  if (!service.content["stages"][stage]["enabled"].flag()) return "Invalid stage";
  if (!profile.sector_unlocked(stage)) return "Sector locked";
  if (!profile.floor_unlocked(stage, floor)) return "Stage locked";
  if (!state["owned_heroes"].lists(state["active_hero_id"].text("jane"))) return "Hero not owned";
  if (expedition_rules::full(state)) return "Two free equipment slots required";
  if (boss && !expedition_rules::boss_available(state, stage)) return "Boss cleared today / resets at 00:00 UTC+7.";
  return nullptr;
}

bool same_start(const Value& run, const Value& asked) {
  return run["stage"] == asked["stage"] && run["floor"] == asked["floor"] && run["boss"] == asked["boss"] && lately(run["started"].whole(), AGAIN);
}

Reply begun(Service& service, const Player& player, const Value& run) {
  return service.with_record(player, dict_of("run_id", run["run_id"], "pace", run["pace"], "foods", run["foods"]));
}

Reply start(Service& service, const Player& asking, const Request& request) {
  const Value& asked = request.body;
  const std::string& stage = asked["stage"].text();
  const int floor = int(std::clamp<int64_t>(asked["floor"].whole(), 0, 100));
  if (first_setup::owed(service, asking.id)) return Service::refusal(403, refusals::TERMS_OWED);
  if (const Value run = current(asking); same_start(run, asked)) return begun(service, asking, run);

  auto profile = make<PlayerProfile>();
  profile->state = asking.state;
  if (const char* reason = why_not(service, *profile, stage, floor, asked["boss"].flag())) return Service::refusal(409, reason);
  const Value eaten = farm_rules::consume(*profile);
  if (!eaten["ok"].flag()) return Service::refusal(409, "Not enough selected food");

  const int pace = asking.state["cleared"][stage].whole() >= floor ? 2 : 1;
  const Value run = dict_of("run_id", hashes::secret_hex(12), "stage", stage, "floor", floor, "boss", asked["boss"].flag(), "foods", eaten["foods"],
                            "pace", pace, "started", now());
  Player next = asking;
  next.state = profile->state;
  next.revision += !(next.state == asking.state);
  next.own.set("run", run);
  service.keep(next);
  return begun(service, next, run);
}

Reply abandon(Service& service, const Player& asking, const Request&) {
  Player next = asking;
  if (next.own.erase("run")) service.keep(next);
  return {};
}

bool waits(const Value& mail) {
  if (mail["claimed"].flag()) return false;
  return !mail["rewards"].empty() || !mail["attachments"].empty() || !mail["read"].flag();
}

Reply heartbeat(Service&, const Player& asking, const Request&) {
  const Value mails = asking.state["mail"];
  const auto waiting = std::count_if(mails.items().begin(), mails.items().end(), waits);
  return {200, dict_of("revision", asking.revision, "mail_count", int64_t(waiting))};
}

}  // namespace

void join(Service& service) {
  service.on("POST /run/start", start);
  service.on("POST /run/abandon", abandon);
  service.on("POST /heartbeat", heartbeat);
}

Value current(const Player& player) {
  const Value& run = player.own["run"];
  return run.is_dict() && now() - run["started"].whole() <= LONGEST ? run : Value();
}

}  // namespace runs
