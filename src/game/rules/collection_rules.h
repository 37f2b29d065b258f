// The collection book: what is registered stays for good and makes every hero stronger.
#pragma once
#include <cstdint>
#include <string>
#include "base/value.h"
#include "game/rules/stat_ledger.h"

class PlayerProfile;

namespace collection_rules {

Value set_config();                          // data/collection_sets.json
const Value& entries();                      // hero cards, boss materials and monster cards, in book order
const Value& entry(const std::string& id);   // none when the book has no such entry
std::string label(const Value& entry);       // its bonus, in the player's language
int64_t count(const PlayerProfile& profile, const Value& entry);
bool discovered(const PlayerProfile& profile, const Value& entry);
bool can_register(const PlayerProfile& profile, const Value& entry);
bool register_entry(PlayerProfile& profile, const std::string& id);
bool register_all(PlayerProfile& profile, const std::string& category);

Modifiers modifiers(const Value& state);     // the whole collection's, with farm, monsters and boss parts
Value milestones(const std::string& hero_id);
int hero_count(const Value& state, const std::string& hero_id);
int jane_count(const Value& state);

struct CombatBonus { std::string kind; double value = 0; };
CombatBonus combat_bonus(const Value& state, const std::string& hero_id);
double autospell_chance(const Value& state, const Value& hero);
double ar_pro_chance(const Value& state);
std::string ar_pro_description(const Value& state);

}  // namespace collection_rules
