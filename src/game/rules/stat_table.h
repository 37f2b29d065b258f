// The stats of a hero: what they are called, what their numbers mean, and where pages list them. A new one is a name in `Stat` and a
// row in stat_table.cpp, and the compiler asks for the row. Only the bonuses of gear sets and skills have it in words of their own.
#pragma once
#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include "base/locale.h"

enum class Stat : uint8_t {          // in the order of HERO STATS, the page of a fight
  MAX_HP, ATK, STR, DEX, INT, DEF, MDEF,
  CRIT, CRIT_DAMAGE, HEADSHOT, HEADSHOT_DAMAGE,
  ATTACK_SPEED, ATTACK_RANGE, PROJECTILE_SPEED, RELOAD_SECONDS, RELOAD_SPEED, MAGAZINE_SIZE,
  DAMAGE_INCREASE, COOLDOWN_REDUCE, SKILL_DAMAGE, SKILL_CRIT,
  REGEN_FLAT, REGEN_PERCENT, HP_REGEN, REGEN_MAX_HP,
  BOSS_DAMAGE, PHYSICAL_DAMAGE, MAGICAL_DAMAGE, IGNORE_DEF, IGNORE_MDEF,
  EVASION, DAMAGE_REDUCE, INCOMING_HIT_CAP,
  SILVER_INCOME, WOOD_INCOME, BLOOD_INCOME, XP_INCOME, LOOT_QUANTITY, SILVER_RATE, BLOOD_RATE,
  MULTISHOT, RICOCHET, MULTISHOT_DAMAGE, RICOCHET_DAMAGE,
  CRIT_REDUCTION, CRIT_TO_HEADSHOT,  // these two only ever stand in sources
  NONE,                              // a name that is no stat
};
constexpr size_t STAT_COUNT = size_t(Stat::NONE);

Stat stat_of(std::string_view name);     // "max_hp" -> MAX_HP
const std::string& name_of(Stat stat);   // MAX_HP -> "max_hp"
bool is_point_stat(Stat stat);           // a fraction or factor, whose bonuses are shown as percent points

namespace stat_table {

// How its value is written.
enum Unit : uint8_t {
  NUMBER,       // 120
  PERCENT,      // 12 %
  COUNT,        // 2
  HP_A_SECOND,  // 5
  RESULT,       // follows from others, or is set by skills: nothing that is owned adds to it
};

// What 0.1 by a worn item or a passive skill does.
enum Items : uint8_t {
  SCALES,       // a tenth more of what the hero has: nothing where that is nothing
  ADDS,         // ten points of a percentage, or so many HP a second
};

// Lists have the stats in the order of the table.
enum Listed : uint8_t {
  NOWHERE,
  IN_SUMS,      // where all bonuses of the account are added up
  ON_CARDS,     // there, and among the values of a hero's card
  ALWAYS,       // in both, and in the sums also while nothing adds to it
};

constexpr double ABSENT = -1;

struct Row {
  struct Words { const char *english = "", *thai = ""; };
  Stat stat;
  const char* id;                    // in documents and saves, for ever
  Unit unit = NUMBER;
  Items items = SCALES;
  double start = ABSENT;             // where neither hero nor weapon say it. ABSENT: then there is none, and no bonus makes one
  bool gear = false;                 // whether gear may carry it
  Listed listed = NOWHERE;
  const char* in_run = "";           // its Thai stands in th.json
  Words name{};                      // everywhere else
  Words brief{};                     // in sums and other narrow places, where that says too much
  const char* on_card = "";          // on a card's page, where it says too little
};

std::span<const Row> all();
const Row& of(Stat stat);
Text brief(Stat stat);
Text meaning(Stat stat);              // one sentence on what it does: the tip wherever the stat stands. stat_meanings.cpp

// As data/combat.json has it under "stat_labels" and "percent_stats"; where that says nothing, as the table does.
std::string in_run(Stat stat);
bool is_percent(Stat stat);

}  // namespace stat_table
