#include "game/rules/stash_rules.h"
#include <algorithm>
#include <unordered_set>
#include "game/rules/gear_lock.h"

namespace stash_rules {
namespace {

int64_t places(const Value& state) { return std::max<int64_t>(MAX_ITEMS, state["stash_places"].whole()); }

void trim(Value& state, int64_t most) {
  const auto kept_always = gear_lock::protected_uids(state);
  const auto ids = ordered_ids(state);
  auto room = most - std::count_if(ids.begin(), ids.end(), [&](const auto& uid) { return kept_always.count(uid) != 0; });
  Value gear = Value::dict(), order = Value::list();
  for (const auto& uid : ids) {
    if (!kept_always.count(uid) && room-- <= 0) continue;
    gear.set(uid, state["gear"][uid]);
    order.push(uid);
  }
  state.set("gear", gear);
  state.set("gear_order", order);
  for (const auto& [wearer, slots] : state["gear_equipped"].entries())
    for (const auto& [slot, uid] : slots.entries()) if (!gear.has(uid.text())) state.erase("gear_equipped", wearer, slot);
}

}  // namespace

int pages(const Value& state) {
  return int(std::clamp<int64_t>(state["stash_pages"].whole(1), 1, MAX_PAGES));
}

std::vector<std::string> ordered_ids(const Value& state) {
  const auto& gear = state["gear"];
  std::vector<std::string> ids;
  std::unordered_set<std::string_view> listed;
  ids.reserve(gear.size());
  for (const auto& uid : state["gear_order"].items())
    if (gear.has(uid.text()) && listed.insert(uid.text()).second) ids.push_back(uid.text());
  for (const auto& [uid, piece] : gear.entries()) if (!listed.count(uid)) ids.push_back(uid);
  return ids;
}

bool exceeds_limit(const Value& state) {
  return state["stash_pages"].whole(1) > MAX_PAGES || int64_t(state["gear"].size()) > places(state);
}

int room(const Value& state) { return std::max(0, MAX_ITEMS - int(state["gear"].size())); }

void enforce(Value& state, const Value& before) {
  if (!(state["stash_pages"] == Value(pages(state)))) state.set("stash_pages", pages(state));
  const int64_t most = std::max(places(state), int64_t(before["gear"].size()));
  if (int64_t(state["gear"].size()) > most) trim(state, most);
  const int64_t held = int64_t(state["gear"].size());
  if (held <= MAX_ITEMS) state.erase("stash_places");
  else if (state["stash_places"].whole() != held) state.set("stash_places", held);
}

}  // namespace stash_rules
