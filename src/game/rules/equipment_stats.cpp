#include "game/rules/equipment_stats.h"
#include "base/format.h"
#include "base/maths.h"
#include "base/text.h"
#include "game/rules/collection_rules.h"
#include "game/rules/gear.h"
#include "game/rules/gear_sets.h"
#include "game/rules/gem_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/talent_rules.h"

namespace equipment_stats {
namespace {

bool is_nothing(double n) { return maths::near(n, 0); }
std::string percent(double part) { return number(100 * part) + "%"; }

}  // namespace

Stat driving(Stat stat) { return stat == Stat::HP_REGEN ? Stat::REGEN_FLAT : stat == Stat::RELOAD_SECONDS ? Stat::RELOAD_SPEED : stat; }

BySource source_modifiers(const PlayerProfile& profile, const std::string& candidate) {
  const auto& state = profile.state;
  const Value worn = profile.wearing(candidate);
  Modifiers guild;
  for (Stat stat : {Stat::MAX_HP, Stat::STR, Stat::DEX, Stat::INT}) guild.push_back({stat, Modifier::PERCENT, profile.guild_level * 0.01});
  return {
    StatLedger::loadout_modifiers(Value(), gear::worn_modifiers(worn)),
    gear_sets::modifiers(worn),
    collection_rules::modifiers(state),
    gem_rules::modifiers(state),
    talent_rules::modifiers(state),
    guild,
  };
}

Totals totals(const PlayerProfile& profile, const std::string& candidate) {
  StatLedger ledger;
  const BySource modifiers = source_modifiers(profile, candidate);
  for (size_t i = 0; i < SOURCES.size(); i++) ledger.set_source(SOURCES[i].id, modifiers[i]);
  return ledger.totals();
}

Entry source_entry(const char* name, uint32_t color, const Modifiers& modifiers) {
  StatLedger ledger;
  ledger.set_source("only", modifiers);
  return {name, color, ledger.totals()};
}

std::vector<Entry> breakdown(const PlayerProfile& profile) {
  std::vector<Entry> entries;
  const BySource modifiers = source_modifiers(profile);
  for (size_t i = 0; i < SOURCES.size(); i++) entries.push_back(source_entry(SOURCES[i].name, SOURCES[i].color, modifiers[i]));
  return entries;
}

bool is_zero(Stat stat, const Totals& totals) {
  const auto place = size_t(driving(stat));
  return is_nothing(totals.flat[place]) && is_nothing(totals.percent[place]);
}

std::string number(double value) {
  const std::string text = format::with_commas(format::trimmed(value, 1));
  return text[0] == '-' ? text : "+" + text;
}

std::string text(Stat stat, const Totals& totals) {
  const auto place = size_t(driving(stat));
  const double flat = totals.flat[place], part = totals.percent[place];
  if (is_point_stat(driving(stat))) return percent(flat + part);
  if (is_nothing(flat)) return percent(part);
  return is_nothing(part) ? number(flat) : number(flat) + " / " + percent(part);
}

std::string colored_text(Stat stat, const Totals& totals, const Totals* before) {
  const auto place = size_t(driving(stat));
  std::vector<std::string> shown;
  auto add = [&](double value, double old, bool as_percent) {
    if (is_nothing(value) && is_nothing(old)) return;
    const double change = before ? value - old : value;
    const char* tint = is_nothing(change) ? "39444a" : change > 0 ? "299d49" : "ce4d4d";
    shown.push_back(format::fill("[color=#%s]%s[/color]", tint, as_percent ? percent(value) : number(value)));
  };
  add(totals.flat[place], before ? before->flat[place] : totals.flat[place], is_point_stat(driving(stat)));
  add(totals.percent[place], before ? before->percent[place] : totals.percent[place], true);
  return shown.empty() ? "+0%" : ::text::join(shown, " / ");
}

}  // namespace equipment_stats
