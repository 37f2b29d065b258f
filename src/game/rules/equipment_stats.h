// The bonuses of the whole account, source by source, as the equipment page lists them and compares a candidate.
#pragma once
#include <cstdint>
#include <string>
#include <vector>
#include "game/rules/stat_ledger.h"

class PlayerProfile;

namespace equipment_stats {

using Totals = StatLedger::Totals;
struct Entry { const char* name; uint32_t color; Totals totals; };  // a source: English label, 0xRRGGBB

// All sources together; with a candidate, as if that piece were worn.
Totals totals(const PlayerProfile& profile, const std::string& candidate = "");
std::vector<Entry> breakdown(const PlayerProfile& profile);

Stat driving(Stat stat);                                // bonuses of HP a second stand under regen_flat, of reload seconds under its speed
bool is_zero(Stat stat, const Totals& totals);
std::string number(double value);                       // "+12", "+12.5", "-3"
std::string text(Stat stat, const Totals& totals);      // "+120 / +10%"
// For rich labels: green for a gain over `before`, red for a loss.
std::string colored_text(Stat stat, const Totals& totals, const Totals* before = nullptr);

}  // namespace equipment_stats
