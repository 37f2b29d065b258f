// The season pass, with a free and a premium track and an endless stretch of tickets behind level 50; and the opening of
// card boxes.
#pragma once
#include <cstdint>
#include <string>
#include "base/random.h"
#include "base/value.h"

class PlayerProfile;

namespace pass_rules {

constexpr int MAX_LEVEL = 50, EXP_PER_LEVEL = 100, MATCH_EXP = 50, DAILY_LIMIT = 5;
constexpr int ENDLESS_SLOT = 51, ENDLESS_MAX_LEVELS = 9999, ENDLESS_TICKETS_FREE = 1, ENDLESS_TICKETS_PREMIUM = 3;
constexpr int MAX_PACKS = 100, MAX_REVEAL = 1000;
inline constexpr const char* PREMIUM_OFFER = "premium_pass";

struct Reward { std::string id; int count; };  // "tickets", or a box "rare_sr", "ssr"

void initialize(Value& state, const std::string& day = "");  // today when none is named
int level(const Value& state);
int endless_level(const Value& state);
int max_xp();
int endless_claimed(const Value& pass, bool premium);
int endless_pending(const Value& state, bool premium);
int endless_items(const Value& state, bool premium);  // tickets received from the endless stretch
Reward endless_reward(bool premium);
void add_exp(Value& state, int64_t amount);
int mission_win(Value& state);                        // experience given
Reward reward(int level, bool premium);
bool available(const Value& state, int level, bool premium);
bool claimed(const Value& pass, int level, bool premium);

int64_t premium_cost();
bool can_buy_premium(const Value& state);
bool buy_premium(PlayerProfile& profile);
// Level 0 claims everything that is open, 51 the endless stretch.
bool claim(PlayerProfile& profile, int level = 0, bool premium = false);

Value pack(const std::string& box_id);
// The cards found: [{hero_id, tier_id, receipt_id?}]. "pending" answers those not shown yet.
Value open_box(PlayerProfile& profile, const Value& content, const std::string& box_id, Random& random, int quantity = 1);
bool acknowledge_box(PlayerProfile& profile);         // ten more were shown

bool valid(const Value& pass);
bool inventory_valid(const Value& state);             // the records of boxes

}  // namespace pass_rules
