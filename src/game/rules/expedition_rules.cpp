#include "game/rules/expedition_rules.h"
#include <cmath>
#include "base/maths.h"
#include "base/package.h"
#include "game/rules/account_progression.h"
#include "game/rules/boss_parts.h"
#include "game/rules/gear.h"
#include "game/rules/gear_sets.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/profile_progression.h"
#include "game/rules/progression_rules.h"
#include "game/rules/stash_rules.h"
#include "game/rules/state_rules.h"
#include "game/rules/weekly_rules.h"

namespace expedition_rules {
namespace {

constexpr int KILLED = 4;        // the highest tier
constexpr int64_t UPGRADE_IRON = 100;
constexpr double SET_STONE_CHANCE = 0.4;

struct Totals { int64_t crystals, iron; };
Totals totals_of(const Value& state) { return {state["crystals"].whole(), state["iron"].whole()}; }

// What only a kill gives, into the record and the result.
void reward_kill(Value& state, const std::string& stage_id, Random& random, Value& result) {
  result.set("boss_part", boss_parts::roll_drop(state, stage_id, random));
  const Value win = account_progression::reward_win(state);
  for (const auto& [name, amount] : win.entries()) result.set(name, amount);
  if (random.chance(SET_STONE_CHANCE)) result.set("set_stone", inventory_rules::add(state, "set_stone", 1) ? 1 : 0);
  weekly_rules::add(state, "wins", 1);
  progression_rules::add_daily(state, "hunts", 1);
}

// What a hunt gives that took off enough, into the record and the result.
void reward_hunt(Value& state, const std::string& stage_id, const std::string& run_id, int tier, Random& random, Value& result) {
  for (const char* key : {"account_exp", "account_levels", "talent_points", "mithril", "set_stone", "crystals", "iron"}) result.set(key, 0);
  result.set("boss_part", Value::dict());
  const int gloves = tier == KILLED ? MOST_GLOVES : tier == 3 ? 1 : 0;
  const Value uids = profile_progression::drop_gear(state, stage_id, 1, "boss_" + run_id, gloves, random, "gloves");
  result.set("gear_uids", uids);
  result.set("item_count", uids.size());
  if (tier >= 2) {
    const Value prey = boss(stage_id);
    const double loot = gear_sets::bonus(state, Stat::LOOT_QUANTITY);
    const int64_t crystals = random.whole(prey["crystals"].whole(), prey["crystals_max"].whole(prey["crystals"].whole()));
    const int64_t iron = random.whole(prey["iron"].whole(), prey["iron_max"].whole(prey["iron"].whole()));
    result.set("crystals", gear_sets::quantity(crystals, loot, random));
    result.set("iron", gear_sets::quantity(iron, loot, random));
    for (const char* key : {"crystals", "iron"}) state_rules::gain(state, key, result[key].whole());
  }
  const int64_t gold = profile_progression::stage_gold(state, stage_id);
  state_rules::gain(state, "coins", gold);
  result.set("coins", gold);
  if (tier == KILLED) reward_kill(state, stage_id, random, result);
  state.set("boss_wins", stage_id, progression_rules::day());
}

}  // namespace

Value bosses() { return package::document("data/bosses.json"); }
Value boss(const std::string& stage_id) { return bosses()[progression_rules::sector_number(stage_id) - 1]; }

int capacity(const Value& state) { return stash_rules::pages(state) * stash_rules::ON_A_PAGE; }
bool full(const Value& state) { return int(state["gear"].size()) + MOST_GLOVES > capacity(state); }

bool boss_available(const Value& state, const std::string& stage_id) {
  if (state["cleared"][stage_id].whole() < 5) return false;
  const std::string& won = state["boss_wins"][stage_id].text();
  return !daily_reset_enabled() || won < progression_rules::day() || progression_rules::is_far_ahead(won);
}
bool daily_reset_enabled() { return package::document("data/build.json")["boss_daily_reset"].flag(); }

Value hunt_config() { return package::document("data/boss_hunt.json"); }
double hunt_hp_multiplier() { return hunt_config()["hp_multiplier"].real(1); }
double hunt_attack_multiplier() { return hunt_config()["attack_multiplier"].real(1); }
double hunt_seconds() { return hunt_config()["seconds"].real(); }
double hunt_hp(const std::string& stage_id) { return boss(stage_id)["hp"].real() * APPROVED_BOSS_HP * hunt_hp_multiplier(); }

double hunt_share(const std::string& stage_id, double damage, bool won) {
  const double health = hunt_hp(stage_id);
  if (health <= 0 || !std::isfinite(damage)) return 0;
  const double share = maths::clamp(damage / health, 0.0, 1.0);
  return won && share >= KILL_SHARE ? 1 : std::min(share, KILL_SHARE);
}

int hunt_tier(double share) {
  if (share >= 1) return KILLED;
  const Value config = hunt_config(), steps = config.has("tiers") ? config["tiers"] : list_of(0.25, 0.5, 0.75);
  int tier = 0;
  for (int i = 0; i < 3; i++) if (steps[i].is_number() && share >= steps[i].real()) tier = i + 1;
  return tier;
}

Value finish_boss(PlayerProfile& profile, const std::string& stage_id, const std::string& run_id, Random& random, bool won, double damage,
                  const Value& events) {
  auto& state = profile.state;
  if (run_id.empty() || profile_progression::settled(state, run_id)) return Value::dict();
  const double share = damage < 0 ? (won ? 1 : 0) : hunt_share(stage_id, damage, won);
  const int tier = hunt_tier(share);
  Value result = dict_of("coins", 0, "item_count", 0, "gear_uids", Value::list(), "hunt_share", share, "hunt_tier", tier);
  if (tier > 0 && !boss_available(state, stage_id)) {
    result.set("already_claimed", true);
    return result;
  }

  const Value previous = state;
  const uint64_t dice = random.state();
  const Totals had = totals_of(state);
  profile_progression::apply_events(profile, events, &random, tier > 0);
  if (tier > 0) reward_hunt(state, stage_id, run_id, tier, random, result);
  profile_progression::record_run(state, run_id);
  const Totals has = totals_of(state);
  result.set("total_crystals", has.crystals - had.crystals);
  result.set("total_iron", has.iron - had.iron);
  return profile.commit(previous, random, dice) ? result : dict_of("error", profile.error);
}

Value upgrade_cost(const Value& piece, const Value& gear_config) {
  return dict_of("coins", gear::cost(piece, gear_config), "iron", UPGRADE_IRON, "materials", Value::dict());
}

bool affordable(const Value& state, const Value& price) {
  for (const char* key : {"coins", "iron"}) if (state[key].whole() < price[key].whole()) return false;
  for (const auto& [material, amount] : price["materials"].entries()) if (state["materials"][material].whole() < amount.whole()) return false;
  return true;
}

bool sell(PlayerProfile&, const std::string&) { return false; }

}  // namespace expedition_rules
