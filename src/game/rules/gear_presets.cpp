#include "game/rules/gear_presets.h"
#include "base/maths.h"
#include "game/rules/gear.h"
#include "game/rules/operations.h"
#include "game/rules/player_profile.h"

namespace gear_presets {
namespace {
int current(const Value& state) { return int(maths::clamp<int64_t>(state["gear_preset"].whole(), 0, COUNT - 1)); }
}  // namespace

Value clean(const Value& state, const Value& slots) {
  Value fitting = Value::dict();
  for (const auto& slot : gear::SLOTS) {
    const auto& uid = slots[slot].text();
    if (!uid.empty() && state["gear"][uid]["slot"].text() == slot) fitting.set(slot, uid);
  }
  return fitting;
}

bool select(PlayerProfile& profile, int index) {
  if (auto reply = profile.server("gear_presets.select", index)) return reply->flag();
  if (profile.loadout_locked || index < 0 || index >= COUNT) return false;
  auto& state = profile.state;
  const Value previous = state, none = Value::dict();
  Value presets = state.has("gear_presets") ? state["gear_presets"] : list_of(none, none, none);
  presets.set(current(state), clean(state, state["gear_equipped"]["shared"]));
  state.set("gear_equipped", "shared", clean(state, presets[index]));
  state.set("gear_presets", presets);
  state.set("gear_preset", index);
  return profile.commit(previous);
}

std::vector<std::string> held(const Value& state) {
  std::vector<std::string> uids;
  auto add = [&](const Value& slots) { for (const auto& [slot, uid] : slots.entries()) uids.push_back(uid.text()); };
  for (const auto& [wearer, slots] : state["gear_equipped"].entries()) add(slots);
  for (size_t i = 0; i < state["gear_presets"].size(); i++) if (int(i) != current(state)) add(state["gear_presets"][i]);
  return uids;
}

bool valid(const Value& state) {
  const auto& presets = state["gear_presets"];
  if (!state.has("gear_presets")) return !state.has("gear_preset");
  if (!presets.is_list() || presets.size() != size_t(COUNT) || !maths::is_whole(state["gear_preset"], 0, COUNT - 1)) return false;
  for (const auto& preset : presets.items()) {
    if (!preset.is_dict()) return false;
    for (const auto& [slot, uid] : preset.entries()) if (!gear::is_slot(slot) || !uid.is_text()) return false;
  }
  return true;
}

operations::List offered() {
  static const operations::Operation LIST[] = {
    {"gear_presets.select", "index", [](const operations::Call& c) -> Value { return select(c.profile, c.count(0)); }},
  };
  return LIST;
}

}  // namespace gear_presets
