#include "game/rules/attribute_rules.h"
#include "base/format.h"
#include "base/maths.h"
#include "base/text.h"

namespace attribute_rules {
namespace {
const std::string DEX = "dex";
}

bool is_one(Stat stat) { return std::find(KEYS.begin(), KEYS.end(), stat) != KEYS.end(); }
size_t place(Stat attribute) {
  const auto found = std::find(KEYS.begin(), KEYS.end(), attribute);
  return std::min(size_t(found - KEYS.begin()), KEYS.size() - 1);
}

const std::string& primary(const Value& hero) {
  const auto& stat = hero["primary_stat"].text();
  return stat.empty() ? DEX : stat;
}
const char* damage_type(const Value& hero) { return primary(hero) == "int" ? "magical" : "physical"; }

double skill_attack(const Stats& stats, const Value& hero) { return std::max(0.0, stats[primary(hero)]); }
double weapon_attack(const Stats& stats, const Value& weapon) {
  return std::max(0.0, stats[Stat::ATK]) * weapon["damage_coefficient"].real(1);
}

std::string stat_caption(const std::string& stat, const Stats& stats) {
  const std::string caption = text::upper(stat);
  const double leading = std::max({stats[Stat::STR], stats[Stat::DEX], stats[Stat::INT]});
  const Stat key = stat_of(stat);
  const bool leads = is_one(key) && leading > 0 && maths::near(stats[key], leading);
  return leads ? "[rainbow freq=0.3 sat=0.8 val=0.7]" + caption + "[/rainbow]" : caption;
}

std::string display_parts(const StatLedger& ledger, Stat stat) {
  const auto parts = ledger.attribute_parts(stat);
  return format::fill("[color=#394247]%s[/color] [color=#23863e]+%s[/color]", format::compact(parts.base), format::compact(parts.bonus));
}

uint32_t color(const std::string& damage_type, bool, bool headshot, bool poison) {
  if (headshot) return 0xf05b5b;
  if (poison) return 0x5fd66c;
  return damage_type == "magical" ? 0x64b9ff : 0xffffff;
}

void migrate_stat_entries(Value& value) {
  if (value.is_dict()) {
    if (value["stat"].text() == "satk") value.set("stat", "int");
    for (const auto& [name, child] : value.entries()) {
      if (!child.is_dict() && !child.is_list()) continue;
      Value changed = child;
      migrate_stat_entries(changed);
      if (!changed.same_as(child)) value.set(name, std::move(changed));
    }
  } else if (value.is_list()) {
    for (size_t i = 0; i < value.size(); i++) {
      if (!value[i].is_dict() && !value[i].is_list()) continue;
      Value changed = value[i];
      migrate_stat_entries(changed);
      if (!changed.same_as(value[i])) value.set(i, std::move(changed));
    }
  }
}

}  // namespace attribute_rules
