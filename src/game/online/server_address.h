// Where the game's server is: the one of this build (data/build.json), that of ZOMBIE_ONLINE_URL, or in a developer's game the
// first local one that answers. A build may have none: then everybody plays with the save on their device.
#pragma once
#include <string>
#include "base/locale.h"
#include "base/task.h"

class ServerAddress {
 public:
  ServerAddress();

  std::string base;       // every path is appended to it
  bool found = false;     // it is known to be a server
  bool possible() const;  // there is one, or a developer may start one
  bool refused() const { return !base.empty() && !possible(); }  // others could read what is sent there
  Text why_not() const;   // for whoever wants to sign in while none is found

  // Can nobody on the way read what is sent there? Then its certificate is checked, or it is this machine.
  static bool is_private(const std::string& address);

  // Looks for a local server when none is known yet. `owner` is who waits.
  static TaskOf<bool> find(Object& owner, ServerAddress& address);
};
