// A piece of gear: how it is rolled, what it adds to a hero, how it is named, and whether a stored one is sound.
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>
#include "base/random.h"
#include "base/value.h"
#include "game/rules/stat_ledger.h"
#include "game/rules/tiers.h"

namespace gear {

inline constexpr std::array<std::string_view, 6> SLOTS = {"gloves", "glasses", "shirt", "vest", "hat", "boots"};
bool is_slot(std::string_view slot);
// English, for pages that speak of a kind of gear and not of a piece.
const char* slot_name(std::string_view slot);         // "Tactical Gloves"; "Equipment" for no slot
const char* look_name(const Value& piece);              // the name of its look, in English
const char* slot_description(std::string_view slot);  // empty for some
constexpr int MOST_RESETS = 3;           // of a piece's potential

// What pages show of a piece.
struct Definition {
  std::string appearance, display_name, slot_type, tier, description, set_id;
  std::vector<ItemStat> modifiers;
  std::optional<int> potential;          // none: a piece from before there was any
  int potential_resets = 0;
};

Value config();                          // data/gear.json
int option_count(std::string_view tier); // common 1 … ur 6, anything else 0
// A new piece; empty when none can be made.
Value generate(const std::string& slot, const std::string& tier, Random& random, const Value& config);
Value common_options(const std::string& tier, Random& random);
int64_t roll_potential(Random& random);
double common_scale_of(const Value& config);
double common_base(const std::string& tier, double roll, const Value& config);

std::vector<ItemStat> modifiers(const Value& piece, const Value& config, int account_level = 1);
std::vector<ItemStat> worn_modifiers(const Value& state);  // of all worn pieces, one after the other
Definition definition(const Value& piece, const Value& config, int account_level = 1);
int64_t cost(const Value& piece, const Value& config);  // Gold for one attempt at the forge, 0 when it takes none
bool valid(const Value& piece);

// Bring what older games wrote up to date.
void migrate_instance(Value& piece, const std::string& uid);
void migrate_fixed(Value& piece, const std::string& uid);
void migrate_state(Value& state);
void migrate_legacy(Value& state, const Value& content);  // what old saves wore; state_rules::initialize has to follow

}  // namespace gear
