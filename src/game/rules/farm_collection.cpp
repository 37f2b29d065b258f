#include "game/rules/farm_collection.h"
#include <unordered_set>
#include "base/format.h"
#include "base/locale.h"
#include "base/maths.h"
#include "base/text.h"

namespace farm_collection {
namespace {

constexpr double POINTS_PER_CROP = 10;

// What each dish adds for good.
struct Bonus { const char* food; Stat stat; double value; };
constexpr Bonus BONUSES[] = {
  {"roasted_carrot",      Stat::STR,             0.01},
  {"lettuce_salad",       Stat::DEX,             0.01},
  {"tomato_soup",         Stat::INT,             0.01},
  {"baked_potato",        Stat::ATK,             0.01},
  {"camp_bread",          Stat::ATK,             0.02},
  {"herb_corn",           Stat::INT,             0.02},
  {"mushroom_soup",       Stat::DEX,             0.02},
  {"bean_stir_fry",       Stat::STR,             0.02},
  {"wayfarer_stew",       Stat::HEADSHOT_DAMAGE, 0.05},
  {"watcher_sandwich",    Stat::CRIT_DAMAGE,     0.05},
  {"mushroom_rice",       Stat::MAGICAL_DAMAGE,  0.03},
  {"pumpkin_pie",         Stat::PHYSICAL_DAMAGE, 0.03},
  {"wild_risotto",        Stat::ATK,             0.05},
  {"campfire_vegetables", Stat::INT,             0.05},
  {"berry_tart",          Stat::DEX,             0.05},
  {"golden_soup",         Stat::STR,             0.05},
  {"hunter_feast",        Stat::BOSS_DAMAGE,     0.25},
};

const Bonus* bonus_of(const std::string& food) {
  for (const auto& bonus : BONUSES) if (food == bonus.food) return &bonus;
  return nullptr;
}

}  // namespace

void remember(Value& farm) {
  if (!farm.has("discovered")) farm.set("discovered", dict_of("produce", Value::list(), "foods", Value::list()));
  for (const char* bucket : {"produce", "foods"})
    for (const auto& [id, count] : farm[bucket].entries())
      if (count.whole() > 0 && !farm["discovered"][bucket].lists(id)) farm.push("discovered", bucket, id);
}

bool has(const Value& farm, const std::string& food_id) { return farm["discovered"]["foods"].lists(food_id); }

bool valid(const Value& farm, const Value& config) {
  if (!farm.has("discovered")) return true;
  if (!farm["discovered"].is_dict()) return false;
  for (const char* bucket : {"produce", "foods"}) {
    const auto& found = farm["discovered"][bucket];
    const auto& known = config[std::string_view(bucket) == "produce" ? "crops" : "foods"];
    if (!found.is_list()) return false;
    std::unordered_set<std::string> seen;
    for (const auto& id : found.items()) if (!id.is_text() || !known.has(id.text()) || !seen.insert(id.text()).second) return false;
  }
  return true;
}

double time_scale(const Value& farm) { return has(farm, "guardian_feast") ? 0.5 : 1; }

Modifiers modifiers(const Value& state) {
  Modifiers found;
  const auto& discovered = state["farm"]["discovered"];
  const double points = POINTS_PER_CROP * double(discovered["produce"].size());
  if (points > 0) for (Stat stat : {Stat::STR, Stat::DEX, Stat::INT}) found.push_back({stat, Modifier::FLAT, points});
  for (const auto& food : discovered["foods"].items())
    if (const auto* bonus = bonus_of(food.text()))
      found.push_back({bonus->stat, is_point_stat(bonus->stat) ? Modifier::FLAT : Modifier::PERCENT, bonus->value});
  return found;
}

std::string caption(const std::string& id, const std::string& bucket) {
  if (bucket == "produce") return "STR +10 / DEX +10 / INT +10";
  // The three feasts have Thai captions in every language.
  if (id == "guardian_feast") return "เวลาปลูกผักลดลง 50%";
  if (id == "king_stew") return "เก็บเกี่ยว: โอกาส 40% ได้ผลผลิต ×2";
  if (id == "starlight_rice") return "ทำอาหาร: โอกาส 30% ได้อาหาร ×2";
  const auto* bonus = bonus_of(id);
  if (!bonus) return "";
  return format::fill("%s +%d%%", locale::translate(text::upper(text::replace(name_of(bonus->stat), "_", " "))), maths::round(bonus->value * 100));
}

}  // namespace farm_collection
