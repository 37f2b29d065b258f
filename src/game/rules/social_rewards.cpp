#include "game/rules/social_rewards.h"
#include <algorithm>
#include "game/rules/inventory_rules.h"
#include "game/rules/progression_rules.h"
#include "game/rules/state_rules.h"
#include "game/rules/world_boss_rewards.h"

namespace social_rewards {
namespace {

// Awards that are no items, under the names by which the service may know them.
const char* currency_of(const std::string& id) {
  if (id == "coins" || id == "gold") return "coins";
  if (id == "tickets" || id == "ticket") return "tickets";
  if (id == "pick_axes" || id == "pick_axe") return "pick_axes";
  if (id == "crystals" || id == "crystal") return "crystals";
  return id == "iron" ? "iron" : nullptr;
}

bool give(Value& state, const std::string& id, int64_t amount) {
  const char* currency = currency_of(id);
  if (!currency) return inventory_rules::add(state, id, amount);
  if (amount > state_rules::MOST - state[currency].whole()) return false;
  state_rules::gain(state, currency, amount);
  return true;
}

// A total that went down takes nothing away.
bool credit_crystals(Value& state, int64_t earned) {
  const int64_t credited = state["social_crystals_credited"].whole();
  if (earned <= credited) return false;
  state_rules::gain(state, "crystals", earned - credited);
  state.set("social_crystals_credited", earned);
  return true;
}

// What finds no room stays owed, and is tried with every later reply.
bool credit_items(Value& state, const Value& earned) {
  bool any = false;
  for (const auto& [id, total] : earned.entries()) {
    const int64_t owed = total.whole() - state["social_items_credited"][id].whole();
    if (owed < 1 || !give(state, id, owed)) continue;
    state.set("social_items_credited", id, total.whole());
    any = true;
  }
  return any;
}

// Two quests of the day count the fights against the world boss.
bool count_fights(Value& state, const Value& reply) {
  if (!reply["remaining"].has("world") || reply["day"].text().empty()) return false;
  progression_rules::daily(state);
  const int played = world_boss_rewards::played(reply);
  if (state["daily"]["day"] != reply["day"] || played <= state["daily"]["world"].whole()) return false;
  state.set("daily", "world", played);
  return true;
}

}  // namespace

bool credit_rewards(Value& state, const Value& reply) {
  const bool crystals = credit_crystals(state, reply["earned_crystals"].whole());
  const bool items = credit_items(state, reply["earned_items"]);
  const bool fights = count_fights(state, reply);
  return crystals || items || fights;
}

}  // namespace social_rewards
