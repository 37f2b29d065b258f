// What a hero's normal attack does with their weapon, in words.
#pragma once
#include <string>
#include "base/locale.h"
#include "game/rules/stat_ledger.h"

namespace weapon_words {

double share(const Value& weapon);                      // of ATK that one hit deals
std::string times(const Value& weapon);                 // " ×5" for one that fires five pellets; else nothing
std::string damage(const Stats& stats, const Value& weapon);  // "1,250 ×5"
std::string colored_damage(const StatLedger& ledger, const Value& weapon);  // "1,000 +250 ×5", the bonus in green: for rich labels
Text description(const Value& weapon);                  // one line, or two

}  // namespace weapon_words
