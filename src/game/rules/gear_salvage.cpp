#include "game/rules/gear_salvage.h"
#include <algorithm>
#include "game/rules/expedition_rules.h"
#include "game/rules/gear.h"
#include "game/rules/gear_lock.h"
#include "game/rules/gear_order.h"
#include "game/rules/operations.h"
#include "game/rules/player_profile.h"
#include "game/rules/state_rules.h"

namespace gear_salvage {

// Pieces from before attempts were counted have their level only.
int64_t attempts(const Value& piece) { return std::max(piece["forge_attempts"].whole(), piece["level"].whole()); }

int64_t returns(const Value& piece) {
  return attempts(piece) * expedition_rules::upgrade_cost(piece, gear::config())["iron"].whole() * RETURN_PERCENT / 100;
}

std::string reason(const Value& state, const std::string& uid) {
  if (!state["gear"].has(uid)) return "This item is no longer in your bag";
  if (state["gear"][uid]["level"].whole() < 1) return "Only upgraded gear (+1 or higher) can be salvaged";
  return gear_lock::reason(state, uid);
}

bool salvage(PlayerProfile& profile, const std::string& uid) {
  if (auto reply = profile.server("gear_salvage.salvage", uid)) return reply->flag();
  auto& state = profile.state;
  if (profile.loadout_locked || !reason(state, uid).empty()) return false;
  const Value previous = state;
  state_rules::gain(state, "iron", returns(state["gear"][uid]));
  gear_order::take_out(state, uid);
  return profile.commit(previous);
}

operations::List offered() {
  static const operations::Operation LIST[] = {
    {"gear_salvage.salvage", "gear", [](const operations::Call& c) -> Value { return salvage(c.profile, c.text(0)); }},
  };
  return LIST;
}

}  // namespace gear_salvage
