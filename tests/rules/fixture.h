// Small things that the tests of the rules, and of pages over them, share.
#pragma once
#include <string>
#include "base/object.h"
#include "base/package.h"
#include "base/random.h"
#include "base/value.h"
#include "game/rules/game_data.h"
#include "game/rules/gear.h"
#include "game/rules/player_profile.h"
#include "game/rules/state_rules.h"

namespace fixture {

// The hero pictures are baked, and rules need none of them: only that they are named.
inline void pretend_pictures() {
  const Value heroes = package::document("data/core/heroes.json")["heroes"];
  for (const auto& hero : heroes.items()) {
    const auto& assets = hero["assets"];
    for (const char* key : {"portrait", "field"}) package::pretend(assets[key].text(), Value::dict());
    for (const auto& [tier, path] : assets["cards"].entries()) package::pretend(path.text(), Value::dict());
  }
}

// A new player whose record is complete, kept in memory only.
inline Own<PlayerProfile> player() {
  auto profile = make<PlayerProfile>();
  profile->state.set("gear_migrated", true);
  state_rules::initialize(profile->state);
  return profile;
}

inline Value piece(const std::string& slot, const std::string& tier = "common", uint64_t seed = 1) {
  Random random(seed);
  return gear::generate(slot, tier, random, gear::config());
}

// Fills the stash; the pieces are called "g0", "g1" and so on.
inline void give_gear(Value& state, int count, const std::string& tier = "common") {
  for (int i = 0; i < count; i++) state.set("gear", "g" + std::to_string(i), piece(std::string(gear::SLOTS[size_t(i) % 6]), tier, uint64_t(i)));
}

// A server to be signed in to. It keeps what it was asked, gives the answer that the test chose, and runs actions at once.
struct Server : OnlineLink {
  Value asked, answer;
  bool waits = false;
  Value transact(const std::string& operation, const Value& arguments) override {
    asked = dict_of("op", operation, "args", arguments);
    return answer;
  }
  void perform(Action action, bool) override { action(); }
  double server_now() const override { return 0; }
  bool busy() const override { return waits; }
};

}  // namespace fixture
