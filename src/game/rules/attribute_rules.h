// The three attribute lines, STR, DEX and INT. A hero's own line decides the type of its damage, what its skills scale
// with, and which attribute pages mark as its strongest.
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include "game/rules/stat_ledger.h"

namespace attribute_rules {

inline constexpr std::array<Stat, 3> KEYS = {Stat::STR, Stat::DEX, Stat::INT};
constexpr double HP_PER_STR = 5.0;

bool is_one(Stat stat);
size_t place(Stat attribute);                       // among these three; what is none of them counts as the last

// Their colours, in the same order, as 0xRRGGBB: for pages and for the battle's display.
inline constexpr std::array<uint32_t, 3> COLORS = {0xe65757, 0x48a965, 0x479ee2};
inline constexpr std::array<uint32_t, 3> HUD_COLORS = {0xc94545, 0x2f9a50, 0x2f7fd0};
inline uint32_t tone(Stat attribute) { return COLORS[place(attribute)]; }

const std::string& primary(const Value& hero);      // "str", "dex" or "int"
const char* damage_type(const Value& hero);         // "magical" or "physical"
double skill_attack(const Stats& stats, const Value& hero);
double weapon_attack(const Stats& stats, const Value& weapon);

// The stat's name in capitals; the hero's leading attribute glows. For rich labels.
std::string stat_caption(const std::string& stat, const Stats& stats);
std::string display_parts(const StatLedger& ledger, Stat stat);  // white value and green bonus

// Colour of a damage number, 0xRRGGBB.
uint32_t color(const std::string& damage_type = "physical", bool critical = false, bool headshot = false, bool poison = false);

// Old saves called INT "satk"; every record at any depth is renamed.
void migrate_stat_entries(Value& value);

}  // namespace attribute_rules
