#include "game/collection/bonus_page.h"
#include <array>
#include "base/maths.h"
#include "base/text.h"
#include "game/hub/game.h"
#include "game/look/means.h"
#include "game/look/paper.h"
#include "game/look/seen_rows.h"
#include "game/look/thai_wrap.h"
#include "game/rules/attribute_rules.h"
#include "game/rules/collection_rules.h"
#include "game/rules/equipment_stats.h"
#include "game/rules/gem_rules.h"
#include "game/rules/player_profile.h"

namespace bonus_page {
namespace {

struct Row { Text caption; double amount; bool percent; Text tip = {}; };

// Flat sums and percentages stand in rows of their own, but for stats that are percentages in themselves.
void add_sums(const Modifiers& all, std::vector<Row>& rows) {
  struct Sum { double value = 0; bool there = false; };
  std::array<std::array<Sum, 2>, STAT_COUNT + 1> sums;
  for (const Modifier& one : all) {
    Sum& sum = sums[size_t(one.stat)][one.operation == Modifier::PERCENT];
    sum.value += one.value;
    sum.there = true;
  }
  for (const stat_table::Row& one : stat_table::all()) {
    if (!one.listed) continue;
    const Stat stat = equipment_stats::driving(one.stat);
    const Text caption = stat_table::brief(stat);
    for (bool share : {false, true}) {
      const Sum& sum = sums[size_t(stat)][share];
      if (!sum.there) continue;
      const bool percent = share || is_point_stat(stat);
      rows.push_back({percent ? fill(exact("%s %%"), caption) : caption, sum.value * (percent ? 100 : 1), percent, stat_table::meaning(stat)});
    }
  }
}

void add_growth(const Value& state, std::vector<Row>& rows) {
  constexpr double ONE_SECOND = 1;
  std::array<double, STAT_COUNT + 1> sums{};
  for (const Modifier& one : gem_rules::growth(state, ONE_SECOND)) sums[size_t(one.stat)] += one.value;
  for (Stat stat : attribute_rules::KEYS)
    if (sums[size_t(stat)] > 0) rows.push_back({fill("%s / sec", text::upper(name_of(stat))), sums[size_t(stat)], false});
}

void add_cell(Game& game, Node& line, const Row& row, Rect at) {
  constexpr float AMOUNT = 110;
  Panel& cell = slip(line, at, warm_glass::CREAM.alpha(0.9), 11);
  cell.pointer = Pointer::PASS;
  cell.tip = row.tip;
  Label& caption = game.label(cell, row.caption, {14, 0, at.width - AMOUNT - 26, at.height}, 17).aligned(Across::LEFT);
  thai_wrap::fit(caption, 17, 11, 1);
  const std::string amount = fill(exact("%+.1f"), row.amount).shown() + (row.percent ? "%" : "");
  game.heading(cell, exact(amount), {at.width - AMOUNT - 14, 0, AMOUNT, at.height}, 18, lit(row.amount < 0 ? warm_glass::BAD_INK : warm_glass::GOOD_INK)).aligned(Across::RIGHT);
}

}  // namespace

void open(Game& game, bool gems_only) {
  constexpr float WIDE = 810, HIGH = 610, CELL = 372, LINE = 43;
  constexpr Rect LIST{24, 80, WIDE - 48, 446};
  game.menu_route("bonus_stats", [&game, gems_only] { open(game, gems_only); });
  Panel& body = game.open_modal(gems_only ? Text("GEM / TOTAL STATS") : Text("COLLECTION / TOTAL STATS"), HIGH, WIDE);
  const Value& state = game.profile->state;
  Modifiers all = gem_rules::modifiers(state);
  if (!gems_only) append(all, collection_rules::modifiers(state));
  std::vector<Row> rows;
  add_sums(all, rows);
  if (gems_only) add_growth(state, rows);

  sheet(body, LIST, 18);
  if (rows.empty()) game.label(body, both("Nothing strengthens your heroes yet.", "ยังไม่มีอะไรเสริมพลังให้ฮีโร่"), LIST, 19, Game::INK_MUTED).aligned(Across::CENTRE);
  SeenRows& list = named("BonusStats", body.add<SeenRows>());
  list.place(LIST.grown(-9));
  list.show((int(rows.size()) + 1) / 2, [](int) { return LINE; }, [&game, rows](Control& line, int which) {
    for (size_t i = 0; i < 2; i++) {
      const size_t place = size_t(which) * 2 + i;
      if (place < rows.size()) add_cell(game, line, rows[place], {CELL * float(i), 0, CELL - 10, LINE - 6});
    }
  });
  as(Means::BACK, game.button(body, "Back", {(WIDE - 260) / 2, 540, 260, 50}, [&game] { game.menu_back(); }, 20));
}

}  // namespace bonus_page
