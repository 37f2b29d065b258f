#include "game/items/bonus_list.h"
#include "base/locale.h"
#include "base/maths.h"
#include "game/goods/gear_stat_text.h"
#include "game/look/icon_visual.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"

using stat_table::Row;

namespace {

constexpr float MAIN_PITCH = 40, PITCH = 30, LEFT = 8;
constexpr Color GAIN_GROUND = rgb(0xe1f3e8), LOSS_GROUND = rgb(0xfbe4e4);

// Of the stat that bonuses are filed under: "Reload (s) +8%" would say the opposite. In Thai there is room for the whole name.
Text caption_of(const Row& row) {
  const Stat stat = equipment_stats::driving(row.stat);
  return locale::thai() ? exact(gear_stat_text::stat_name(name_of(stat))) : stat_table::brief(stat);
}

// What a page shows of a stat, whichever of them it is filed under.
int change_of(Stat stat, const equipment_stats::Totals& before, const equipment_stats::Totals& now) {
  const std::string was = equipment_stats::text(stat, before), is = equipment_stats::text(stat, now);
  if (was == is) return 0;
  const Stat filed = equipment_stats::driving(stat);
  const double gap = now.flat[size_t(filed)] - before.flat[size_t(filed)] + now.percent[size_t(filed)] - before.percent[size_t(filed)];
  return gap > 0 ? 1 : -1;
}

}  // namespace

BonusList::BonusList(Game& game, Rect at) : game_(game), now_(equipment_stats::totals(*game.profile)) {
  name = "StatsScroll";
  place(at);
  bar_width = 5;
  content().name = "StatsList";
}

void BonusList::enter() {
  Scroll::enter();
  build();
}

void BonusList::compare(const std::string& uid) {
  outdated_ = outdated_ || uid != candidate_;
  candidate_ = uid;
}

void BonusList::update(double) {
  if (std::exchange(outdated_, false)) build();
}

void BonusList::build() {
  const equipment_stats::Totals totals = candidate_.empty() ? now_ : equipment_stats::totals(*game_.profile, candidate_);
  content().remove_children();
  float y = 0;
  for (const Row& row : stat_table::all()) {
    const bool nothing = equipment_stats::is_zero(row.stat, totals) && equipment_stats::is_zero(row.stat, now_);
    if (!row.listed || (nothing && row.listed != stat_table::ALWAYS)) continue;
    y = add_row(row, y, totals);
    if (open_ == row.id) y = add_sources(row, y);
  }
  content().size = {size.x, y};
  set_offset(offset());
}

float BonusList::add_row(const Row& row, float y, const equipment_stats::Totals& totals) {
  const bool main = row.listed == stat_table::ALWAYS;
  const float pitch = main ? MAIN_PITCH : PITCH, high = pitch - (main ? 4 : 3), wide = size.x - 2 * LEFT;
  const int change = change_of(row.stat, now_, totals);
  Button& line = named(std::string("StatRow_") + row.id, game_.button(content(), Text(), {LEFT, y, wide, high}, [this, key = std::string(row.id)] {
    open_ = open_ == key ? "" : key;
    outdated_ = true;
  }));
  line.focusable = false;
  line.tip = stat_table::meaning(equipment_stats::driving(row.stat));
  BoxStyle ground = change ? paper::slip(change > 0 ? GAIN_GROUND : LOSS_GROUND, 10) : BoxStyle::flat(WHITE.alpha(0), 10);
  if (open_ == row.id) ground = paper::slip(rgb(0xf6ecc8), 10, warm_glass::GILT, 2);
  warm_glass::color_button(line, ground);

  const Color ink = change > 0 ? lit(warm_glass::GOOD_INK) : change < 0 ? lit(warm_glass::BAD_INK) : Game::INK;
  const float left = main ? 40 : 10;
  if (main) icon_visual::shadow(game_.picture(line, std::string("assets/ui/guild_v1014/skill_") + row.id + ".png", {6, 4, 28, 28}));
  const std::string value = equipment_stats::text(row.stat, totals);
  float value_wide = std::min(wide * 0.68f, text_width(exact(value), ui_fonts::bold(), main ? 16 : 15) + 4);
  Label& amount = game_.heading(line, exact(value), {wide - value_wide - 8, 0, value_wide, high}, main ? 16 : 15, ink).aligned(Across::RIGHT);
  thai_wrap::fit(amount, main ? 16 : 15, 11, 1);
  if (change) {                                        // the colours alone do not tell everybody
    constexpr float SIGN = 16;
    game_.label(line, exact(change > 0 ? "▲" : "▼"), {wide - value_wide - 8 - SIGN, 0, SIGN, high}, 13, ink).aligned(Across::CENTRE);
    value_wide += SIGN;
  }
  const Text caption = caption_of(row);
  const Rect room{left, 0, wide - value_wide - left - 14, high};
  Label& words = main ? game_.heading(line, caption, room, 17) : game_.label(line, caption, room, 15, Game::INK_MUTED);
  words.aligned(Across::LEFT);
  thai_wrap::fit(words, main ? 17 : 15, 10, 1);
  if (!main && !change) content().add<ColorArea>(Game::INK.alpha(0.08)).place({LEFT + 8, y + high + 1, wide - 16, 1});
  return y + pitch;
}

// Of what is worn, also while another piece is looked at.
float BonusList::add_sources(const Row& row, float y) {
  constexpr float HEAD = 34, LINE = 28, FOOT = 10, LEAST = 72;
  const float wide = size.x - 2 * LEFT;
  Panel& card = named("StatSources", well(content(), {LEFT, y, wide, 0}, 12));
  game_.heading(card, fill(exact("%s · %s"), Text("Sources"), caption_of(row)), {12, 4, wide - 24, HEAD - 4}, 14).aligned(Across::LEFT);
  float top = HEAD;
  for (const equipment_stats::Entry& source : equipment_stats::breakdown(*game_.profile)) {
    if (equipment_stats::is_zero(row.stat, source.totals)) continue;
    slip(card, {14, top + 9, 10, 10}, rgb(source.color), 5);
    game_.label(card, english(source.name), {32, top, 100, LINE}, 14).aligned(Across::LEFT);
    game_.heading(card, exact(equipment_stats::text(row.stat, source.totals)), {wide - 112, top, 100, LINE}, 14, lit(warm_glass::GOOD_INK)).aligned(Across::RIGHT);
    top += LINE;
  }
  card.size = {wide, std::max(LEAST, top + FOOT)};
  return y + card.size.y + 8;
}
