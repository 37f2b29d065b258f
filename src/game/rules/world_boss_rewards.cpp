#include "game/rules/world_boss_rewards.h"
#include "base/maths.h"
#include "game/rules/operations.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/rules/state_rules.h"

namespace world_boss_rewards {
namespace {
int held(int64_t count) { return int(maths::clamp<int64_t>(count, 0, TRIES)); }
}  // namespace

int played(const Value& status) { return held(TRIES - held(status["remaining"]["world"].whole(TRIES))); }

int claimed(const Value& state, const std::string& day) {
  const auto& record = state["world_attempt_rewards"];
  const std::string& last = record["day"].text();
  if (last > day && !progression_rules::is_far_ahead(last)) return TRIES;  // a later day has begun, and this one is over
  return last == day ? held(record["claimed"].whole()) : 0;
}

bool claimable(const Value& state, const std::string& day, int played, int index) {
  return !day.empty() && index == claimed(state, day) && index < std::min(played, TRIES);
}

bool any_claimable(const Value& state, const Value& status) {
  const std::string day = status["day"].text();
  return claimable(state, day, played(status), claimed(state, day));
}

bool claim(PlayerProfile& profile, const std::string& day, int index, int played) {
  if (auto reply = profile.server("world_boss_rewards.claim", day, index, played)) return reply->flag();
  auto& state = profile.state;
  if (!claimable(state, day, played, index)) return false;
  const Value previous = state;
  state_rules::gain(state, "tickets", TICKETS);
  state_rules::gain(state, "pick_axes", PICK_AXES);
  state.set("world_attempt_rewards", dict_of("day", day, "claimed", index + 1));
  return profile.commit(previous);
}

operations::List offered() {
  using operations::Call;
  // A server counts the fights itself: what the game says of them proves nothing. Who has fought before midnight may still be
  // looking at the result.
  static const auto by_server = [](const Call& c) -> Value {
    if (!c.server) return claim(c.profile, c.text(0), c.count(1), c.count(2));
    const std::string& day = c.text(0);
    const int fights = day == c.server->day ? c.server->world_fights : day == c.server->day_before ? c.server->fights_before : 0;
    return claim(c.profile, day, c.count(1), fights);
  };
  static const operations::Operation LIST[] = {
    {"world_boss_rewards.claim", "day index played", by_server},
  };
  return LIST;
}

}  // namespace world_boss_rewards
