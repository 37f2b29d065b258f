#include "game/rules/gear_sets.h"
#include <cmath>
#include <unordered_set>
#include "base/format.h"
#include "base/maths.h"
#include "base/package.h"
#include "base/text.h"

namespace gear_sets {
namespace {

constexpr int STEPS[] = {2, 4, 6};

// The highest step that so many pieces reach; 0 for none.
int step_of(int64_t pieces) { return pieces >= 6 ? 6 : pieces >= 4 ? 4 : pieces >= 2 ? 2 : 0; }

}  // namespace

Value config() { return package::document("data/gear_sets.json"); }

Value counts(const Value& state) {
  const Value sets = config();
  Value found = Value::dict();
  std::unordered_set<std::string_view> seen;
  for (const auto& [slot, uid] : state["gear_equipped"]["shared"].entries()) {
    const auto& set_id = state["gear"][uid.text()]["set_id"].text();
    if (seen.insert(uid.text()).second && sets.has(set_id)) found.set(set_id, found[set_id].whole() + 1);
  }
  return found;
}

Modifiers modifiers(const Value& state) {
  const Value sets = config(), worn = counts(state);
  Modifiers found;
  for (const auto& [set_id, pieces] : worn.entries()) {
    if (!step_of(pieces.whole())) continue;
    for (const auto& [stat, value] : sets[set_id]["bonuses"][std::to_string(step_of(pieces.whole()))].entries())
      found.push_back({stat_of(stat), Modifier::FLAT, value.real()});
  }
  return found;
}

double bonus(const Value& state, Stat stat) {
  double sum = 0;
  for (const auto& entry : modifiers(state)) if (entry.stat == stat) sum += entry.value;
  return sum;
}

std::string description(const std::string& set_id, const Value& state) {
  const Value set = config()[set_id];
  if (set.is_none()) return "";
  const int64_t pieces = counts(state)[set_id].whole();
  std::string lines = format::fill("[b]%s (%d/6)[/b]", set["name"], pieces);
  for (int step : STEPS) {
    std::vector<std::string> bonuses;
    for (const auto& [stat, value] : set["bonuses"][std::to_string(step)].entries())
      bonuses.push_back(text::words_from_id(stat) + " +" + format::plain(maths::snap(value.real() * 100, 0.01)) + "%");
    lines += format::fill("\n[color=#%s](%d/6) %s[/color]", step_of(pieces) == step ? "299d49" : "808985", step, text::join(bonuses, ", "));
  }
  return lines;
}

int64_t quantity(int64_t base, double bonus, Random& random) {
  const double extra = double(std::max<int64_t>(0, base)) * std::max(0.0, bonus);
  const bool one_more = random.chance(extra - std::floor(extra));  // always draws, so that the dice stay in step
  return base + maths::floor(extra) + one_more;
}

}  // namespace gear_sets
