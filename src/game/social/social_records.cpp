#include "game/social/social_records.h"
#include <algorithm>
#include "base/text.h"
#include "game/rules/state_rules.h"
#include "game/rules/world_boss_rewards.h"

namespace social_records {
namespace {

constexpr int OPENS = 18, ENDS = 24;                   // hours of the game's day; it is over when the second one begins

// The service also knows some things by other names.
std::string known_id(const std::string& id) {
  if (id == "gold") return "coins";
  for (const char* one : {"ticket", "pick_axe", "crystal"}) if (id == one) return id + "s";
  return id;
}

Step step_of(const Value& entry, const char* damage) {
  return {entry["day"].text(), entry[damage].real(), std::clamp<int64_t>(entry["crystals"].whole(), 0, state_rules::MOST), items_of(entry), entry["unlocked"].flag(), entry["claimed"].flag()};
}

}  // namespace

std::vector<Item> items_of(const Value& reward) {
  std::vector<Item> found;
  auto add = [&found](const std::string& id, int64_t amount) { if (!id.empty() && amount > 0) found.push_back({known_id(id), amount}); };
  for (const auto& [id, amount] : reward["items"].entries()) add(id, amount.whole());
  for (const Value& item : reward["items"].items()) add(item[item.has("item") ? "item" : "id"].text(), item["amount"].whole(1));
  return found;
}

std::vector<Step> WorldBoss::waiting() const {
  std::vector<Step> found;
  for (const auto* list : {&steps, &earlier}) std::copy_if(list->begin(), list->end(), std::back_inserter(found), [](const Step& step) { return step.waits(); });
  return found;
}

WorldBoss world_boss(const Value& status) {
  WorldBoss boss;
  boss.day = status["day"].text();
  boss.damage = status["world_damage"].real();
  boss.left = int(std::clamp<int64_t>(status["remaining"]["world"].whole(), 0, world_boss_rewards::TRIES));
  boss.open = status["world_open"].flag();
  for (const Value& milestone : status["milestones"].items()) {
    const double damage = milestone["damage"].real();
    if (damage <= boss.damage) boss.floor = damage;
    else if (boss.goal <= 0) boss.goal = damage;
  }
  for (const Value& reward : status["rewards"].items()) {
    const Step step = step_of(reward, "threshold");
    if (step.day == boss.day) boss.steps.push_back(step);
    else if (step.waits()) boss.earlier.push_back(step);
  }
  if (!boss.steps.empty()) return boss;
  for (const Value& milestone : status["milestones"].items()) {
    Step step = step_of(milestone, "damage");
    step.day = boss.day;
    step.unlocked = step.claimed = false;
    boss.steps.push_back(step);
  }
  return boss;
}

Text with_hours(const Value& status, const Text& words) {
  const Value& hours = status["world_hours"];
  const bool told = hours.is_list() && hours.size() == 2;
  const int64_t from = told ? hours[0].whole() : OPENS, to = told ? hours[1].whole() : ENDS;
  if (from == OPENS && to == ENDS) return words;
  const std::string begins = format::fill("%02d:00", from), ends = format::fill("%02d:59", to - 1);
  return exact(text::replace(text::replace(words.shown(), "18:00", begins), "23:59", ends));
}

bool world_waits(const Value& state, const Value& status) {
  return world_boss_rewards::any_claimable(state, status) || !world_boss(status).waiting().empty();
}

}  // namespace social_records
