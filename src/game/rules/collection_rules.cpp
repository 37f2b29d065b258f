#include "game/rules/collection_rules.h"
#include <algorithm>
#include <unordered_map>
#include <unordered_set>
#include "base/format.h"
#include "base/locale.h"
#include "base/maths.h"
#include "base/module_state.h"
#include "base/package.h"
#include "base/remembered.h"
#include "game/rules/attribute_rules.h"
#include "game/rules/boss_parts.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/farm_collection.h"
#include "game/rules/monster_cards.h"
#include "game/rules/operations.h"
#include "game/rules/player_profile.h"
#include "game/rules/tiers.h"

namespace collection_rules {
namespace {

// The book's list, made once from the three kinds of entries.
struct Book {
  Value entries = Value::list();
  std::unordered_map<std::string, size_t> places;
  std::vector<std::string> hero_ids;  // each once
};
ModuleState<Remembered<Book>> known_book;

Value material_entry(const Value& boss) {
  return dict_of("id", "material_" + boss["material"].text(), "category", "Materials", "material", boss["material"], "name", boss["material_name"],
                 "label", "ATK +1%", "modifiers", list_of(dict_of("stat", "atk", "operation", "percent", "value", 0.01)));
}

Book book_of(const Value& heroes, const Value& bosses) {
  Book book;
  for (const auto& entry : heroes.items()) book.entries.push(entry);
  for (const auto& boss : bosses.items()) book.entries.push(material_entry(boss));
  for (const auto& entry : monster_cards::collection_entries().items()) book.entries.push(entry);
  for (size_t i = 0; i < book.entries.size(); i++) {
    const auto& entry = book.entries[i];
    book.places.emplace(entry["id"].text(), i);
    const auto& hero = entry["hero_id"].text();
    if (!hero.empty() && std::find(book.hero_ids.begin(), book.hero_ids.end(), hero) == book.hero_ids.end()) book.hero_ids.push_back(hero);
  }
  return book;
}

const Book& book() {
  const Value heroes = package::document("data/collections.json"), bosses = expedition_rules::bosses();
  return known_book->from({heroes, bosses, monster_cards::catalog()}, [&] { return book_of(heroes, bosses); });
}

// The whole bonus is asked for whenever a hero's stats are built, and changes only with what it is made from.
ModuleState<Remembered<Modifiers>> last_sum;

void put_in_book(Value& state, const Value& entry) {
  if (entry.has("material")) {
    const auto& material = entry["material"].text();
    state.set("materials", material, state["materials"][material].whole() - 1);
  }
  state.push("collections", entry["id"]);
}

Modifiers sum_of(const Value& state) {
  Modifiers all = farm_collection::modifiers(state);
  append(all, monster_cards::modifiers(state));
  append(all, boss_parts::modifiers(state));
  std::unordered_set<std::string> ids;
  for (const auto& id : state["collections"].items()) ids.insert(id.text());
  const auto& all_entries = book();
  for (const auto& entry : all_entries.entries.items()) if (ids.count(entry["id"].text())) append(all, modifiers_of(entry["modifiers"]));
  for (const auto& hero : all_entries.hero_ids) {
    const auto reached =
        std::count_if(tiers::ALL.begin(), tiers::ALL.end(), [&](auto tier) { return ids.count(hero + "_" + std::string(tier)) != 0; });
    const Value steps = milestones(hero);
    for (const auto& milestone : steps.items()) if (milestone["count"].whole() <= reached) append(all, modifiers_of(milestone["modifiers"]));
  }
  return all;
}

}  // namespace

Value set_config() { return package::document("data/collection_sets.json"); }
const Value& entries() { return book().entries; }
const Value& entry(const std::string& id) {
  static const Value none;
  const auto it = book().places.find(id);
  return it == book().places.end() ? none : book().entries[it->second];
}

std::string label(const Value& entry) {
  if (entry.has("monster_id")) return monster_cards::entry_label(entry["monster_id"].text(), entry["tier"].text());
  return locale::translate(entry["label"].text());
}

int64_t count(const PlayerProfile& profile, const Value& entry) {
  if (entry.has("material")) return profile.state["materials"][entry["material"].text()].whole();
  if (entry.has("monster_id")) return monster_cards::count(profile.state, entry["monster_id"].text(), entry["tier"].text());
  return profile.card_count(entry["hero_id"].text(), entry["tier"].text());
}

bool discovered(const PlayerProfile& profile, const Value& entry) {
  if (entry.has("monster_id")) return monster_cards::discovered(profile.state, entry["monster_id"].text(), entry["tier"].text());
  return count(profile, entry) > 0 || profile.state["card_history"].lists(entry["id"].text());
}

bool can_register(const PlayerProfile& profile, const Value& entry) {
  if (profile.loadout_locked || entry.is_none() || profile.state["collections"].lists(entry["id"].text())) return false;
  return entry.has("material") ? count(profile, entry) > 0 : discovered(profile, entry);
}

bool register_entry(PlayerProfile& profile, const std::string& id) {
  if (auto reply = profile.server("collection_rules.register", id)) return reply->flag();
  const Value wanted = entry(id);
  if (!can_register(profile, wanted)) return false;
  const Value previous = profile.state;
  put_in_book(profile.state, wanted);
  return profile.commit(previous);
}

bool register_all(PlayerProfile& profile, const std::string& category) {
  if (auto reply = profile.server("collection_rules.register_all", category)) return reply->flag();
  const Value previous = profile.state;
  int done = 0;
  for (const auto& wanted : entries().items()) {
    if (wanted["category"].text() != category || !can_register(profile, wanted)) continue;
    put_in_book(profile.state, wanted);
    done++;
  }
  return done > 0 && profile.commit(previous);
}

Modifiers modifiers(const Value& state) {
  return last_sum->from({state["collections"], state["farm"]["discovered"], state["boss_parts"], set_config(), book().entries, boss_parts::config(), monster_cards::config()},
                        [&] { return sum_of(state); });
}

Value milestones(const std::string& hero_id) {
  const Value sets = set_config();
  return sets["hero_milestones"].has(hero_id) ? sets["hero_milestones"][hero_id] : sets["milestones"];
}

int hero_count(const Value& state, const std::string& hero_id) {
  int found = 0;
  for (const auto& id : state["collections"].items())
    for (const auto& tier : tiers::ALL)
      found += id.text().size() == hero_id.size() + 1 + tier.size() && id.text() == hero_id + "_" + std::string(tier);
  return found;
}
int jane_count(const Value& state) { return hero_count(state, "jane"); }

CombatBonus combat_bonus(const Value& state, const std::string& hero_id) {
  const Value rule = set_config()["hero_combat_bonuses"][hero_id];
  CombatBonus bonus{rule["kind"].text()};
  if (rule.is_none()) return bonus;
  const int reached = hero_count(state, hero_id);
  for (size_t i = 0; i < rule["thresholds"].size(); i++) if (reached >= rule["thresholds"][i].whole()) bonus.value = rule["values"][i].real();
  return bonus;
}

double autospell_chance(const Value& state, const Value& hero) {
  if (attribute_rules::primary(hero) != "int") return 0;
  const auto bonus = combat_bonus(state, hero["id"].id());
  return bonus.kind == "autospell" ? bonus.value : 0;
}

double ar_pro_chance(const Value& state) {
  const Value rule = set_config()["ar_pro"];
  const int reached = jane_count(state);
  if (reached < rule["unlock_count"].whole()) return 0;
  return rule[reached >= rule["upgrade_count"].whole() ? "full_chance" : "chance"].real();
}

std::string ar_pro_description(const Value&) {
  const Value rule = set_config()["ar_pro"];
  const char* pattern = locale::thai() ? "Jane Collection 6/6: ปลดล็อก AR PRO\nเฉพาะ Jane: ยิงชิ่งเป้าหมาย +%d / ดาเมจยิงชิ่ง +%d%%"
                                       : "Jane Collection 6/6: unlock AR PRO\nJane only: Bounce Targets +%d / Bounce Damage +%d%%";
  return format::fill(pattern, rule["ricochet"].whole(), maths::round(rule["ricochet_damage"].real() * 100));
}

operations::List offered() {
  using operations::Call;
  static const operations::Operation LIST[] = {
    {"collection_rules.register",     "entry",    [](const Call& c) -> Value { return register_entry(c.profile, c.text(0)); }},
    {"collection_rules.register_all", "category", [](const Call& c) -> Value { return register_all(c.profile, c.text(0)); }},
  };
  return LIST;
}

}  // namespace collection_rules
