#include "game/rules/progression_rules.h"
#include "base/clocks.h"
#include "base/format.h"
#include "base/maths.h"
#include "base/package.h"
#include "base/text.h"
#include "game/rules/dated_records.h"
#include "game/rules/game_clock.h"
#include "game/rules/gear.h"
#include "game/rules/player_profile.h"
#include "game/rules/state_rules.h"
#include "game/rules/weekly_rules.h"

namespace progression_rules {
namespace {

// Gloves come from boss hunts alone.
constexpr const char* DROPPED_SLOTS[] = {"glasses", "shirt", "vest", "hat", "boots"};

// Percent that each of five enhancement levels adds.
constexpr double ENHANCEMENT[] = {1, 1.5, 2.5, 3};

int held_difficulty(int difficulty) { return maths::clamp(difficulty, 1, FLOORS); }

}  // namespace

std::string day(double unix_time) {
  const auto date = clocks::date(int64_t(unix_time < 0 ? game_clock::dating() : unix_time) + clocks::GAME_ZONE);
  return format::fill("%04d-%02d-%02d", date.year, date.month, date.day);
}

bool is_far_ahead(const std::string& date) { return date > day(game_clock::dating() + FAR_AHEAD); }

std::string or_today(const std::string& date) {
  const std::string today = day();
  return clocks::unix_time(date + "T00:00:00") > 0 && date <= today ? date : today;
}

void daily(Value& state, const std::string& date) {
  const std::string now = or_today(date);
  if (!dated_records::turn_to(state, dated_records::DAILY, now, day())) return;
  state.set("daily", dict_of("day", now, "wins", 0, "kills", 0, "bosses", 0, "draws", 0, "world", 0, "hunts", 0,
                             "claimed", Value::list(), "point_claims", Value::list()));
}

// A server's day may have begun before this device's, and goes on here.
Value today(const PlayerProfile& profile) {
  Value state = profile.state;
  if (profile.online && state["daily"]["day"].text() > day()) return state;
  daily(state);
  weekly_rules::initialize(state);
  return state;
}

Value record_of(const PlayerProfile& profile, const std::string& date) { return dated_records::of(today(profile), dated_records::DAILY, date); }
int64_t counted_after(const PlayerProfile& profile, const std::string& date, const char* counter) {
  return dated_records::counted_after(today(profile), dated_records::DAILY, date, counter);
}

void add_daily(Value& state, const std::string& counter, int64_t count, const std::string& date) {
  const std::string when = or_today(date);
  daily(state, when);
  weekly_rules::add(state, counter, count, when);
  if (state["daily"]["day"].text() == when) state.set("daily", counter, state_rules::sum(state["daily"][counter].whole(), count));
}

bool claimable(const Value& state, const Quest& quest) {
  return state["daily"][quest.counter].whole() >= quest.target && !state["daily"]["claimed"].lists(quest.id);
}

int daily_points(const Value& state) { return std::min(100, DAILY_POINTS_PER_QUEST * int(state["daily"]["claimed"].size())); }

bool daily_point_claimable(const Value& state, int points) {
  const auto& today = state["daily"];
  if (today["day"].text() < day() || daily_points(state) < points) return false;
  for (const auto& claimed : today["point_claims"].items()) if (claimed.whole() == points) return false;
  return true;
}

double enhance_bonus(int level) {
  double percent = 0;
  for (int i = 0; i < maths::clamp(level, 0, 20); i++) percent += ENHANCEMENT[i / 5];
  return percent / 100;
}

Stats enhanced_base(Stats base, int level) {
  const double times = 1 + enhance_bonus(level);
  for (Stat stat : {Stat::MAX_HP, Stat::STR, Stat::DEX, Stat::INT, Stat::DEF}) base.scale(stat, times);
  return base;
}

int sector_number(const std::string& stage_id) { return int(maths::clamp<int64_t>(text::first_number(stage_id), 1, SECTORS)); }

double resource_multiplier(const std::string& stage_id, int difficulty) {
  return (100 + 110 * (sector_number(stage_id) - 1) + 20 * (held_difficulty(difficulty) - 1)) / 100.0;
}
double crystals(const std::string& stage_id, int difficulty) { return 5 * resource_multiplier(stage_id, difficulty); }

std::string weighted(const Value& weights, Random& random) {
  double total = 0;
  for (const auto& [name, weight] : weights.entries()) total += weight.real();
  double roll = random.unit() * std::max(0.001, total);
  for (const auto& [name, weight] : weights.entries()) if ((roll -= weight.real()) <= 0) return name;
  return "common";
}

Value drops() { return package::document("data/rewards.json"); }

Value item_weights(const std::string& stage_id, int difficulty) {
  const Value rewards = drops();
  Value weights = rewards["item_tiers"][std::to_string(sector_number(stage_id))];
  if (weights.size() < 2) return weights;
  const double shift = rewards["difficulty_shift_percent"].real(2.5) * (held_difficulty(difficulty) - 1);
  const std::string first = weights.name_at(0), last = weights.name_at(weights.size() - 1);
  weights.set(first, weights[first].real() - shift);
  weights.set(last, weights[last].real() + shift);
  return weights;
}

Value roll_gear(const std::string& stage_id, int difficulty, Random& random, const std::string& forced_slot) {
  const Value rewards = drops();
  const std::string tier = weighted(item_weights(stage_id, difficulty), random);
  const std::string slot = forced_slot.empty() ? DROPPED_SLOTS[random.whole(0, 4)] : forced_slot;
  Value piece = gear::generate(slot, tier, random, gear::config());
  const auto& option_tiers = rewards["option_tiers"][std::to_string(held_difficulty(difficulty))];
  for (size_t i = 0; i < piece["options"].size(); i++) {
    const std::string option_tier = weighted(option_tiers, random);
    piece.set("options", i, "tier", option_tier);
    piece.set("options", i, "value", piece["options"][i]["value"].real() * rewards["option_multipliers"][option_tier].real(1));
  }
  return piece;
}

}  // namespace progression_rules
