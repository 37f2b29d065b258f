// Tells the server every now and then that the player is still there, and learns how much mail waits for him.
#pragma once
#include "base/task.h"

class OnlineClient;

namespace heartbeat {

constexpr double SECONDS = 45;

Task beat(OnlineClient& client);

}  // namespace heartbeat
