// A player with a stash full of gear of every kind, for tests and pictures of the pages that show it.
#pragma once
#include "base/package.h"
#include "game/hub/game.h"
#include "game/rules/gear.h"
#include "game/rules/gear_order.h"
#include "game/rules/gear_sets.h"
#include "game/rules/player_profile.h"
#include "game/rules/stash_rules.h"
#include "game/rules/tiers.h"

inline std::string stash_uid(int place) { return "piece_" + std::to_string(place); }

// The first six are worn. `most_tier`: the rarest that there are, by tiers::place.
inline void fill_stash(Game& game, int pieces, uint64_t seed = 7) {
  Random dice(seed);
  Value& state = game.profile->state;
  Value stash = Value::dict(), worn = Value::dict();
  for (int i = 0; i < pieces; i++) {
    const std::string slot(gear::SLOTS[size_t(i) % 6]);
    const size_t tier = i < 6 ? 4 : size_t(dice.whole(0, 24) / 5 + (dice.whole(0, 19) == 0));
    Value piece = gear::generate(slot, std::string(tiers::ALL[tier]), dice, gear::config());
    piece.set("level", dice.whole(0, 12));
    if (i % 23 == 7) piece.set("locked", true);
    stash.set(stash_uid(i), piece);
    if (i < 6) worn.set(slot, stash_uid(i));
  }
  state.set("gear", stash);
  state.set("gear_equipped", dict_of("shared", worn));
  state.set("gear_migrated", true);
  state.set("shared_loadout", true);
  state.set("stash_pages", (pieces + 63) / 64);
  Value order = Value::list();
  for (const std::string& uid : gear_order::sorted(state)) order.push(uid);
  state.set("gear_order", order);
}
