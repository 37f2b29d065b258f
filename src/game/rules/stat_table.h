// The stats of a hero: what they are called, what their numbers mean, and where pages list them. All that speaks of stats reads it
// here. A new one is a name in `Stat` and a row in stat_table.cpp, and the compiler asks for the row.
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

// How its value is written, and with it what a bonus of 10 % does, be it by an item, a dish or a skill.
enum Unit : uint8_t {
  NUMBER,       // 120: makes 132 of it
  PERCENT,      // 12 %: makes 22 % of it
  COUNT,        // 2: adds 0.1
  HP_A_SECOND,  // 5: begins at 0, so items add HP and not a share
  RESULT,       // follows from others, or is set by skills: nothing that is owned adds to it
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

}  // namespace stat_table
