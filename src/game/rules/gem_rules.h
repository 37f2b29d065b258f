// Gems: permanent bonuses, seven kinds in six tiers, dug for with pick axes. A second find turns into fragments, and
// fragments buy what is missing.
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include "base/random.h"
#include "base/value.h"
#include "game/rules/stat_ledger.h"

class PlayerProfile;

namespace gem_rules {

inline constexpr std::array<std::string_view, 7> TYPES = {"ruby", "amber", "emerald", "jade", "sapphire", "lapis_lazuli", "diamonds"};
inline constexpr std::array<int, 6> BASE = {10, 20, 30, 40, 50, 100}, WEIGHTS = {59, 20, 12, 5, 3, 1};
inline constexpr std::array<int, 6> FRAGMENTS = {1, 2, 3, 5, 10, 50}, EXCHANGE = {10, 20, 30, 50, 100, 500};
constexpr double UR_PERCENT = 0.25;
constexpr int GROWTH_CAP = 600;
inline constexpr const char* POTENTIAL_REWARD = "aetherite:sr";

void initialize(Value& state);
std::string id_of(std::string_view kind, std::string_view tier);
Value definition(const std::string& id);         // {id, kind, tier, name, base, fragments, price, stats}
Value reward_definition(const std::string& id);  // also of the one find that is no gem
Value all();
bool valid(const Value& state);

Modifiers modifiers(const Value& state);
Modifiers growth(const Value& state, double seconds);  // what the highest gems gain during a run

std::string roll_tier(Random& random);
Value receive(Value& state, const std::string& id);    // {id, duplicate, fragments}
Value draw(PlayerProfile& profile, int count, Random& random);
bool can_exchange(const Value& state, const std::string& id);
bool exchange(PlayerProfile& profile, const std::string& id);
bool acknowledge(PlayerProfile& profile);

}  // namespace gem_rules
