#include "game/rules/monster_cards.h"
#include <algorithm>
#include <unordered_set>
#include "base/format.h"
#include "base/locale.h"
#include "base/maths.h"
#include "base/module_state.h"
#include "base/package.h"
#include "base/remembered.h"
#include "base/text.h"
#include "game/rules/attribute_rules.h"
#include "game/rules/monster_sets.h"
#include "game/rules/operations.h"
#include "game/rules/player_profile.h"
#include "game/rules/state_rules.h"
#include "game/rules/tiers.h"

namespace monster_cards {
namespace {

constexpr int64_t MOST_AT_ONCE = 1000;
constexpr int MOST_A_DAY = 2000;  // that a server believes

// The catalogue, made from the casts of all stages once.
struct Catalogue {
  Value monsters = Value::list();
  std::unordered_map<std::string, size_t> places;
};
ModuleState<Remembered<Catalogue>> known;

Value card_of(const std::string& stage, const Value& record, const Value& names, bool boss) {
  const std::string id = record["id"].text(), words = text::words_from_id(id);
  return dict_of("id", id, "stage_id", stage, "name", names[id]["name"].text(words), "short_name", names[id]["short"].text(words),
                 "boss", boss, "role", boss ? "boss" : record["role"].text("melee"), "sheet", record["sheet"]);
}

Catalogue catalogue_of(const Value& sets, const Value& names) {
  Catalogue all;
  std::vector<std::string> stages;
  for (const auto& [stage, cast] : sets.entries()) if (text::begins(stage, "stage_")) stages.push_back(stage);
  std::sort(stages.begin(), stages.end());
  for (const auto& stage : stages) {
    const auto& boss = sets[stage]["boss"];
    for (const auto& monster : sets[stage]["normal"].items()) all.monsters.push(card_of(stage, monster, names, monster["id"] == boss["id"]));
    if (boss.is_dict()) all.monsters.push(card_of(stage, boss, names, true));
  }
  for (size_t i = 0; i < all.monsters.size(); i++) all.places.emplace(all.monsters[i]["id"].text(), i);
  return all;
}

const Catalogue& catalogue() {
  const Value sets = monster_sets::sets(), names = config()["names"];
  return known->from({sets, names}, [&] { return catalogue_of(sets, names); });
}

const Value NONE;

// The list's entry for a stage, counted from 1.
const Value& by_stage(const Value& list, int stage) { return list[maths::clamp(stage, 1, std::max(1, int(list.size()))) - 1]; }

using Registered = std::unordered_set<std::string>;
Registered registered_entries(const Value& state) {
  Registered ids;
  for (const auto& id : state["collections"].items()) ids.insert(id.text());
  return ids;
}
std::string highest(const Registered& registered, const std::string& id) {
  for (size_t i = tiers::ALL.size(); i-- > 0;) if (registered.count(entry_id(id, std::string(tiers::ALL[i])))) return std::string(tiers::ALL[i]);
  return "";
}
int number_of(const Registered& registered, const std::string& id) {
  return int(std::count_if(tiers::ALL.begin(), tiers::ALL.end(), [&](auto tier) { return registered.count(entry_id(id, std::string(tier))) != 0; }));
}

// A server takes no card on trust: it has to be one that could have dropped.
const char* why_not(const operations::Call& c) {
  const auto& card = monster(c.text(0));
  const auto& chances = config()["endless"]["drop_chance"][card["boss"].flag() ? "boss" : "normal"];
  if (card.is_none() || c.whole(2) != 1 || chances[tier_id(c.text(1))].real() <= 0) return "Invalid card drop";
  if (!endless_unlocked(c.profile.state, card["stage_id"].text())) return "Monster cards drop in Endless after a win on that stage";
  return c.server->monster_cards >= MOST_A_DAY ? "Daily card drop limit reached" : nullptr;
}

}  // namespace

Value config() { return package::document("data/monster_cards.json"); }

std::string tier_id(const std::string& tier) {
  for (size_t i = 0; i < tiers::ALL.size(); i++) if (tier == tiers::LETTERS[i]) return std::string(tiers::ALL[i]);
  return tier;
}

const Value& catalog() { return catalogue().monsters; }
const Value& monster(const std::string& id) {
  const auto& all = catalogue();
  const auto it = all.places.find(id);
  return it == all.places.end() ? NONE : all.monsters[it->second];
}
std::string stage_of(const std::string& id) { return monster(id)["stage_id"].text(); }
std::vector<std::string> stage_monsters(const std::string& stage_id) {
  std::vector<std::string> ids;
  for (const auto& card : catalog().items()) if (card["stage_id"].text() == stage_id) ids.push_back(card["id"].text());
  return ids;
}
int stage_number(const std::string& stage_id) { return int(maths::clamp<int64_t>(text::first_number(stage_id), 1, 1'000'000)); }

std::string art_path(const std::string& id, const std::string& tier) {
  const auto& card = monster(id);
  if (card.is_none()) return "";
  const std::string path = config()["art_folder"].text() + "/" + card["stage_id"].text() + "/" + id + "_" + tier_id(tier) + ".png";
  return package::has(path) ? path : "";
}

int64_t count(const Value& state, const std::string& id, const std::string& tier) { return state["monster_cards"][id][tier_id(tier)].whole(); }

void add(Value& state, const std::string& id, const std::string& tier, int64_t amount) {
  state.set("monster_cards", id, tier_id(tier), state_rules::sum(count(state, id, tier), amount));
  const std::string entry = entry_id(id, tier);
  if (amount > 0 && !state["monster_card_history"].lists(entry)) state.push("monster_card_history", entry);
}

std::string entry_id(const std::string& id, const std::string& tier) { return "monster_" + id + "_" + tier_id(tier); }

bool discovered(const Value& state, const std::string& id, const std::string& tier) {
  return count(state, id, tier) > 0 || state["monster_card_history"].lists(entry_id(id, tier));
}

bool endless_unlocked(const Value& state, const std::string& stage_id) {
  return !stage_monsters(stage_id).empty() && state["cleared"][stage_id].whole() >= 1;
}

std::string roll_drop(bool boss, Random& random, const std::string& id) {
  const Value endless = config()["endless"];
  const auto& chances = endless["drop_chance"][boss ? "boss" : "normal"];
  const auto& boosts = endless["stage_drop_boost"];
  const double boost = boss && !id.empty() && !boosts.empty() ? by_stage(boosts, stage_number(stage_of(id))).real() : 1;
  double roll = random.unit();
  for (size_t i = tiers::ALL.size(); i-- > 0;) {  // the rarest is decided first
    const double chance = chances[tiers::ALL[i]].real() * boost;
    if (chance <= 0) continue;
    if (roll < chance) return std::string(tiers::ALL[i]);
    roll -= chance;
  }
  return "";
}

Value grant(PlayerProfile& profile, const std::string& id, const std::string& tier, int64_t amount) {
  const std::string exact_tier = tier_id(tier);
  if (auto reply = profile.server("monster_cards.grant", id, exact_tier, amount)) return *reply;
  if (monster(id).is_none() || !tiers::known(exact_tier) || amount < 1 || amount > MOST_AT_ONCE) return false;
  const Value previous = profile.state;
  add(profile.state, id, exact_tier, amount);
  return profile.commit(previous);
}

std::string registered_tier(const Value& state, const std::string& id) { return highest(registered_entries(state), id); }
int registered_count(const Value& state, const std::string& id) { return number_of(registered_entries(state), id); }

Value damage_bonuses(const Value& state) {
  const Value shares = config()["collection"]["damage_vs_monster"];
  const auto registered = registered_entries(state);
  Value bonuses = Value::dict();
  for (const auto& card : catalog().items()) {
    const auto& id = card["id"].text();
    const std::string tier = highest(registered, id);
    if (!tier.empty()) bonuses.set(id, shares[tier].real());
  }
  return bonuses;
}

Modifiers card_attributes(const std::string& id) {
  const Value rules = config()["collection"];
  const std::string role = monster(id)["role"].text("melee");
  if (role != "boss") return {{stat_of(rules["role_stat"][role].text("str")), Modifier::FLAT, 1}};
  Modifiers all;
  for (Stat stat : attribute_rules::KEYS) all.push_back({stat, Modifier::FLAT, rules["boss_share"].real(0.5)});
  return all;
}

double slot_value(const std::string& id, const std::string& tier) {
  const Value rules = config()["collection"];
  const auto& multipliers = rules["stage_multiplier"];
  const int stage = stage_number(stage_of(id));
  return rules["slot_flat"][tier_id(tier)].real() * (multipliers.empty() ? stage : by_stage(multipliers, stage).real());
}

Modifiers modifiers(const Value& state) {
  const Value milestones = config()["collection"]["milestones"];
  const auto registered = registered_entries(state);
  double flat[STAT_COUNT + 1] = {}, percent[STAT_COUNT + 1] = {}, damage = 0;
  for (const auto& card : catalog().items()) {
    const auto& id = card["id"].text();
    const std::string tier = highest(registered, id);
    if (tier.empty()) continue;
    const int held = number_of(registered, id);
    const auto attributes = card_attributes(id);
    for (const auto& attribute : attributes) flat[size_t(attribute.stat)] += slot_value(id, tier) * attribute.value;
    for (const auto& milestone : milestones.items()) {
      if (milestone["tiers"].whole() > held) continue;
      for (const auto& attribute : attributes) percent[size_t(attribute.stat)] += milestone["attribute_percent"].real() * attribute.value;
      damage += milestone["damage_increase"].real();
    }
  }
  Modifiers found;
  for (Stat stat : attribute_rules::KEYS) {
    if (flat[size_t(stat)] > 0) found.push_back({stat, Modifier::FLAT, flat[size_t(stat)]});
    if (percent[size_t(stat)] > 0) found.push_back({stat, Modifier::PERCENT, percent[size_t(stat)]});
  }
  if (damage > 0) found.push_back({Stat::DAMAGE_INCREASE, Modifier::FLAT, damage});
  return found;
}

std::string number_text(double value) { return format::with_commas(format::trimmed(value, 1)); }
std::string percent_text(double value) { return number_text(value * 100); }

std::string slot_text(const std::string& id, const std::string& tier) {
  const auto attributes = card_attributes(id);
  std::vector<std::string> names;
  for (const auto& attribute : attributes) names.push_back(text::upper(name_of(attribute.stat)));
  return text::join(names, "/") + " +" + number_text(slot_value(id, tier) * attributes[0].value);
}

std::string entry_label(const std::string& id, const std::string& tier) {
  const double share = config()["collection"]["damage_vs_monster"][tier_id(tier)].real();
  return slot_text(id, tier) + "  /  " + format::fill(locale::translate("Damage vs this monster +%s%%"), percent_text(share));
}

Value collection_entries() {
  const Value shares = config()["collection"]["damage_vs_monster"];
  Value entries = Value::list();
  for (const auto& card : catalog().items())
    for (const auto& tier : tiers::ALL)
      entries.push(dict_of("id", entry_id(card["id"].text(), std::string(tier)), "category", "Monsters", "monster_id", card["id"],
                           "stage_id", card["stage_id"], "tier", tier, "name", card["name"], "short_name", card["short_name"], "boss",
                           card["boss"], "role", card["role"], "damage_bonus", shares[tier], "modifiers", Value::list()));
  return entries;
}

operations::List offered() {
  static const auto drop = [](const operations::Call& c) -> Value {
    const char* reason = c.server ? why_not(c) : nullptr;
    if (reason) {
      c.server->refusal = reason;
      return false;
    }
    if (c.server) c.server->monster_cards++;
    return grant(c.profile, c.text(0), c.text(1), c.whole(2));
  };
  static const operations::Operation LIST[] = {{"monster_cards.grant", "monster tier count", drop}};
  return LIST;
}

}  // namespace monster_cards
