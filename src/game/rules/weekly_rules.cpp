#include "game/rules/weekly_rules.h"
#include <algorithm>
#include <unordered_set>
#include "base/clocks.h"
#include "base/maths.h"
#include "game/rules/dated_records.h"
#include "game/rules/operations.h"
#include "game/rules/pass_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/rules/state_rules.h"

namespace weekly_rules {
namespace {

const Quest* quest_of(const std::string& id) {
  for (const auto& quest : QUESTS) if (id == quest.id) return &quest;
  return nullptr;
}
bool is_step(int64_t step) { return std::find(MILESTONES.begin(), MILESTONES.end(), step) != MILESTONES.end(); }

}  // namespace

std::string week(const std::string& day) {
  const int64_t midnight = clocks::unix_time((day.empty() ? progression_rules::day() : day) + "T00:00:00");
  const int since_monday = (clocks::date(midnight).weekday + 6) % 7;
  return progression_rules::day(double(midnight - since_monday * clocks::DAY - clocks::GAME_ZONE));
}

void initialize(Value& state, const std::string& day) {
  const std::string now = week(day);
  if (!dated_records::turn_to(state, dated_records::WEEKLY, now, week())) return;
  state.set("weekly", dict_of("week", now, "wins", 0, "kills", 0, "draws", 0, "daily_claims", 0, "claimed", Value::list(),
                              "progress_claimed", Value::list()));
}

void add(Value& state, const std::string& counter, int64_t amount, const std::string& day) {
  initialize(state);
  if (week(day) != state["weekly"]["week"].text()) return;  // it belongs to a week that is over
  state.set("weekly", counter, state_rules::sum(state["weekly"][counter].whole(), amount));
}

int64_t count(const Value& state, const Quest& quest) {
  const auto& record = state["weekly"];
  if (record["week"].text() < week()) return 0;
  if (std::string_view(quest.counter) != "completed") return record[quest.counter].whole();
  return std::count_if(QUESTS.begin(), QUESTS.end() - 1, [&](const Quest& other) { return record[other.counter].whole() >= other.target; });
}

bool claimable(const Value& state, const Quest& quest) {
  return !state["weekly"]["claimed"].lists(quest.id) && count(state, quest) >= quest.target;
}

bool claim_quest(Value& state, const Quest& quest) {
  if (!claimable(state, quest)) return false;
  state.push("weekly", "claimed", quest.id);
  pass_rules::add_exp(state, PASS_EXP);
  state_rules::gain(state, "tickets", quest.tickets);
  return true;
}

bool claim(PlayerProfile& profile, const std::string& quest_id) {
  if (auto reply = profile.server("weekly_rules.claim", quest_id)) return reply->flag();
  auto& state = profile.state;
  const Value previous = state;
  initialize(state);
  const Quest* quest = quest_of(quest_id);
  return quest && claim_quest(state, *quest) && profile.commit(previous);
}

bool claim_progress(PlayerProfile& profile, int step) {
  if (auto reply = profile.server("weekly_rules.claim_progress", step)) return reply->flag();
  auto& state = profile.state;
  const Value previous = state;
  initialize(state);
  if (!is_step(step) || progress_claimed(state, step) || state["weekly"]["daily_claims"].whole() < step) return false;
  state.push("weekly", "progress_claimed", step);
  state_rules::gain(state, "tickets", STEP_TICKETS);
  if (step >= PICK_AXES_FROM) state_rules::gain(state, "pick_axes", STEP_PICK_AXES);
  return profile.commit(previous);
}

bool claimable(const Value& state, bool progress) {
  const auto& record = state["weekly"];
  if (record["week"].text() < week()) return false;
  if (progress)
    return std::any_of(MILESTONES.begin(), MILESTONES.end(),
                       [&](int step) { return !progress_claimed(state, step) && record["daily_claims"].whole() >= step; });
  return std::any_of(QUESTS.begin(), QUESTS.end(), [&](const Quest& quest) { return claimable(state, quest); });
}

bool progress_claimed(const Value& state, int step) {
  for (const auto& claimed : state["weekly"]["progress_claimed"].items()) if (claimed.whole() == step) return true;
  return false;
}

bool valid(const Value& record) {
  if (!record["week"].is_text() || !record["claimed"].is_list() || !record["progress_claimed"].is_list()) return false;
  for (const char* counter : {"wins", "kills", "draws", "daily_claims"}) if (!maths::is_whole(record[counter], 0, state_rules::MOST_READABLE)) return false;
  std::unordered_set<std::string> seen;
  for (const auto& id : record["claimed"].items()) if (!quest_of(id.text()) || !seen.insert(id.text()).second) return false;
  for (const auto& step : record["progress_claimed"].items())
    if (!maths::is_whole(step) || !is_step(step.whole()) || !seen.insert(step.id()).second) return false;
  return true;
}

operations::List offered() {
  using operations::Call;
  static const operations::Operation LIST[] = {
    {"weekly_rules.claim",          "quest", [](const Call& c) -> Value { return claim(c.profile, c.text(0)); }},
    {"weekly_rules.claim_progress", "step",  [](const Call& c) -> Value { return claim_progress(c.profile, c.count(0)); }},
  };
  return LIST;
}

}  // namespace weekly_rules
