// A player's record of about one megabyte, as a long game leaves it: thousands of pieces of gear in one dictionary.
#pragma once
#include "base/json.h"
#include "base/random.h"

inline Value big_state() {
  Random rng(1);
  Value gear = Value::dict(), heroes = Value::dict();
  for (int i = 0; i < 5000; i++) {
    std::string uid = "gear_" + std::to_string(100000 + i * 7);
    Value options = list_of(dict_of("stat", "damage", "value", rng.real(0, 50)), dict_of("stat", "health", "value", rng.whole(1, 900)));
    gear.set(uid, dict_of("id", "iron_helmet", "set", "stone", "rarity", "epic", "level", rng.whole(0, 10), "locked", rng.chance(0.1), "options", options));
  }
  for (int i = 0; i < 40; i++) heroes.set("hero_" + std::to_string(i), dict_of("level", i, "stars", 3, "name", "เจน"));
  return dict_of("version", 1, "heroes", heroes, "gear", gear, "daily", dict_of("kills", 3));
}
