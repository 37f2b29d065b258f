#include "game/rules/skill_description.h"
#include <algorithm>
#include <string_view>
#include <vector>
#include "base/format.h"
#include "base/locale.h"
#include "base/maths.h"
#include "base/package.h"
#include "base/text.h"

namespace skill_description {
namespace {

struct Word { std::string_view key; const char* thai; };

// What a kind of effect does. The English notes are packaged with the English templates.
constexpr Word NOTES[] = {
  {"stat_modifiers",    "ฝึกทุกเช้า รีโหลดเร็วขึ้นและยิงได้ไกลขึ้น"},
  {"area_damage",       "ขว้างระเบิดทำดาเมจทุกตัวที่อยู่ใกล้แรงระเบิด"},
  {"forced_headshot",   "กระสุนนัดถัดไปเข้าหัวแน่นอน"},
  {"piercing",          "กระสุนทะลุมอนสเตอร์ทุกตัวในแนวยิง"},
  {"gravity_line",      "ดูดมอนสเตอร์มารวมที่จุดเดียวและทำให้ช้าลง ส่วนบอสจะโดนดาเมจแทน"},
  {"tracer_bullet",     "ใส่กระสุนที่เข้าหัวบ่อยขึ้นและแรงขึ้น"},
  {"low_health_reload", "ยิงคริติคอลบ่อยขึ้น และรีโหลดเร็วขึ้นมากเมื่อบาดเจ็บ"},
  {"combat_buff",       "กระสุนนัดถัดไปมีโอกาสคริสูงขึ้นมาก"},
  {"flashbang",         "แสงวาบทำให้มอนสเตอร์เป็นวงกว้างมึนงง แต่บอสยังเดินต่อ"},
  {"precision_lock",    "ทุกนัดเข้าหัว แต่คริติคอลน้อยลง"},
  {"spinning_blade",    "ใบมีดตัดผ่านทั้งแนวแล้วหมุนต่อตรงจุดที่ตก"},
  {"infinite_ammo",     "การขว้างครั้งถัดไปโดนมอนสเตอร์หลายตัวพร้อมกัน"},
  {"echo",              "กระสุนมีโอกาสโดนซ้ำอีกครั้ง"},
  {"turret",            "ตั้งป้อมปืนที่ยิงเองได้ มีได้พร้อมกันสามป้อม"},
  {"fire_zone",         "จุดไฟบนพื้น"},
  {"emily_pierce",      "กระสุนบางนัดทะลุมอนสเตอร์หลายตัว"},
  {"emily_heal",        "ฟื้นพลังชีวิตทีละวินาที"},
  {"emily_speed",       "ยิงเร็วขึ้นและไม่ต้องรีโหลดชั่วขณะ"},
  {"john_headshot",     "เมื่อเข้าหัวจะระเบิดใส่มอนสเตอร์รอบ ๆ"},
  {"john_magazine",     "แม็กกาซีนใหญ่ขึ้นมากและเล็งแม่นขึ้นชั่วขณะ"},
  {"john_airstrike",    "เรียกเครื่องบินมาทิ้งระเบิดเป็นวงกว้าง"},
  {"lucas_chain",       "ลูกธนูกระโดดต่อไปยังมอนสเตอร์ตัวอื่น"},
  {"lucas_rain",        "ธนูตกใส่มอนสเตอร์ทุกตัวในสนามตัวละดอก"},
  {"lucas_pierce",      "ยิงเร็วขึ้นชั่วขณะ"},
  {"saki_autospell",    "เวทติดคริติคอลได้และคริติคอลแรงขึ้น แต่ไม่มีเฮดช็อต"},
  {"saki_fire",         "ลูกไฟไล่ตามมอนสเตอร์ที่ไกลที่สุด ทำให้มึนงงและติดไฟ"},
  {"saki_chain",        "สายฟ้ากระโดดจากตัวหนึ่งไปอีกตัว"},
  {"rose_bloom",        "เมื่อติดคริติคอลจะมีดอกไม้งอกขึ้นมาช่วยยิง"},
  {"rose_garden",       "ปลูกดอกไม้หลายดอกพร้อมกัน"},
  {"rose_thorns",       "หนามรั้งมอนสเตอร์ไว้และทำดาเมจ"},
  {"evelyn_toxin",      "การโจมตีติดพิษ และพิษกระจายจากตัวที่ล้ม แต่ไม่มีเฮดช็อต"},
  {"evelyn_airstrike",  "ทิ้งขวดพิษใส่พื้นที่กว้าง"},
  {"evelyn_speed",      "การโจมตีครั้งถัดไปทำให้มอนสเตอร์ทุกตัวติดพิษ"},
  {"steve_burn",        "จรวดระเบิดและทำให้มอนสเตอร์ติดไฟ แต่ไม่มีเฮดช็อต"},
  {"steve_grenade",     "ขว้างระเบิดลูกใหญ่"},
  {"steve_fire",        "ทิ้งแอ่งไฟไว้บนพื้น"},
  {"critical_headshot", "นัดเดียวเป็นได้ทั้งคริติคอลและเฮดช็อต"},
  {"joy_damage",        "กระสุนนัดถัดไปโดนมอนสเตอร์หลายตัวพร้อมกัน"},
  {"joy_guard",         "กำแพงไม่รับดาเมจชั่วขณะ"},
  {"lin_conversion",    "การยิงมีโอกาสทำให้สกิลกลับมาเร็วขึ้น"},
  {"lin_tornado",       "พายุหมุนยกมอนสเตอร์ขึ้นแล้วทิ้งลงมา และค้างอยู่ครู่หนึ่ง"},
  {"lin_gust",          "ลมร้อนผลักมอนสเตอร์ถอยและทิ้งไฟไว้"},
  {"noah_slow",         "น้ำกระเซ็นใส่มอนสเตอร์ด้านหลัง และสกิลทำให้ช้าลง"},
  {"noah_wave",         "คลื่นซัดทั้งสนาม ทำให้มอนสเตอร์ช้าลงและถอยหลัง"},
  {"noah_whirlpool",    "วังน้ำวนดูดมอนสเตอร์เข้ามาและตรึงไว้"},
};

// Of what is no stat: those have their names.
constexpr Word LABELS[] = {
  {"ricochet_targets",              "เป้าหมายยิงชิ่ง"},
  {"boss_headshot_chance_bonus",    "โอกาสเฮดช็อตบอส"},
  {"boss_crit_chance_bonus",        "โอกาสคริบอส"},
  {"chain_multiplier",              "ดาเมจต่อเนื่อง"},
  {"airborne_seconds",              "เวลาลอย"},
  {"linger_seconds",                "เวลาค้าง"},
  {"linger_radius",                 "รัศมีที่ค้าง"},
  {"fire_seconds",                  "เวลาติดไฟ"},
  {"fire_radius",                   "รัศมีไฟ"},
  {"knockback",                     "ระยะผลัก"},
  {"pool_seconds",                  "เวลาของแอ่ง"},
  {"pull_seconds",                  "เวลาดูด"},
  {"shots",                         "จำนวนนัด"},
  {"travel_multiplier",             "ดาเมจขณะพุ่ง"},
  {"chance",                        "โอกาส"},
  {"crit_bonus",                    "โอกาสคริ"},
  {"crit_floor",                    "โอกาสคริขั้นต่ำ"},
  {"crit_damage_bonus",             "ดาเมจคริ"},
  {"reload_speed_bonus",            "ความเร็วรีโหลด"},
  {"boss_damage_bonus",             "ดาเมจต่อบอส"},
  {"damage_multiplier",             "ดาเมจ"},
  {"burn_multiplier",               "ดาเมจเผาไหม้"},
  {"boss_burn_multiplier",          "ดาเมจเผาไหม้ต่อบอส"},
  {"damage_per_second",             "ดาเมจต่อวินาที"},
  {"heal_fraction",                 "ฟื้นฟู HP"},
  {"attack_speed_bonus",            "ความเร็วโจมตี"},
  {"magazine_bonus",                "ขนาดแม็กกาซีน"},
  {"headshot_damage_bonus",         "ดาเมจเฮดช็อต"},
  {"headshot_chance_bonus",         "โอกาสเฮดช็อต"},
  {"headshot_bonus",                "โอกาสเฮดช็อต"},
  {"pool_multiplier",               "ดาเมจของแอ่ง"},
  {"poison_multiplier",             "ดาเมจพิษ"},
  {"poison_duration",               "เวลาติดพิษ"},
  {"int_bonus",                     "INT"},
  {"hp_threshold",                  "เมื่อ HP ต่ำกว่า"},
  {"retention",                     "ดาเมจที่เหลือ"},
  {"minimum_retention",             "ดาเมจที่เหลือขั้นต่ำ"},
  {"slow",                          "ทำให้ช้าลง"},
  {"duration_seconds",              "ระยะเวลา"},
  {"interval_seconds",              "ช่วงห่าง"},
  {"radius",                        "รัศมี"},
  {"range",                         "ระยะ"},
  {"count",                         "จำนวน"},
  {"targets",                       "เป้าหมาย"},
  {"projectiles",                   "จำนวนกระสุน"},
  {"charges",                       "จำนวนครั้ง"},
  {"internal_cooldown",             "Internal Cooldown"},
  {"conditional_damage_multiplier", "ตัวคูณดาเมจ"},
  {"pull_speed",                    "ความเร็วดูด"},
  {"speed",                         "ความเร็ว"},
  {"distance",                      "ระยะทาง"},
  {"burn_seconds",                  "เวลาเผาไหม้"},
  {"tick_seconds",                  "ทำดาเมจทุก"},
  {"stun_seconds",                  "เวลามึนงง"},
  {"boss_slow",                     "ทำให้บอสช้าลง"},
  {"target_limit",                  "เป้าหมายสูงสุด"},
  {"duration",                      "ระยะเวลา"},
  {"arrows",                        "จำนวนธนู"},
  {"plants",                        "จำนวนต้นไม้"},
};

constexpr std::string_view FRACTIONS[] = {
  "boss_headshot_chance_bonus", "boss_crit_chance_bonus", "chain_multiplier", "value", "chance", "crit_bonus", "crit_floor", "crit_damage_bonus",
  "reload_speed_bonus", "boss_damage_bonus", "damage_multiplier", "burn_multiplier", "boss_burn_multiplier", "damage_per_second", "heal_fraction",
  "attack_speed_bonus", "magazine_bonus", "headshot_damage_bonus", "headshot_chance_bonus", "headshot_bonus", "vulnerability_bonus", "max_hp_fraction",
  "pool_multiplier", "damage_increase", "hp_threshold", "retention", "minimum_retention", "slow", "poison_multiplier", "int_bonus", "crit_to_headshot",
};

const char* thai_word(std::span<const Word> words, const std::string& key) {
  for (const auto& word : words) if (word.key == key) return word.thai;
  return nullptr;
}
bool is_fraction(const std::string& key) { return std::find(std::begin(FRACTIONS), std::end(FRACTIONS), key) != std::end(FRACTIONS); }
bool is_time(const std::string& key) { return text::ends(key, "seconds") || key == "internal_cooldown" || key == "poison_duration" || key == "duration"; }

Value english() { return package::document("data/localization/skill_details_en.json"); }
const char* seconds() { return locale::thai() ? " วินาที" : " seconds"; }

double reduced_cooldown(const Value& skill, const Stats& stats) {
  return skill["cooldown_seconds"].real() * (1 - maths::clamp(stats[Stat::COOLDOWN_REDUCE], 0.0, 1.0));
}

std::string hundredths(double value) { return format::with_commas(format::fixed(maths::snap(value, 0.01), 2)); }
std::string number(const std::string& key, double value) {
  if (is_fraction(key)) return hundredths(value * 100) + "%";
  if (is_time(key)) return format::fixed(maths::snap(value, 0.001), 2) + seconds();
  return (key == "conditional_damage_multiplier" ? "x" : "") + hundredths(value);
}

std::string entry(const std::string& label, const std::string& value) { return label + " " + value; }

// The second line of a skill without a text of its own: all its values, each with its label.
std::string values_of(const Value& effect) {
  std::vector<std::string> entries;
  for (const auto& modifier : effect["modifiers"].items())
    entries.push_back(entry(effect_label(modifier["stat"].text()), "+" + format::fixed(modifier["value"].real() * 100, 2) + "%"));
  for (const auto& [key, value] : effect.entries()) {
    if (!value.is_number() || key == "headshot_lock" || key == "headshot" || key == "crit") continue;
    entries.push_back(entry(effect_label(key), number(key, value.real())));
  }
  if (effect.has("multipliers")) {
    std::vector<std::string> hits;
    for (const auto& hit : effect["multipliers"].items()) hits.push_back(number("damage_multiplier", hit.real()));
    entries.push_back((locale::thai() ? "ความแรงตามลำดับ: " : "Damage by hit: ") + text::join(hits, " / "));
  }
  return text::join(entries, " / ");
}

std::string composed(const Value& skill, const Stats& stats) {
  const auto& effect = skill["effect"];
  const auto& type = effect["type"].text();
  const char* thai_note = thai_word(NOTES, type);
  std::string lines = locale::thai() ? (thai_note ? thai_note : "") : english()["notes"][type].text();
  lines += "\n" + values_of(effect);
  if (skill["kind"].text() == "active") lines += "\nCooldown: " + format::fixed(reduced_cooldown(skill, stats), 2) + seconds();
  return lines;
}

std::string filled(std::string words, const Value& skill, const Stats& stats) {
  for (const auto& [key, value] : skill["effect"].entries()) {
    if (!value.is_number()) continue;
    const bool as_percent = is_fraction(key) || key == "crit_reduction" || key == "base_int_bonus";
    words = text::replace(words, "{" + key + "}", format::plain(maths::snap(value.real() * (as_percent ? 100 : 1), 0.01)));
  }
  if (skill["kind"].text() == "active") words += "\nCooldown: " + format::plain(maths::snap(reduced_cooldown(skill, stats), 0.01)) + seconds();
  return words;
}

std::string without_colours(std::string words) {
  for (size_t at = 0; (at = words.find("[color=", at)) != std::string::npos;) {
    const size_t end = words.find(']', at);
    if (end == std::string::npos) break;
    words.erase(at, end - at + 1);
  }
  return text::replace(words, "[/color]", "");
}

}  // namespace

std::string with_whole_numbers(std::string words) {
  auto digit = [&words](size_t at) { return at < words.size() && words[at] >= '0' && words[at] <= '9'; };
  for (size_t at = 1; (at = words.find(".0", at)) != std::string::npos;) {
    if (digit(at - 1) && !digit(at + 2)) words.erase(at, 2);
    else at += 2;
  }
  return text::replace(words, " 1 seconds", " 1 second");
}

std::string effect_label(const std::string& key) {
  if (locale::thai()) {
    const char* word = thai_word(LABELS, key);
    return word ? word : stat_of(key) == Stat::NONE ? key : stat_table::brief(stat_of(key)).shown();
  }
  if (key == "max_hp") return "HP";
  if (key == "str" || key == "dex" || key == "int" || key == "atk" || key == "def") return text::upper(key);
  return text::words_from_id(text::replace(key, "_seconds", ""));
}

std::string detail(const Value& skill, const Stats& stats) {
  const Value templates = locale::thai() ? package::document("data/skill_text_v0821.json") : english()["templates"];
  const auto& words = templates[skill["id"].text()];
  return without_colours(words.is_text() ? filled(words.text(), skill, stats) : composed(skill, stats));
}

std::string plain_detail(const Value& skill, const Stats& stats) { return text::without_tags(detail(skill, stats)); }

}  // namespace skill_description
