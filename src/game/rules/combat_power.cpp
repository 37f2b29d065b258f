#include "game/rules/combat_power.h"
#include <algorithm>
#include <cmath>
#include <unordered_set>
#include "base/format.h"
#include "base/locale.h"
#include "base/maths.h"
#include "base/text.h"
#include "game/rules/account_progression.h"
#include "game/rules/attribute_rules.h"
#include "game/rules/collection_rules.h"
#include "game/rules/combat_rules.h"
#include "game/rules/gear.h"
#include "game/rules/gear_sets.h"
#include "game/rules/gem_rules.h"
#include "game/rules/player_profile.h"
#include "game/rules/talent_rules.h"

namespace combat_power {
namespace {

double share(double n, double most = 1) { return maths::clamp(n, 0.0, most); }

// What each row of formula 1 adds to a hero's ledger, in this order.
struct Step { const char* name; std::vector<const char*> sources; };
const std::vector<Step>& steps() {
  static const std::vector<Step> all = {
    {"Card",       {}},
    {"Equipment",  {"loadout", "gear_sets"}},
    {"Talents",    {"talents", "multi_target"}},
    {"Gems",       {"gems"}},
    {"Collection", {"collection"}},
    {"Guild",      {"guild"}},
  };
  return all;
}

int64_t power_of(const Stats& stats, const Value& loadout, const Value& data) {
  return parts(stats, loadout["weapon"], loadout["hero"], loadout["skills"], data).cp;
}

Rows rows_v1(const PlayerProfile& profile, const Value& content, const std::string& hero_id, const Value& data) {
  const Value loadout = profile.hero_loadout(content, hero_id);
  if (loadout.empty()) return {};
  const StatLedger full = profile.hero_stat_ledger(content, hero_id);
  StatLedger ledger = full;
  ledger.clear_sources();
  ledger.set_source("loadout", StatLedger::loadout_modifiers(loadout["skills"]));
  Rows rows;
  int64_t before = 0;
  for (const auto& step : steps()) {
    for (const char* source : step.sources) ledger.set_source(source, full.source(source));
    const int64_t now = power_of(ledger.values(), loadout, data);
    rows.push_back({step.name, now - before});
    before = now;
  }
  return rows;
}

// Says whether the worn gear raises the hero's own line.
std::string line_match(const PlayerProfile& profile, const Value& content, const std::string& hero_id) {
  const Stats stats = profile.hero_combat_stats(content, hero_id);
  const std::string own = attribute_rules::primary(content["heroes"][hero_id]);
  std::string leading = own;
  for (Stat key : attribute_rules::KEYS) if (stats[key] > stats[leading]) leading = name_of(key);
  const std::string a = ::text::upper(leading), b = ::text::upper(own);
  if (leading == own) return format::fill(locale::translate("%s gear + %s hero = matching line, full CP"), b, b);
  return format::fill(locale::translate("Gear favours %s but the hero is %s = wrong line, lower CP"), a, b);
}

struct Strongest { std::string id; int64_t power = -1; };
Strongest strongest(const PlayerProfile& profile, const Value& content, const Value& data) {
  Strongest found;
  const Value owned = profile.state["owned_heroes"];
  for (const auto& id : owned.items()) {
    if (!content["heroes"].has(id.id())) continue;
    const int64_t power = hero(profile, content, id.id(), data);
    if (power > found.power) found = {id.id(), power};
    if (formula(data) == 3) break;  // the same for every hero
  }
  return found;
}

}  // namespace

const Value& config(const Value& data) { return data["combat_power"]; }
const Value& v2(const Value& data) { return config(data)["v2"]; }
const Value& v3(const Value& data) { return config(data)["v3"]; }

int formula(const Value& data) {
  const int64_t number = config(data)["formula"].whole(1);
  return number == 2 || number == 3 ? int(number) : 1;
}

double roll_factor(const Stats& stats) {
  const double headshot = share(stats[Stat::HEADSHOT]), crit = share(stats[Stat::CRIT]);
  return headshot * stats.get(Stat::HEADSHOT_DAMAGE, 2) + (1 - headshot) * (crit * stats.get(Stat::CRIT_DAMAGE, 1.5) + (1 - crit));
}

Stats without_passive_rolls(const Stats& stats, const Value& hero, const Value& skills) {
  double crit = stats[Stat::CRIT], headshot = stats[Stat::HEADSHOT];
  for (const auto& entry : StatLedger::loadout_modifiers(skills)) {
    if (entry.stat == Stat::CRIT_REDUCTION) crit /= std::max(0.05, 1 - share(entry.value, 0.95));
    else if (entry.stat == Stat::CRIT && entry.operation == Modifier::FLAT) crit -= entry.value;
    else if (entry.stat == Stat::HEADSHOT && entry.operation == Modifier::FLAT) headshot -= entry.value;
    else if (entry.stat == Stat::HEADSHOT && entry.operation == Modifier::SET) headshot = hero["base_stats"]["headshot"].real(0.1);
  }
  Stats plain = stats;
  plain.set(Stat::CRIT, share(crit));
  plain.set(Stat::HEADSHOT, share(headshot));
  return plain;
}

double fire_rate(const Stats& stats, const Value& weapon) {
  const double speed = std::max(0.1, stats.get(Stat::ATTACK_SPEED, 1));
  if (weapon["infinite_ammo"].flag()) return speed;
  const double magazine = std::max(1.0, stats.get(Stat::MAGAZINE_SIZE, 1));
  return magazine / (magazine / speed + std::max(0.0, stats[Stat::RELOAD_SECONDS]));
}

double offence(const Stats& stats, const Value& weapon, const Value& hero, const Value& skills, const Value& data) {
  const auto& set = config(data);
  const bool magical = attribute_rules::primary(hero) == "int";
  double hit = std::max(0.0, stats[Stat::ATK]) * set["reference_weapon_dps"].real(1.2);
  hit *= (1 + stats[Stat::DAMAGE_INCREASE]) * (1 + std::max(0.0, stats[magical ? Stat::MAGICAL_DAMAGE : Stat::PHYSICAL_DAMAGE]));
  hit *= roll_factor(without_passive_rolls(stats, hero, skills));
  if (magical) {
    hit *= 1 + set["reference_enemy_mdef"].real(0.1) * share(stats[Stat::IGNORE_MDEF]);
  } else {
    const double defense = set["reference_enemy_def"].real(30);
    hit *= (100 + defense) / (100 + defense * (1 - share(stats[Stat::IGNORE_DEF])));
  }

  const std::string hero_id = hero["id"].id();
  const double extra = combat_rules::multi_target_count(stats, data, hero_id, Stat::MULTISHOT) * stats.get(Stat::MULTISHOT_DAMAGE, 0.3) +
                       combat_rules::multi_target_count(stats, data, hero_id, Stat::RICOCHET) * stats.get(Stat::RICOCHET_DAMAGE, 0.3);
  hit *= 1 + extra * set["multi_target_weight"].real(1);
  hit *= 1 + stats[Stat::BOSS_DAMAGE] * set["boss_damage_weight"].real(0.2);

  const double skill = set["skill_share"].real(0.3) * (1 + stats[Stat::SKILL_DAMAGE]) / std::max(0.1, 1 - stats[Stat::COOLDOWN_REDUCE]);
  const double factor = set["hero_factor"][hero_id].real(1);
  const double faster = fire_rate(stats, weapon) / std::max(0.01, fire_rate(Stats(weapon["combat"]), weapon));
  const double whole = hit * faster * (1 + skill) * factor;

  // Gear for another line than the hero's own leaves the skills behind.
  const double leading = std::max({stats[Stat::STR], stats[Stat::DEX], stats[Stat::INT]}), own = stats[attribute_rules::primary(hero)];
  if (leading <= 0 || own >= leading) return whole;
  const double skill_part = std::max(skill / (1 + skill), 1 - 1 / std::max(1.0, factor * (1 + skill)));
  return whole * (1 - skill_part * (1 - own / leading));
}

double toughness(const Stats& stats, const Value& data) {
  const auto& set = config(data);
  const double hp = std::max(1.0, stats[Stat::MAX_HP]);
  const double pool = hp + (stats[Stat::HP_REGEN] + hp * stats[Stat::REGEN_MAX_HP]) * set["regen_seconds"].real(60);
  const double k = combat_rules::defense_k(data, int(set["reference_stage"].whole(3)), 1);
  double taken = 1 - combat_rules::defense_reduction(stats[Stat::DEF], k);
  taken *= (1 - share(stats[Stat::DAMAGE_REDUCE], 0.9)) * (1 - share(stats[Stat::EVASION], 0.9));
  return pool / std::max(0.05, taken);
}

Parts parts(const Stats& stats, const Value& weapon, const Value& hero, const Value& skills, const Value& data) {
  const double weight = share(config(data)["offence_weight"].real(0.7));
  Parts found{offence(stats, weapon, hero, skills, data), toughness(stats, data)};
  found.cp = maths::round(std::pow(std::max(1.0, found.offence), weight) * std::pow(std::max(1.0, found.toughness), 1 - weight) *
                          config(data)["scale"].real(1));
  return found;
}

double modifiers_power(const Modifiers& modifiers, const Value& data) {
  const auto& weights = v2(data)["weights"];
  const double otherwise = weights["percent_default"].real(5);
  double sum = 0;
  for (const auto& entry : modifiers) {
    const auto& points = weights["points"][name_of(entry.stat)];
    if (entry.operation == Modifier::FLAT && points.is_number()) sum += entry.value * points.real();
    else sum += entry.value * 100 * weights["percent"][name_of(entry.stat)].real(otherwise);
  }
  return sum;
}

int64_t card_power(const std::string& tier, int level, const Value& data) {
  const auto& card = v2(data)["card"];
  return maths::round(card["tiers"][tier].real() * (1 + card["per_level"].real(0.05) * std::max(0, level)));
}

double collected_cards_power(const Value& state, const Value& data, const std::string& hero_id) {
  const auto& card_points = v3(data)["card_points"];
  std::unordered_set<std::string> owned, seen;
  for (const auto& hero : state["owned_heroes"].items()) owned.insert(hero.id());
  double sum = 0;
  for (const auto& entry : state["collections"].items()) {
    const std::string id = entry.id();
    const size_t cut = id.rfind('_');
    if (cut == std::string::npos || !seen.insert(id).second) continue;
    const std::string hero = id.substr(0, cut);
    const auto& points = card_points[id.substr(cut + 1)];
    if (points.is_number() && (hero_id.empty() || hero == hero_id) && (state["cards"].has(hero) || owned.count(hero))) sum += points.real();
  }
  return sum;
}

int64_t hero_cards_power(const PlayerProfile& profile, const std::string& hero_id, const Value& data) {
  const double level_points = v3(data)["card_level_points"].real(100);
  return maths::round(collected_cards_power(profile.state, data, hero_id) + level_points * profile.enhancement_level(hero_id));
}

// ---- the rows of formulas 2 and 3 ----

Modifiers gear_modifiers(const PlayerProfile& profile, const Items& items) {
  Modifiers all = StatLedger::loadout_modifiers(Value(), items);
  append(all, gear_sets::modifiers(profile.state));
  return all;
}

Rows parts_v2(const PlayerProfile& profile, const Value& content, const std::string& hero_id, const Value& data) {
  return parts_v2(profile, content, hero_id, data, profile.equipped_items(content, hero_id));
}
Rows parts_v2(const PlayerProfile& profile, const Value& content, const std::string& hero_id, const Value& data, const Items& items) {
  if (!content["heroes"].has(hero_id)) return {};
  const auto& state = profile.state;
  return {
    {"Card",       card_power(profile.current_card_tier(hero_id), profile.enhancement_level(hero_id), data)},
    {"Equipment",  maths::round(modifiers_power(gear_modifiers(profile, items), data))},
    {"Gems",       maths::round(modifiers_power(gem_rules::modifiers(state), data))},
    {"Talents",    maths::round(modifiers_power(talent_rules::modifiers(state), data))},
    {"Collection", maths::round(modifiers_power(collection_rules::modifiers(state), data))},
  };
}

Rows parts_v3(const PlayerProfile& profile, const Value& content, const Value& data) {
  return parts_v3(profile, content, data, profile.equipped_items(content, profile.state["owned_heroes"][0].id()));
}
Rows parts_v3(const PlayerProfile& profile, const Value& content, const Value& data, const Items& items) {
  const auto& state = profile.state;
  const double scale = v3(data)["stat_scale"].real(5);
  int64_t levels = 0;
  for (const auto& [hero, counts] : state["cards"].entries()) if (content["heroes"].has(hero)) levels += profile.enhancement_level(hero);
  return {
    {"Hero cards",    maths::round(collected_cards_power(state, data))},
    {"Card levels",   maths::round(v3(data)["card_level_points"].real(100) * double(levels))},
    {"Equipment",     maths::round(modifiers_power(gear_modifiers(profile, items), data) * scale)},
    {"Gems",          maths::round(modifiers_power(gem_rules::modifiers(state), data) * scale)},
    {"Talents",       maths::round(modifiers_power(talent_rules::modifiers(state), data) * scale)},
    {"Collection",    maths::round(modifiers_power(collection_rules::modifiers(state), data) * scale)},
    {"Account level", maths::round(v3(data)["account_level_points"].real(500) * account_progression::level(state))},
  };
}

int64_t sum_v2(const Rows& rows, const std::vector<std::string>& names) {
  int64_t points = 0;
  for (const auto& row : rows) if (names.empty() || std::find(names.begin(), names.end(), row.name) != names.end()) points += row.points;
  return points;
}

int64_t preview_gear_v3(const PlayerProfile& profile, const Value& content, const std::string& uid, const Value& data) {
  if (!profile.state["gear"].has(uid)) return sum_v2(parts_v3(profile, content, data));
  return sum_v2(parts_v3(profile, content, data, gear::worn_modifiers(profile.wearing(uid))));
}

// ---- by the chosen formula ----

int64_t hero(const PlayerProfile& profile, const Value& content, const std::string& hero_id, const Value& data) {
  const int chosen = formula(data);
  if (chosen == 3) return sum_v2(parts_v3(profile, content, data));
  if (chosen == 2) return sum_v2(parts_v2(profile, content, hero_id, data));
  const Value loadout = profile.hero_loadout(content, hero_id);
  return loadout.empty() ? 0 : power_of(profile.hero_combat_stats(content, hero_id), loadout, data);
}

int64_t card(const PlayerProfile& profile, const Value& content, const std::string& hero_id, const Value& data) {
  if (formula(data) == 3) return hero_cards_power(profile, hero_id, data);
  return card_cp(profile, content, hero_id, profile.current_card_tier(hero_id), data);
}

int64_t card_cp(const PlayerProfile& profile, const Value& content, const std::string& hero_id, const std::string& tier, const Value& data) {
  const int chosen = formula(data);
  if (chosen == 3) return maths::round(v3(data)["card_points"][tier].real());
  if (!content["heroes"].has(hero_id)) return 0;
  if (chosen == 2) return card_power(tier, profile.enhancement_level(hero_id), data);
  return power_of(profile.card_only_stats(content, hero_id, tier), profile.hero_loadout(content, hero_id), data);
}

int64_t without_gear(const PlayerProfile& profile, const Value& content, const std::string& hero_id, const Value& data) {
  const int chosen = formula(data);
  if (chosen != 1) {
    const Rows rows = breakdown(profile, content, hero_id, data);
    return sum_v2(rows) - sum_v2(rows, {"Equipment"});
  }
  const Value loadout = profile.hero_loadout(content, hero_id);
  if (loadout.empty()) return 0;
  StatLedger ledger = profile.hero_stat_ledger(content, hero_id);
  ledger.set_source("loadout", StatLedger::loadout_modifiers(loadout["skills"]));
  ledger.set_source("gear_sets", Modifiers());
  return power_of(ledger.values(), loadout, data);
}

int64_t preview_gear(const PlayerProfile& profile, const Value& content, const std::string& hero_id, const std::string& uid, const Value& data) {
  const int chosen = formula(data);
  if (chosen == 3) return preview_gear_v3(profile, content, uid, data);
  if (chosen == 2 && !profile.state["gear"].has(uid)) return hero(profile, content, hero_id, data);
  if (chosen == 2) return sum_v2(parts_v2(profile, content, hero_id, data, gear::worn_modifiers(profile.wearing(uid))));
  const Value loadout = profile.hero_loadout(content, hero_id);
  return loadout.empty() ? 0 : power_of(profile.preview_gear_stats(content, hero_id, uid), loadout, data);
}

Rows breakdown(const PlayerProfile& profile, const Value& content, const std::string& hero_id, const Value& data) {
  const int chosen = formula(data);
  if (chosen == 3) return parts_v3(profile, content, data);
  if (chosen == 2) return parts_v2(profile, content, hero_id, data);
  return rows_v1(profile, content, hero_id, data);
}

std::string breakdown_text(const PlayerProfile& profile, const Value& content, const std::string& hero_id, const Value& data) {
  const auto& hero = content["heroes"][hero_id];
  if (hero.is_none()) return "";
  const int chosen = formula(data);
  const Rows rows = breakdown(profile, content, hero_id, data);
  const std::string sum = text(sum_v2(rows));
  std::vector<std::string> lines;
  if (chosen == 3) lines.push_back(locale::translate("Account CP") + "  " + sum);
  else lines.push_back(format::fill("%s  -  CP %s", hero["display_name"].text(hero_id), sum));
  if (chosen == 1) lines.push_back(line_match(profile, content, hero_id));
  for (size_t i = 0; i < rows.size(); i++) {
    const auto& [name, points] = rows[i];
    if (chosen == 1 && i > 0 && points == 0) continue;
    const char* sign = chosen != 3 && i == 0 ? "" : points < 0 ? "-" : "+";
    lines.push_back(locale::translate(name) + "  " + sign + text(std::abs(points)));
  }
  if (chosen == 1) lines.push_back(locale::translate("Tip: wear gear of the hero's own line (STR / DEX / INT)."));
  return ::text::join(lines, "\n");
}

std::string best_hero(const PlayerProfile& profile, const Value& content, const Value& data) { return strongest(profile, content, data).id; }
int64_t best(const PlayerProfile& profile, const Value& content, const Value& data) {
  return std::max<int64_t>(0, strongest(profile, content, data).power);
}

int64_t recommended(const Value& data, const Value& floors, int sector, int floor) {
  const auto& set = config(data);
  if (!set["stage_recommendation"].flag(true) || sector < 1 || size_t(sector) > set["stages"].size()) return 0;
  const double weight = share(set["offence_weight"].real(0.7));
  double scale = 1;
  if (floor >= 1 && size_t(floor) <= floors.size()) {
    const auto& record = floors[floor - 1];
    scale = std::pow(record["monster_hp_multiplier"].real(1), weight) * std::pow(record["monster_damage_multiplier"].real(1), 1 - weight);
  }
  return maths::cut(maths::snap(set["stages"][sector - 1].real() * scale, 100));
}

const char* rating(const Value& data, int64_t power, int64_t wanted) {
  if (wanted <= 0 || power >= wanted) return "ready";
  return double(power) >= double(wanted) * config(data)["close_share"].real(0.6) ? "close" : "low";
}

std::string text(int64_t power) { return format::grouped(std::max<int64_t>(0, power)); }

}  // namespace combat_power
