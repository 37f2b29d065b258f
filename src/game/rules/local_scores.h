// The best damage of everybody who plays on this machine, by stage: what the damage test records while nobody is signed
// in (online the server keeps the ranking). One line for a name, however it is written; thirty lines at most.
#pragma once
#include <string>
#include "base/value.h"

class PlayerProfile;

namespace local_scores {

constexpr size_t MOST_LINES = 30, LONGEST_NAME = 32;

// [{name, hero_id, damage}], best first.
Value entries_stage(const Value& state, const std::string& stage_id);
double best_stage(const Value& state, const std::string& stage_id, const std::string& player_name);
// True also when an older score of that name is better: then nothing changes.
bool record_stage(PlayerProfile& profile, const std::string& stage_id, const std::string& player_name, const std::string& hero_id, double damage);

// The same for one board of all stages, which no page shows.
Value entries(const Value& state);
bool record(PlayerProfile& profile, const std::string& player_name, const std::string& hero_id, double damage);

}  // namespace local_scores
