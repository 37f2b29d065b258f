// Achievements: clears of every stage at every difficulty, and steps of the account (heroes, level, combat power).
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>
#include "base/value.h"

class PlayerProfile;

namespace achievement_rules {

inline constexpr std::array<int, 5> MILESTONES = {5, 10, 15, 20, 30};
inline constexpr std::array<int, 5> BASE_REWARDS = {5, 5, 5, 5, 10};

std::string track(const std::string& stage_id, int difficulty);  // "stage_03:2"
int64_t clears(const Value& state, const std::string& stage_id, int difficulty);
void record_clear(Value& state, const std::string& stage_id, int difficulty);
int reward(const std::string& stage_id, int index);  // so many tickets, and as many pick axes
bool claimed(const Value& state, const std::string& stage_id, int difficulty, int index);
bool claimable(const Value& state, const std::string& stage_id, int difficulty, int index);
bool any_claimable(const Value& state, const std::string& stage_id, int difficulty);
bool claim(PlayerProfile& profile, const std::string& stage_id, int difficulty, int index);

struct MilestoneReward { std::string item; int amount = 0; };
std::vector<std::string> milestone_ids(const std::string& category);  // "heroes" or "account"
std::vector<int64_t> milestone_steps(const std::string& id);
int milestone_index(const std::string& id);
int64_t milestone_target(const Value& content, const std::string& id);
int64_t milestone_value(const PlayerProfile& profile, const Value& content, const std::string& id);
MilestoneReward milestone_reward(const std::string& id);
bool milestone_claimed(const Value& state, const std::string& id);
bool milestone_claimable(const PlayerProfile& profile, const Value& content, const std::string& id);
bool any_milestone_claimable(const PlayerProfile& profile, const Value& content, const std::string& category);
bool claim_milestone(PlayerProfile& profile, const Value& content, const std::string& id);

}  // namespace achievement_rules
