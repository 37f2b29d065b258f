// Small things that the tests of the rules, and of pages over them, share.
#pragma once
#include <string>
#include "base/object.h"
#include "base/package.h"
#include "base/random.h"
#include "base/value.h"
#include "game/rules/game_data.h"
#include "game/rules/gear.h"
#include "game/rules/market_rules.h"
#include "game/rules/operations.h"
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

// What the market sent to a player: Cash at once, things by mail. The others' post stays.
inline void deliver_post(operations::ServerSide& server, const std::string& player, Value& state) {
  const Value post = market_rules::take_post(server.market);
  for (const auto& parcel : post.items()) {
    if (parcel["to"].text() != player) { server.market.push("post", parcel); continue; }
    if (parcel["cash"].whole() > 0) state_rules::gain(state, "cash_market", parcel["cash"].whole());
    state.push("mail", parcel["mail"]);
  }
}

// A piece of gear and some iron of another player.
inline void list_for_sale(operations::ServerSide& server, const std::string& seller, Random& random) {
  auto profile = player();
  for (const char* key : {"coins", "iron"}) profile->state.set(key, 10'000);
  profile->state.set("market_license", true);
  profile->state.set("gear", "a", piece("hat", "rare", random.bits()));
  const std::string asking = std::exchange(server.player, seller);
  market_rules::sell(*profile, "gear", "a", 1, random.whole(11, 500), 3, &server);
  market_rules::sell(*profile, "material", "iron", random.whole(11, 100), random.whole(1, 9), 24, &server);
  server.player = asking;
  server.refusal.clear();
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
