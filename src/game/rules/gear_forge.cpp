#include "game/rules/gear_forge.h"
#include <algorithm>
#include <unordered_set>
#include "base/maths.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/gear.h"
#include "game/rules/gear_sets.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/operations.h"
#include "game/rules/player_profile.h"
#include "game/rules/state_rules.h"

namespace gear_forge {
namespace {

constexpr int64_t REROLL_PRICES[] = {1000, 800, 600, 400, 200, 100};  // iron for 1 to 6 options at once
constexpr int SAFE_LEVEL = 10, LOST_PER_LEVEL = 2, LEAST_CHANCE = 10, MITHRIL_CHANCE = 20;

void take_item(Value& state, const char* id) { state.set("item_inventory", id, inventory_rules::count(state, id) - 1); }

// Known places, each once.
bool places_valid(const Value& selected, size_t options) {
  std::unordered_set<int64_t> seen;
  for (const auto& place : selected.items())
    if (!maths::is_whole(place, 0, int64_t(options) - 1) || !seen.insert(place.whole()).second) return false;
  return selected.is_list();
}

}  // namespace

int64_t reroll_price(int count) { return count < 1 || count > int(std::size(REROLL_PRICES)) ? 0 : REROLL_PRICES[count - 1]; }

int chance(const Value& piece, bool mithril) {
  const int64_t above = std::max<int64_t>(0, piece["level"].whole() + 1 - SAFE_LEVEL);
  return int(std::min<int64_t>(100, std::max<int64_t>(LEAST_CHANCE, 100 - LOST_PER_LEVEL * above) + (mithril ? MITHRIL_CHANCE : 0)));
}

bool mithril_helps(const Value& piece) { return chance(piece, true) > chance(piece); }

bool can_upgrade(const Value& state, const Value& piece) {
  const Value price = expedition_rules::upgrade_cost(piece, gear::config());
  return piece["potential"].whole() >= 1 && price["coins"].whole() > 0 && expedition_rules::affordable(state, price);
}

Value upgrade(PlayerProfile& profile, const std::string& uid, bool mithril, Random& random) {
  if (auto reply = profile.server("gear_forge.upgrade", uid, mithril)) return *reply;
  auto& state = profile.state;
  const Value piece = state["gear"][uid];
  if (profile.loadout_locked || !can_upgrade(state, piece) || (mithril && inventory_rules::count(state, "mithril") < 1)) return Value::dict();

  const Value price = expedition_rules::upgrade_cost(piece, gear::config()), previous = state;
  const uint64_t dice = random.state();
  const int percent = chance(piece, mithril);
  const bool success = random.whole(1, 100) <= percent;
  for (const char* key : {"coins", "iron"}) state_rules::gain(state, key, -price[key].whole());
  for (const auto& [material, amount] : price["materials"].entries())
    state.set("materials", material, state["materials"][material].whole() - amount.whole());
  if (mithril) take_item(state, "mithril");
  const int64_t potential = piece["potential"].whole() - 1, level = piece["level"].whole() + success;
  state.set("gear", uid, "potential", potential);
  state.set("gear", uid, "forge_attempts", piece["forge_attempts"].whole() + 1);
  if (success) state.set("gear", uid, "level", level);
  if (!profile.commit(previous, random, dice)) return Value::dict();
  return dict_of("success", success, "level", level, "potential", potential, "chance", percent);
}

bool reroll(PlayerProfile& profile, const std::string& uid, const Value& selected, Random& random) {
  if (auto reply = profile.server("gear_forge.reroll", uid, selected)) return reply->flag();
  auto& state = profile.state;
  const Value piece = state["gear"][uid];
  const int64_t price = reroll_price(int(selected.size()));
  if (profile.loadout_locked || piece.is_none() || price == 0 || state["iron"].whole() < price ||
      piece["potential"].whole() < REROLL_POTENTIAL)
    return false;
  if (!places_valid(selected, piece["common_options"].size())) return false;

  const Value previous = state;
  const uint64_t dice = random.state();
  const Value rolled = gear::common_options(piece["tier"].text(), random);
  for (const auto& place : selected.items()) state.set("gear", uid, "common_options", place.whole(), rolled[place.whole()]);
  state.set("gear", uid, "potential", piece["potential"].whole() - REROLL_POTENTIAL);
  state_rules::gain(state, "iron", -price);
  return profile.commit(previous, random, dice);
}

bool reroll_set(PlayerProfile& profile, const std::string& uid, Random& random) {
  if (auto reply = profile.server("gear_forge.reroll_set", uid)) return reply->flag();
  auto& state = profile.state;
  const Value piece = state["gear"][uid];
  if (profile.loadout_locked || piece.is_none() || inventory_rules::count(state, "set_stone") < 1) return false;
  if (piece["potential"].whole() < REROLL_POTENTIAL || state["iron"].whole() < SET_REROLL_IRON) return false;
  std::vector<std::string> others;
  const Value sets = gear_sets::config();
  for (const auto& [id, set] : sets.entries()) if (id != piece["set_id"].text()) others.push_back(id);
  if (others.empty()) return false;

  const Value previous = state;
  const uint64_t dice = random.state();
  state.set("gear", uid, "set_id", random.pick(others));
  state.set("gear", uid, "potential", piece["potential"].whole() - REROLL_POTENTIAL);
  state_rules::gain(state, "iron", -SET_REROLL_IRON);
  take_item(state, "set_stone");
  return profile.commit(previous, random, dice);
}

bool repotential(PlayerProfile& profile, const std::string& uid, Random& random) {
  if (auto reply = profile.server("gear_forge.repotential", uid)) return reply->flag();
  auto& state = profile.state;
  const Value piece = state["gear"][uid];
  if (profile.loadout_locked || piece.is_none() || inventory_rules::count(state, "aetherite") < 1 ||
      piece["potential_resets"].whole() >= gear::MOST_RESETS)
    return false;
  const Value previous = state;
  const uint64_t dice = random.state();
  state.set("gear", uid, "potential", gear::roll_potential(random));
  state.set("gear", uid, "potential_resets", piece["potential_resets"].whole() + 1);
  take_item(state, "aetherite");
  return profile.commit(previous, random, dice);
}

operations::List offered() {
  using operations::Call;
  static const operations::Operation LIST[] = {
    {"gear_forge.upgrade",     "gear flag",   [](const Call& c) { return upgrade(c.profile, c.text(0), c.flag(1), c.random); }},
    {"gear_forge.reroll",      "gear places", [](const Call& c) -> Value { return reroll(c.profile, c.text(0), c[1], c.random); }},
    {"gear_forge.reroll_set",  "gear",        [](const Call& c) -> Value { return reroll_set(c.profile, c.text(0), c.random); }},
    {"gear_forge.repotential", "gear",        [](const Call& c) -> Value { return repotential(c.profile, c.text(0), c.random); }},
  };
  return LIST;
}

}  // namespace gear_forge
