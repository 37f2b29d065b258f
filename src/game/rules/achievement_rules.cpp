#include "game/rules/achievement_rules.h"
#include <algorithm>
#include "base/text.h"
#include "game/rules/account_progression.h"
#include "game/rules/combat_power.h"
#include "game/rules/combat_rules.h"
#include "game/rules/operations.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/rules/state_rules.h"

namespace achievement_rules {
namespace {

// A family of milestones: what each step asks for and gives. Levels are an honour alone.
struct Family { const char* prefix; const char* category; const char* item; std::vector<int64_t> steps; std::vector<int> amounts; };
const std::vector<Family>& families() {
  static const std::vector<Family> all = {
    {"heroes_", "heroes",  "pick_axes", {3, 8, 15},                         {5, 10, 20}},
    {"level_",  "account", nullptr,     {10, 30, 60, 100},                  {}},
    {"power_",  "account", "tickets",   {10'000, 50'000, 150'000, 300'000}, {10, 20, 30, 50}},
  };
  return all;
}
const Family* family_of(const std::string& id) {
  for (const auto& family : families()) if (text::begins(id, family.prefix)) return &family;
  return nullptr;
}

std::string claim_key(const std::string& stage_id, int difficulty, int index) {
  return track(stage_id, difficulty) + ":" + std::to_string(MILESTONES[size_t(index)]);
}
bool is_index(int index) { return index >= 0 && size_t(index) < MILESTONES.size(); }

}  // namespace

std::string track(const std::string& stage_id, int difficulty) { return stage_id + ":" + std::to_string(difficulty); }

int64_t clears(const Value& state, const std::string& stage_id, int difficulty) {
  const std::string key = track(stage_id, difficulty);
  if (state["stage_clears"].has(key)) return state["stage_clears"][key].whole();
  return state["cleared"][stage_id].whole() >= difficulty ? 1 : 0;  // won before clears were counted
}

void record_clear(Value& state, const std::string& stage_id, int difficulty) {
  state.set("stage_clears", track(stage_id, difficulty), state_rules::sum(clears(state, stage_id, difficulty), 1));
}

int reward(const std::string& stage_id, int index) {
  return is_index(index) ? BASE_REWARDS[size_t(index)] * progression_rules::sector_number(stage_id) : 0;
}

bool claimed(const Value& state, const std::string& stage_id, int difficulty, int index) {
  return is_index(index) && state["achievement_claims"].lists(claim_key(stage_id, difficulty, index));
}
bool claimable(const Value& state, const std::string& stage_id, int difficulty, int index) {
  return is_index(index) && clears(state, stage_id, difficulty) >= MILESTONES[size_t(index)] && !claimed(state, stage_id, difficulty, index);
}
bool any_claimable(const Value& state, const std::string& stage_id, int difficulty) {
  for (int i = 0; is_index(i); i++) if (claimable(state, stage_id, difficulty, i)) return true;
  return false;
}

bool claim(PlayerProfile& profile, const std::string& stage_id, int difficulty, int index) {
  if (auto reply = profile.server("achievement_rules.claim", stage_id, difficulty, index)) return reply->flag();
  auto& state = profile.state;
  if (!claimable(state, stage_id, difficulty, index)) return false;
  const Value previous = state;
  for (const char* key : {"tickets", "pick_axes"}) state_rules::gain(state, key, reward(stage_id, index));
  state.push("achievement_claims", claim_key(stage_id, difficulty, index));
  return profile.commit(previous);
}

std::vector<std::string> milestone_ids(const std::string& category) {
  std::vector<std::string> ids;
  for (const auto& family : families())
    for (size_t i = 0; category == family.category && i < family.steps.size(); i++) ids.push_back(family.prefix + std::to_string(i));
  return ids;
}

std::vector<int64_t> milestone_steps(const std::string& id) {
  const auto* family = family_of(id);
  return family ? family->steps : std::vector<int64_t>();
}

int milestone_index(const std::string& id) {
  const auto* family = family_of(id);
  for (size_t i = 0; family && i < family->steps.size(); i++) if (id == family->prefix + std::to_string(i)) return int(i);
  return -1;
}

int64_t milestone_target(const Value& content, const std::string& id) {
  const int index = milestone_index(id);
  if (index < 0) return 0;
  const int64_t step = family_of(id)->steps[size_t(index)];
  return text::begins(id, "heroes_") ? std::min(step, int64_t(content["heroes"].size())) : step;
}

int64_t milestone_value(const PlayerProfile& profile, const Value& content, const std::string& id) {
  if (text::begins(id, "heroes_")) return int64_t(profile.state["owned_heroes"].size());
  if (text::begins(id, "level_")) return account_progression::level(profile.state);
  return text::begins(id, "power_") ? combat_power::best(profile, content, combat_rules::read_data()) : 0;
}

MilestoneReward milestone_reward(const std::string& id) {
  const int index = milestone_index(id);
  if (index < 0 || family_of(id)->amounts.empty()) return {};
  return {family_of(id)->item, family_of(id)->amounts[size_t(index)]};
}

bool milestone_claimed(const Value& state, const std::string& id) { return state["achievement_claims"].lists(id); }
bool milestone_claimable(const PlayerProfile& profile, const Value& content, const std::string& id) {
  return milestone_reward(id).amount > 0 && !milestone_claimed(profile.state, id) &&
         milestone_value(profile, content, id) >= milestone_target(content, id);
}
bool any_milestone_claimable(const PlayerProfile& profile, const Value& content, const std::string& category) {
  for (const auto& family : families()) {
    if (category != family.category) continue;
    // Steps rise, so the lowest open one decides; asking for the best power of all heroes takes its time.
    for (size_t i = 0; i < family.steps.size(); i++) {
      const std::string id = family.prefix + std::to_string(i);
      if (milestone_claimed(profile.state, id)) continue;
      if (milestone_claimable(profile, content, id)) return true;
      break;
    }
  }
  return false;
}

bool claim_milestone(PlayerProfile& profile, const Value& content, const std::string& id) {
  if (auto reply = profile.server("achievement_rules.claim_milestone", id)) return reply->flag();
  if (!milestone_claimable(profile, content, id)) return false;
  const Value previous = profile.state;
  const auto prize = milestone_reward(id);
  state_rules::gain(profile.state, prize.item, prize.amount);
  profile.state.push("achievement_claims", id);
  return profile.commit(previous);
}

operations::List offered() {
  using operations::Call;
  static const operations::Operation LIST[] = {
    {"achievement_rules.claim",           "stage floor index", [](const Call& c) -> Value { return claim(c.profile, c.text(0), c.count(1), c.count(2)); }},
    {"achievement_rules.claim_milestone", "achievement",       [](const Call& c) -> Value { return claim_milestone(c.profile, c.content, c.text(0)); }},
  };
  return LIST;
}

}  // namespace achievement_rules
