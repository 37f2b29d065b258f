#include "game/goods/gear_stat_text.h"
#include "base/format.h"
#include "base/locale.h"
#include "base/text.h"
#include "game/look/rating_stars.h"

namespace gear_stat_text {
namespace {

struct Name { std::string_view key, english, thai; };
constexpr Name NAMES[] = {
    {"atk", "ATK", "ATK"},
    {"def", "DEF", "DEF"},
    {"mdef", "MDEF", "MDEF"},
    {"max_hp", "Max HP", "HP สูงสุด"},
    {"str", "STR", "STR"},
    {"dex", "DEX", "DEX"},
    {"int", "INT", "INT"},
    {"crit", "Crit Chance", "โอกาสคริ"},
    {"crit_damage", "Crit Damage", "ดาเมจคริ"},
    {"headshot", "Headshot", "โอกาสเฮดช็อต"},
    {"headshot_damage", "HS Damage", "ดาเมจเฮดช็อต"},
    {"attack_speed", "Attack Speed", "ความเร็วโจมตี"},
    {"attack_range", "Range", "ระยะยิง"},
    {"projectile_speed", "Bullet Speed", "ความเร็วกระสุน"},
    {"reload_seconds", "Reload (s)", "เวลารีโหลด (วิ)"},
    {"reload_speed", "Reload Speed", "ความเร็วรีโหลด"},
    {"magazine_size", "Magazine", "กระสุนต่อแม็ก"},
    {"regen_flat", "HP Regen / sec", "ฟื้น HP/วิ"},
    {"regen_percent", "Regen Bonus", "โบนัสฟื้น HP"},
    {"hp_regen", "Total Regen / sec", "ฟื้น HP รวม/วิ"},
    {"cooldown_reduce", "Cooldown Reduce", "ลดคูลดาวน์"},
    {"skill_damage", "Skill Damage", "ดาเมจสกิล"},
    {"boss_damage", "Boss Damage", "ดาเมจใส่บอส"},
    {"ignore_def", "Ignore DEF", "เจาะ DEF"},
    {"ignore_mdef", "Ignore MDEF", "เจาะ MDEF"},
    {"evasion", "Evasion", "โอกาสหลบ"},
    {"damage_reduce", "Damage Reduce", "ลดดาเมจ"},
    {"damage_increase", "Damage", "ดาเมจเพิ่ม"},
    {"physical_damage", "Physical Damage", "ดาเมจกายภาพ"},
    {"magical_damage", "Magic Damage", "ดาเมจเวท"},
    {"silver_income", "Silver Income", "เงินที่ได้รับ"},
    {"wood_income", "Wood Income", "ไม้ที่ได้รับ"},
    {"loot_quantity", "Item Quantity", "จำนวนไอเทม"},
    {"xp_income", "EXP Income", "EXP ที่ได้รับ"},
};

std::string line(const ItemStat& stat, bool next, int star_size) {
  std::string words = stat_name(name_of(stat.stat)) + "  " + amount(stat);
  if (next && stat.common) words += format::fill(" [color=#23863e]→ %.2f%%[/color]", shown_value(stat) + gear::common_scale_of(gear::config()));
  return words + "  " + rating_stars::bbcode(gear::option_count(stat.tier), star_size) + "\n";
}

}  // namespace

std::string stat_name(std::string_view key) {
  for (const Name& name : NAMES) if (name.key == key) return std::string(locale::thai() ? name.thai : name.english);
  return text::upper(text::replace(key, "_", " "));
}

std::string signed_number(double value, int decimals) {
  std::string number = format::with_commas(format::trimmed(value, decimals));
  return value < 0 ? number : "+" + number;
}

double shown_value(const ItemStat& stat) { return stat.stat == Stat::REGEN_FLAT ? stat.value : stat.value * 100; }
const char* unit(Stat stat) { return stat != Stat::REGEN_FLAT ? "%" : locale::thai() ? " HP/วิ" : " HP/s"; }
std::string amount(const ItemStat& stat) { return signed_number(shown_value(stat)) + unit(stat.stat); }

std::string text(const gear::Definition& piece, bool next, Part part, int star_size) {
  std::string lines;
  for (const Part shown : {Part::COMMON, Part::FIXED}) {
    if (part != Part::ALL && part != shown) continue;
    const bool common = shown == Part::COMMON;
    lines += "[b][u]" + locale::translate(common ? "Common Stats" : "Fixed Stats") + "[/u][/b]\n";
    for (const ItemStat& stat : piece.modifiers) if (stat.common == common) lines += line(stat, next, star_size);
    lines += "\n";
  }
  if (part != Part::ALL) return lines;
  return lines + locale::translate("Potential") + format::fill(": %d\n", piece.potential) + locale::translate("Re-Potential") + format::fill(": %d / %d", piece.potential_resets, gear::MOST_RESETS);
}

}  // namespace gear_stat_text
