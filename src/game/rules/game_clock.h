// The game's time: the server's, once a reply has given it, else the device's. Days and weeks never read it; they go by
// the device's clock (progression_rules::day).
#pragma once

namespace game_clock {

void sync(double server_time);  // Unix seconds; 0 or less is ignored
double now();
bool synced();                  // has a server ever said?

}  // namespace game_clock
