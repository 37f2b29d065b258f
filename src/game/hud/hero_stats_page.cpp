#include "game/hud/hero_stats_page.h"
#include "base/maths.h"
#include "base/text.h"
#include "engine/canvas/canvas.h"
#include "engine/controls/boxes.h"
#include "engine/controls/scroll.h"
#include "game/fight/fight.h"
#include "game/goods/weapon_words.h"
#include "game/hub/places.h"
#include "game/hud/hero_numbers.h"
#include "game/hud/hud_room.h"
#include "game/hud/stat_glyph.h"
#include "game/look/paper.h"
#include "game/look/ui_fonts.h"
#include "game/rules/attribute_rules.h"
#include "game/rules/combat_rules.h"

namespace hero_stats_page {
namespace {

constexpr Color TEAL = rgb(0x1f9d84), GREEN = rgb(0x5cb874), BASE = rgb(0x9aa5ac), GAIN = rgb(0xd9eedc), BLOOD = rgb(0xc8504a);
constexpr float MAIN_WIDTH = 226, OTHER_WIDTH = 176, APART = 8, TILE_HIGH = 40;
// On a small window they stand below each other, in larger print.
constexpr hud_room::Two<float> TILE_WIDTH{291, 590};
constexpr hud_room::Two<int> CAPTION{13, 16}, PILL{12, 16};

bool among(Stat stat, std::initializer_list<Stat> these) { return std::find(these.begin(), these.end(), stat) != these.end(); }

void glyph(Node& parent, std::string_view stat, Rect at, Color ink) {
  Panel& ground = well(parent, at, at.width * 0.3f, 0.08);
  ground.add<Drawing>([stat = std::string(stat), ink, inside = Rect(Vec2(), at.size()).grown(-at.width * 0.2)](Canvas& canvas) {
    stat_glyph::draw(canvas, stat, inside, ink, warm_glass::DARK ? rgb(0x2a3036) : WHITE);
  });
}

// Its right edge stays where it is.
float gain_pill(Game& game, Node& parent, float right, float middle, const std::string& words, int size) {
  const float wide = text_width(exact(words), ui_fonts::bold(), size) + 14;
  pill(game, parent, {right - wide, middle - 10, wide, 20}, exact(words), GAIN, warm_glass::GOOD_INK, size, CLEAR);
  return wide + 6;
}

// ---- the three attributes, the hero's own larger ----

void share_bar(Node& parent, Rect at, double base, double bonus, Color ink) {
  well(parent, at, at.height / 2, 0.1);
  const auto part = [&](double share, Color color) {
    const float wide = at.width * float(share);
    if (wide >= 0.5) slip(parent, {at.x, at.y, std::max(at.height, wide), at.height}, color, at.height / 2);
  };
  part(base + bonus, GREEN);
  part(base, ink);
}

void attribute_card(Game& game, Node& parent, Rect at, Stat stat, bool main, double most) {
  const StatLedger::AttributeParts parts = game.stat_ledger.attribute_parts(stat);
  Panel& card = named("HeroStat_" + name_of(stat), sheet(parent, at));
  card.pointer = Pointer::PASS;
  card.tip = stat_table::meaning(stat);
  const Color tone = main ? TEAL : rgb(attribute_rules::tone(stat));
  glyph(card, name_of(stat), {12, 12, 28, 28}, tone);
  game.heading(card, exact(text::upper(name_of(stat))), {48, 12, 60, 28}, main ? 18 : 16, main ? TEAL : Game::INK_MUTED).align_down = Down::MIDDLE;
  if (main) pill(game, card, {at.width - 76, 16, 64, 20}, both("MAIN", "ค่าหลัก"), TEAL, WHITE, PILL[game], CLEAR);
  const int size = main ? 27 : 22;
  const Text total = exact(format::compact(parts.base + parts.bonus));
  const float middle = at.height - 42, wide = text_width(total, ui_fonts::bold(), size);
  game.heading(card, total, {14, middle - 18, wide + 6, 36}, size).align_down = Down::MIDDLE;
  if (parts.bonus > 0) {
    const std::string words = "+" + format::compact(parts.bonus);
    gain_pill(game, card, 14 + wide + 10 + text_width(exact(words), ui_fonts::bold(), CAPTION[game]) + 14, middle, words, CAPTION[game]);
  }
  const double base = maths::clamp(parts.base / most, 0.0, 1.0), bonus = maths::clamp(parts.bonus / most, 0.0, 1 - base);
  share_bar(card, {16, at.height - 20, at.width - 32, 7}, base, bonus, main ? TEAL : BASE);
}

void attributes(Game& game, Node& body, float x, float y) {
  const std::string& primary = attribute_rules::primary(game.hero_definition);
  double most = 1;
  for (Stat stat : attribute_rules::KEYS) {
    const StatLedger::AttributeParts parts = game.stat_ledger.attribute_parts(stat);
    most = std::max(most, parts.base + parts.bonus);
  }
  for (Stat stat : attribute_rules::KEYS) {
    const bool main = name_of(stat) == primary;
    const Rect at{x, main ? y : y + 8, main ? MAIN_WIDTH : OTHER_WIDTH, main ? 108 : 100};
    attribute_card(game, body, at, stat, main, most);
    x += at.width + APART;
  }
}

// ---- all others, two beside each other ----

struct Row { std::string name; Text caption; std::string value, bonus; Text tip = {}; bool blood = false; };

void tile(Game& game, Node& parent, const Row& row) {
  Panel& made = named("HeroStatTile_" + row.name, row.blood ? slip(parent, {}, BLOOD.alpha(0.14), 12) : sheet(parent, {}, 12));
  made.least = {TILE_WIDTH[game], TILE_HIGH};
  made.pointer = Pointer::PASS;
  made.tip = row.tip;
  glyph(made, row.name, {7, 7, 26, 26}, row.blood ? BLOOD : TEAL);
  float right = TILE_WIDTH[game] - 10;
  if (!row.bonus.empty()) right -= gain_pill(game, made, right, TILE_HIGH / 2, row.bonus, PILL[game]);
  const float wide = text_width(exact(row.value), ui_fonts::bold(), 16) + 2;
  game.heading(made, exact(row.value), {right - wide, 0, wide, TILE_HIGH}, 16).aligned(Across::RIGHT);
  Label& caption = game.label(made, row.caption, {40, 0, right - wide - 46, TILE_HIGH}, CAPTION[game], Game::INK_MUTED);
  caption.align_down = Down::MIDDLE;
  caption.ellipsis = true;
  while (caption.text_size > 10 && text_width(row.caption, caption.font(), caption.text_size) > caption.size.x) caption.text_size = caption.text_size - 1;
}

Text caption_of(Stat stat) {
  if (stat == Stat::DAMAGE_INCREASE) return "DAMAGE INCREASE %";
  if (stat == Stat::REGEN_MAX_HP) return both("HP RECOVERY", "ฟื้นฟู HP จาก HP สูงสุด");
  return capitals(english(stat_table::in_run(stat)));
}

Row row_of(const Game& game, Stat stat) {
  Row row{name_of(stat), caption_of(stat), hero_numbers::value(game, stat), {}, stat_table::meaning(stat)};
  if (stat == Stat::ATK) {
    const hero_numbers::Parts parts = hero_numbers::parts(game, stat);
    row.value = parts.value;
    row.bonus = parts.bonus;
    row.tip = weapon_words::description(game.weapon_definition);
  } else if (stat_table::of(stat).unit != stat_table::COUNT) {
    const double more = game.stat_ledger.percentage_bonus(stat) * 100;
    if (std::abs(more) >= 0.05) row.bonus = format::fill("%+.1f%%", more);
  }
  if (stat == Stat::DEF) {
    const double held = combat_rules::defense_reduction(game.stats[stat], game.fight.ground.defense_k);
    row.tip = fill(exact("%s -%.1f%%"), Text("Physical damage taken on this stage"), held * 100);
  }
  return row;
}

}  // namespace

void open(Game& game) {
  game.menu_route("stats", [&game] { open(game); });
  Panel& body = game.open_modal("HERO STATS", 590, 650, false);
  game.label(body, "Final values / green = percentage bonuses from all sources", {26, 62, 598, 22}, CAPTION[game] + 1, Game::INK_MUTED);
  attributes(game, body, 26, 88);

  Scroll& scroll = body.add<Scroll>();
  scroll.place({26, 206, 602, 300});
  Grid& grid = scroll.content().add<Grid>(game.hud.room.small ? 1 : 2, APART, 7.0f);
  for (size_t i = 0; i < STAT_COUNT; i++) {
    const Stat stat = Stat(i);
    if (game.stats.has(stat) && !among(stat, {Stat::SKILL_CRIT, Stat::INCOMING_HIT_CAP, Stat::STR, Stat::DEX, Stat::INT})) tile(game, grid, row_of(game, stat));
  }
  const int64_t most = maths::ceil(game.stats[Stat::MAX_HP]);
  tile(game, grid, {"hp_now", both("CURRENT HP", "HP ปัจจุบัน"), fill(exact("%d / %d"), std::min(most, maths::ceil(game.run.hp)), most).shown(), {}, {}, true});

  Panel& note = named("HeroStatsInfo", well(body, {26, 516, 598, 52}, 12));
  glyph(note, "info", {10, 12, 28, 28}, TEAL);
  game.label(note, "Flat gains are included in the final value.", {48, 6, 540, 20}, CAPTION[game], Game::INK_MUTED);
  game.label(note, "Loadout and Card Inventory remain live during combat.", {48, 26, 540, 20}, CAPTION[game], Game::INK_MUTED);
}

places::List places_here() {
  static const places::Place LIST[] = {{"hero_stats", [](Game& game, const Value&) { open(game); }}};
  return LIST;
}

}  // namespace hero_stats_page
