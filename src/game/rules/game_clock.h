// The game's time: the server's, once a reply has given it, else the device's.
//
// Days and weeks go by the clock of whoever owns the player's record, since that has dated it: the device's, or the server's while
// the player is signed in. On a device that is some hours ahead no quest could be claimed all evening otherwise.
#pragma once

namespace game_clock {

// Unix seconds; 0 or less is ignored. An answer that was long on its way tells an older time, which must not bring yesterday back.
void sync(double server_time, double seconds_on_its_way = 0);
double now();
bool synced();                  // has a server ever said?

double dating();                // the time by which days and weeks go
void date_by_server(bool on);

// While it lives, this machine's clock counts alone: in tests a server runs within the program of the game that asks it.
struct OwnTime {
  OwnTime();
  OwnTime(const OwnTime&) = delete;
  ~OwnTime();
};

}  // namespace game_clock
