/*
 * Reads a weapon's damage coefficient and pellet count and words them for labels; a weapon that
 * lacks either counts as one pellet at full ATK.
 */
#include "game/goods/weapon_words.h"
#include "base/maths.h"
#include "game/rules/attribute_rules.h"

namespace weapon_words {
namespace {

int64_t pellets(const Value& weapon) { return weapon["shot_pattern"]["pellets"].whole(1); }

}  // namespace

double share(const Value& weapon) { return weapon["damage_coefficient"].real(1); }

std::string times(const Value& weapon) { return pellets(weapon) > 1 ? format::fill(" ×%d", pellets(weapon)) : ""; }

std::string damage(const Stats& stats, const Value& weapon) { return format::compact(attribute_rules::weapon_attack(stats, weapon)) + times(weapon); }

std::string colored_damage(const StatLedger& ledger, const Value& weapon) {
  const StatLedger::AttributeParts attack = ledger.attribute_parts(Stat::ATK);
  // Base and bonus are scaled apart: with a share of 1.5, 1,000 and 250 become 1,500 and 375.
  return format::fill("%s [color=#23863e]+%s[/color]", format::compact(attack.base * share(weapon)), format::compact(attack.bonus * share(weapon))) + times(weapon);
}

Text description(const Value& weapon) {
  // Rounding to hundredths drops binary noise: 1.1 * 100 is 110.00000000000001 as a double.
  const std::string percent = format::plain(maths::snap(share(weapon) * 100, 0.01));
  const Text first = fill(both("Weapon: normal attacks deal %s%% of ATK", "อาวุธ: โจมตีปกติสร้างความเสียหาย %s%% ของ ATK"), percent);
  if (pellets(weapon) <= 1) return first;
  const Text second = fill(both("Fires %d pellets per shot; each pellet must hit the target.", "ยิง %d เม็ดต่อครั้ง แต่ละเม็ดต้องโดนเป้าหมาย"), pellets(weapon));
  // The lines are joined after translation, so the result is fixed text in the current language.
  return exact(first.shown() + "\n" + second.shown());
}

}  // namespace weapon_words
