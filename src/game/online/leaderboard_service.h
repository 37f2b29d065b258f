// A ranking service apart from the game's server, at the address that the build names (data/build.json) or ZOMBIE_LEADERBOARD_URL.
// It knows players by a token of its own, which it gives them with their first run and which is kept for each service's address.
#pragma once
#include <string>
#include "base/object.h"
#include "base/task.h"
#include "base/value.h"

class LeaderboardService : public Object {
 public:
  explicit LeaderboardService(bool persistent = true);  // false: a new player each time, and nothing is written down

  // Each answers what the service says, or {error}.
  TaskOf<Value> request(std::string path, Value payload = Value::dict(), bool get_only = false);
  TaskOf<Value> begin(std::string player, std::string hero, std::string stage);
  TaskOf<Value> submit(std::string run, double damage);
  TaskOf<Value> top();

 private:
  TaskOf<Value> sign_up(std::string player);

  std::string address_, token_;
  bool persistent_;
};
