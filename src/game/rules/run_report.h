// What is reported of a run: its kills one by one, and at its end the whole of it. A run that was started on a server is
// checked against what the server knows of it, and settled by the same rules as a run at home.
#pragma once
#include <cstdint>
#include <span>
#include <string>
#include "base/random.h"
#include "base/value.h"

class PlayerProfile;
namespace operations { struct ServerSide; }

namespace run_report {

// One kill and what it gives once the run is settled. The fight notes one for each, so it is small.
struct Kill {
  int64_t number;               // of the run's kills, from 1
  double at;                    // Unix seconds: it counts for that day
  bool boss, wave_boss;         // no boss of a wave: a challenge has sent it
  uint8_t crystals = 0, iron = 0;
};
enum class From { WAVE, CHALLENGE, WOOD_CHALLENGE };
Kill note(int64_t number, bool boss, From from, bool hunt, Random& random);

// What so many kills of a won mission give on average, before its stage and difficulty raise that.
double usual_iron(int64_t kills, int64_t wave_bosses);

// As they are settled, each under an id of its own.
Value events(const std::string& run_id, std::span<const Kill> kills);
// For a server, which says itself what they give: those of no boss are only counted, a thousand at a time.
Value folded_events(const std::string& run_id, std::span<const Kill> kills);

// {run_id, won, elapsed, kills, events, hunt_damage, …}. Answers what the run gave; empty when refused.
Value finish(PlayerProfile& profile, const Value& content, const Value& report, Random& random, operations::ServerSide* server = nullptr);

}  // namespace run_report
