#include "game/hud/level_choice.h"
#include "game/fight/battle.h"
#include "game/hub/game.h"
#include "game/hud/run_band.h"
#include "game/hud/runtime_layout.h"
#include "game/hud/stat_glyph.h"
#include "game/look/motion.h"
#include "game/look/rarity_ui.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/attribute_rules.h"
#include "game/run/run_gains.h"

namespace {

constexpr float WIDTH = 326, SWEETS_WIDTH = 256;       // these stand higher, beside the hero on the wall
constexpr float ROW = 40, STEP = 46, EDGE = 8;
constexpr float HIGH = EDGE + 3 * STEP + 2;
constexpr Vec2 SIGN{26, ROW / 2};
constexpr Rect WORDS{46, 0, WIDTH - 2 * EDGE - 54, ROW};
constexpr double FLIES = 0.3;                          // seconds

BoxStyle board(const HudColours& colours) {
  BoxStyle style = hud_look::box(colours.glass.alpha(0.9), colours.edge, 2, 16, {colours.shadow.alpha(0.34), 14, 5});
  style.glass = true;
  return style;
}

Button& row(Game& game, Control& parent, size_t place, Text words, Color tone, const HudColours& colours, std::function<void()> act) {
  Button& button = hud_look::button(game, parent, std::move(words), {EDGE, EDGE + STEP * float(place), parent.size.x - 2 * EDGE, ROW}, std::move(act), 16);
  BoxStyle face = hud_look::box(colours.card, tone, 2, 12, {colours.shadow.alpha(0.16), 4, 2});
  face.border_width = Sides(1, 1, 1, 7);               // the rarity is read from the edge, before the words
  face.margin = Sides(3, WIDTH - 2 * EDGE - WORDS.right(), 3, WORDS.x);
  if (rarity_ui::is_ur(tone)) rarity_ui::watch_style(face);
  warm_glass::color_button(button, face);
  button.icon = Picture();
  button.align = Across::LEFT;
  button.shrinks = true;
  return button;
}

// "STR -1,250  →  DEX +1,250", each attribute in its own colour.
void add_swap(Game& game, Button& button, const RunItems::Swap& swap, Color ink) {
  const std::string points = format::grouped(run_items::points(game, swap));
  auto words = [&](auto name) { return format::fill("%s -%s  →  %s +%s", name(swap.from), points, name(swap.to), points); };
  auto plain = [](Stat stat) { return capitals(english(name_of(stat))).shown(); };
  auto coloured = [&](Stat stat) { return format::fill("[color=#%s]%s[/color]", rgb(attribute_rules::COLORS[size_t(stat) - size_t(Stat::STR)]).hex(), plain(stat)); };
  const Text caption = exact(words(plain));
  const Rect at{WORDS.x, 0, button.size.x - WORDS.x - 8, ROW};
  int text_size = 16;
  while (text_size > 10 && text_width(caption, ui_fonts::bold(), text_size) > at.width) text_size--;
  game.centered_rich_label(button, exact("[b]" + words(coloured) + "[/b]"), at, text_size).ink = ink;
  button.tip = caption;
}

void add_sign(Node& parent, Stat stat, Vec2 middle, float radius = 13) {
  parent.add<Drawing>([name = name_of(stat), middle, radius](Canvas& canvas) { stat_glyph::badge(canvas, name, middle, radius); });
}

}  // namespace

LevelChoice::LevelChoice(Game& game, const HudColours& colours) : game_(game), colours_(colours) {
  name = "LevelChoice";
  place({LOWER_LEFT - Vec2(0, HIGH), {WIDTH, HIGH}});
  runtime_layout::register_layout(game, "stat_choices", "Level-up stat choices", *this);
  visible = false;
}

void LevelChoice::update(double) {
  const LevelUp& state = game_.gains.level_up;
  const int wanted = state.offers.empty() ? -1 : state.level;
  const bool other = std::exchange(level_, wanted) != wanted, on = wanted >= 0 && battle::on(game_) && !game_.gains.perks.open;
  if (other) build();
  if (on && (other || !visible)) hud_look::settle(*this, bounds());
  visible = on;
  if (more_ && std::exchange(waiting_, state.waiting.size()) != state.waiting.size()) show_waiting();
}

// How many choices are still to come, so that nobody thinks a press was lost.
void LevelChoice::show_waiting() {
  more_->above<Item>()->visible = waiting_ > 0;
  more_->text = fill("+%d more", int64_t(waiting_));
  hud_look::fit(*more_, 13, 9);
}

void LevelChoice::build() {
  remove_children();
  more_ = nullptr;
  if (level_ < 0) return;
  hud_look::panel(*this, {0, 0, WIDTH, HIGH}, board(colours_));
  Panel& tag = hud_look::panel(*this, {12, -13, 82, 22}, hud_look::box(rgb(0x5cc878), WHITE.alpha(0.9), 1.5f, 11, {colours_.shadow.alpha(0.24), 5, 2}));
  Label& why = game_.heading(tag, fill(exact("%s %d"), Text("Level"), level_), {2, 0, 78, 22}, 13, rgb(0x123d22)).aligned(Across::CENTRE);
  hud_look::fit(why, 13, 9);
  Panel& later = named("LevelsWaiting", hud_look::panel(*this, {WIDTH - 98, -13, 86, 22}, hud_look::box(rgb(0xffd27a), WHITE.alpha(0.9), 1.5f, 11, {colours_.shadow.alpha(0.24), 5, 2})));
  more_ = &game_.heading(later, Text(), {3, 0, 80, 22}, 13, rgb(0x4a3b22)).aligned(Across::CENTRE);
  waiting_ = game_.gains.level_up.waiting.size();
  show_waiting();
  for (size_t i = 0; i < game_.gains.level_up.offers.size(); i++) add_row(i);
  motion::arrive(*this, {-24, 0}, 0.22);
}

void LevelChoice::add_row(size_t place) {
  const LevelUp::Offer& offer = game_.gains.level_up.offers[place];
  const Color tone = offer.rarity->color, ink = colours_.dark ? tone.lighter(0.42) : tone.darker(0.18);
  const Text words = level_up::caption(game_, offer);
  const bool rarest = rarity_ui::is_ur(tone);
  Button& button = named("StatChoice" + std::to_string(place), row(game_, *this, place, rarest ? Text() : words, tone, colours_, [this, place] { take(place); }));
  for (Look look : ALL_LOOKS) button.set_ink(look, ink);
  button.tip = fill("%s / Level %d", capitals(english(offer.rarity->id)), level_);
  add_sign(button, offer.stat, SIGN);
  if (!rarest) return;
  Label& caption = named("RainbowCaption", game_.heading(button, words, WORDS, 16, tone));
  caption.align_down = Down::MIDDLE;
  rarity_ui::watch_label(caption);
  hud_look::fit(caption, 16, 10);
}

// Its sign flies to where the stat is shown from now on.
void LevelChoice::take(size_t place) {
  const std::vector<LevelUp::Offer>& offers = game_.gains.level_up.offers;
  if (place >= offers.size()) return;
  const LevelUp::Offer taken = offers[place];
  if (!level_up::choose(game_, place)) return;
  Control& band = *above<RunBand>();
  const Control* goal = band.find<Control>("HudStat_" + name_of(taken.stat));
  if (!goal) goal = band.find<Control>("HudStatsButton");
  if (!goal) return;
  const Vec2 corner = band.to_own(global() * Vec2(EDGE, EDGE + STEP * float(place)));
  Panel& sign = hud_look::panel(band, {corner, {36, 36}}, hud_look::box(colours_.card, taken.rarity->color, 3, 18, {taken.rarity->color.alpha(0.6), 10}));
  add_sign(sign, taken.stat, {18, 18}, 16);
  hud_look::fly_into(sign, *goal, FLIES);
}

CandyChoice::CandyChoice(Game& game, const HudColours& colours) : game_(game), colours_(colours) {
  name = "TriCandyChoice";
  scale = Vec2(Game::UI_SCALE, Game::UI_SCALE);
  size = {SWEETS_WIDTH, HIGH};
  visible = false;
}

void CandyChoice::update(double) {
  const RunItems& items = game_.gains.items;
  const int wanted = items.swaps.empty() ? -1 : items.sweets_eaten;
  const bool other = std::exchange(eaten_, wanted) != wanted, on = wanted >= 0 && battle::on(game_) && !game_.gains.perks.open;
  if (other) build();
  if (on && (other || !visible)) hud_look::settle(*this, bounds());
  visible = on;
  const float high = (HIGH + 22) * float(Game::UI_SCALE);
  position = {LevelChoice::LOWER_LEFT.x, LevelChoice::LOWER_LEFT.y - high * (game_.gains.level_up.offers.empty() ? 1 : 2)};
}

void CandyChoice::build() {
  remove_children();
  if (eaten_ < 0) return;
  hud_look::panel(*this, bounds(), board(colours_));
  Panel& tag = hud_look::panel(*this, {12, -13, 190, 22}, hud_look::box(rgb(0xffd27a), WHITE.alpha(0.9), 1.5f, 11, {colours_.shadow.alpha(0.24), 5, 2}));
  Label& title = game_.heading(tag, fill(exact("%s  %d / %d"), Text("Tri-Color Candy"), eaten_, run_items::most_sweets()), {4, 0, 182, 22}, 13, rgb(0x4a3b22)).aligned(Across::CENTRE);
  hud_look::fit(title, 13, 9);
  for (size_t i = 0; i < game_.gains.items.swaps.size(); i++) {
    const RunItems::Swap swap = game_.gains.items.swaps[i];
    const Color tone = rgb(attribute_rules::COLORS[size_t(swap.to) - size_t(Stat::STR)]);
    Button& button = named("TriCandyOption" + std::to_string(i), row(game_, *this, i, Text(), tone, colours_, [&game = game_, i] { run_items::choose_swap(game, i); }));
    add_swap(game_, button, swap, colours_.body_ink);
    add_sign(button, swap.to, SIGN);
  }
}
