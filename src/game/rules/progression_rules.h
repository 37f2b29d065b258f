// The game day (it begins at 00:00 UTC+7), the day's counters and quests, and what a stage is worth: its sector, its
// resources and the gear it drops.
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include "base/random.h"
#include "base/value.h"
#include "game/rules/stat_ledger.h"

class PlayerProfile;

namespace progression_rules {

struct Quest { const char* id; const char* label; const char* counter; int target, tickets, pass_exp, pick_axes; };
inline constexpr std::array<Quest, 7> QUESTS = {{
  {"win_1",     "Win a mission",              "mission_runs", 1,    3, 30, 0},
  {"win_3",     "Win 3 missions",             "mission_runs", 3,    3, 40, 0},
  {"world_1",   "Join the World Boss",        "world",        1,    3, 30, 0},
  {"world_3",   "Join the World Boss 3 times","world",        3,    3, 50, 0},
  {"kill_1000", "Kill 1,000 zombies",         "kills",        1000, 3, 30, 0},
  {"hunt_1",    "Defeat a Boss in Boss mode", "hunts",        1,    3, 30, 0},
  {"draw_3",    "Draw 3 cards",               "draws",        3,    3, 30, 0},
}};
struct PointReward { int points, tickets, pick_axes; };
constexpr int DAILY_POINTS_PER_QUEST = 20;
inline constexpr std::array<PointReward, 5> DAILY_POINT_REWARDS = {{{20, 5, 0}, {40, 10, 0}, {60, 0, 5}, {80, 0, 10}, {100, 10, 10}}};

// "2026-12-31"; day keys sort as texts. A negative time is now.
std::string day(double unix_time = -1);

// What is dated ahead of the clock waits until it has come there, so that setting it to and fro gives nothing twice.
// More than a week ahead no journey leads: the clock was wrong, and nobody shall wait for a year.
constexpr double FAR_AHEAD = 7 * 86400;  // seconds
bool is_far_ahead(const std::string& date);
std::string or_today(const std::string& date);  // what is no date counts for today, and so does a day that is still to come

void daily(Value& state, const std::string& date = "");  // starts a new day's record when it is time
// The player's record with the day and the week of now, also when nothing was counted in them yet.
Value today(const PlayerProfile& profile);
Value record_of(const PlayerProfile& profile, const std::string& date);  // of one day, today or some days ago; else none
int64_t counted_after(const PlayerProfile& profile, const std::string& date, const char* counter);  // on the days since
void add_daily(Value& state, const std::string& counter, int64_t count, const std::string& date = "");
bool claimable(const Value& state, const Quest& quest);  // reached, and not claimed yet
int daily_points(const Value& state);
bool daily_point_claimable(const Value& state, int points);

double enhance_bonus(int level);                   // 0.05 at level 5
Stats enhanced_base(Stats base, int level);

inline constexpr int SECTORS = 5, FLOORS = 5;      // each sector has five difficulties
int sector_number(const std::string& stage_id);    // 1 to 5
double resource_multiplier(const std::string& stage_id, int difficulty);
double crystals(const std::string& stage_id, int difficulty);  // of one wave boss

std::string weighted(const Value& weights, Random& random);
Value drops();                                     // data/rewards.json
Value item_weights(const std::string& stage_id, int difficulty);
// A dropped piece of gear; empty when none can be made.
Value roll_gear(const std::string& stage_id, int difficulty, Random& random, const std::string& forced_slot = "");

}  // namespace progression_rules
