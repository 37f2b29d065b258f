#include "game/rules/game_clock.h"
#include "base/clocks.h"
#include "base/module_state.h"

namespace game_clock {
namespace {
struct Server {
  double time = -1, heard_at = 0;
  bool dates = false, left_out = false;
};
ModuleState<Server> server;
}  // namespace

void sync(double server_time, double seconds_on_its_way) {
  constexpr double END = 253'402'300'799;               // of the year 9999: what lies beyond is no time, and no calendar could show it
  if (!(server_time > 0 && server_time <= END)) return;
  if (synced() && now() > server_time && now() <= server_time + seconds_on_its_way) return;
  server->time = server_time;
  server->heard_at = clocks::passed();                  // crops grow while the machine sleeps
}
double now() { return synced() ? server->time + clocks::passed() - server->heard_at : clocks::unix_time(); }
bool synced() { return server->time > 0 && !server->left_out; }

double dating() { return server->dates ? now() : clocks::unix_time(); }
void date_by_server(bool on) { server->dates = on; }

OwnTime::OwnTime() { server->left_out = true; }
OwnTime::~OwnTime() { server->left_out = false; }

}  // namespace game_clock
