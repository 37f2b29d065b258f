// Rare hero cards wait for 72 hours as receipts: the player may roll for another hero, choose among those rolled, and
// claim. Common ones are given at once. Also remembers every card ever held.
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include "base/random.h"
#include "base/value.h"

class PlayerProfile;

namespace card_rewards {

inline constexpr std::array<std::string_view, 3> HIGH = {"sr", "ssr", "ur"};
constexpr int64_t LIFE_SECONDS = 259'200;

void initialize(Value& state);
// {hero_id, tier_id, receipt_id?}; `pool` lists the heroes that a later roll may give.
Value receive(Value& state, const std::string& hero_id, const std::string& tier, const std::string& source, const Value& pool);
Value add(Value& state, const std::string& hero_id, const std::string& tier, const std::string& source, const Value& pool);  // one of many, after initialize()
void grant(Value& state, const std::string& hero_id, const std::string& tier);
void remember_owned(Value& state);

Value pending(const Value& state);
Value find(const Value& state, const std::string& receipt_id);
int64_t price(const Value& receipt);                        // Cash for its next roll, 0 when none is left
int64_t roll_price(const std::string& tier, int rerolls);
std::string highest_pending(const Value& state);
std::string selected_hero(const Value& receipt);

bool select(PlayerProfile& profile, const std::string& receipt_id, int index);
bool reroll(PlayerProfile& profile, const std::string& receipt_id, Random& random);
bool claim(PlayerProfile& profile, const std::string& receipt_id);
bool claim_all(PlayerProfile& profile);
bool valid(const Value& state);

}  // namespace card_rewards
