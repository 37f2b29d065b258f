// Everything the garden and the kitchen ever gave is discovered for good, and discoveries give lasting bonuses.
#pragma once
#include <string>
#include "base/value.h"
#include "game/rules/stat_ledger.h"

namespace farm_collection {

void remember(Value& farm);
bool has(const Value& farm, const std::string& food_id);
bool valid(const Value& farm, const Value& config);
double time_scale(const Value& farm);                              // 0.5 once the guardian's feast was cooked
Modifiers modifiers(const Value& state);
std::string caption(const std::string& id, const std::string& bucket);  // bucket "produce" or "foods"

}  // namespace farm_collection
