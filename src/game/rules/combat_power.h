// Combat power, the one number that rates a hero or the whole account. The combat data chooses one of three formulas:
// 1 rates a hero's stats, 2 adds points for its card and every bonus, 3 rates the account, the same for every hero.
#pragma once
#include <cstdint>
#include <string>
#include <vector>
#include "base/value.h"
#include "game/rules/stat_ledger.h"

class PlayerProfile;

namespace combat_power {

struct Row { std::string name; int64_t points; };  // the name is English, translated when shown
using Rows = std::vector<Row>;
using Items = std::vector<ItemStat>;
struct Parts { double offence = 0, toughness = 0; int64_t cp = 0; };

const Value& config(const Value& data);  // "combat_power" of the combat data
const Value& v2(const Value& data);      // and what formulas 2 and 3 read there
const Value& v3(const Value& data);
int formula(const Value& data);

int64_t hero(const PlayerProfile& profile, const Value& content, const std::string& hero_id, const Value& data);
int64_t card(const PlayerProfile& profile, const Value& content, const std::string& hero_id, const Value& data);
// One card of a hero, for sorting them: under formula 3 the same for every hero.
int64_t card_cp(const PlayerProfile& profile, const Value& content, const std::string& hero_id, const std::string& tier, const Value& data);
int64_t without_gear(const PlayerProfile& profile, const Value& content, const std::string& hero_id, const Value& data);
int64_t preview_gear(const PlayerProfile& profile, const Value& content, const std::string& hero_id, const std::string& uid, const Value& data);
Rows breakdown(const PlayerProfile& profile, const Value& content, const std::string& hero_id, const Value& data);
std::string breakdown_text(const PlayerProfile& profile, const Value& content, const std::string& hero_id, const Value& data);
std::string best_hero(const PlayerProfile& profile, const Value& content, const Value& data);
int64_t best(const PlayerProfile& profile, const Value& content, const Value& data);

// What a stage asks for: `floors` are the stages document's difficulty_floors. 0 when it recommends nothing.
int64_t recommended(const Value& data, const Value& floors, int sector, int floor);
const char* rating(const Value& data, int64_t power, int64_t wanted);  // "ready", "close" or "low"
std::string text(int64_t power);                                       // "1,234,567"

// The steps of the formulas.
double roll_factor(const Stats& stats);
Stats without_passive_rolls(const Stats& stats, const Value& hero, const Value& skills);
double fire_rate(const Stats& stats, const Value& weapon);
double offence(const Stats& stats, const Value& weapon, const Value& hero, const Value& skills, const Value& data);
double toughness(const Stats& stats, const Value& data);
Parts parts(const Stats& stats, const Value& weapon, const Value& hero, const Value& skills, const Value& data);
double modifiers_power(const Modifiers& modifiers, const Value& data);
int64_t card_power(const std::string& tier, int level, const Value& data);
double collected_cards_power(const Value& state, const Value& data, const std::string& hero_id = "");
int64_t hero_cards_power(const PlayerProfile& profile, const std::string& hero_id, const Value& data);

// The rows of formulas 2 and 3: with what is worn, or with these items in its place.
Modifiers gear_modifiers(const PlayerProfile& profile, const Items& items);  // of the items and of the worn sets
Rows parts_v2(const PlayerProfile& profile, const Value& content, const std::string& hero_id, const Value& data);
Rows parts_v2(const PlayerProfile& profile, const Value& content, const std::string& hero_id, const Value& data, const Items& items);
Rows parts_v3(const PlayerProfile& profile, const Value& content, const Value& data);
Rows parts_v3(const PlayerProfile& profile, const Value& content, const Value& data, const Items& items);
int64_t sum_v2(const Rows& rows, const std::vector<std::string>& names = {});   // of the rows so called, or of all; those of formula 3, too
int64_t preview_gear_v3(const PlayerProfile& profile, const Value& content, const std::string& uid, const Value& data);

}  // namespace combat_power
