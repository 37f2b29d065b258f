#include "game/rules/game_data.h"
#include <algorithm>
#include <array>
#include <set>
#include "base/format.h"
#include "base/json.h"
#include "base/maths.h"
#include "base/package.h"
#include "base/text.h"
#include "game/rules/skill_balance.h"

namespace game_data {
namespace {

constexpr const char* DOCUMENTS[] = {"heroes", "weapons", "skills", "card_tiers", "attachments", "stages"};
constexpr const char* WEAPON_CATEGORY_IDS[] = {"assault_rifle", "lmg", "sniper", "shotgun", "hand_gun", "flex"};

template <size_t N> bool among(const char* const (&list)[N], const std::string& text) {
  return std::find(std::begin(list), std::end(list), text) != std::end(list);
}

// "drop pool" -> "Drop Pool"
std::string titled(const std::string& label) { return text::words_from_id(text::replace(label, " ", "_")); }

// Reads and checks; every check adds what it finds wrong and goes on.
struct Reader {
  Value content = Value::dict();
  Value errors = Value::list(), warnings = Value::list();

  template <class... A> void error(const char* pattern, const A&... values) { errors.push(format::fill(pattern, values...)); }
  template <class... A> void warning(const char* pattern, const A&... values) { warnings.push(format::fill(pattern, values...)); }

  Value document(const std::string& key);
  Value index(const char* document, const char* collection, const std::string& label);
  void weapon_categories();
  void weapons();
  void skills();
  void card_tiers();
  void heroes();
  void hero_art(const std::string& id, const Value& hero);
  void hero_tier(const std::string& id, const Value& hero, const std::string& tier);
  void attachments();
  void drop_pools();
  void stages();
};

Value Reader::document(const std::string& key) {
  const std::string path = "data/core/" + key + ".json";
  if (!package::has(path)) {
    error("Missing data file: %s", path);
    return Value::dict();
  }
  Value found = package::document(path);
  if (!found.is_dict() || found.empty()) {
    error("Invalid JSON object: %s", path);
    return Value::dict();
  }
  if (found["schema_version"].whole(-1) != SCHEMA_VERSION) error("Unsupported schema_version in %s", path);
  return found;
}

Value Reader::index(const char* document, const char* collection, const std::string& label) {
  Value found = Value::dict();
  const auto& source = content["documents"][document];
  if (!source.has(collection)) return found;
  if (!source[collection].is_list()) {
    error("%s collection must be an array", titled(label));
    return found;
  }
  for (const auto& entry : source[collection].items()) {
    if (!entry.is_dict()) {
      error("%s entry must be an object", titled(label));
      continue;
    }
    const std::string id = text::trim(entry["id"].id());
    if (id.empty()) error("%s entry has no id", titled(label));
    else if (found.has(id)) error("Duplicate %s id: %s", label, id);
    else found.set(id, entry);
  }
  return found;
}

void Reader::weapon_categories() {
  const auto& categories = content["weapon_categories"];
  for (const char* id : WEAPON_CATEGORY_IDS) if (!categories.has(id)) error("Missing weapon category: %s", id);
  if (categories.size() != std::size(WEAPON_CATEGORY_IDS)) error("Weapon categories must match the supported category IDs");
}

void Reader::weapons() {
  const auto& slot_types = content["documents"]["attachments"]["slot_types"];
  for (const auto& [id, weapon] : content["weapons"].entries()) {
    if (!content["weapon_categories"].has(weapon["category_id"].id())) error("Weapon %s has an unknown category", id);
    for (const char* key : {"attack_speed", "attack_range", "projectile_speed", "reload_seconds", "magazine_size"})
      if (!(weapon["combat"][key].real() > 0)) error("Weapon %s has invalid combat.%s", id, key);
    for (const auto& slot : weapon["attachment_slots"].items())
      if (!slot_types.lists(slot.id())) error("Weapon %s uses unknown attachment slot %s", id, slot.id());
  }
}

void Reader::skills() {
  for (const auto& [id, skill] : content["skills"].entries()) {
    const auto& kind = skill["kind"].text();
    const auto& effect = skill["effect"];
    if (kind != "active" && kind != "passive") error("Skill %s must be active or passive", id);
    if (effect.empty() || !effect.is_dict()) error("Skill %s has no effect definition", id);
    if (effect["type"].text() != "stat_modifiers") continue;
    if (kind != "passive" || effect["modifiers"].empty()) error("Skill %s needs passive modifiers", id);
    for (const auto& modifier : effect["modifiers"].items()) {
      const auto& stat = modifier["stat"].text();
      const bool sound = modifier["operation"].text() == "add_percent" && (stat == "reload_speed" || stat == "attack_range") &&
                         modifier["value"].real() > 0;
      if (!sound) error("Skill %s has an invalid passive modifier", id);
    }
  }
}

void Reader::card_tiers() {
  std::vector<std::string> order;
  for (const auto& tier : content["documents"]["card_tiers"]["tiers"].items()) if (tier.is_dict()) order.push_back(tier["id"].id());
  if (!std::equal(order.begin(), order.end(), tiers::ALL.begin(), tiers::ALL.end()))
    error("Card tiers must be ordered common, uncommon, rare, sr, ssr, ur");
  for (const auto& [id, tier] : content["card_tiers"].entries()) {
    if (!(tier["stat_multiplier"].real() > 0)) error("Card tier %s needs a positive stat multiplier", id);
    const int64_t gold = tier["gold_to_next"].whole(-1);
    if (id == "ur") {
      if (tier["copies_to_next"].whole(-1) != 0 || gold != 0) error("UR must be the terminal card tier");
    } else if (tier["copies_to_next"].whole() < 2 || gold < 0) {
      error("Card tier %s needs a valid upgrade recipe", id);
    }
  }
}

void Reader::heroes() {
  for (const auto& [id, hero] : content["heroes"].entries()) {
    if (!content["weapons"].has(hero["weapon_id"].id())) error("Hero %s references an unknown weapon", id);
    const auto& slots = hero["skill_slots"];
    if (slots.size() != 3) error("Hero %s must define exactly three skill slots", id);
    int passive = 0, active = 0;
    for (const auto& slot : slots.items()) {
      const auto& skill = content["skills"][slot.id()];
      if (skill.is_none()) error("Hero %s references unknown skill %s", id, slot.id());
      else ++(skill["kind"].text() == "passive" ? passive : active);
    }
    if (passive != 1 || active != 2) error("Hero %s needs one passive and two active skills", id);
    hero_art(id, hero);
    for (const auto& [tier, unused] : content["card_tiers"].entries()) hero_tier(id, hero, tier);
  }
}

void Reader::hero_art(const std::string& id, const Value& hero) {
  const auto& assets = hero["assets"];
  for (const char* key : {"portrait", "field"})
    if (!package::has(assets[key].text())) error("Hero %s is missing required %s asset", id, key);
  if (assets["card"].text().empty()) warning("Hero %s has no card asset yet", id);
  if (assets["full_body"].empty()) warning("Hero %s has no full-body showcase assets yet", id);
}

void Reader::hero_tier(const std::string& id, const Value& hero, const std::string& tier) {
  if (!package::has(hero["assets"]["cards"][tier].text())) error("Hero %s is missing %s card art", id, tier);
  const auto& upgrades = hero["skill_tier_effects"][tier];
  for (const auto& slot : hero["skill_slots"].items()) {
    const auto& upgrade = upgrades[slot.id()];
    if (upgrade.is_dict()) {
      for (const auto& [stat, value] : upgrade.entries())
        if (!(value.real() > 0)) error("Hero %s has an invalid %s %s skill upgrade", id, tier, stat);
    } else if (!upgrade.is_none() && !(upgrade.real() > 0)) {
      error("Hero %s has an invalid %s skill upgrade", id, tier);
    }
  }
}

void Reader::attachments() {
  constexpr const char* STATS[] = {"atk", "def", "max_hp", "attack_range", "attack_speed", "reload_speed", "magazine_size"};
  for (const auto& [id, attachment] : content["attachments"].entries()) {
    if (attachment["price"].whole() <= 0) error("Attachment %s requires a positive shop price", id);
    if (attachment["compatible_weapon_category_ids"].empty()) error("Attachment %s requires a category", id);
    for (const auto& modifier : attachment["modifiers"].items()) {
      const double value = modifier["value"].real();
      const bool sound = modifier["operation"].text() == "add_percent" && among(STATS, modifier["stat"].text()) && std::isfinite(value) && value >= 0;
      if (!sound) error("Attachment %s has an invalid modifier", id);
    }
    if (!content["documents"]["attachments"]["slot_types"].lists(attachment["slot_type"].id())) error("Attachment %s uses an unknown slot type", id);
    for (const auto& category : attachment["compatible_weapon_category_ids"].items())
      if (!content["weapon_categories"].has(category.id())) error("Attachment %s references unknown weapon category %s", id, category.id());
  }
}

void Reader::drop_pools() {
  for (const auto& [id, pool] : content["drop_pools"].entries()) {
    const std::string category = pool["weapon_category_id"].id();
    if (!content["weapon_categories"].has(category)) error("Drop pool %s references an unknown weapon category", id);
    for (const auto& item : pool["item_ids"].items()) {
      const auto& attachment = content["attachments"][item.id()];
      if (attachment.is_none()) error("Drop pool %s references unknown attachment %s", id, item.id());
      else if (!attachment["compatible_weapon_category_ids"].lists(category))
        error("Drop pool %s includes incompatible attachment %s", id, item.id());
    }
  }
}

void Reader::stages() {
  const auto& floors = content["documents"]["stages"]["difficulty_floors"];
  if (floors.size() != 5) error("Campaign must define exactly five difficulty floors");
  std::vector<int64_t> numbers;
  for (const auto& floor : floors.items()) {
    const std::string name = floor.has("floor") ? format::shown(floor["floor"]) : "?";
    for (const char* key : {"monster_hp_multiplier", "monster_damage_multiplier", "reward_multiplier"})
      if (!(floor[key].real() > 0)) error("Difficulty floor %s has invalid %s", name, key);
    numbers.push_back(floor["floor"].whole());
  }
  std::sort(numbers.begin(), numbers.end());
  if (numbers != std::vector<int64_t>{1, 2, 3, 4, 5}) error("Difficulty floor ids must be 1 through 5");

  for (const auto& [id, stage] : content["stages"].entries()) {
    if (stage["enabled"].flag() && stage["map_id"].text().empty()) error("Enabled stage %s has no map_id", id);
    for (const auto& pool : stage["attachment_drop_pool_ids"].items())
      if (!content["drop_pools"].has(pool.id())) error("Stage %s references unknown drop pool %s", id, pool.id());
  }
  for (const auto& [id, campaign] : content["campaigns"].entries())
    for (const auto& stage : campaign["stage_ids"].items())
      if (!content["stages"].has(stage.id())) error("Campaign %s references unknown stage %s", id, stage.id());
}

// A hero may say itself how strong a skill is at a card tier. Only some kinds of effects listen.
void apply_upgrade(Value& skill, const Value& upgrade) {
  const std::string type = skill["effect"]["type"].text();
  if (type == "stat_modifier") skill.set("effect", "value", upgrade.real());
  if (type == "area_damage") skill.set("effect", "damage_multiplier", upgrade.real());
  if (type == "forced_headshot") skill.set("effect", "duration_seconds", upgrade.real());
  if (type != "stat_modifiers") return;
  const Value modifiers = skill["effect"]["modifiers"];
  for (size_t i = 0; i < modifiers.size(); i++) {
    const auto& value = upgrade[modifiers[i]["stat"].text()];
    if (value.is_number()) skill.set("effect", "modifiers", i, "value", value.real());
  }
}

}  // namespace

Value read_all() {
  Reader reader;
  auto& content = reader.content;
  for (const char* key : {"ok", "errors", "warnings"}) content.set(key, Value());
  content.set("documents", Value::dict());
  for (const char* key : DOCUMENTS) content.set("documents", key, reader.document(key));
  content.set("active_hero_id", content["documents"]["heroes"]["active_hero_id"].id());
  for (const char* key : {"heroes", "weapons", "weapon_categories", "skills", "card_tiers", "card_tier_ids", "attachments", "drop_pools",
                          "stages", "campaigns"})
    content.set(key, Value::dict());

  content.set("weapon_categories", reader.index("weapons", "categories", "weapon category"));
  content.set("weapons", reader.index("weapons", "weapons", "weapon"));
  content.set("skills", reader.index("skills", "skills", "skill"));
  content.set("card_tiers", reader.index("card_tiers", "tiers", "card tier"));
  content.set("heroes", reader.index("heroes", "heroes", "hero"));
  content.set("attachments", reader.index("attachments", "attachments", "attachment"));
  content.set("drop_pools", reader.index("attachments", "drop_pools", "drop pool"));
  content.set("stages", reader.index("stages", "stages", "stage"));
  content.set("campaigns", reader.index("stages", "campaigns", "campaign"));
  content.set("card_tier_ids", Value::list({tiers::ALL.begin(), tiers::ALL.end()}));

  reader.weapon_categories();
  reader.weapons();
  reader.skills();
  reader.card_tiers();
  reader.heroes();
  reader.attachments();
  reader.drop_pools();
  reader.stages();
  const std::string active = content["active_hero_id"].text();
  if (!content["heroes"].has(active)) reader.error("active_hero_id '%s' does not reference a hero", active);

  content.set("ok", reader.errors.empty());
  content.set("errors", reader.errors);
  content.set("warnings", reader.warnings);
  return content;
}

Value hero_loadout(const Value& content, const std::string& hero_id, const std::string& tier) {
  const auto& hero = content["heroes"][hero_id];
  if (hero.is_none()) return Value::dict();
  const auto& weapon = content["weapons"][hero["weapon_id"].id()];
  const auto& upgrades = hero["skill_tier_effects"][tier];

  std::vector<Value> skills;
  for (const auto& slot : hero["skill_slots"].items()) {
    Value skill = content["skills"][slot.id()];
    const auto& upgrade = upgrades[slot.id()];
    if (!upgrade.is_none()) apply_upgrade(skill, upgrade);
    skills.push_back(skill_balance::scaled(skill, tier));
  }
  return dict_of("hero", hero, "weapon", weapon.is_none() ? Value::dict() : weapon, "skills", Value::list(std::move(skills)));
}

Stats combat_stats(const Value& hero, const Value& weapon) {
  Stats stats(hero["base_stats"]);
  for (const auto& [name, times] : hero["base_attribute_multipliers"].entries()) stats.set(stat_of(name), stats[stat_of(name)] * times.real());
  for (const auto& [name, value] : weapon["combat"].entries()) stats.set(stat_of(name), value.real());
  stats.set(Stat::RELOAD_SPEED, 1);
  for (Stat stat : {Stat::DAMAGE_INCREASE, Stat::COOLDOWN_REDUCE, Stat::SKILL_DAMAGE, Stat::SKILL_CRIT}) stats.set(stat, 0);
  return stats;
}

Stats apply_card_tier(Stats stats, const Value& content, const std::string& tier) {
  const double times = content["card_tiers"][tier]["stat_multiplier"].real(1);
  for (Stat stat : {Stat::MAX_HP, Stat::STR, Stat::DEX, Stat::INT, Stat::DEF}) stats.scale(stat, times);
  return stats;
}

}  // namespace game_data
