#include "game/hud/hero_numbers.h"
#include <cmath>
#include "base/format.h"
#include "game/goods/weapon_words.h"
#include "game/hub/game.h"

namespace hero_numbers {

std::string value(const Game& game, Stat stat) {
  const bool percent = stat_table::is_percent(stat);
  const double number = game.stats[stat] * (percent ? 100 : 1);
  const bool whole = std::abs(number - std::round(number)) < 1e-5 * std::max(1.0, std::abs(number));
  return format::with_commas(format::fixed(number, whole ? 0 : 1)) + (percent ? "%" : "");
}

Parts parts(const Game& game, Stat stat) {
  if (stat == Stat::DEF) return {value(game, stat), {}};
  const StatLedger::AttributeParts own = game.stat_ledger.attribute_parts(stat);
  const double share = stat == Stat::ATK ? weapon_words::share(game.weapon_definition) : 1;
  const std::string times = stat == Stat::ATK ? weapon_words::times(game.weapon_definition) : "", bonus = format::compact(own.bonus * share);
  if (bonus == "0") return {format::compact(own.base * share) + times, {}};
  return {format::compact(own.base * share), "+" + bonus + times};
}

}  // namespace hero_numbers
