// Monster cards drop in endless runs. Registered in the book they strengthen every hero, most of all against that very
// monster. Tiers may be given as ids or as letters ("SSR").
#pragma once
#include <cstdint>
#include <string>
#include <vector>
#include "base/random.h"
#include "base/value.h"
#include "game/rules/stat_ledger.h"

class PlayerProfile;

namespace monster_cards {

Value config();                                  // data/monster_cards.json
std::string tier_id(const std::string& tier);    // "SSR" -> "ssr"
const Value& catalog();                          // [{id, stage_id, name, short_name, boss, role, sheet}]
const Value& monster(const std::string& id);
std::string stage_of(const std::string& id);
std::vector<std::string> stage_monsters(const std::string& stage_id);
int stage_number(const std::string& stage_id);
std::string art_path(const std::string& id, const std::string& tier);

int64_t count(const Value& state, const std::string& id, const std::string& tier);
void add(Value& state, const std::string& id, const std::string& tier, int64_t amount);
std::string entry_id(const std::string& id, const std::string& tier);
bool discovered(const Value& state, const std::string& id, const std::string& tier);
bool endless_unlocked(const Value& state, const std::string& stage_id);
std::string roll_drop(bool boss, Random& random, const std::string& id = "");  // a tier, or empty
// Online the answer may be a tier or a flag.
Value grant(PlayerProfile& profile, const std::string& id, const std::string& tier, int64_t amount = 1);

std::string registered_tier(const Value& state, const std::string& id);
int registered_count(const Value& state, const std::string& id);
Value damage_bonuses(const Value& state);        // monster id -> share of extra damage
Modifiers card_attributes(const std::string& id);  // which attributes a card raises, and the share of each
double slot_value(const std::string& id, const std::string& tier);
Modifiers modifiers(const Value& state);

std::string number_text(double value);           // "12", "7.5"
std::string percent_text(double value);          // 0.125 -> "12.5"
std::string slot_text(const std::string& id, const std::string& tier);
std::string entry_label(const std::string& id, const std::string& tier);
Value collection_entries();

}  // namespace monster_cards
