// Words and numbers for a hero's skill, at the strength of its card and in the player's language.
#pragma once
#include <string>
#include "base/value.h"
#include "game/rules/stat_ledger.h"

namespace skill_description {

std::string detail(const Value& skill, const Stats& stats = {});        // may carry bold and italic tags
std::string plain_detail(const Value& skill, const Stats& stats = {});  // no tags
std::string with_whole_numbers(std::string words);                       // "16 shots" for "16.0 shots", and "1 second": how it is read on pages
std::string effect_label(const std::string& key);

}  // namespace skill_description
