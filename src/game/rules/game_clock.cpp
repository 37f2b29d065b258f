#include "game/rules/game_clock.h"
#include <algorithm>
#include <cmath>
#include <ctime>
#include "base/clocks.h"
#include "base/module_state.h"

namespace game_clock {
namespace {

struct Server { double time = -1, heard_at = 0; };
ModuleState<Server> server;

double read(clockid_t clock) {
  timespec time{};
  return clock_gettime(clock, &time) == 0 ? double(time.tv_sec) + double(time.tv_nsec) * 1e-9 : 0;
}

// In whole seconds, since a moment passes between the two looks. A browser has no such clock: there the device's date tells how
// long a page has slept.
double machine_slept() {
  const double all = read(CLOCK_BOOTTIME);
  return all > 0 ? std::max(0.0, std::floor(all - read(CLOCK_MONOTONIC))) : clocks::unix_time() - clocks::running();
}

double passed() { return clocks::running() + slept(); }

}  // namespace

double (*slept)() = machine_slept;

void sync(double server_time) {
  if (server_time > 0) *server = {server_time, passed()};
}
double now() { return synced() ? server->time + passed() - server->heard_at : clocks::unix_time(); }
bool synced() { return server->time > 0; }

}  // namespace game_clock
