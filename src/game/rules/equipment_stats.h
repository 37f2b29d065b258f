// The bonuses of the whole account, source by source, as the equipment page lists them and compares a candidate.
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>
#include "game/rules/stat_ledger.h"

class PlayerProfile;

namespace equipment_stats {

using Totals = StatLedger::Totals;
struct Source { const char *id, *name; uint32_t color; };           // English label, 0xRRGGBB
struct Entry { const char* name; uint32_t color; Totals totals; };  // what one source gives

inline constexpr std::array<Source, 6> SOURCES = {{
  {"equipment",  "Items",      0xd8a320},
  {"sets",       "Set",        0x6ba539},
  {"collection", "Collection", 0x3f86d6},
  {"gems",       "Gems",       0x9a5fd0},
  {"talents",    "Talents",    0x2f9b67},
  {"guild",      "Guild",      0xd65a5a},
}};
using BySource = std::array<Modifiers, SOURCES.size()>;             // in the same order

// With a candidate, as if that piece were worn.
BySource source_modifiers(const PlayerProfile& profile, const std::string& candidate = "");
Totals totals(const PlayerProfile& profile, const std::string& candidate = "");  // of all sources together
std::vector<Entry> breakdown(const PlayerProfile& profile);
Entry source_entry(const char* name, uint32_t color, const Modifiers& modifiers);

Stat driving(Stat stat);                                // bonuses of HP a second stand under regen_flat, of reload seconds under its speed
bool is_zero(Stat stat, const Totals& totals);
std::string number(double value);                       // "+12", "+12.5", "-3"
std::string text(Stat stat, const Totals& totals);      // "+120 / +10%"
// For rich labels: green for a gain over `before`, red for a loss.
std::string colored_text(Stat stat, const Totals& totals, const Totals* before = nullptr);

}  // namespace equipment_stats
