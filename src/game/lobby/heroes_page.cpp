#include "game/lobby/heroes_page.h"
#include <algorithm>
#include "base/maths.h"
#include "base/text.h"
#include "game/goods/hero_card.h"
#include "game/goods/names.h"
#include "game/goods/skill_card.h"
#include "game/hub/places.h"
#include "game/lobby/roster.h"
#include "game/look/paper.h"
#include "game/look/rarity_ui.h"
#include "game/look/seen_rows.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/attribute_rules.h"
#include "game/rules/combat_power.h"
#include "game/rules/player_profile.h"
#include "game/rules/tiers.h"

namespace heroes_page {
namespace {

void show(Game& game, bool turn_to);

constexpr Rect DETAILS{roster::SHEETS.place(), {334, roster::SHEETS.height}}, ALL{672, roster::SHEETS.y, 510, roster::SHEETS.height};
constexpr float LEFT = 14, WIDE = DETAILS.width - 2 * LEFT;

// Whoever is looked at, as strong as their card alone makes them.
struct Shown {
  std::string hero, tier;
  Value record, loadout;
  Stats stats;
  const std::string& primary() const { return attribute_rules::primary(record); }
};

Color color_of(std::string_view attribute) { return rgb(attribute_rules::tone(stat_of(attribute))); }

// Grey names would look as if they were out of reach.
Color name_ink(std::string_view tier) {
  const Color tone = rarity_ui::color(tier);
  if (tier == tiers::ALL.front()) return Game::INK;
  return rarity_ui::is_ur(tone) ? tone : inked(tone);
}

// ---- who that is ----

void add_head(Game& game, Panel& sheet, const Shown& now) {
  const std::string& primary = now.primary();
  game.heading(sheet, fill(exact("%s +%d"), now.record["display_name"].text(), game.profile->enhancement_level(now.hero)), {LEFT, 8, WIDE - 86, 36}, 27, name_ink(now.tier)).aligned(Across::LEFT);
  game.picture(sheet, "assets/ui/v087/" + primary + ".png", {LEFT + WIDE - 78, 11, 30, 30});
  game.heading(sheet, exact(text::upper(primary)), {LEFT + WIDE - 46, 10, 48, 32}, 19, inked(color_of(primary))).align_down = Down::MIDDLE;
  game.label(sheet, capitals(names::tier(game, now.tier)), {LEFT, 45, 120, 22}, 16, name_ink(now.tier)).aligned(Across::LEFT);

  const int64_t power = combat_power::card(*game.profile, game.content, now.hero, game.data);
  Label& worth = named("CrewCardCP", game.label(sheet, exact(both("Card CP ", "CP การ์ด ").shown() + combat_power::text(power)), {LEFT + 124, 45, WIDE - 124, 22}, 17)).aligned(Across::RIGHT);
  worth.set_font(ui_fonts::bold());
  worth.pointer = Pointer::PASS;
  worth.tip = "CP of this card alone, without equipment or account bonuses.";

  Label& summary = game.label(sheet, english(now.record["summary"].text()), {LEFT, 74, 194, 54}, 17, Game::INK_MUTED).aligned(Across::LEFT);
  summary.ellipsis = true;
  thai_wrap::fit(summary, 17, 13, 2);
  named("CrewLoreMore", game.button(sheet, "More", game.pressable({LEFT + WIDE - 104, 79, 104, 44}, 50), [&game, hero = now.hero] { places::open(game, "lore", dict_of("hero", hero)); }, 17));
}

void add_stats(Game& game, Panel& sheet, const Shown& now) {
  struct Box { const char *caption, *attribute; Stat stat; };
  constexpr Box BOXES[] = {{"HP", "hp", Stat::MAX_HP}, {"STR", "str", Stat::STR}, {"DEX", "dex", Stat::DEX}, {"INT", "int", Stat::INT}};
  constexpr float GAP = 8, BOX = (WIDE - 3 * GAP) / 4;
  float x = LEFT;
  for (const Box& one : BOXES) {
    const bool own = now.primary() == one.attribute;
    Panel& box = slip(sheet, {x, 136, BOX, 56}, rgb(0xf6f0e4), 12, own ? color_of(one.attribute) : CLEAR, own ? 2 : 0);
    game.centered_rich_label(box, exact("[center]" + attribute_rules::stat_caption(one.attribute, now.stats) + "[/center]"), {2, 5, BOX - 4, 20}, game.print(15));
    Label& value = named(std::string("CrewStat_") + one.caption, game.heading(box, exact(format::grouped(maths::round(now.stats[one.stat]))), {4, 25, BOX - 8, 26}, 20)).aligned(Across::CENTRE);
    thai_wrap::fit(value, 20, 12, 1);
    x += BOX + GAP;
  }
}

// ---- what they can do ----

void open_guide(Game& game, const Shown& now) { places::open(game, "card_guide", dict_of("hero", now.hero, "tier", now.tier)); }

void add_skill(Game& game, Panel& sheet, const Shown& now, size_t place, Rect at) {
  constexpr Color CAST = rgb(0xdcf3e0), PASSIVE = rgb(0xfdeecb), PASSIVE_INK = rgb(0xa8720c);
  constexpr float ICON = 48, WORDS = 68;
  const Value skill = now.loadout["skills"][place];
  const bool cast = skill["kind"].text() == "active";
  Button& row = named("CrewSkill_" + std::to_string(place), game.button(sheet, Text(), at, [&game, now] { open_guide(game, now); }));
  skill_card::attach(game, row, {skill, now.stats, now.loadout["weapon"], now.primary()});
  game.picture(row, skill_card::icon(skill, place), {10, (at.height - ICON) / 2, ICON, ICON});
  Label& name = named("SkillName", game.heading(row, english(skill["display_name"].text()), {WORDS, 8, at.width - WORDS - 10, 24}, 17, name_ink(now.tier))).aligned(Across::LEFT);
  thai_wrap::fit(name, 17, 10, 1);
  pill(game, row, {WORDS, 34, 74, 21}, cast ? Text("Cast") : Text("Passive"), cast ? CAST : PASSIVE, cast ? warm_glass::GOOD_INK : PASSIVE_INK, game.print(13), CLEAR);
}

void add_skills(Game& game, Panel& sheet, const Shown& now) {
  constexpr float TOP = 230, HIGH = 64, GAP = 6;
  game.heading(sheet, "Skill", {LEFT, 200, WIDE, 26}, 19).aligned(Across::LEFT);
  for (size_t i = 0; i < now.loadout["skills"].size(); i++) add_skill(game, sheet, now, i, {LEFT, TOP + (HIGH + GAP) * float(i), WIDE, HIGH});
}

void add_details(Game& game, Panel& page, const std::string& hero) {
  Panel& ground = sheet(page, DETAILS, 18);
  if (hero.empty()) {
    Label& none = game.label(ground, "No operatives owned yet.", {LEFT, 0, WIDE, DETAILS.height}, 18, Game::INK_MUTED).aligned(Across::CENTRE);
    none.wrap = true;
    return;
  }
  const std::string tier = game.profile->current_card_tier(hero);
  const Shown now{hero, tier, game.content["heroes"][hero], game.profile->hero_loadout(game.content, hero), game.profile->card_only_stats(game.content, hero, tier)};
  add_head(game, ground, now);
  add_stats(game, ground, now);
  add_skills(game, ground, now);
  game.button(ground, "Stats", {LEFT, 446, 118, 50}, [&game, now] { open_guide(game, now); }, 18);
  warm_glass::gold_button(game.button(ground, "Upgrade card", {LEFT + 126, 446, WIDE - 126, 50}, [&game, hero] { places::open(game, "enhance", dict_of("hero", hero)); }, 18));
}

// ---- all of them ----

void add_card(Game& game, Control& row, const std::string& hero, bool chosen, Rect at) {
  const std::string tier = game.profile->current_card_tier(hero);
  Button& card = named("CrewCard_" + hero, game.button(row, Text(), at, [&game, hero] {
    roster::show_hero(game, hero);
    show(game, false);
  }));
  card.titled(exact(game.content["heroes"][hero]["display_name"].text() + " / " + text::first_upper(tier)));
  warm_glass::color_button(card, chosen ? paper::glowing(14, 10) : BoxStyle::flat(WHITE.alpha(0), 14));
  PictureArea& face = game.picture(card, "", {Vec2(), at.size()});
  face.picture = hero_card::picture(game, hero, tier, at.width);
  hero_card::write_name(game, face, hero);
}

constexpr int IN_ROW = 4;
constexpr Vec2 CARD{112, 168}, PITCH{120, 175}, FIRST{10, 6};  // with room for what glows

void add_all(Game& game, Panel& page, const std::vector<std::string>& heroes, const std::string& shown, bool turn_to) {
  constexpr int LEAST = 8;
  const int known = int(game.content["heroes"].size()), slots = std::max(LEAST, known);
  const float top = ALL.y - 45;
  const Label& title = game.heading(page, "HEROES", {ALL.x + 10, top, 110, 40}, 20).aligned(Across::LEFT);
  const float wide = text_width(title.text, title.font(), 20);
  pill(game, page, {ALL.x + 10 + wide + 12, top + 7, 76, 26}, fill(exact("%d / %d"), heroes.size(), known), rgb(0xfff6de), warm_glass::BROWN, 15, rgb(0xeed49a));

  SeenRows& list = named("CrewScroll", sheet(page, ALL, 18).add<SeenRows>());
  list.place({4, 4, ALL.width - 8, ALL.height - 8});
  list.clip_radius = 14;
  list.show((slots + IN_ROW - 1) / IN_ROW, [](int) { return PITCH.y; }, [&game, heroes, shown, slots](Control& row, int which) {
    for (int i = which * IN_ROW; i < std::min(slots, (which + 1) * IN_ROW); i++) {
      const Rect at{FIRST + Vec2(PITCH.x * float(i % IN_ROW), 0), CARD};
      if (size_t(i) < heroes.size()) add_card(game, row, heroes[size_t(i)], heroes[size_t(i)] == shown, at);
      else named("CrewLockedSlot_" + std::to_string(i), game.picture(row, "assets/gems/v080/card_back.png", at)).tint = WHITE.alpha(0.5);
    }
  });
  if (turn_to) list.go_to(int(std::find(heroes.begin(), heroes.end(), shown) - heroes.begin()) / IN_ROW);
}

// `turn_to`: the list is scrolled to whoever is shown; else it stays where the player had it.
void show(Game& game, bool turn_to) {
  const std::vector<std::string> heroes = roster::sorted_heroes(game, roster::order(game));
  const std::string shown = roster::shown_hero(game, heroes);
  game.menu_route("heroes", [&game] { show(game, false); });
  Panel& page = roster::open_page(game, roster::Tab::HEROES, shown);
  add_details(game, page, shown);
  add_all(game, page, heroes, shown, turn_to);
}

}  // namespace

void open(Game& game) { show(game, true); }

places::List places_here() {
  static const places::Place LIST[] = {{"heroes", [](Game& game, const Value& with) {
    if (with.has("hero")) roster::show_hero(game, with["hero"].text());
    open(game);
  }}};
  return LIST;
}

}  // namespace heroes_page
