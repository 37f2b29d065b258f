// What a finished run gives, counted once for each run and each kill; the claims of daily quests and point chests; and
// the enhancement of hero cards.
#pragma once
#include <string>
#include "base/random.h"
#include "base/value.h"

class PlayerProfile;

namespace profile_progression {

constexpr int KILL_GOLD_MAX = 10'000, MAX_ENHANCEMENT = 20;
constexpr int64_t enhance_price(int level) { return 10 * (level + 1); }  // in crystals, from this level to the next

// Counts the progress events of a run that were not counted before; does not save.
void apply_events(PlayerProfile& profile, const Value& events, Random* random = nullptr, bool allow_drops = true, double multiplier = 1);
// Up to so many dropped pieces, called "<name>_0" and on, while the stash has room; their uids.
Value drop_gear(Value& state, const std::string& stage_id, int difficulty, const std::string& name, int64_t most, Random& random,
                const std::string& slot = "");
int64_t stage_gold(const Value& state, const std::string& stage_id, double multiplier = 1);  // with what gear sets add
// A run gives its rewards once; the newest are remembered.
bool settled(const Value& state, const std::string& run_id);
void record_run(Value& state, const std::string& run_id);

// Settles a mission: what it gave, empty when refused, {error} when it could not be saved.
Value finish(PlayerProfile& profile, const Value& content, const std::string& stage_id, int difficulty,
             const std::string& run_id, Random& random, bool won, const Value& events = {});
bool claim_daily(PlayerProfile& profile, const std::string& quest_id);
bool claim_daily_points(PlayerProfile& profile, int points);
bool claim_all(PlayerProfile& profile, bool weekly = false);
bool enhance(PlayerProfile& profile, const std::string& hero_id);

}  // namespace profile_progression
