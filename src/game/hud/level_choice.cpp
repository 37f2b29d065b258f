#include "game/hud/level_choice.h"
#include "base/maths.h"
#include "game/fight/battle.h"
#include "game/fight/fight.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/maps/runtime_layout.h"
#include "game/fight/spectacle.h"
#include "game/hud/run_offers.h"
#include "game/hud/stat_glyph.h"
#include "game/look/motion.h"
#include "game/look/rarity_ui.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/rules/attribute_rules.h"

namespace {

struct Board {
  float width, sweets_width;                           // these stand higher, beside the hero on the wall
  float row, step, edge, high;
  Vec2 sign;
  float sign_radius, words_from;                       // in a row
  int text, least;
  Rect level, more, sweets;                            // the tags on the upper edge
  int tag_text;
  Rect words() const { return {words_from, 0, width - 2 * edge - words_from - 8, row}; }
};
constexpr hud_room::Two<Board> BOARD{{326, 256, 40, 46, 8, 148, {26, 20}, 13, 46, 16, 10, {12, -13, 82, 22}, {228, -13, 86, 22}, {12, -13, 190, 22}, 13},
                                     {244, 244, 77, 82, 6, 253, {32, 38}, 20, 58, 20, 19, {10, -25, 104, 30}, {130, -25, 104, 30}, {10, -25, 224, 30}, 20}};
constexpr double FLIES = 0.3;                          // seconds
constexpr double STIRS = 0.45, EVERY = 2.8;            // of the tag that says how many wait
constexpr size_t MANY = 8;                             // levels: then it shines as brightly as it can
constexpr Color HONEY = rgb(0xffc83d);

BoxStyle ground(const HudColours& colours) {
  BoxStyle style = hud_look::box(colours.glass.alpha(0.9), colours.edge, 2, 16, {colours.shadow.alpha(0.34), 14, 5});
  style.glass = true;
  return style;
}

Panel& add_tag(Node& parent, Rect at, Color tone, const HudColours& colours) {
  return hud_look::panel(parent, at, hud_look::box(tone, WHITE.alpha(0.9), 1.5f, at.height / 2, {colours.shadow.alpha(0.24), 5, 2}));
}
Rect inside(const Panel& tag) { return {3, 0, tag.size.x - 6, tag.size.y}; }

Button& row(Game& game, Control& parent, size_t place, Text words, Color tone, const HudColours& colours, std::function<void()> act) {
  const Board& board = BOARD[game];
  Button& button = hud_look::button(game, parent, std::move(words), {board.edge, board.edge + board.step * float(place), parent.size.x - 2 * board.edge, board.row}, std::move(act), board.text);
  BoxStyle face = hud_look::box(colours.card, tone, 2, 12, {colours.shadow.alpha(0.16), 4, 2});
  face.border_width = Sides(1, 1, 1, 7);               // the rarity is read from the edge, before the words
  face.margin = Sides(3, 8, 3, board.words_from);
  if (rarity_ui::is_ur(tone)) rarity_ui::watch_style(face);
  warm_glass::color_button(button, face);
  button.icon = Picture();
  button.align = Across::LEFT;
  button.shrinks = true;
  return button;
}

// "STR -1,250  →  DEX +1,250", each attribute in its own colour.
void add_swap(Game& game, Button& button, const RunItems::Swap& swap, Color ink) {
  const Board& board = BOARD[game];
  const std::string points = format::grouped(run_items::points(game, swap));
  const char* pattern = game.hud.room.small ? "%s -%s\n%s +%s" : "%s -%s  →  %s +%s";
  auto words = [&](auto name) { return format::fill(pattern, name(swap.from), points, name(swap.to), points); };
  auto plain = [](Stat stat) { return capitals(english(name_of(stat))).shown(); };
  auto coloured = [&](Stat stat) { return format::fill("[color=#%s]%s[/color]", rgb(attribute_rules::tone(stat)).hex(), plain(stat)); };
  const Text caption = exact(words(plain));
  const Rect at{board.words_from, 0, button.size.x - board.words_from - 8, board.row};
  int text_size = board.text;
  while (text_size > board.least && text_width(caption, ui_fonts::bold(), text_size) > at.width) text_size--;
  game.centered_rich_label(button, exact("[b]" + words(coloured) + "[/b]"), at, text_size).ink = ink;
  button.tip = caption;
}

void add_sign(Node& parent, Stat stat, Vec2 middle, float radius) {
  parent.add<Drawing>([name = name_of(stat), middle, radius](Canvas& canvas) { stat_glyph::badge(canvas, name, middle, radius); });
}

}  // namespace

LevelChoice::LevelChoice(Game& game, const HudColours& colours) : game_(game), colours_(colours) {
  name = "LevelChoice";
  const Board& board = BOARD[game];
  place({LOWER_LEFT[game] - Vec2(0, board.high), {board.width, board.high}});
  runtime_layout::register_layout(game, "stat_choices", "Level-up stat choices", *this);
  visible = false;
}

bool LevelChoice::comes_first(const Game& game) { return !game.gains.level_up.waiting.empty(); }

void LevelChoice::update(double seconds) {
  const LevelUp& state = game_.gains.level_up;
  const int wanted = state.offers.empty() ? -1 : state.level;
  const bool room = !game_.hud.room.small || game_.gains.items.swaps.empty();
  const bool other = std::exchange(level_, wanted) != wanted, on = wanted >= 0 && room && battle::on(game_) && !game_.gains.perks.open;
  if (other) build();
  if (on && (other || !visible)) hud_look::settle(*this, bounds());
  visible = on;
  if (more_ && std::exchange(waiting_, state.waiting.size()) != state.waiting.size()) show_waiting();
  if (on && more_ && !game_.modal) shine(seconds);
}

// What waits longest and gives most is seen first.
void LevelChoice::shine(double seconds) {
  const double before = bright_;
  const bool rests = game_.fight.spectacle && game_.fight.spectacle->entrance.on();  // now everybody looks at the boss
  bright_ = maths::toward(bright_, rests ? 0 : std::min(1.0, double(waiting_) / MANY), seconds);
  if (bright_ <= 0 && before <= 0) return;
  clock_ += seconds;
  stirs_ = waiting_ && clock_ >= EVERY ? STIRS : std::max(0.0, stirs_ - seconds);
  clock_ = std::fmod(clock_, EVERY);
  Item& tag = *more_->above<Item>();
  const double larger = game_.hud.room.small ? 0 : 0.32, hop = motion::on() ? 0.16 * std::sin(maths::PI * stirs_ / STIRS) : 0;
  const double grown = 1 + (larger + hop) * bright_;
  tag.scale = Vec2(grown, grown);
  light_->redraw();
}

void LevelChoice::draw_light(Canvas& canvas) const {
  const double breath = 0.8 + 0.2 * std::cos(maths::TURN * clock_ / EVERY);
  for (const auto& [wide, strength] : {std::pair(9.0f, 0.5), std::pair(4.0f, 0.95)})
    canvas.box(hud_look::box(HONEY.alpha(strength * bright_ * breath), CLEAR, 0, 16 + wide, {HONEY.alpha(0.9 * bright_ * breath), 26}), bounds().grown(wide));
}

// How many choices are still to come, so that nobody thinks a press was lost.
void LevelChoice::show_waiting() {
  more_->above<Item>()->visible = waiting_ > 0;
  more_->text = fill("+%d more", int64_t(waiting_));
  hud_look::fit(*more_, BOARD[game_].tag_text, 9);
}

void LevelChoice::build() {
  remove_children();
  more_ = nullptr;
  if (level_ < 0) return;
  light_ = &add<Drawing>([this](Canvas& canvas) { draw_light(canvas); });
  hud_look::panel(*this, bounds(), ground(colours_));
  const Board& board = BOARD[game_];
  Panel& tag = add_tag(*this, board.level, rgb(0x5cc878), colours_);
  Label& why = game_.heading(tag, fill(exact("%s %d"), Text("Level"), level_), inside(tag), board.tag_text, rgb(0x123d22)).aligned(Across::CENTRE);
  hud_look::fit(why, board.tag_text, 9);
  Panel& later = named("LevelsWaiting", add_tag(*this, board.more, rgb(0xffd27a), colours_));
  later.pivot = later.size * Vec2(1, 1);
  more_ = &game_.heading(later, Text(), inside(later), board.tag_text, rgb(0x4a3b22)).aligned(Across::CENTRE);
  waiting_ = game_.gains.level_up.waiting.size();
  show_waiting();
  for (size_t i = 0; i < game_.gains.level_up.offers.size(); i++) add_row(i);
  motion::arrive(*this, {-24, 0}, 0.22);
}

void LevelChoice::add_row(size_t place) {
  const Board& board = BOARD[game_];
  const LevelUp::Offer& offer = game_.gains.level_up.offers[place];
  const Color tone = offer.rarity->color, ink = colours_.dark ? tone.lighter(0.42) : tone.darker(0.18);
  const Text words = level_up::caption(offer);
  const bool rarest = rarity_ui::is_ur(tone), by_itself = rarest || game_.hud.room.small;
  Button& button = named("StatChoice" + std::to_string(place), row(game_, *this, place, by_itself ? Text() : words, tone, colours_, [this, place] { take(place); }));
  for (Look look : ALL_LOOKS) button.set_ink(look, ink);
  button.tip = fill(exact("%s\n%s"), fill("%s / Level %d", capitals(english(offer.rarity->id)), level_), stat_table::meaning(offer.stat));
  add_sign(button, offer.stat, board.sign, board.sign_radius);
  if (!by_itself) return;
  Label& caption = game_.heading(button, words, board.words(), board.text, rarest ? tone : ink);
  caption.align_down = Down::MIDDLE;
  if (rarest) caption.name = "RainbowCaption";
  if (rarest) rarity_ui::watch_label(caption, colours_.dark);
  if (game_.hud.room.small) hud_look::fit_lines(caption, board.least, 2);
  else hud_look::fit(caption, board.text, board.least);
}

// Its sign flies to where the stat is shown from now on.
void LevelChoice::take(size_t place) {
  const std::vector<LevelUp::Offer>& offers = game_.gains.level_up.offers;
  if (place >= offers.size()) return;
  const LevelUp::Offer taken = offers[place];
  if (!level_up::choose(game_, place)) return;
  const Control& band = *game_.hud.run_hud;
  const Control* goal = band.find<Control>("HudStat_" + name_of(taken.stat));
  if (!goal) goal = band.find<Control>("HudStatsButton");
  if (!goal) return;
  Control& all = *above<RunOffers>();
  const Vec2 corner = all.to_own(global() * Vec2(BOARD[game_].edge, BOARD[game_].edge + BOARD[game_].step * float(place)));
  Panel& sign = hud_look::panel(all, {corner, {36, 36}}, hud_look::box(colours_.card, taken.rarity->color, 3, 18, {taken.rarity->color.alpha(0.6), 10}));
  add_sign(sign, taken.stat, {18, 18}, 16);
  hud_look::fly_into(sign, *goal, FLIES);
}

CandyChoice::CandyChoice(Game& game, const HudColours& colours) : game_(game), colours_(colours) {
  name = "TriCandyChoice";
  if (!game.hud.room.small) scale = Vec2(Game::UI_SCALE, Game::UI_SCALE);
  size = {BOARD[game].sweets_width, BOARD[game].high};
  visible = false;
}

void CandyChoice::update(double) {
  const RunItems& items = game_.gains.items;
  const int wanted = items.swaps.empty() ? -1 : items.sweets_eaten;
  const bool other = std::exchange(eaten_, wanted) != wanted, on = wanted >= 0 && battle::on(game_) && !game_.gains.perks.open;
  if (other) build();
  if (on && (other || !visible)) hud_look::settle(*this, bounds());
  visible = on;
  const Vec2 corner = LevelChoice::LOWER_LEFT[game_];
  const float high = (size.y + 22) * float(Game::UI_SCALE);
  position = game_.hud.room.small ? corner - Vec2(0, size.y) : corner - Vec2(0, high * (game_.gains.level_up.offers.empty() ? 1 : 2));
}

void CandyChoice::build() {
  remove_children();
  if (eaten_ < 0) return;
  const Board& board = BOARD[game_];
  hud_look::panel(*this, bounds(), ground(colours_));
  Panel& tag = add_tag(*this, board.sweets, rgb(0xffd27a), colours_);
  Label& title = game_.heading(tag, fill(exact("%s  %d / %d"), Text("Tri-Color Candy"), eaten_, run_items::most_sweets()), inside(tag), board.tag_text, rgb(0x4a3b22)).aligned(Across::CENTRE);
  hud_look::fit(title, board.tag_text, 9);
  for (size_t i = 0; i < game_.gains.items.swaps.size(); i++) {
    const RunItems::Swap swap = game_.gains.items.swaps[i];
    const Color tone = rgb(attribute_rules::tone(swap.to));
    Button& button = named("TriCandyOption" + std::to_string(i), row(game_, *this, i, Text(), tone, colours_, [&game = game_, i] { run_items::choose_swap(game, i); }));
    add_swap(game_, button, swap, colours_.body_ink);
    add_sign(button, swap.to, board.sign, board.sign_radius);
  }
}
