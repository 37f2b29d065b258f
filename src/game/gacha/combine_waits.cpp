#include "game/gacha/combine_waits.h"
#include <algorithm>
#include "game/hub/game.h"
#include "game/look/notification_dot.h"
#include "game/rules/card_rewards.h"
#include "game/rules/fusion_rules.h"
#include "game/rules/player_profile.h"

namespace combine_waits {
namespace {

bool fits(const std::string& wanted, std::string_view one) { return wanted.empty() || wanted == one; }

}  // namespace

bool waits(const Value& state, const std::string& mode, const std::string& tier) {
  if (mode.empty() && tier.empty() && !card_rewards::highest_pending(state).empty()) return true;
  for (const Value& result : state["fusion_pending"].items())
    if (fits(mode, result["mode"].text()) && fits(tier, result["source_tier"].text())) return true;
  const Value limits = fusion_rules::config()["pity_limits"];
  for (std::string_view each : fusion_rules::MODES) {
    if (!fits(mode, each)) continue;
    for (const auto& [source, limit] : limits.entries()) {
      const int64_t points = state["fusion_pity"][fusion_rules::key(std::string(each), source)].whole();
      if (fits(tier, source) && points >= std::max<int64_t>(1, limit.whole())) return true;
    }
  }
  return false;
}

void dot(const Game& game, Control& leads_there, std::string mode, std::string tier) {
  notification_dot(leads_there, [&game, mode = std::move(mode), tier = std::move(tier)] { return waits(game.profile->state, mode, tier); });
}

}  // namespace combine_waits
