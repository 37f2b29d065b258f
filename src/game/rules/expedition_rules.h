// Boss hunts: which boss may be hunted, how much health it has, and what a hunt gives by the share that was taken off.
// Also whether the stash has room for another run, and what a gear upgrade costs.
#pragma once
#include <string>
#include "base/random.h"
#include "base/value.h"

class PlayerProfile;

namespace expedition_rules {

constexpr double APPROVED_BOSS_HP = 2.0, KILL_SHARE = 0.999;
constexpr int MOST_GLOVES = 2;             // that a hunt gives: for a boss that was beaten

Value bosses();                            // data/bosses.json, one for each sector
Value boss(const std::string& stage_id);
int capacity(const Value& state);
bool full(const Value& state);
bool boss_available(const Value& state, const std::string& stage_id);
bool daily_reset_enabled();                // "boss_daily_reset" in data/build.json: each boss pays once a day

Value hunt_config();
double hunt_hp_multiplier();
double hunt_attack_multiplier();
double hunt_seconds();                     // 0: no limit
double hunt_hp(const std::string& stage_id);
double hunt_share(const std::string& stage_id, double damage, bool won);
int hunt_tier(double share);               // 0 to 4
// Settles a hunt. `damage` is what was dealt; negative when nobody counted.
Value finish_boss(PlayerProfile& profile, const std::string& stage_id, const std::string& run_id, Random& random,
                  bool won, double damage = -1, const Value& events = {});

Value upgrade_cost(const Value& gear, const Value& gear_config);  // {coins, iron, materials}
bool affordable(const Value& state, const Value& price);
bool sell(PlayerProfile& profile, const std::string& uid);        // for Gold: nobody buys gear so, and every piece is refused

}  // namespace expedition_rules
