#include "game/items/power_order.h"
#include <algorithm>
#include <tuple>
#include <unordered_map>
#include "base/clocks.h"
#include "base/module_state.h"
#include "game/rules/combat_power.h"
#include "game/rules/player_profile.h"

namespace power_order {
namespace {

struct Known {
  std::string hero;
  Value gear, worn;                                    // as they were when it was worked out
  std::unordered_map<std::string, int64_t> power;
};
ModuleState<Known> known;

void forget_what_changed(const Game& game) {
  const std::string hero = game.content["active_hero_id"].text();
  const Value& state = game.profile->state;
  if (hero == known->hero && state["gear"].same_as(known->gear) && state["gear_equipped"].same_as(known->worn)) return;
  *known = {hero, state["gear"], state["gear_equipped"], {}};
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
  return true;
}

std::vector<std::string> sorted(const Game& game, std::vector<std::string> uids) {
  if (!game.content["heroes"].has(known->hero)) return uids;
  const Value worn = game.profile->shared_gear();
  using Place = std::tuple<bool, int64_t, std::string>;
  std::vector<Place> places;
  for (std::string& uid : uids) {
    const bool rests = worn[game.profile->state["gear"][uid]["slot"].text()].text() != uid;
    places.emplace_back(rests, -known->power[uid], std::move(uid));
  }
  std::sort(places.begin(), places.end());
  for (size_t i = 0; i < uids.size(); i++) uids[i] = std::move(std::get<std::string>(places[i]));
  return uids;
}

}  // namespace power_order
