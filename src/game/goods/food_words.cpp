#include "game/goods/food_words.h"
#include <algorithm>
#include <cmath>
#include "base/format.h"
#include "game/goods/gear_stat_text.h"
#include "game/look/rarity_ui.h"
#include "game/rules/farm_rules.h"
#include "game/rules/tiers.h"

namespace food_words {

const Value& food(const std::string& id) {
  static const Value ALL = farm_rules::config()["foods"];
  return ALL[id];
}

Text bonus(const std::string& id) {
  const std::string& stat = food(id)["stat"].text();
  const std::string name = stat == "max_hp" ? "HP" : gear_stat_text::stat_name(stat);
  return exact(format::fill("%s +%d%%", name, int64_t(std::llround(food(id)["value"].real() * 100))));
}

Color tone(const std::string& id) { return rarity_ui::color(tiers::ALL[size_t(std::clamp<int64_t>(food(id)["stars"].whole(), 1, 6) - 1)]); }

Text usage(const std::string& id) { return fill("Put it in a food slot before a run. Each run eats 1 and gives %s for that whole run.", bonus(id)); }

Text lore(const std::string& id) { return english(food(id)["story"].text()); }

}  // namespace food_words
