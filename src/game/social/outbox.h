// What the social service must hear even when it is away: finished runs and raids of a game without a server. It waits in the
// player's record, in order, and goes when the service has taken it. Told twice, it counts once there.
#pragma once
#include <string>
#include "base/value.h"

class PlayerProfile;

namespace outbox {

// Each answers false when it could not be saved; then nothing has changed.
bool queue(PlayerProfile& profile, const std::string& route, const Value& payload);  // known by its "id" or "run_id", and kept once
bool queue_counters(PlayerProfile& profile);           // the day's draws and hunts since they were last told
bool arrived(PlayerProfile& profile, const Value& entry);

Value first(const PlayerProfile& profile);             // {route, payload}; none when all is told

}  // namespace outbox
