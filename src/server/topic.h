// What the modules of the server's topics have in common; for their .cpp files.
#pragma once
#include <cstdlib>
#include "base/clocks.h"
#include "server/service.h"

namespace topic {

using Player = Service::Player;
using Reply = Service::Reply;
using Request = Service::Request;

constexpr int64_t AGAIN = 60;  // seconds: whoever did not hear the answer may ask for the same again

inline int64_t now() { return int64_t(clocks::unix_time()); }
// A clock that was wrong for a while leaves moments behind that are still to come. They hold nobody up.
inline bool lately(int64_t moment, int64_t seconds) { return std::abs(now() - moment) <= seconds; }
inline int64_t today() { return (now() + clocks::GAME_ZONE) / clocks::DAY; }  // of the game: days since 1970, which began on a Thursday
inline int64_t monday() { return today() - (today() + 3) % 7; }                   // on which this week began
inline int64_t start_of(int64_t day) { return day * clocks::DAY - clocks::GAME_ZONE; }

}  // namespace topic
