#include "game/rules/gear_lock.h"
#include <algorithm>
#include "game/rules/gear_presets.h"
#include "game/rules/operations.h"
#include "game/rules/player_profile.h"

namespace gear_lock {

bool is_locked(const Value& state, const std::string& uid) { return state["gear"][uid]["locked"].flag(); }

bool is_held(const Value& state, const std::string& uid) {
  const auto held = gear_presets::held(state);
  return std::find(held.begin(), held.end(), uid) != held.end();
}

bool blocked(const Value& state, const std::string& uid) { return is_locked(state, uid) || is_held(state, uid); }

std::unordered_set<std::string> protected_uids(const Value& state) {
  const auto held = gear_presets::held(state);
  std::unordered_set<std::string> uids(held.begin(), held.end());
  for (const auto& [uid, piece] : state["gear"].entries()) if (piece["locked"].flag()) uids.insert(uid);
  return uids;
}

std::string reason(const Value& state, const std::string& uid) {
  if (is_locked(state, uid)) return "This item is locked.";
  return is_held(state, uid) ? "Unequip it or take it out of its preset first." : "";
}

bool set_locked(PlayerProfile& profile, const std::string& uid, bool locked) {
  if (auto reply = profile.server("gear_lock.set_locked", uid, locked)) return reply->flag();
  auto& state = profile.state;
  if (profile.loadout_locked || !state["gear"].has(uid)) return false;
  if (is_locked(state, uid) == locked) return true;
  const Value previous = state;
  if (locked) state.set("gear", uid, "locked", true); else state.erase("gear", uid, "locked");
  return profile.commit(previous);
}

operations::List offered() {
  static const operations::Operation LIST[] = {
    {"gear_lock.set_locked", "gear flag", [](const operations::Call& c) -> Value { return set_locked(c.profile, c.text(0), c.flag(1)); }},
  };
  return LIST;
}

}  // namespace gear_lock
