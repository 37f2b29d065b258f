// Parts of the expedition bosses. Enough different parts of one boss switch its bonuses on; spare ones can be sold.
#pragma once
#include <cstdint>
#include <string>
#include <vector>
#include "base/random.h"
#include "base/value.h"
#include "game/rules/stat_ledger.h"

namespace boss_parts {

Value config();                                  // data/boss_parts.json
Value parts();
std::vector<std::string> boss_ids();
std::string boss_of_stage(const std::string& stage_id);
std::string stage_of_boss(const std::string& boss_id);
bool known(const std::string& boss_id, const std::string& part);

int64_t count(const Value& state, const std::string& boss_id, const std::string& part);
int pieces(const Value& state, const std::string& boss_id);
void add(Value& state, const std::string& boss_id, const std::string& part, int64_t amount = 1);
int64_t sellable(const Value& state, const std::string& boss_id, const std::string& part);
Value roll_drop(Value& state, const std::string& stage_id, Random& random);  // {boss, part}, or empty
Modifiers modifiers(const Value& state);

std::string boss_name(const std::string& boss_id, bool full = false);
std::string part_name(const std::string& boss_id, const std::string& part);
std::string icon_path(const std::string& boss_id, const std::string& part);
Value set_lines(const Value& state);

}  // namespace boss_parts
