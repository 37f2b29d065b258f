#include "game/rules/daily_status.h"
#include "base/clocks.h"
#include "base/duration.h"
#include "game/rules/game_clock.h"
#include "game/rules/progression_rules.h"
#include "game/rules/weekly_rules.h"

namespace daily_status {

bool claimable(const Value& state, const std::string& category) {
  const bool all = category.empty();
  if ((all || category == "Weekly Quest") && weekly_rules::claimable(state)) return true;
  if ((all || category == "Progress") && weekly_rules::claimable(state, true)) return true;
  if (category == "Weekly Quest" || category == "Progress") return false;

  if (state["daily"]["day"].text() < progression_rules::day()) return false;
  for (const auto& quest : progression_rules::QUESTS) if (progression_rules::claimable(state, quest)) return true;
  for (const auto& chest : progression_rules::DAILY_POINT_REWARDS) if (progression_rules::daily_point_claimable(state, chest.points)) return true;
  return false;
}

int64_t seconds_left() { return clocks::DAY - (int64_t(game_clock::dating()) + clocks::GAME_ZONE) % clocks::DAY; }

std::string countdown() { return duration::hours(seconds_left()); }

}  // namespace daily_status
