// Where the game's server is: the public one, that of ZOMBIE_ONLINE_URL, or in a developer's game the first local one that
// answers.
#pragma once
#include <string>
#include "base/task.h"

class ServerAddress {
 public:
  ServerAddress();

  std::string base;     // every path is appended to it
  bool found = false;   // it is known to be a server

  // Looks for a local server when none is known yet. `owner` is who waits.
  static TaskOf<bool> find(Object& owner, ServerAddress& address);
};
