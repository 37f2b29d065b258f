// What is reported of a run: its kills one by one, and at its end the whole of it. A run that was started on a server is
// checked against what the server knows of it, and settled by the same rules as a run at home.
#pragma once
#include <string>
#include "base/random.h"
#include "base/value.h"

class PlayerProfile;
namespace operations { struct ServerSide; }

namespace run_report {

// One kill, as an event that counts when the run is settled. `challenge` is the one that sent the enemy, empty for none;
// `number` that of the run's kills with this one.
Value kill_event(const std::string& run_id, int64_t number, bool boss, const std::string& challenge, bool hunt, Random& random);

// {run_id, won, elapsed, kills, events, hunt_damage, …}. Answers what the run gave; empty when refused.
Value finish(PlayerProfile& profile, const Value& content, const Value& report, Random& random, operations::ServerSide* server = nullptr);

}  // namespace run_report
