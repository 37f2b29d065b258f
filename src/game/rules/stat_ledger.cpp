#include "game/rules/stat_ledger.h"
#include <algorithm>
#include <cmath>
#include "base/maths.h"
#include "game/rules/attribute_rules.h"

namespace {

double share(double n) { return maths::clamp(n, 0.0, 1.0); }
double leading_attribute(const Stats& stats) { return std::max({stats[Stat::STR], stats[Stat::DEX], stats[Stat::INT]}); }

}  // namespace

Stats::Stats(const Value& by_name) {
  for (const auto& [name, value] : by_name.entries()) set(stat_of(name), value.real());
}

Modifiers modifiers_of(const Value& records, double times) {
  Modifiers found;
  found.reserve(records.size());
  for (const auto& record : records.items()) {
    const auto& word = record["operation"].text();
    auto operation = word == "percent" ? Modifier::PERCENT : word == "set" ? Modifier::SET : Modifier::FLAT;
    found.push_back({stat_of(record["stat"].text()), operation, record["value"].real() * times});
  }
  return found;
}
void append(Modifiers& to, const Modifiers& more) { to.insert(to.end(), more.begin(), more.end()); }

void StatLedger::setup(const Stats& base, int magazine_limit) {
  base_ = base;
  for (const stat_table::Row& row : stat_table::all()) if (row.start != stat_table::ABSENT && !base_.has(row.stat)) base_.set(row.stat, row.start);
  magazine_limit_ = magazine_limit;
  sources_.clear();
}

Modifiers& StatLedger::entries_of(std::string_view id) {
  for (auto& source : sources_) if (source.id == id) return source.entries;
  return sources_.emplace_back(Source{std::string(id), {}}).entries;
}

std::span<const Modifier> StatLedger::source(std::string_view id) const {
  for (const auto& source : sources_) if (source.id == id) return source.entries;
  return {};
}

void StatLedger::set_source(std::string_view id, std::span<const Modifier> entries) {
  entries_of(id).assign(entries.begin(), entries.end());
}

void StatLedger::add_bonus(std::string_view id, Stat stat, double value, Modifier::Operation operation) {
  auto& entries = entries_of(id);
  for (auto& entry : entries) {
    if (entry.stat != stat || entry.operation != operation) continue;
    entry.value += value;
    return;
  }
  entries.push_back({stat, operation, value});
}

void StatLedger::apply_level_choice(Stat stat, double amount) {
  if (stat == Stat::ATK) return add_bonus("level_up", stat, amount, Modifier::PERCENT);
  if (is_point_stat(stat)) return add_flat("level_up", stat, amount);
  add_flat("level_up", stat, attribute_parts(stat).base * amount);  // a share of what the stat is worth now
}

StatLedger::Totals StatLedger::totals() const {
  Totals sums;
  for (const auto& source : sources_) {
    for (const auto& entry : source.entries) {
      const auto place = size_t(entry.stat);
      if (entry.stat == Stat::NONE) continue;
      if (entry.operation == Modifier::FLAT) sums.flat[place] += entry.value;
      else if (entry.operation == Modifier::PERCENT) sums.percent[place] += entry.value;
      else sums.locked[place] = entry.value, sums.is_locked |= uint64_t(1) << place;
    }
  }
  return sums;
}

Stats StatLedger::values() const {
  const auto sums = totals();
  auto flat = [&](Stat stat) { return sums.flat[size_t(stat)]; };
  auto percent = [&](Stat stat) { return sums.percent[size_t(stat)]; };

  Stats final = base_;
  for (size_t i = 0; i < STAT_COUNT; i++) {
    const auto stat = Stat(i);
    if (sums.locks(stat)) final.set(stat, sums.locked[i]);
    else if (base_.has(stat)) final.set(stat, (base_[stat] + sums.flat[i]) * (1 + sums.percent[i]));
  }

  // Attack grows with the leading attribute, health with strength.
  final.set(Stat::ATK, (leading_attribute(final) + base_[Stat::ATK] + flat(Stat::ATK)) * (1 + percent(Stat::ATK)));
  if (final.has(Stat::MAX_HP)) {
    const double from_str = final[Stat::STR] * attribute_rules::HP_PER_STR;
    final.set(Stat::MAX_HP, (base_[Stat::MAX_HP] + flat(Stat::MAX_HP) + from_str) * (1 + percent(Stat::MAX_HP)));
  }

  final.set(Stat::MDEF, maths::clamp(final[Stat::MDEF], 0.0, 0.75));
  for (Stat stat : {Stat::IGNORE_DEF, Stat::IGNORE_MDEF, Stat::EVASION, Stat::DAMAGE_REDUCE, Stat::INCOMING_HIT_CAP, Stat::CRIT, Stat::HEADSHOT})
    if (final.has(stat)) final.set(stat, share(final[stat]));
  final.set(Stat::CRIT, final[Stat::CRIT] * (1 - share(flat(Stat::CRIT_REDUCTION))));
  final.set(Stat::COOLDOWN_REDUCE, effective_cooldown_reduction(final[Stat::COOLDOWN_REDUCE]));
  final.set(Stat::SKILL_DAMAGE, std::max(0.0, final[Stat::SKILL_DAMAGE]));

  if (final.has(Stat::RELOAD_SECONDS))
    final.set(Stat::RELOAD_SECONDS, std::max(0.35, final[Stat::RELOAD_SECONDS] / std::max(0.01, final.get(Stat::RELOAD_SPEED, 1))));
  if (final.has(Stat::MAGAZINE_SIZE)) {
    double size = std::max(1.0, std::round(final[Stat::MAGAZINE_SIZE]));
    final.set(Stat::MAGAZINE_SIZE, magazine_limit_ > 0 ? std::min(size, double(magazine_limit_)) : size);
  }
  final.set(Stat::HP_REGEN, std::max(0.0, final[Stat::REGEN_FLAT] * (1 + final[Stat::REGEN_PERCENT])));
  final.set(Stat::CRIT, std::max(final[Stat::CRIT], critical_floor));
  if (final.has(Stat::HEADSHOT) && !sums.locks(Stat::HEADSHOT))
    final.set(Stat::HEADSHOT, share(final[Stat::HEADSHOT] + final[Stat::CRIT] * std::max(0.0, flat(Stat::CRIT_TO_HEADSHOT))));
  return final;
}

StatLedger::AttributeParts StatLedger::attribute_parts(Stat stat) const {
  const auto sums = totals();
  AttributeParts parts;
  parts.base = base_[stat] + sums.flat[size_t(stat)];
  if (stat == Stat::ATK) parts.base += leading_attribute(values());
  parts.percent = sums.percent[size_t(stat)];
  parts.bonus = parts.base * parts.percent;
  return parts;
}

Stats StatLedger::white_values() const {
  Stats white;
  for (size_t i = 0; i < STAT_COUNT; i++) if (base_.has(Stat(i))) white.set(Stat(i), attribute_parts(Stat(i)).base);
  return white;
}

double StatLedger::percentage_bonus(Stat stat) const {
  if (!is_point_stat(stat)) return totals().percent[size_t(stat)];
  const double base = stat == Stat::COOLDOWN_REDUCE ? effective_cooldown_reduction(base_[stat]) : base_[stat];
  return values()[stat] - base;
}

double StatLedger::effective_cooldown_reduction(double raw) {
  const double asked = std::max(0.0, raw);
  return std::min(1.0, std::min(asked, COOLDOWN_SOFT_CAP) + COOLDOWN_OVER_CAP_RATE * std::max(0.0, asked - COOLDOWN_SOFT_CAP));
}

namespace {

Modifier::Operation item_operation(Stat stat) { return stat_table::of(stat).items == stat_table::ADDS ? Modifier::FLAT : Modifier::PERCENT; }

// What passive skills do to their hero's stats. `type`: of the effect, none for any; `key`: where it says how much, none for `value`.
struct Passive { const char* type; Stat stat; Modifier::Operation operation; const char* key; double value = 0; };
constexpr Passive PASSIVES[] = {
  {nullptr,             Stat::INT,              Modifier::PERCENT, "int_bonus"},
  {nullptr,             Stat::RICOCHET,         Modifier::FLAT,    "ricochet_targets"},
  {nullptr,             Stat::BOSS_DAMAGE,      Modifier::FLAT,    "boss_damage_bonus"},
  {"low_health_reload", Stat::CRIT,             Modifier::FLAT,    "crit_bonus"},
  {"precision_lock",    Stat::HEADSHOT,         Modifier::SET,     nullptr, 1},
  {"precision_lock",    Stat::CRIT_REDUCTION,   Modifier::FLAT,    "crit_reduction"},
  {"john_headshot",     Stat::CRIT_TO_HEADSHOT, Modifier::FLAT,    "crit_to_headshot"},
  {"critical_headshot", Stat::CRIT,             Modifier::FLAT,    "crit_bonus"},
  {"critical_headshot", Stat::HEADSHOT,         Modifier::FLAT,    "headshot_bonus"},
  {"saki_autospell",    Stat::CRIT_DAMAGE,      Modifier::FLAT,    "crit_damage_bonus"},
  {"saki_autospell",    Stat::HEADSHOT,         Modifier::SET,     nullptr, 0},
  {"saki_autospell",    Stat::SKILL_CRIT,       Modifier::SET,     nullptr, 1},
  {"steve_burn",        Stat::HEADSHOT,         Modifier::SET,     nullptr, 0},
  {"steve_burn",        Stat::CRIT,             Modifier::FLAT,    "crit_bonus"},
  {"evelyn_toxin",      Stat::HEADSHOT,         Modifier::SET,     nullptr, 0},
  {"evelyn_toxin",      Stat::CRIT,             Modifier::FLAT,    "crit_bonus"},
};

}  // namespace

Modifiers StatLedger::loadout_modifiers(const Value& skills, std::span<const ItemStat> items) {
  Modifiers found;
  auto add = [&](Stat stat, Modifier::Operation operation, double value) { found.push_back({stat, operation, value}); };
  auto add_percent = [&](const Value& record) {
    if (record["operation"].text() != "add_percent") return;
    const Stat stat = stat_of(record["stat"].text());
    add(stat, item_operation(stat), record["value"].real());
  };

  for (const auto& skill : skills.items()) {
    if (skill["kind"].text() != "passive") continue;
    const auto& effect = skill["effect"];
    const auto& type = effect["type"].text();
    for (const Passive& one : PASSIVES) {
      if (one.type && type != one.type) continue;
      if (!one.key) add(one.stat, one.operation, one.value);
      else if (effect.has(one.key)) add(one.stat, one.operation, effect[one.key].real());
    }
    if (type == "stat_modifiers") for (const auto& record : effect["modifiers"].items()) add_percent(record);
    else add_percent(effect);
  }
  for (const auto& item : items) add(item.stat, item_operation(item.stat), item.value);
  return found;
}
