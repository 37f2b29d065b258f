#include "game/rules/stat_table.h"
#include <array>
#include <unordered_map>
#include "base/package.h"

namespace stat_table {
namespace {

using enum Stat;

constexpr Row ROWS[] = {
  // stat             id                  unit         items   start   gear   listed    in runs                name; brief; on a card
  {MAX_HP,           "max_hp",           NUMBER,      SCALES, ABSENT, true,  ALWAYS,   "HP",                  {"Max HP", "HP สูงสุด"}, {"HP", "HP"}},
  {ATK,              "atk",              NUMBER,      SCALES, 0,      true,  ALWAYS,   "ATK",                 {"ATK", "ATK"}},
  {STR,              "str",              NUMBER,      SCALES, 0,      true,  ALWAYS,   "STR",                 {"STR", "STR"}},
  {DEX,              "dex",              NUMBER,      SCALES, 0,      true,  ALWAYS,   "DEX",                 {"DEX", "DEX"}},
  {INT,              "int",              NUMBER,      SCALES, 0,      true,  ALWAYS,   "INT",                 {"INT", "INT"}},
  {MDEF,             "mdef",             PERCENT,     ADDS,   0,      true,  ON_CARDS, "MDEF",                {"MDEF", "MDEF"}},
  {EVASION,          "evasion",          PERCENT,     SCALES, 0,      false, ON_CARDS, "Evasion",             {"Evasion", "โอกาสหลบ"}},
  {DAMAGE_REDUCE,    "damage_reduce",    PERCENT,     SCALES, 0,      false, ON_CARDS, "Damage Reduction",    {"Damage Reduce", "ลดดาเมจ"}},
  {IGNORE_DEF,       "ignore_def",       PERCENT,     ADDS,   0,      true,  ON_CARDS, "Ignore DEF",          {"Ignore DEF", "เจาะ DEF"}},
  {IGNORE_MDEF,      "ignore_mdef",      PERCENT,     ADDS,   0,      true,  ON_CARDS, "Ignore MDEF",         {"Ignore MDEF", "เจาะ MDEF"}},
  {DEF,              "def",              NUMBER,      SCALES, ABSENT, true,  ON_CARDS, "DEF",                 {"DEF", "DEF"}},
  {ATTACK_SPEED,     "attack_speed",     NUMBER,      SCALES, ABSENT, true,  ON_CARDS, "Attack Speed",        {"Attack Speed", "ความเร็วโจมตี"}},
  {RELOAD_SPEED,     "reload_speed",     PERCENT,     ADDS,   ABSENT, true,  NOWHERE,  "Reload Speed",        {"Reload Speed", "ความเร็วรีโหลด"}},
  {RELOAD_SECONDS,   "reload_seconds",   RESULT,      SCALES, ABSENT, false, ON_CARDS, "Reload Time",         {"Reload (s)", "เวลารีโหลด (วิ)"}, {}, "Reload seconds"},
  {ATTACK_RANGE,     "attack_range",     NUMBER,      SCALES, ABSENT, true,  ON_CARDS, "Attack Range",        {"Range", "ระยะยิง"}},
  {MAGAZINE_SIZE,    "magazine_size",    NUMBER,      SCALES, ABSENT, false, ON_CARDS, "Magazine",            {"Magazine", "กระสุนต่อแม็ก"}},
  {HEADSHOT,         "headshot",         PERCENT,     SCALES, ABSENT, false, ON_CARDS, "Headshot Chance",     {"Headshot", "โอกาสเฮดช็อต"}, {}, "Headshot chance"},
  {HEADSHOT_DAMAGE,  "headshot_damage",  PERCENT,     SCALES, ABSENT, false, ON_CARDS, "Headshot Damage",     {"HS Damage", "ดาเมจเฮดช็อต"}, {}, "Headshot damage"},
  {CRIT,             "crit",             PERCENT,     SCALES, ABSENT, false, ON_CARDS, "Critical Chance",     {"Crit Chance", "โอกาสคริ"}, {"Critical", "โอกาสคริ"}, "Critical chance"},
  {CRIT_DAMAGE,      "crit_damage",      PERCENT,     SCALES, ABSENT, false, ON_CARDS, "Critical Damage",     {"Crit Damage", "ดาเมจคริ"}, {}, "Critical damage"},
  {DAMAGE_INCREASE,  "damage_increase",  PERCENT,     SCALES, 0,      false, ON_CARDS, "Damage Increase",     {"Damage", "ดาเมจเพิ่ม"}, {}, "Damage increase"},
  {HP_REGEN,         "hp_regen",         RESULT,      SCALES, ABSENT, false, IN_SUMS,  "HP per Second",       {"Total Regen / sec", "ฟื้น HP รวม/วิ"}, {"Regen / sec", "ฟื้น HP/วิ"}},
  {REGEN_FLAT,       "regen_flat",       HP_A_SECOND, ADDS,   0,      true,  NOWHERE,  "HP Regeneration",     {"HP Regen / sec", "ฟื้น HP/วิ"}},
  {REGEN_PERCENT,    "regen_percent",    PERCENT,     ADDS,   0,      true,  IN_SUMS,  "Regeneration Bonus",  {"Regen Bonus", "โบนัสฟื้น HP"}},
  {COOLDOWN_REDUCE,  "cooldown_reduce",  PERCENT,     ADDS,   0,      false, IN_SUMS,  "Cooldown Reduction",  {"Cooldown Reduce", "ลดคูลดาวน์"}},
  {SKILL_DAMAGE,     "skill_damage",     PERCENT,     ADDS,   0,      false, IN_SUMS,  "Skill Damage",        {"Skill Damage", "ดาเมจสกิล"}},
  {BOSS_DAMAGE,      "boss_damage",      PERCENT,     ADDS,   0,      false, IN_SUMS,  "Boss Damage",         {"Boss Damage", "ดาเมจใส่บอส"}},
  {SILVER_INCOME,    "silver_income",    PERCENT,     ADDS,   0,      false, IN_SUMS,  "Silver Income",       {"Silver Income", "เงินที่ได้รับ"}},
  {LOOT_QUANTITY,    "loot_quantity",    PERCENT,     ADDS,   0,      false, IN_SUMS,  "Item Quantity",       {"Item Quantity", "จำนวนไอเทม"}},
  {WOOD_INCOME,      "wood_income",      PERCENT,     ADDS,   0,      false, IN_SUMS,  "Wood Income",         {"Wood Income", "ไม้ที่ได้รับ"}},
  {PHYSICAL_DAMAGE,  "physical_damage",  PERCENT,     ADDS,   0,      false, NOWHERE,  "Physical Damage",     {"Physical Damage", "ดาเมจกายภาพ"}},
  {MAGICAL_DAMAGE,   "magical_damage",   PERCENT,     ADDS,   0,      false, NOWHERE,  "Magic Damage",        {"Magic Damage", "ดาเมจเวท"}},
  {XP_INCOME,        "xp_income",        PERCENT,     SCALES, 0,      false, NOWHERE,  "EXP Income",          {"EXP Income", "EXP ที่ได้รับ"}},
  {PROJECTILE_SPEED, "projectile_speed", NUMBER,      SCALES, ABSENT, false, NOWHERE,  "Bullet Speed",        {"Bullet Speed", "ความเร็วกระสุน"}},
  {SKILL_CRIT,       "skill_crit",       RESULT,      SCALES, 0,      false, NOWHERE,  "Critical Skills"},
  {REGEN_MAX_HP,     "regen_max_hp",     PERCENT,     SCALES, 0,      false, NOWHERE,  "HP Recovery"},
  {INCOMING_HIT_CAP, "incoming_hit_cap", RESULT,      SCALES, 0,      false, NOWHERE,  "Hit Limit"},
  {BLOOD_INCOME,     "blood_income",     PERCENT,     SCALES, 0,      false, NOWHERE,  "Blood Income"},
  {SILVER_RATE,      "silver_rate",      COUNT,       SCALES, 0,      false, NOWHERE,  "Silver per Second"},
  {BLOOD_RATE,       "blood_rate",       COUNT,       SCALES, 0,      false, NOWHERE,  "Blood per Second"},
  {MULTISHOT,        "multishot",        COUNT,       SCALES, 0,      false, NOWHERE,  "Extra Targets"},
  {RICOCHET,         "ricochet",         COUNT,       SCALES, 0,      false, NOWHERE,  "Ricochets"},
  {MULTISHOT_DAMAGE, "multishot_damage", PERCENT,     SCALES, 0.3,    false, NOWHERE,  "Extra Target Damage"},
  {RICOCHET_DAMAGE,  "ricochet_damage",  PERCENT,     SCALES, 0.3,    false, NOWHERE,  "Ricochet Damage"},
  {CRIT_REDUCTION,   "crit_reduction",   RESULT},
  {CRIT_TO_HEADSHOT, "crit_to_headshot", RESULT},
  {NONE,             ""},
};

// How the rows lie, by stat.
constexpr auto PLACES = [] {
  std::array<uint8_t, STAT_COUNT + 1> places{};
  for (uint8_t& place : places) place = uint8_t(std::size(ROWS));
  for (size_t i = 0; i < std::size(ROWS); i++) places[size_t(ROWS[i].stat)] = uint8_t(i);
  return places;
}();
constexpr bool has_row(size_t stat) { return PLACES[stat] < std::size(ROWS); }
constexpr bool each_has_a_row() {
  for (size_t stat = 0; stat <= STAT_COUNT; stat++) if (!has_row(stat)) return false;
  return std::size(ROWS) == STAT_COUNT + 1;
}
static_assert(each_has_a_row(), "every stat has one row in this table");
static_assert(ROWS[STAT_COUNT].stat == NONE, "what is no stat stands below all stats");

}  // namespace

std::span<const Row> all() { return std::span(ROWS).first(STAT_COUNT); }
const Row& of(Stat stat) { return ROWS[PLACES[size_t(stat)]]; }

Text brief(Stat stat) {
  const Row& row = of(stat);
  const Row::Words& words = *row.brief.english ? row.brief : row.name;
  return *words.english ? both(words.english, words.thai) : english(in_run(stat));
}

std::string in_run(Stat stat) {
  const Value written = package::document("data/combat.json")["stat_labels"];
  return written[name_of(stat)].text(of(stat).in_run);
}

bool is_percent(Stat stat) {
  const Value written = package::document("data/combat.json")["percent_stats"];
  return written.is_list() ? written.lists(name_of(stat)) : of(stat).unit == PERCENT;
}

}  // namespace stat_table

using stat_table::Row;

Stat stat_of(std::string_view name) {
  static const auto by_name = [] {
    std::unordered_map<std::string_view, Stat> found;
    for (const Row& row : stat_table::all()) found.emplace(row.id, row.stat);
    return found;
  }();
  auto it = by_name.find(name);
  return it == by_name.end() ? Stat::NONE : it->second;
}

const std::string& name_of(Stat stat) {
  static const auto names = [] {
    std::array<std::string, STAT_COUNT + 1> all;
    for (const Row& row : stat_table::all()) all[size_t(row.stat)] = row.id;
    return all;
  }();
  return names[size_t(stat)];
}

bool is_point_stat(Stat stat) {
  const stat_table::Unit unit = stat_table::of(stat).unit;
  return unit == stat_table::PERCENT || unit == stat_table::COUNT;
}
