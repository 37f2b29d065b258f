// What the social service says, read once and in one place. Its status reply stays a Value: pages that need a guild take
// status["guild"] to guild_rules. Any field may be missing, and then counts as nothing.
#pragma once
#include <string>
#include <vector>
#include "base/locale.h"
#include "base/value.h"

namespace social_records {

struct Item { std::string id; int64_t amount; };       // the id as item_names knows it
std::vector<Item> items_of(const Value& reward);

// One step of the damage that a whole server deals, and what it gives to everybody who fought on that day.
struct Step {
  std::string day;
  double damage = 0;
  int64_t crystals = 0;
  std::vector<Item> items;
  bool unlocked = false, claimed = false;
  bool waits() const { return unlocked && !claimed; }
};

struct WorldBoss {
  std::string day;
  double damage = 0;                                   // everybody's, today
  double floor = 0, goal = 0;                          // the steps below and above that; goal 0: all are reached
  int left = 0;                                        // fights of this player
  bool open = false;
  std::vector<Step> steps, earlier;                    // of today; of other days, those that can be claimed
  std::vector<Step> waiting() const;                   // all that can be claimed, the oldest last
};
WorldBoss world_boss(const Value& status);

// The hours in which the world boss can be fought, in words that name them as 18:00 and 23:59.
Text with_hours(const Value& status, const Text& words);

bool world_waits(const Value& state, const Value& status);  // for its red dot

}  // namespace social_records
