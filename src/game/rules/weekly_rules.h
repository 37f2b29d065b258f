// The week's counters, its six quests, and the steps paid for daily quests claimed during the week.
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include "base/value.h"

class PlayerProfile;

namespace weekly_rules {

struct Quest { const char* id; const char* label; const char* counter; int target, tickets; };
inline constexpr std::array<Quest, 6> QUESTS = {{
  {"win_10",       "Win 10 Matches",             "wins",      10,    10},
  {"win_20",       "Win 20 Matches",             "wins",      20,    10},
  {"win_30",       "Win 30 Matches",             "wins",      30,    10},
  {"kill_10000",   "Kill 10,000 Zombies",        "kills",     10000, 10},
  {"draw_50",      "Draw 50 Cards",              "draws",     50,    10},
  {"complete_all", "Complete All Weekly Quests", "completed", 5,     50},
}};
inline constexpr std::array<int, 6> MILESTONES = {5, 10, 15, 20, 25, 30};
constexpr int PASS_EXP = 100;
constexpr int STEP_TICKETS = 10, STEP_PICK_AXES = 10, PICK_AXES_FROM = 20;  // what each step pays; pick axes from that one on

std::string week(const std::string& day = "");  // the day key of its Monday
void initialize(Value& state, const std::string& day = "");
void add(Value& state, const std::string& counter, int64_t amount, const std::string& day = "");
int64_t count(const Value& state, const Quest& quest);
bool claimable(const Value& state, const Quest& quest);  // reached, and not claimed yet
bool claim_quest(Value& state, const Quest& quest);      // gives its reward if it is; does not save
bool claim(PlayerProfile& profile, const std::string& quest_id);
bool claim_progress(PlayerProfile& profile, int step);
bool claimable(const Value& state, bool progress = false);
bool progress_claimed(const Value& state, int step);
bool valid(const Value& record);

}  // namespace weekly_rules
