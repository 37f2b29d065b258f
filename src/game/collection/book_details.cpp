#include "game/collection/book_details.h"
#include <algorithm>
#include <optional>
#include "base/maths.h"
#include "base/text.h"
#include "engine/controls/scroll.h"
#include "game/goods/collection_entry.h"
#include "game/goods/names.h"
#include "game/look/ornaments.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/rules/attribute_rules.h"
#include "game/rules/collection_rules.h"
#include "game/rules/monster_cards.h"
#include "game/rules/player_profile.h"
#include "game/rules/stat_ledger.h"
#include "game/rules/tiers.h"

namespace book_details {
namespace {

using book_frame::Standing;

constexpr float LEFT = 12, WIDE = 307, GAP = 4;

// On a phone the card makes room for rows whose words can be read.
struct Plan {
  Rect hero, monster;                                    // a monster's plate has no room for the whole name, which stands below it
  float hero_rows, monster_rows;                         // where they begin
};
constexpr Plan LARGE{{99, 6, 136, 204}, {108, 4, 120, 180}, 219, 219}, SMALL{{117, 6, 100, 150}, {128, 4, 80, 120}, 164, 158};
const Plan& plan(const Game& game) { return game.is_small() ? SMALL : LARGE; }

constexpr const char* LOCK = "assets/ui/imagegen_v0769/base/lock_grey.png";

enum class Bonus { LATER, COMES, HELD };
struct Look { Color fill, ink; };
Look look_of(Bonus bonus) {
  if (bonus == Bonus::HELD) return {rgb(0xdff3e2), lit(warm_glass::GOOD_INK)};
  if (bonus == Bonus::COMES) return {rgb(0xfff0c0), lit(rgb(0x7a4f0a))};
  return {rgb(0xf3eee3), Game::INK_MUTED};
}

Bonus bonus_of(int have, int need, Standing standing) {
  if (have >= need) return Bonus::HELD;
  return standing == Standing::READY && have + 1 >= need ? Bonus::COMES : Bonus::LATER;
}

Panel& add_row(Game& game, Scroll& list, int number, float y, float high, Bonus bonus, const Text& tip) {
  const bool comes = bonus == Bonus::COMES;
  Panel& row = named("CollectionBonus_" + std::to_string(number), slip(list.content(), {0, y, WIDE, high}, look_of(bonus).fill, 12, comes ? rgb(0xf3bb45) : CLEAR, comes ? 2 : 0));
  row.pointer = Pointer::PASS;
  row.tip = tip;
  const Vec2 mark{20, high / 2};
  if (bonus == Bonus::HELD) tick(row, mark, 9);
  else if (bonus == Bonus::LATER) game.picture(row, LOCK, {mark - Vec2(9, 9), {18, 18}});
  else row.add<Drawing>([mark](Canvas& canvas) {
    canvas.disc(mark, 10, rgb(0xf09a1e));
    canvas.line(mark - Vec2(0, 5), mark + Vec2(0, 5), 3, WHITE);
    canvas.line(mark - Vec2(5, 0), mark + Vec2(5, 0), 3, WHITE);
  });
  return row;
}

Scroll& add_list(Panel& leaf, float top) {
  Scroll& list = named("CollectionDetailScroll", leaf.add<Scroll>());
  list.place({LEFT, top, leaf.size.x - LEFT - 4, FOOT - top});
  return list;
}

// There rows are as high as their words need. Elsewhere all are alike, and long words are smaller.
float high_enough(const Text& words, float width, int print) {
  constexpr float AROUND = 8;
  return set_text(words.shown(), ui_fonts::bold(), print, {.width = width, .wrap = true})->extent.y + AROUND;
}

// ---- hero cards ----

struct HeroRow { Text words; int have, need; };            // need 0: the card's own

Text combat_words(const Value& rule, double value) {
  const std::string& kind = rule["kind"].text();
  if (kind == "projectiles") return fill("Multishot Targets +%d / Multishot Damage +%d%%", int64_t(value), maths::round(rule["damage_bonus"].real() * 100));
  if (kind == "autospell") return fill("Auto-Spell %d%%", maths::round(value * 100));
  if (kind == "double_volley") return fill("Double-Attack %d%%", maths::round(value * 100));
  return {};
}

void add_hero_rows(Game& game, Panel& leaf, const Value& card, Standing standing) {
  constexpr float LOWEST = 28, HIGHEST = 36;
  const std::string& hero = card["hero_id"].text();
  const int have = collection_rules::hero_count(game.profile->state, hero);
  std::vector<HeroRow> rows = {{exact(collection_rules::label(card)), 0, 0}};
  const Value milestones = collection_rules::milestones(hero), combat = collection_rules::set_config()["hero_combat_bonuses"][hero];
  for (const Value& step : milestones.items()) rows.push_back({english(step["label"].text()), have, int(step["count"].whole())});
  for (size_t i = 0; i < combat["thresholds"].size(); i++) {
    const double value = combat["values"][i].real();
    const Text words = value > 0 ? combat_words(combat, value) : Text();
    if (!words.empty()) rows.push_back({fill("Only %s: %s", names::hero(game, hero), words), have, int(combat["thresholds"][i].whole())});
  }
  if (hero == "jane") rows.push_back({exact("Jane: AR PRO"), have, int(tiers::ALL.size())});

  std::string about = Text("Collection combat bonuses apply only to this hero. The 6/6 tier replaces 4/4.").shown();
  if (combat["kind"].text() == "projectiles")
    about += "\n" + fill("Extra bullets target different enemies, dealing %d%% normal bullet damage. No extra bullet when only one target remains. No extra ammo cost.",
                         maths::round(100 * (stat_table::of(Stat::MULTISHOT_DAMAGE).start + combat["damage_bonus"].real()))).shown();
  const std::string special = hero == "jane" ? collection_rules::ar_pro_description(game.profile->state) : "";

  Scroll& list = add_list(leaf, plan(game).hero_rows);
  const float pitch = (list.size.y + GAP) / float(rows.size()), alike = std::clamp(pitch - GAP, LOWEST, HIGHEST);
  const int print = game.print(16);
  float y = 0;
  for (size_t i = 0; i < rows.size(); i++) {
    const auto& [words, reached, need] = rows[i];
    const Bonus ready = standing == Standing::READY ? Bonus::COMES : Bonus::LATER;
    const Bonus bonus = need ? bonus_of(reached, need, standing) : standing == Standing::IN_BOOK ? Bonus::HELD : ready;
    const bool last_of_jane = !special.empty() && i + 1 == rows.size();
    const float wide = WIDE - 48 - (need ? 40 : 0), high = game.is_small() ? std::max(alike, high_enough(words, wide, print)) : alike;
    Panel& row = add_row(game, list, int(i), y, high, bonus, exact(last_of_jane ? special : about));
    Label& label = game.heading(row, words, {38, 0, wide, high}, print, look_of(bonus).ink).aligned(Across::LEFT);
    label.wrap = true;
    thai_wrap::fit(label, print, 10, game.is_small() ? 4 : 2);
    if (need) game.heading(row, fill(exact("%d/%d"), std::min(reached, need), need), {WIDE - 52, 0, 42, high}, 15, look_of(bonus).ink).aligned(Across::RIGHT);
    y += high + GAP;
  }
  list.content().size = {WIDE, y - GAP};
}

// ---- monster cards ----

// What STR, DEX and INT gain, in the order of attribute_rules::KEYS; absent ones are not raised at all.
using Attributes = std::array<std::optional<double>, 3>;

Attributes of_card(const std::string& monster, double times) {
  Attributes all;
  for (const Modifier& one : monster_cards::card_attributes(monster))
    for (size_t i = 0; i < all.size(); i++) if (attribute_rules::KEYS[i] == one.stat) all[i] = one.value * times;
  return all;
}

std::string words(const Attributes& all, const char* unit = "") {
  const auto present = std::count_if(all.begin(), all.end(), [](const auto& one) { return one.has_value(); });
  if (present == 3 && maths::near(*all[0], *all[1]) && maths::near(*all[1], *all[2])) return fill("All Stats +%s%s", monster_cards::number_text(*all[0]), unit).shown();
  std::vector<std::string> parts;
  for (size_t i = 0; i < all.size(); i++) {
    if (!all[i] || (*all[i] <= 0 && present > 1)) continue;
    parts.push_back(text::upper(name_of(attribute_rules::KEYS[i])) + " +" + monster_cards::number_text(*all[i]) + unit);
  }
  return text::join(parts, " / ");
}

struct MonsterRow { Text title, below; std::string value; Bonus bonus; Text tip = {}; };

MonsterRow own_row(const Value& card, Standing standing) {
  const std::string &monster = card["monster_id"].text(), &tier = card["tier"].text();
  const double more = monster_cards::config()["collection"]["damage_vs_monster"][tier].real();
  const std::string value = words(of_card(monster, monster_cards::slot_value(monster, tier))) + "\n" + fill("Damage vs this monster +%s%%", monster_cards::percent_text(more)).shown();
  const bool held = standing == Standing::IN_BOOK;
  return {both("This card", "การ์ดใบนี้"), held ? both("Registered", "ลงทะเบียนแล้ว") : both("Not yet", "ยังไม่ได้ลง"), value, bonus_of(held, 1, standing)};
}

// Each of a stage's monsters counts with its highest card.
MonsterRow stage_row(const Game& game, const Value& card, Standing standing) {
  const std::string &stage = card["stage_id"].text(), &tier = card["tier"].text();
  const std::vector<std::string> monsters = monster_cards::stage_monsters(stage);
  auto sum = [&monsters](const std::function<std::string(const std::string&)>& tier_of) {
    Attributes all = {0, 0, 0};
    for (const std::string& monster : monsters) {
      const std::string its = tier_of(monster);
      if (its.empty()) continue;
      const Attributes more = of_card(monster, monster_cards::slot_value(monster, its));
      for (size_t i = 0; i < all.size(); i++) *all[i] += more[i].value_or(0);
    }
    return words(all);
  };
  auto registered = [&game](const std::string& monster) { return monster_cards::registered_tier(game.profile->state, monster); };
  const auto filled = std::count_if(monsters.begin(), monsters.end(), [&](const std::string& monster) { return !registered(monster).empty(); });
  const auto places = int64_t(monsters.size());
  const std::string all_of_them = fill(exact("%d x %s"), places, std::string(tiers::LETTERS[size_t(std::max(0, tiers::place(tier)))])).shown() + "\n" + sum([&tier](const std::string&) { return tier; });
  return {fill(both("Stage %d cards", "การ์ดด่าน %d"), monster_cards::stage_number(stage)), fill(exact("%d/%d"), int64_t(filled), places),
      filled ? sum(registered) : all_of_them, bonus_of(int(filled), 1, standing),
          both("This stage's four card slots, each using the highest registered tier", "การ์ดสี่ช่องของด่านนี้ แต่ละช่องใช้ระดับสูงสุดที่ลงทะเบียน")};
}

MonsterRow milestone_row(const Game& game, const std::string& monster, const Value& milestone, Standing standing) {
  const int have = monster_cards::registered_count(game.profile->state, monster), need = int(milestone["tiers"].whole());
  std::vector<std::string> lines;
  if (milestone["attribute_percent"].real() > 0) lines.push_back(words(of_card(monster, milestone["attribute_percent"].real() * 100), "%"));
  if (milestone["damage_increase"].real() > 0) lines.push_back(Text("Damage Increase").shown() + " +" + monster_cards::percent_text(milestone["damage_increase"].real()) + "%");
  return {fill(both("%d of 6 tiers", "%d จาก 6 ระดับ"), need), fill(exact("%d/6"), std::min(have, need)), text::join(lines, "\n"), bonus_of(have, need, standing),
          fill(both("Register %d of this monster's 6 tiers", "ลงทะเบียนการ์ดมอนสเตอร์ตัวนี้ %d จาก 6 ระดับ"), need)};
}

// What it is about on the left, what it brings on the right.
float add_monster_row(Game& game, Scroll& list, int number, float y, float high, const MonsterRow& one) {
  constexpr float TITLE = 92;
  const Color ink = look_of(one.bonus).ink;
  Panel& row = add_row(game, list, number, y, high, one.bonus, one.tip);
  thai_wrap::fit(game.heading(row, one.title, {38, 3, TITLE, high / 2}, 13, ink).aligned(Across::LEFT), 13, 9, 1);
  thai_wrap::fit(game.label(row, one.below, {38, high / 2, TITLE, high / 2 - 4}, 12, Game::INK_MUTED).aligned(Across::LEFT), 12, 9, 1);
  Label& value = game.heading(row, exact(one.value), {38 + TITLE, 0, WIDE - TITLE - 48, high}, 14, ink).aligned(Across::RIGHT);
  value.wrap = true;
  thai_wrap::fit(value, 14, 9, 2);
  return high;
}

// And on a phone below each other.
float add_larger_monster_row(Game& game, Scroll& list, int number, float y, const MonsterRow& one) {
  constexpr float HEAD = 26, INSIDE = WIDE - 48, BELOW = 124;
  const Color ink = look_of(one.bonus).ink;
  const int print = game.print(14);
  const float words = high_enough(exact(one.value), INSIDE, print);
  Panel& row = add_row(game, list, number, y, HEAD + words, one.bonus, one.tip);
  thai_wrap::fit(game.heading(row, one.title, {38, 3, INSIDE - BELOW, HEAD}, print, ink).aligned(Across::LEFT), print, 9, 1);
  thai_wrap::fit(game.label(row, one.below, {38 + INSIDE - BELOW, 3, BELOW, HEAD}, print, Game::INK_MUTED).aligned(Across::RIGHT), print, 9, 1);
  game.heading(row, exact(one.value), {38, HEAD, INSIDE, words}, print, ink).aligned(Across::LEFT).wrap = true;
  return HEAD + words;
}

void add_monster_rows(Game& game, Panel& leaf, const Value& card, Standing standing) {
  constexpr const char* HELD_TOGETHER = "\u00a0+";         // no line ends between a stat and its amount
  std::vector<MonsterRow> rows = {own_row(card, standing), stage_row(game, card, standing)};
  const Value milestones = monster_cards::config()["collection"]["milestones"];
  for (const Value& milestone : milestones.items()) rows.push_back(milestone_row(game, card["monster_id"].text(), milestone, standing));
  Scroll& list = add_list(leaf, plan(game).monster_rows);
  const float high = std::max(36.0f, (list.size.y + GAP) / float(rows.size()) - GAP);
  float y = 0;
  for (size_t i = 0; i < rows.size(); i++) {
    rows[i].value = text::replace(rows[i].value, " +", HELD_TOGETHER);
    y += GAP + (game.is_small() ? add_larger_monster_row(game, list, int(i), y, rows[i]) : add_monster_row(game, list, int(i), y, high, rows[i]));
  }
  list.content().size = {WIDE, y - GAP};
}

}  // namespace

void add(Game& game, Panel& leaf, const Value& card, Standing standing) {
  const Rect hero = plan(game).hero, monster = plan(game).monster;
  if (!card.has("monster_id")) {
    book_frame::add_light(leaf, hero, card["tier"].text());
    collection_entry::picture(game, leaf, card, hero);  // shows what there is to win
    add_hero_rows(game, leaf, card, standing);
    return;
  }
  book_frame::add_light(leaf, monster, card["tier"].text());
  PictureArea& picture = collection_entry::picture(game, leaf, card, monster, standing == Standing::MISSING);
  if (Item* name = game.is_small() ? picture.find<Item>("CardName") : nullptr) name->visible = false;  // it stands below, larger
  Label& title = named("CollectionTitle", game.heading(leaf, exact(collection_entry::title(game, card)), {LEFT, monster.bottom() + 3, WIDE, 28}, 21)).aligned(Across::CENTRE);
  thai_wrap::fit(title, 21, 12, 1);
  add_monster_rows(game, leaf, card, standing);
}

}  // namespace book_details
