#include "game/goods/food_words.h"
#include <algorithm>
#include <cmath>
#include "base/format.h"
#include "game/look/rarity_ui.h"
#include "game/rules/farm_rules.h"
#include "game/rules/stat_table.h"
#include "game/rules/tiers.h"

namespace food_words {

const Value& food(const std::string& id) {
  static const Value ALL = farm_rules::config()["foods"];
  return ALL[id];
}

Text bonus(const std::string& id) {
  return exact(format::fill("%s +%d%%", stat_table::brief(stat_of(food(id)["stat"].text())).shown(), int64_t(std::llround(food(id)["value"].real() * 100))));
}

Color tone(const std::string& id) { return rarity_ui::color(tiers::ALL[size_t(std::clamp<int64_t>(food(id)["stars"].whole(), 1, 6) - 1)]); }

Text usage(const std::string& id) { return fill("Put it in a food slot before a run. Each run eats 1 and gives %s for that whole run.", bonus(id)); }

Text lore(const std::string& id) { return english(food(id)["story"].text()); }

}  // namespace food_words
