#include "game/rules/gear_order.h"
#include <algorithm>
#include <tuple>
#include <unordered_set>
#include "game/rules/gear.h"
#include "game/rules/operations.h"
#include "game/rules/player_profile.h"
#include "game/rules/tiers.h"

namespace gear_order {

std::vector<std::string> sorted(const Value& state) {
  std::unordered_set<std::string> worn;
  for (const auto& [wearer, slots] : state["gear_equipped"].entries())
    for (const auto& [slot, uid] : slots.entries()) worn.insert(uid.text());

  using Place = std::tuple<bool, int, int, int64_t, std::string>;  // the smaller, the earlier
  std::vector<Place> places;
  for (const auto& [uid, piece] : state["gear"].entries()) {
    const auto slot = std::find(gear::SLOTS.begin(), gear::SLOTS.end(), piece["slot"].text()) - gear::SLOTS.begin();
    places.emplace_back(!worn.count(uid), int(slot), -tiers::place(piece["tier"].text()), -piece["level"].whole(), uid);
  }
  std::sort(places.begin(), places.end());
  std::vector<std::string> uids;
  for (auto& place : places) uids.push_back(std::move(std::get<std::string>(place)));
  return uids;
}

bool sort(PlayerProfile& profile) {
  if (auto reply = profile.server("gear_grid.sort_inventory")) return reply->flag();
  const Value previous = profile.state;
  const auto uids = sorted(previous);
  profile.state.set("gear_order", Value::list({uids.begin(), uids.end()}));
  return profile.commit(previous);
}

void take_out(Value& state, const std::string& uid) {
  state.erase("gear", uid);
  const Value order = state["gear_order"];
  for (size_t i = order.size(); i-- > 0;) if (order[i].text() == uid) state.erase("gear_order", i);
}

operations::List offered() {
  static const operations::Operation LIST[] = {
    {"gear_grid.sort_inventory", "", [](const operations::Call& c) -> Value { return sort(c.profile); }},
  };
  return LIST;
}

}  // namespace gear_order
