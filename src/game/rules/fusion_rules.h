// Fusion: four things of one tier for a chance at one of the next. A failed attempt gives one of the four back and a
// point, and enough points buy a certain result.
#pragma once
#include <array>
#include <string>
#include <string_view>
#include "base/random.h"
#include "base/value.h"

class PlayerProfile;

namespace fusion_rules {

inline constexpr std::array<std::string_view, 4> MODES = {"cards", "gear", "gloves", "monsters"};

inline constexpr size_t FUSE = 4;  // so many things are one

Value config();
std::string key(const std::string& mode, const std::string& tier);
int max_per_fuse(const std::string& mode);
double chance();                                          // that one fuse gives the next tier
Value pick_max(const Value& pool, const std::string& mode);
Value available(const PlayerProfile& profile, const Value& content, const std::string& mode, const std::string& tier);
// {mode, tier, selected, attempts, upgraded}, empty when the selection cannot be fused.
Value quote(const PlayerProfile& profile, const Value& content, const std::string& mode, const std::string& tier, const Value& selected);

// Both lists of results stay pending until the player has seen them.
Value execute(PlayerProfile& profile, const Value& content, const Value& expected, Random& random, bool allow_upgraded = false);
Value claim_guarantee_all(PlayerProfile& profile, const Value& content, const std::string& mode, const std::string& tier, Random& random);
Value claim_guarantee(PlayerProfile& profile, const Value& content, const std::string& mode, const std::string& tier, Random& random);
bool acknowledge(PlayerProfile& profile);

// Something new of a tier, into the record, and the fields that name it: {hero_id, …}, {monster_id} or {uid, item}. Does not save.
Value grant_result(PlayerProfile& profile, const Value& content, const std::string& mode, const std::string& tier, Random& random,
                   const char* source = "fusion");

}  // namespace fusion_rules
