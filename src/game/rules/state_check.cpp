#include "game/rules/state_check.h"
#include <cmath>
#include <unordered_set>
#include "base/maths.h"
#include "game/rules/account_progression.h"
#include "game/rules/card_rewards.h"
#include "game/rules/collection_rules.h"
#include "game/rules/farm_rules.h"
#include "game/rules/gear.h"
#include "game/rules/gear_presets.h"
#include "game/rules/gem_rules.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/mail_rules.h"
#include "game/rules/pass_rules.h"
#include "game/rules/player_look.h"
#include "game/rules/player_profile.h"
#include "game/rules/progression_rules.h"
#include "game/rules/state_rules.h"
#include "game/rules/tiers.h"
#include "game/rules/weekly_rules.h"

namespace state_check {
namespace {

using state_rules::MOST_READABLE;

bool is_count(const Value& value, int64_t most = MOST_READABLE) { return maths::is_whole(value, 0, most); }
bool is_amount(const Value& value) { return value.is_number() && value.real() >= 0 && value.real() <= double(MOST_READABLE); }
bool is_flag(const Value& value) { return value.kind() == Value::FLAG; }
bool has_dicts(const Value& record, std::initializer_list<const char*> keys) {
  for (const char* key : keys) if (!record[key].is_dict()) return false;
  return true;
}
bool has_lists(const Value& record, std::initializer_list<const char*> keys) {
  for (const char* key : keys) if (!record[key].is_list()) return false;
  return true;
}
bool has_counts(const Value& record, std::initializer_list<const char*> keys) {
  for (const char* key : keys) if (!is_count(record[key])) return false;
  return true;
}
template <class Test> bool each(const Value& dict, Test test) {
  for (const auto& [name, value] : dict.entries()) if (!test(value)) return false;
  return true;
}

bool first_version(const Value& record) {
  return is_amount(record["coins"]) && has_dicts(record, {"items", "equipped", "cleared"}) && has_lists(record, {"owned_heroes", "claimed_runs"}) &&
         each(record["items"], is_amount) && each(record["equipped"], [](const Value& worn) { return worn.is_dict(); }) &&
         each(record["cleared"], [](const Value& floor) { return floor.is_number() && floor.real() >= 0 && floor.real() <= progression_rules::FLOORS; });
}

bool cards(const Value& record, int64_t version) {
  if (!record["cards"].is_dict()) return false;
  for (const auto& [hero, counts] : record["cards"].entries()) {
    if (!counts.is_dict()) return false;
    for (const auto& [tier, count] : counts.entries()) if (!tiers::known(tier) || !is_count(count)) return false;
  }
  if (version >= 8) return true;
  for (const auto& hero : record["owned_heroes"].items()) {  // owning a hero once meant holding one of its cards
    int64_t held = 0;
    for (const auto& [tier, count] : record["cards"][hero.id()].entries()) held = std::max(held, count.whole());
    if (held < 1) return false;
  }
  return true;
}

bool worn_gear(const Value& record) {
  std::unordered_set<std::string> worn;
  for (const auto& [wearer, slots] : record["gear_equipped"].entries()) {
    if (!slots.is_dict()) return false;
    for (const auto& [slot, uid] : slots.entries()) {
      const auto& piece = record["gear"][uid.text()];
      if (!uid.is_text() || !piece.is_dict() || piece["slot"].text() != slot || !worn.insert(uid.text()).second) return false;
    }
  }
  return true;
}

bool gear_stash(const Value& record) {
  if (record.has("stash_places") && !is_count(record["stash_places"])) return false;
  return has_dicts(record, {"gear", "gear_equipped"}) && is_flag(record["gear_migrated"]) && each(record["gear"], gear::valid) && worn_gear(record);
}

bool day(const Value& day) {
  return day.empty() || (day["day"].is_text() && day["claimed"].is_list() && has_counts(day, {"wins", "kills", "bosses", "draws"}));
}

// The clock may bring them back.
bool days_before(const Value& record) {
  const Value& past = record["days_before"];
  for (const Value& was : past["daily"].items()) if (!day(was)) return false;
  for (const Value& was : past["weekly"].items()) if (!weekly_rules::valid(was)) return false;
  for (const Value& was : past["season_pass"].items()) if (!is_count(was["matches"])) return false;
  for (const Value& was : past["account"].items()) if (!is_count(was["wins"])) return false;
  return true;
}

bool daily(const Value& record) {
  if (!has_counts(record, {"crystals", "stash_pages"}) || !has_dicts(record, {"enhancement", "daily"}) ||
      !record["event_receipts"].is_list())
    return false;
  return day(record["daily"]) && days_before(record) && each(record["enhancement"], [](const Value& level) { return is_count(level, 20); });
}

bool materials(const Value& record) {
  return has_dicts(record, {"materials", "boss_wins"}) && is_count(record["iron"]) &&
         each(record["materials"], [](const Value& n) { return is_count(n); }) &&
         each(record["boss_wins"], [](const Value& day) { return day.is_text(); });
}

bool fusion_result(const Value& result) {
  if (!result.is_dict() || !is_flag(result["success"]) || !is_flag(result["guaranteed"])) return false;
  const auto& mode = result["mode"].text();
  if (mode != "cards" && mode != "gear" && mode != "gloves" && mode != "monsters") return false;
  const int source = tiers::place(result["source_tier"].text());
  if (source < 0 || source > 4 || !tiers::known(result["tier_id"].text()) || !has_counts(result, {"points", "limit"})) return false;
  if (!result["success"].flag() && !result["returned"].flag()) return true;
  if (mode == "cards") return result["hero_id"].is_text();
  if (mode == "monsters") return result["monster_id"].is_text();
  return result["uid"].is_text() && gear::valid(result["item"]);
}

bool collections(const Value& record) {
  const auto& registered = record["collections"];
  if (record.has("collections") && !registered.is_list()) return false;
  std::unordered_set<std::string> seen;
  for (const auto& id : registered.items())
    if (!id.is_text() || collection_rules::entry(id.text()).is_none() || !seen.insert(id.text()).second) return false;
  return true;
}

bool fusion_and_collections(const Value& record) {
  if (!record["fusion_pity"].is_dict() || !record["shared_loadout"].flag()) return false;
  if (record["gear_equipped"].size() != 1 || !record["gear_equipped"].has("shared")) return false;
  if (!each(record["fusion_pity"], [](const Value& n) { return is_count(n); }) || !collections(record)) return false;
  const auto& pending = record["fusion_pending"];
  if (record.has("fusion_pending") && !pending.is_list()) return false;
  for (const auto& result : pending.items()) if (!fusion_result(result)) return false;
  return true;
}

bool account(const Value& record) {
  return account_progression::valid(record) && each(record["gear"], [](const Value& piece) { return piece.has("common_options"); });
}

}  // namespace

bool valid(const Value& record) {
  const auto& schema = record["schema_version"];
  const int64_t version = schema.whole();
  if (!record.is_dict() || !maths::is_whole(schema, 1, PlayerProfile::SCHEMA_VERSION)) return false;
  if (!first_version(record)) return false;
  if (version >= 2 && !cards(record, version)) return false;
  if (version >= 3 && !is_count(record["tickets"])) return false;
  if (version >= 4 && !is_flag(record["starter_tickets_claimed"])) return false;
  if (version >= 5 && !gear_stash(record)) return false;
  if (version >= 6 && !daily(record)) return false;
  if (version >= 7 && !materials(record)) return false;
  if (record.has("weekly") && !weekly_rules::valid(record["weekly"])) return false;
  if (version >= 8 && !fusion_and_collections(record)) return false;
  if (version >= 9 && !(card_rewards::valid(record) && inventory_rules::valid(record))) return false;
  if (record.has("season_pass") && !pass_rules::valid(record["season_pass"])) return false;
  if (!pass_rules::inventory_valid(record)) return false;
  if (version >= 11 && !gem_rules::valid(record)) return false;
  if (!mail_rules::valid(record)) return false;
  if (version >= 12 && !account(record)) return false;
  if (record.has("farm") && !farm_rules::valid(record["farm"])) return false;
  return gear_presets::valid(record) && player_look::valid(record);
}

}  // namespace state_check
