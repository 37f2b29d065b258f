#include "game/rules/account_progression.h"
#include "base/maths.h"
#include "game/rules/dated_records.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/progression_rules.h"
#include "game/rules/state_rules.h"
#include "game/rules/talent_rules.h"

namespace account_progression {
namespace {

constexpr int FULL_WINS = 5, FULL_EXP = 100, LATER_EXP = 25;
constexpr int MOST_POINTS = POINTS_PER_LEVEL * (MAX_LEVEL - 1);

}  // namespace

void initialize(Value& state) {
  state_rules::add_missing(state, "account", dict_of("level", 1, "exp", 0, "talent_points", 0, "day", "", "wins", 0, "talents", Value::dict()));
}

int level(const Value& state) { return int(maths::clamp<int64_t>(state["account"]["level"].whole(1), 1, MAX_LEVEL)); }

Value reward_win(Value& state, const std::string& day) {
  initialize(state);
  const std::string won_on = progression_rules::or_today(day);
  if (dated_records::turn_to(state, dated_records::ACCOUNT, won_on, progression_rules::day())) {
    state.set("account", "day", won_on);
    state.set("account", "wins", 0);
  }
  Value account = state["account"];
  int64_t reward = account["wins"].whole() < FULL_WINS ? FULL_EXP : LATER_EXP;
  account.set("wins", state_rules::sum(account["wins"].whole(), 1));

  const int before = level(state);
  int now = before;
  if (before >= MAX_LEVEL) {
    reward = 0;
  } else {
    int64_t exp = account["exp"].whole() + reward;
    for (; exp >= EXP_PER_LEVEL && now < MAX_LEVEL; now++) exp -= EXP_PER_LEVEL;
    account.set("exp", now == MAX_LEVEL ? 0 : exp);
    account.set("level", now);
    account.set("talent_points", account["talent_points"].whole() + POINTS_PER_LEVEL * (now - before));
  }
  state.set("account", account);
  const bool mithril = inventory_rules::add(state, "mithril", 1);
  return dict_of("account_exp", reward, "account_levels", now - before, "talent_points", POINTS_PER_LEVEL * (now - before), "mithril",
                 mithril ? 1 : 0);
}

bool valid(const Value& state) {
  const auto& account = state["account"];
  if (!account.is_dict() || !maths::is_whole(account["level"], 1, MAX_LEVEL) || !maths::is_whole(account["exp"], 0, EXP_PER_LEVEL - 1)) return false;
  if (account["level"].whole() == MAX_LEVEL && account["exp"].whole() != 0) return false;
  return maths::is_whole(account["talent_points"], 0, MOST_POINTS) && maths::is_whole(account["wins"]) && account["day"].is_text() &&
         talent_rules::valid(account);
}

}  // namespace account_progression
