// What the profile knows of worn gear: one loadout that all heroes share, and the way there from what old saves wore.
#include "base/package.h"
#include "game/rules/gear.h"
#include "game/rules/operations.h"
#include "game/rules/player_profile.h"
#include "game/rules/state_rules.h"

bool PlayerProfile::ensure_gear(const Value& content) {
  if (online || (state["gear_migrated"].flag() && state["shared_loadout"].flag())) return true;
  const Value previous = state;
  gear::migrate_legacy(state, content);
  state_rules::initialize(state);
  return commit(previous);
}

Value PlayerProfile::shared_gear() const {
  const auto& shared = state["gear_equipped"]["shared"];
  return shared.is_dict() ? shared : Value::dict();
}

Value PlayerProfile::wearing(const std::string& uid) const {
  Value slots = shared_gear(), worn = state;
  if (state["gear"].has(uid)) slots.set(state["gear"][uid]["slot"].text(), uid);
  worn.set("gear_equipped", dict_of("shared", slots));
  return worn;
}

bool PlayerProfile::can_equip_gear(const std::string& hero_id, const std::string& uid) const {
  return !loadout_locked && state["owned_heroes"].lists(hero_id) && state["gear"].has(uid);
}

bool PlayerProfile::equip_gear(const std::string& hero_id, const std::string& uid) {
  if (auto reply = server("player_profile.equip_gear", hero_id, uid)) return reply->flag();
  if (!can_equip_gear(hero_id, uid)) return false;
  const Value previous = state;
  state_rules::initialize(state);
  state.set("gear_equipped", "shared", state["gear"][uid]["slot"].text(), uid);
  return commit(previous);
}

bool PlayerProfile::unequip_gear(const std::string& hero_id, const std::string& slot) {
  if (auto reply = server("player_profile.unequip_gear", hero_id, slot)) return reply->flag();
  if (loadout_locked || !shared_gear().has(slot)) return false;
  const Value previous = state;
  state.erase("gear_equipped", "shared", slot);
  return commit(previous);
}

std::vector<ItemStat> PlayerProfile::equipped_items(const Value& content, const std::string& hero_id) const {
  if (state["gear_migrated"].flag()) return gear::worn_modifiers(state);
  std::vector<ItemStat> stats;
  for (const auto& [slot, id] : state["equipped"][hero_id].entries()) {
    const auto& attachment = content["attachments"][id.text()];
    if (!can_equip(content, hero_id, id.text()) || attachment["slot_type"].text() != slot) continue;
    for (const auto& modifier : attachment["modifiers"].items()) stats.push_back({stat_of(modifier["stat"].text()), modifier["value"].real()});
  }
  return stats;
}

bool PlayerProfile::can_equip(const Value& content, const std::string& hero_id, const std::string& id) const {
  const auto& hero = content["heroes"][hero_id];
  const auto& attachment = content["attachments"][id];
  const auto& weapon = content["weapons"][hero["weapon_id"].id()];
  if (!state["owned_heroes"].lists(hero_id) || hero.is_none() || attachment.is_none()) return false;
  if (!attachment["compatible_weapon_category_ids"].lists(weapon["category_id"].id())) return false;
  if (!weapon["attachment_slots"].lists(attachment["slot_type"].id())) return false;
  int64_t worn_by_others = 0;
  for (const auto& [other, slots] : state["equipped"].entries()) {
    bool wears = false;
    for (const auto& [slot, worn] : slots.entries()) wears = wears || worn.text() == id;
    worn_by_others += wears && other != hero_id;
  }
  return state["items"][id].whole() > worn_by_others;
}

namespace player_profile {

operations::List offered() {
  using operations::Call;
  static const auto draw = [](const Call& c) { return c.profile.draw_cards(c.content, package::document("data/gacha.json"), c.count(0), c.random); };
  static const operations::Operation LIST[] = {
    {"player_profile.draw_cards",   "count",     draw},
    {"player_profile.equip_gear",   "hero gear", [](const Call& c) -> Value { return c.profile.equip_gear(c.text(0), c.text(1)); }},
    {"player_profile.unequip_gear", "hero slot", [](const Call& c) -> Value { return c.profile.unequip_gear(c.text(0), c.text(1)); }},
  };
  return LIST;
}

}  // namespace player_profile
