#include "game/rules/profile_progression.h"
#include <algorithm>
#include <unordered_set>
#include "base/maths.h"
#include "game/rules/account_progression.h"
#include "game/rules/achievement_rules.h"
#include "game/rules/gear.h"
#include "game/rules/gear_sets.h"
#include "game/rules/operations.h"
#include "game/rules/pass_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/rules/stash_rules.h"
#include "game/rules/state_rules.h"
#include "game/rules/weekly_rules.h"

namespace profile_progression {
namespace {

constexpr int64_t GOLD_PER_SECTOR = 1000;
constexpr size_t KEPT_RUNS = 128, KEPT_EVENTS = 2048;

std::unordered_set<std::string> counted_events(const Value& state) {
  std::unordered_set<std::string> ids;
  for (const auto& id : state["event_receipts"].items()) ids.insert(id.id());
  return ids;
}
int64_t amount_of(const Value& event, const char* key) { return maths::clamp<int64_t>(event[key].whole(), 0, state_rules::MOST); }

int64_t kill_gold(const Value& state, const Value& events) {
  auto counted = counted_events(state);
  int64_t gold = 0;
  for (const auto& event : events.items())
    if (counted.insert(event["id"].id()).second) gold = std::min<int64_t>(KILL_GOLD_MAX, gold + amount_of(event, "kills"));
  return gold;
}

bool claim_quest(Value& state, const progression_rules::Quest& quest) {
  if (!progression_rules::claimable(state, quest)) return false;
  state.push("daily", "claimed", quest.id);
  state_rules::gain(state, "tickets", quest.tickets);
  if (quest.pick_axes) state_rules::gain(state, "pick_axes", quest.pick_axes);
  pass_rules::add_exp(state, quest.pass_exp);
  weekly_rules::add(state, "daily_claims", 1);
  return true;
}

// What only a won mission gives, into the record and the result.
void reward_mission(Value& state, const Value& content, const std::string& stage_id, int difficulty, const std::string& run_id,
                    Random& random, Value& result) {
  const Value rewards = progression_rules::drops();
  const int64_t items = random.whole(rewards["minimum_items"].whole(), rewards["maximum_items"].whole());
  const Value uids = drop_gear(state, stage_id, difficulty, "drop_" + run_id, items, random);
  result.set("gear_uids", uids);
  result.set("item_count", uids.size());
  progression_rules::add_daily(state, "mission_runs", 1);
  const Value win = account_progression::reward_win(state);
  for (const auto& [name, amount] : win.entries()) result.set(name, amount);
  result.set("pass_exp", pass_rules::mission_win(state));
  const auto& floor = content["documents"]["stages"]["difficulty_floors"][difficulty - 1];
  const int64_t gold = stage_gold(state, stage_id, floor["reward_multiplier"].real(1));
  state_rules::gain(state, "coins", gold);
  result.set("coins", gold + result["coins"].whole());
  achievement_rules::record_clear(state, stage_id, difficulty);
  if (state["cleared"][stage_id].whole() < difficulty) state.set("cleared", stage_id, difficulty);
  progression_rules::add_daily(state, "wins", 1);
}

}  // namespace

void apply_events(PlayerProfile& profile, const Value& events, Random* random, bool allow_drops, double multiplier) {
  auto& state = profile.state;
  Random own;
  Random& dice = random ? *random : own;
  const double loot = gear_sets::bonus(state, Stat::LOOT_QUANTITY);
  auto counted = counted_events(state);
  Value receipts = state["event_receipts"].is_list() ? state["event_receipts"] : Value::list();
  int64_t crystals = 0, iron = 0;
  for (const auto& event : events.items()) {
    const std::string id = event["id"].id();
    if (!counted.insert(id).second) continue;
    const std::string day = event["day"].text();
    progression_rules::add_daily(state, "kills", amount_of(event, "kills"), day);
    progression_rules::add_daily(state, "bosses", amount_of(event, "bosses"), day);
    if (allow_drops) {
      crystals = state_rules::sum(crystals, gear_sets::quantity(amount_of(event, "crystals"), loot, dice));
      iron = state_rules::sum(iron, gear_sets::quantity(amount_of(event, "iron"), loot, dice));
    }
    receipts.push(id);
  }
  state_rules::gain(state, "crystals", maths::round(double(crystals) * multiplier));
  state_rules::gain(state, "iron", maths::round(double(iron) * multiplier));
  receipts.cut_front(KEPT_EVENTS);
  state.set("event_receipts", receipts);
}

Value drop_gear(Value& state, const std::string& stage_id, int difficulty, const std::string& name, int64_t most, Random& random,
                const std::string& slot) {
  Value uids = Value::list();
  for (int64_t i = 0; i < most && stash_rules::room(state) > 0; i++) {
    const Value piece = progression_rules::roll_gear(stage_id, difficulty, random, slot);
    if (piece.empty()) continue;
    const std::string uid = name + "_" + std::to_string(i);
    state.set("gear", uid, piece);
    uids.push(uid);
  }
  return uids;
}

int64_t stage_gold(const Value& state, const std::string& stage_id, double multiplier) {
  const int64_t gold = maths::round(double(GOLD_PER_SECTOR * progression_rules::sector_number(stage_id)) * multiplier);
  return maths::round(double(gold) * (1 + gear_sets::bonus(state, Stat::LOOT_QUANTITY)));
}

bool settled(const Value& state, const std::string& run_id) { return state["claimed_runs"].lists(run_id); }
void record_run(Value& state, const std::string& run_id) {
  Value runs = state["claimed_runs"];
  runs.push(run_id);
  runs.cut_front(KEPT_RUNS);
  state.set("claimed_runs", runs);
}

Value finish(PlayerProfile& profile, const Value& content, const std::string& stage_id, int difficulty, const std::string& run_id,
             Random& random, bool won, const Value& events) {
  auto& state = profile.state;
  if (run_id.empty() || settled(state, run_id) || !content["stages"][stage_id]["enabled"].flag() ||
      !profile.floor_unlocked(stage_id, difficulty))
    return Value::dict();

  const Value previous = state;
  const uint64_t dice = random.state();
  gear::migrate_legacy(state, content);
  state_rules::initialize(state);
  const int64_t crystals = state["crystals"].whole(), iron = state["iron"].whole(), from_kills = kill_gold(state, events);
  apply_events(profile, events, &random, won, progression_rules::resource_multiplier(stage_id, difficulty));

  Value result = dict_of("account_exp", 0, "account_levels", 0, "talent_points", 0, "mithril", 0, "coins", from_kills, "gear_uids",
                         Value::list(), "item_count", 0, "pass_exp", 0);
  if (won) reward_mission(state, content, stage_id, difficulty, run_id, random, result);
  state_rules::gain(state, "coins", from_kills);
  record_run(state, run_id);
  result.set("total_crystals", state["crystals"].whole() - crystals);
  result.set("total_iron", state["iron"].whole() - iron);
  return profile.commit(previous, random, dice) ? result : dict_of("error", profile.error);
}

bool claim_daily(PlayerProfile& profile, const std::string& quest_id) {
  if (auto reply = profile.server("profile_progression.claim_daily", quest_id)) return reply->flag();
  auto& state = profile.state;
  const Value previous = state;
  state_rules::initialize(state);
  for (const auto& quest : progression_rules::QUESTS) if (quest_id == quest.id) return claim_quest(state, quest) && profile.commit(previous);
  return false;
}

bool claim_daily_points(PlayerProfile& profile, int points) {
  if (auto reply = profile.server("profile_progression.claim_daily_points", points)) return reply->flag();
  auto& state = profile.state;
  const Value previous = state;
  state_rules::initialize(state);
  for (const auto& chest : progression_rules::DAILY_POINT_REWARDS) {
    if (chest.points != points || !progression_rules::daily_point_claimable(state, points)) continue;
    state_rules::gain(state, "tickets", chest.tickets);
    state_rules::gain(state, "pick_axes", chest.pick_axes);
    state.push("daily", "point_claims", points);
    return profile.commit(previous);
  }
  return false;
}

bool claim_all(PlayerProfile& profile, bool weekly) {
  if (auto reply = profile.server("profile_progression.claim_all", weekly)) return reply->flag();
  auto& state = profile.state;
  const Value previous = state;
  state_rules::initialize(state);
  int done = 0;
  if (weekly) for (const auto& quest : weekly_rules::QUESTS) done += weekly_rules::claim_quest(state, quest);
  else for (const auto& quest : progression_rules::QUESTS) done += claim_quest(state, quest);
  return done > 0 && profile.commit(previous);
}

bool enhance(PlayerProfile& profile, const std::string& hero_id) {
  if (auto reply = profile.server("profile_progression.enhance", hero_id)) return reply->flag();
  auto& state = profile.state;
  const int level = profile.enhancement_level(hero_id);
  const int64_t price = enhance_price(level);
  if (profile.loadout_locked || !state["owned_heroes"].lists(hero_id) || level >= MAX_ENHANCEMENT || state["crystals"].whole() < price) return false;
  const Value previous = state;
  state_rules::initialize(state);
  state_rules::gain(state, "crystals", -price);
  state.set("enhancement", hero_id, level + 1);
  return profile.commit(previous);
}

operations::List offered() {
  using operations::Call;
  static const operations::Operation LIST[] = {
    {"profile_progression.claim_daily",        "quest",  [](const Call& c) -> Value { return claim_daily(c.profile, c.text(0)); }},
    {"profile_progression.claim_daily_points", "points", [](const Call& c) -> Value { return claim_daily_points(c.profile, c.count(0)); }},
    {"profile_progression.claim_all",          "flag",   [](const Call& c) -> Value { return claim_all(c.profile, c.flag(0)); }},
    {"profile_progression.enhance",            "hero",   [](const Call& c) -> Value { return enhance(c.profile, c.text(0)); }},
  };
  return LIST;
}

}  // namespace profile_progression
