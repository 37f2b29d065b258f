#include "game/collection/card_guide_page.h"
#include <algorithm>
#include <cmath>
#include "base/maths.h"
#include "base/text.h"
#include "engine/controls/boxes.h"
#include "engine/controls/scroll.h"
#include "game/goods/card_light.h"
#include "game/goods/hero_card.h"
#include "game/goods/names.h"
#include "game/goods/weapon_words.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/means.h"
#include "game/look/menu_icons.h"
#include "game/look/paper.h"
#include "game/look/rarity_ui.h"
#include "game/look/scrolling_rows.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/rules/attribute_rules.h"
#include "game/rules/game_data.h"
#include "game/rules/player_profile.h"
#include "game/rules/skill_description.h"

namespace card_guide_page {
namespace {

constexpr float LEFT = 292, WIDE = 784;

// ATK and the attributes show the white value and the green bonus apart.
bool in_parts(Stat stat) { return stat == Stat::ATK || attribute_rules::is_one(stat); }
bool is_percent(Stat stat) { return stat_table::of(stat).unit == stat_table::PERCENT; }

Text caption_of(const stat_table::Row& row) { return *row.on_card ? both(row.on_card, row.name.thai) : stat_table::brief(row.stat); }

// The card at the tier that is looked at, and at the player's own.
struct Card {
  Value loadout;
  StatLedger ledger;
  Stats stats, own;
  double share(Stat stat) const { return stat == Stat::ATK ? weapon_words::share(loadout["weapon"]) : 1; }
};

std::string value_text(const Card& card, Stat stat) {
  const double value = card.stats[stat];
  if (in_parts(stat)) return format::compact(card.ledger.attribute_parts(stat).base * card.share(stat));
  if (is_percent(stat)) return format::fixed(value * 100, 1) + "%";
  const bool decimals = stat == Stat::ATTACK_SPEED || stat == Stat::RELOAD_SECONDS;
  return decimals ? format::with_commas(format::fixed(value, 2)) : format::grouped(maths::round(value));
}

std::string bonus_text(const Card& card, Stat stat) {
  if (!in_parts(stat)) return "";
  const std::string times = stat == Stat::ATK ? weapon_words::times(card.loadout["weapon"]) : "";
  const std::string bonus = format::compact(card.ledger.attribute_parts(stat).bonus * card.share(stat));
  return bonus == "0" ? times : "+" + bonus + times;
}

void add_stat(Game& game, Node& line, const Card& card, const stat_table::Row& row, Rect at) {
  const Stat stat = row.stat;
  Panel& box = named("CardStat_" + name_of(stat), slip(line, at, rgb(0xf6f0e4), 9));
  const double leading = std::max({card.stats[Stat::STR], card.stats[Stat::DEX], card.stats[Stat::INT]});
  const bool leads = attribute_rules::is_one(stat) && maths::near(card.stats[stat], leading);
  const int print = game.print(15);
  float right = at.width - 10;
  auto write = [&](const std::string& words, Color ink) {
    if (words.empty()) return;
    const float wide = text_width(exact(words), ui_fonts::bold(), print) + 1;
    right -= wide;
    game.heading(box, exact(words), {right, 0, wide, at.height}, print, ink).aligned(Across::RIGHT);
    right -= 5;
  };
  const double gap = (card.stats[stat] - card.own[stat]) * card.share(stat);
  if (std::abs(gap) > 1e-6) {
    const bool percent = is_percent(stat), better = (gap > 0) != (stat == Stat::RELOAD_SECONDS);
    write(fill(exact("(%+.2f%s)"), gap * (percent ? 100 : 1), percent ? "%" : "").shown(), lit(better ? warm_glass::GOOD_INK : warm_glass::BAD_INK));
  }
  write(bonus_text(card, stat), lit(warm_glass::GOOD_INK));
  write(value_text(card, stat), Game::INK);
  Label& caption = game.label(box, caption_of(row), {12, 0, right - 16, at.height}, print, leads ? rarity_ui::ur_tint : Game::INK_MUTED).aligned(Across::LEFT);
  thai_wrap::fit(caption, print, 10, 1);
  box.pointer = Pointer::PASS;
  box.tip = stat == Stat::ATK ? weapon_words::description(card.loadout["weapon"]) : stat_table::meaning(stat);
}

void add_stats(Game& game, Panel& body, const Card& card) {
  constexpr float LINE = 31;
  game.heading(body, both("Card stats", "สเตตัสการ์ด"), {LEFT, 128, 300, 26}, 20).aligned(Across::LEFT);
  Label& note = game.label(body, both("Compared with the equipped rarity. Includes level and passives; not equipment, Collection, gems or guild.",
                                      "เทียบกับระดับที่ใช้อยู่ รวมเลเวลและสกิลติดตัว ไม่รวมอุปกรณ์ สมุดสะสม อัญมณี หรือกิลด์"), {LEFT, 154, WIDE, 22}, 14, Game::INK_MUTED).aligned(Across::LEFT);
  note.wrap = true;
  thai_wrap::fit(note, 14, 11, 2);
  Panel& ground = sheet(body, {LEFT, 180, WIDE, 228}, 16);
  Scroll& list = named("CardStats", ground.add<Scroll>());
  list.place({10, 8, WIDE - 14, 212});
  const float wide = (WIDE - 38) / 2;
  int shown = 0;
  for (const stat_table::Row& row : stat_table::all()) {
    if (row.listed < stat_table::ON_CARDS) continue;
    add_stat(game, list.content(), card, row, {(wide + 6) * float(shown % 2), LINE * float(shown / 2), wide, LINE - 3});
    shown++;
  }
  list.content().size = {WIDE - 24, LINE * float((shown + 1) / 2)};
}

void add_skills(Game& game, Panel& body, const Card& card) {
  constexpr float ICON = 48, TEXT = 62;
  game.heading(body, both("Skills", "สกิล"), {LEFT, 414, 300, 28}, 20).aligned(Across::LEFT);
  Panel& ground = sheet(body, {LEFT, 444, WIDE, 180}, 16);
  Column& rows = scrolling_rows(ground, {14, 10, WIDE - 20, 160}, 10);
  for (const Value& skill : card.loadout["skills"].items()) {
    std::string words = skill_description::detail(skill, card.stats);
    if (skill["kind"].text() == "passive") words += "\n\n" + weapon_words::description(card.loadout["weapon"]).shown();
    words = skill_description::with_whole_numbers(std::move(words));
    Control& row = named("CardSkill_" + skill["id"].text(), rows.add<Control>());
    const float wide = WIDE - 50 - TEXT;
    game.picture(row, skill["icon"].text(), {0, 2, ICON, ICON});
    game.heading(row, english(skill["display_name"].text()), {TEXT, 0, wide, 24}, 18).aligned(Across::LEFT);
    RichLabel& detail = game.rich_label(row, exact(words), {TEXT, 26, wide, 20}, game.print(15));
    detail.size.y = detail.height_at(wide);
    row.least = {WIDE - 50, std::max(ICON + 6, 30 + detail.size.y)};
  }
}

void add_card(Game& game, Panel& body, const Card& card, const std::string& hero, const std::string& tier) {
  static constexpr Rect AT{46, 134, 220, 330};
  body.add<Drawing>([tier](Canvas& canvas) { card_light(canvas, AT.grown(-5), tier, 0.9); });
  hero_card::add(game, body, hero, tier, AT);
  const Color tone = rarity_ui::color(tier);
  game.heading(body, names::tier(game, tier), {AT.x, 472, AT.width, 30}, 23, rarity_ui::is_ur(tone) ? tone : inked(tone)).aligned(Across::CENTRE);
  Label& attack = named("CardNormalDamage", game.label(body,
      exact(Text("Normal attack").shown() + " " + weapon_words::damage(card.stats, card.loadout["weapon"])), {AT.x - 20, 506, AT.width + 40, 28},
      18)).aligned(Across::CENTRE);
  attack.pointer = Pointer::PASS;
  attack.tip = exact(both("Normal attack damage", "ดาเมจโจมตีปกติ").shown() + "\n" + weapon_words::description(card.loadout["weapon"]).shown());
  thai_wrap::fit(attack, 18, 12, 1);
  as(Means::BACK, game.button(body, "Back", {AT.x, 566, AT.width, 54}, [&game] { game.menu_back(); }, 20));
}

}  // namespace

void open(Game& game, const std::string& hero, const std::string& tier) {
  const PlayerProfile& profile = *game.profile;
  game.menu_route("card_guide", [&game, hero, tier] { open(game, hero, tier); });
  Panel& body = game.open_modal(exact(Text("CARD GUIDE").shown() + " / " + names::hero(game, hero).words()), 644, 1100);
  game.sign(body, menu_icons::path("Card Guide"));
  const float high = game.is_small() ? 52 : 43;
  float x = 30;
  for (std::string_view one : tiers::ALL) {
    const std::string id(one);
    Button& tab = game.folder_tab(body, names::tier(game, id), {x, 117 - high, 168, high}, [&game, hero, id] { open(game, hero, id); }, id == tier);
    tab.name = "CardTier_" + id;
    x += 174;
  }
  const Card card{game_data::hero_loadout(game.content, hero, tier), profile.card_only_ledger(game.content, hero, tier), profile.card_only_stats(game.content, hero, tier),
                  profile.card_only_stats(game.content, hero, profile.current_card_tier(hero))};
  add_card(game, body, card, hero, tier);
  add_stats(game, body, card);
  add_skills(game, body, card);
}

places::List places_here() {
  static const places::Place LIST[] = {{"card_guide", [](Game& game, const Value& with) {
    const std::string hero = with["hero"].text(game.hero_id);
    open(game, hero, with["tier"].text(game.profile->current_card_tier(hero)));
  }}};
  return LIST;
}

}  // namespace card_guide_page
