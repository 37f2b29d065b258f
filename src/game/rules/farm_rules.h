// The garden: its record, the clock by which plants grow also while the game is closed, its commands, and the food that
// a run eats.
#pragma once
#include <cstdint>
#include <string>
#include "base/random.h"
#include "base/value.h"
#include "game/rules/stat_ledger.h"

class PlayerProfile;

namespace farm_rules {

constexpr int64_t LIMIT = 1'000'000'000, MOST_AT_ONCE = 1000;  // of one kind: to keep, and to buy, sell or cook in one go
constexpr int PLOTS = 16, FIRST_PLOTS = 4, FOOD_SLOTS = 3, STAGES = 3, MAX_LEVEL = 15;

Value config();                                   // data/farm.json
void initialize(Value& state);
bool valid(const Value& farm);
int level(const Value& farm);
int64_t level_xp(int level);

double clock(const PlayerProfile& profile);
void advance(Value& farm, double now);
// The plot's record with {ready, remaining, waiting, progress}; empty when nothing grows there.
Value view(const Value& farm, int index, double now);
// sync, buy_seed, unlock, sprinkler, plant, water, harvest, sell, cook, equip_food
bool action(PlayerProfile& profile, const std::string& command, const std::string& id = "", int index = 0, int quantity = 1,
            Random* random = nullptr);
bool execute(Value& state, const std::string& command, const std::string& id, int index, int quantity, double now, Random& random);

Value selected_counts(const Value& farm);
bool can_consume(const Value& farm);
Value consume(PlayerProfile& profile);            // {ok, foods}
Modifiers modifiers(const Value& foods);          // of the foods eaten for a run

}  // namespace farm_rules
