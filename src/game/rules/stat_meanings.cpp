#include "game/rules/stat_table.h"
#include <array>

namespace stat_table {
namespace {

using enum Stat;

struct Meaning { Stat stat; const char *english, *thai; };
constexpr Meaning MEANINGS[] = {
  {MAX_HP,           "What the wall withstands before it falls.", "ดาเมจที่กำแพงทนได้ก่อนจะพัง"},
  {ATK,              "Every shot hits harder with it.", "ยิ่งมาก กระสุนทุกนัดยิ่งแรง"},
  {STR,              "ATK grows with the highest of STR, DEX and INT, skills with the hero's main one. Each STR gives 5 HP, too.", "ATK เพิ่มตามค่าที่สูงที่สุดใน STR, DEX และ INT ส่วนสกิลแรงตามค่าหลักของฮีโร่ และ STR ทุก 1 แต้มเพิ่ม HP 5"},
  {DEX,              "ATK grows with the highest of STR, DEX and INT, skills with the hero's main one.", "ATK เพิ่มตามค่าที่สูงที่สุดใน STR, DEX และ INT ส่วนสกิลแรงตามค่าหลักของฮีโร่"},
  {INT,              "ATK grows with the highest of STR, DEX and INT, skills with the hero's main one.", "ATK เพิ่มตามค่าที่สูงที่สุดใน STR, DEX และ INT ส่วนสกิลแรงตามค่าหลักของฮีโร่"},
  {DEF,              "Makes physical blows against the wall weaker.", "ลดดาเมจกายภาพที่กำแพงได้รับ"},
  {MDEF,             "Magical blows against the wall are weaker by this much, at most by 75%.", "ลดดาเมจเวทที่กำแพงได้รับตามนี้ สูงสุด 75%"},
  {CRIT,             "The chance that a hit is critical.", "โอกาสที่การโจมตีจะติดคริติคอล"},
  {CRIT_DAMAGE,      "How hard a critical hit is, beside a plain one.", "ความแรงของคริติคอล เทียบกับการโจมตีปกติ"},
  {HEADSHOT,         "The chance that a shot hits the head.", "โอกาสที่กระสุนจะเข้าหัว"},
  {HEADSHOT_DAMAGE,  "How hard a headshot is, beside a plain hit.", "ความแรงของเฮดช็อต เทียบกับการโจมตีปกติ"},
  {ATTACK_SPEED,     "How many shots are fired each second.", "จำนวนนัดที่ยิงได้ในแต่ละวินาที"},
  {ATTACK_RANGE,     "How far the hero can shoot.", "ระยะที่ฮีโร่ยิงถึง"},
  {PROJECTILE_SPEED, "How quickly shots fly.", "ความเร็วที่กระสุนพุ่งไป"},
  {RELOAD_SECONDS,   "How long it takes to reload.", "เวลาที่ใช้รีโหลดแต่ละครั้ง"},
  {RELOAD_SPEED,     "The higher it is, the sooner the weapon is reloaded.", "ยิ่งสูง ยิ่งรีโหลดเสร็จเร็ว"},
  {MAGAZINE_SIZE,    "How many shots are fired before reloading.", "จำนวนนัดที่ยิงได้ก่อนต้องรีโหลด"},
  {DAMAGE_INCREASE,  "Shots and skills deal this much more.", "กระสุนและสกิลแรงขึ้นตามนี้"},
  {COOLDOWN_REDUCE,  "Skills are ready again this much sooner.", "สกิลกลับมาพร้อมใช้เร็วขึ้นตามนี้"},
  {SKILL_DAMAGE,     "Skills deal this much more.", "สกิลแรงขึ้นตามนี้"},
  {SKILL_CRIT,       "Skills can be critical, too.", "สกิลติดคริติคอลได้ด้วย"},
  {REGEN_FLAT,       "HP that come back every second.", "HP ที่ฟื้นคืนทุกวินาที"},
  {REGEN_PERCENT,    "This much more HP come back every second.", "ฟื้น HP ทุกวินาทีได้มากขึ้นตามนี้"},
  {HP_REGEN,         "HP that come back every second.", "HP ที่ฟื้นคืนทุกวินาที"},
  {REGEN_MAX_HP,     "This share of all HP comes back every second.", "ฟื้น HP ทุกวินาทีตามสัดส่วนนี้ของ HP สูงสุด"},
  {BOSS_DAMAGE,      "Bosses are hit this much harder.", "โจมตีบอสแรงขึ้นตามนี้"},
  {PHYSICAL_DAMAGE,  "Physical hits deal this much more.", "การโจมตีกายภาพแรงขึ้นตามนี้"},
  {MAGICAL_DAMAGE,   "Magical hits deal this much more.", "การโจมตีเวทแรงขึ้นตามนี้"},
  {IGNORE_DEF,       "This share of a monster's DEF does not protect it from you.", "DEF ของมอนสเตอร์ส่วนนี้กันการโจมตีของคุณไม่ได้"},
  {IGNORE_MDEF,      "This share of a monster's MDEF does not protect it from you.", "MDEF ของมอนสเตอร์ส่วนนี้กันการโจมตีของคุณไม่ได้"},
  {EVASION,          "The chance that a blow misses.", "โอกาสที่จะหลบการโจมตีได้"},
  {DAMAGE_REDUCE,    "Every blow against the wall is weaker by this much.", "ลดดาเมจทุกชนิดที่กำแพงได้รับตามนี้"},
  {INCOMING_HIT_CAP, "No single blow takes more than this share of all HP.", "การโจมตีหนึ่งครั้งลด HP ได้ไม่เกินสัดส่วนนี้ของ HP สูงสุด"},
  {SILVER_INCOME,    "This much more Silver comes in during a mission.", "ได้เงินระหว่างภารกิจมากขึ้นตามนี้"},
  {WOOD_INCOME,      "This much more Wood comes in during a mission.", "ได้ไม้ระหว่างภารกิจมากขึ้นตามนี้"},
  {BLOOD_INCOME,     "This much more Blood comes in during a mission.", "ได้เลือดระหว่างภารกิจมากขึ้นตามนี้"},
  {XP_INCOME,        "Levels within a mission come this much sooner.", "ได้ EXP ระหว่างภารกิจมากขึ้นตามนี้"},
  {LOOT_QUANTITY,    "Missions bring home this much more.", "ได้ของรางวัลจากภารกิจมากขึ้นตามนี้"},
  {SILVER_RATE,      "Silver that comes in every second.", "เงินที่ได้รับทุกวินาที"},
  {BLOOD_RATE,       "Blood that comes in every second.", "เลือดที่ได้รับทุกวินาที"},
  {MULTISHOT,        "Each shot hits this many more monsters.", "กระสุนแต่ละนัดโดนมอนสเตอร์เพิ่มขึ้นเท่านี้"},
  {RICOCHET,         "Shots bounce on to this many more monsters.", "กระสุนเด้งไปโดนมอนสเตอร์ต่ออีกเท่านี้"},
  {MULTISHOT_DAMAGE, "How hard the extra targets are hit, beside the first.", "ความแรงที่เป้าหมายเพิ่มได้รับ เทียบกับเป้าแรก"},
  {RICOCHET_DAMAGE,  "How hard a shot still is after a bounce.", "ความแรงของกระสุนหลังเด้ง เทียบกับนัดแรก"},
};

constexpr auto PLACES = [] {
  std::array<uint8_t, STAT_COUNT + 1> places{};
  for (uint8_t& place : places) place = uint8_t(std::size(MEANINGS));
  for (size_t i = 0; i < std::size(MEANINGS); i++) places[size_t(MEANINGS[i].stat)] = uint8_t(i);
  return places;
}();

}  // namespace

Text meaning(Stat stat) {
  const size_t place = PLACES[size_t(stat)];
  return place < std::size(MEANINGS) ? both(MEANINGS[place].english, MEANINGS[place].thai) : Text();
}

}  // namespace stat_table
