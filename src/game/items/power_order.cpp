#include "game/items/power_order.h"
#include <algorithm>
#include <unordered_map>
#include "base/clocks.h"
#include "base/module_state.h"
#include "base/remembered.h"
#include "game/rules/combat_power.h"
#include "game/rules/player_profile.h"

namespace power_order {
namespace {

using Powers = std::unordered_map<std::string, int64_t>;
struct Known {
  std::string hero;
  Sources from;
  Powers power;                                        // as far as it was worked out for this hero and gear
  Powers before;                                       // as all of it was known last: an order to show until it is again
};
ModuleState<Known> known;
constexpr int64_t UNKNOWN = -1;                        // such pieces stay in their order, behind all others

void forget_what_changed(const Game& game) {
  const Value& state = game.profile->state;
  known->hero = game.hero_id;
  if (known->from.changed({known->hero, state["gear"], state["gear_equipped"]})) known->power.clear();
}

}  // namespace

bool work_out(const Game& game, const std::vector<std::string>& uids, double seconds) {
  forget_what_changed(game);
  if (!game.content["heroes"].has(known->hero)) return true;
  const double until = clocks::running() + seconds;
  for (const std::string& uid : uids) {
    if (known->power.count(uid)) continue;
    if (clocks::running() > until) return false;
    known->power[uid] = combat_power::preview_gear(*game.profile, game.content, known->hero, uid, game.data);
  }
  for (const std::string& uid : uids) known->before[uid] = known->power[uid];
  return true;
}

std::vector<std::string> sorted(const Game& game, std::vector<std::string> uids) {
  if (!game.content["heroes"].has(known->hero)) return uids;
  const Value worn = game.profile->shared_gear();
  struct Place { bool rests; int64_t power; std::string uid; };
  std::vector<Place> places;
  for (std::string& uid : uids) {
    const bool rests = worn[game.profile->state["gear"][uid]["slot"].text()].text() != uid;
    const auto power = known->before.find(uid);
    places.push_back({rests, power == known->before.end() ? UNKNOWN : power->second, std::move(uid)});
  }
  std::stable_sort(places.begin(), places.end(), [](const Place& a, const Place& b) {
    if (a.rests != b.rests) return !a.rests;
    if (a.power != b.power) return a.power > b.power;
    return a.power != UNKNOWN && a.uid < b.uid;
  });
  for (size_t i = 0; i < uids.size(); i++) uids[i] = std::move(places[i].uid);
  return uids;
}

}  // namespace power_order
