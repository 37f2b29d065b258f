#include "game/hud/endless_bag.h"
#include "base/maths.h"
#include "engine/tree/tween.h"
#include "game/fight/battle.h"
#include "game/goods/monster_card.h"
#include "game/hud/hud_room.h"
#include "game/look/means.h"
#include "game/look/paper.h"
#include "game/look/rarity_ui.h"
#include "game/look/warm_glass.h"
#include "game/rules/endless_loot.h"
#include "game/rules/tiers.h"
#include "game/run/endless_receipt.h"
#include "game/sound/game_audio.h"

namespace {

constexpr hud_room::Two<Rect> AT{{1022, 568, 238, 136}, {1042, 552, 230, 162}};
// The tiers in the bag: letter, bar and count beside each other.
struct Rows { float first, step, track, count_at, count_wide; int text; };
constexpr hud_room::Two<Rows> ROWS{{14, 28, 70, 200, 32, 14}, {8, 30, 44, 172, 56, 19}};
constexpr hud_room::Two<double> GROWN{1, 1.45};        // notes
// The day's strip, between clock and menu: no boss walks there.
constexpr hud_room::Two<Vec2> TODAY{{700, 36}, {718, 30}};
constexpr Vec2 STRIP{404, 46};
constexpr hud_room::Two<double> STRIP_SCALE{1, 0.94};
constexpr hud_room::Two<int> STRIP_TEXT{14, 20};
constexpr float DAY_TRACK = 354;
constexpr Vec2 NOTE{260, 62};
constexpr float ABOVE_BAG = 92, BETWEEN = 8, SLIDES = 60;
constexpr double LIFE = 2, FADES = 0.5, GLIDES = 0.18;
constexpr size_t MOST = 4;
constexpr const char* BAG = "assets/ui/imagegen_v0769/base/loadout.png";

void open_bag(Game& game) {
  Panel& page = named("EndlessBagWindow", game.open_modal("ENDLESS BAG", 450, 860, false));
  game.label(page, "Monster cards from this run. Each one is saved the moment it drops.", {28, 72, 804, 26}, 16, Game::INK_MUTED);
  const std::vector<endless_receipt::Entry> cards = endless_receipt::entries(endless_receipt::counted(game.run.endless_cards));
  if (cards.empty()) game.label(page, "No monster cards yet", {28, 108, 804, 260}, 20, Game::INK_MUTED).aligned(Across::CENTRE);
  else endless_receipt::add_row(game, page, {28, 108, 804, 266}, cards);
  named("EndlessBagClose", as(Means::CLOSE, game.button(page, "Close", {330, 386, 200, 46}, [&game] { game.close_modal(); }, 18)));
}

Vec2 place_of(const Game& game, size_t note) {
  const double grown = GROWN[game];
  return Vec2(AT[game].right(), AT[game].y - ABOVE_BAG) - Vec2(NOTE.x, NOTE.y + (NOTE.y + BETWEEN) * float(note)) * grown;
}

}  // namespace

EndlessBag::EndlessBag(Game& game, const HudColours& colours) : game_(game), colours_(colours), told_(game.run.endless_cards.size()) {
  name = "EndlessBag";
  size = Game::CANVAS;
  build_bag();
  build_strip();
  more_ = &named("EndlessNoteMore", pill(game, *this, {0, 0, 96, 26}, Text(), rgb(0x22262c, 0.85), WHITE, 14));
  more_->parent()->as_control()->visible = false;
  more_->parent()->as_control()->scale = Vec2(GROWN[game], GROWN[game]);
  update(0);
}

void EndlessBag::build_bag() {
  Button& bag = named("BagButton", game_.button(*this, Text(), AT[game_], [&game = game_] { open_bag(game); }));
  bag.titled("Endless bag");
  warm_glass::color_button(bag, hud_look::box(colours_.card, colours_.soft, 1, 14, {colours_.shadow.alpha(0.14), 4, 2}));
  game_.picture(bag, BAG, {18, 16, 64, 64});
  total_ = &named("Total", game_.heading(bag, Text(), {8, 84, 84, 38}, 27, colours_.text)).aligned(Across::CENTRE);
  for (size_t i = 0; i < bars_.size(); i++) {
    const Color tone = rarity_ui::color(tiers::ALL[i]);
    const Rows& rows = ROWS[game_];
    const float top = rows.first + rows.step * float(i);
    game_.heading(bag, exact(std::string(tiers::LETTERS[i])), {98, top, 26, 22}, rows.text, tone.darker(0.2)).aligned(Across::CENTRE);
    hud_look::panel(bag, {128, top + 7, rows.track, 8}, hud_look::box(colours_.pip_empty, CLEAR, 0, 4));
    bars_[i].fill = &hud_look::panel(bag, {128, top + 7, 0, 8}, hud_look::box(tone, CLEAR, 0, 4));
    bars_[i].count = &game_.heading(bag, Text(), {rows.count_at, top, rows.count_wide, 22}, rows.text, colours_.text).aligned(Across::CENTRE);
  }
}

void EndlessBag::build_strip() {
  Panel& strip = named("EndlessStamina", hud_look::panel(*this, {TODAY[game_], STRIP}, hud_look::box(colours_.glass.alpha(0.9), colours_.edge, 1, 14, {colours_.shadow.alpha(0.2), 5, 2})));
  strip.scale = Vec2(STRIP_SCALE[game_], STRIP_SCALE[game_]);
  strip.position += hud_room::along_the_top(game_, hud_room::MIDDLE) - hud_room::along_the_foot(game_, hud_room::RIGHT);
  const float left = (STRIP.x - DAY_TRACK) / 2, title = 130;
  Label& today = game_.label(strip, "Endless today", {left, 4, title, 22}, STRIP_TEXT[game_], colours_.text);
  today.align_down = Down::MIDDLE;
  hud_look::fit(today, STRIP_TEXT[game_], 12);
  today_ = &game_.heading(strip, Text(), {left + title, 4, DAY_TRACK - title, 22}, STRIP_TEXT[game_], colours_.text).aligned(Across::RIGHT);
  hud_look::panel(strip, {left, 29, DAY_TRACK, 8}, hud_look::box(colours_.pip_empty, CLEAR, 0, 4));
  used_ = &hud_look::panel(strip, {left, 29, 0, 8}, hud_look::box(colours_.gain, CLEAR, 0, 4));
}

void EndlessBag::update(double seconds) {
  visible = game_.run.endless && battle::on(game_);
  if (!visible) {
    for (Note& note : notes_) note.card->remove();
    notes_.clear();
    told_ = game_.run.endless_cards.size();
    return;
  }
  count();
  show_today();
  const size_t known = notes_.size();
  while (notes_.size() < MOST && told_ < game_.run.endless_cards.size()) tell(told_++, true);
  if (notes_.size() != known) place_notes();
  age_notes(seconds);
  const size_t waiting = game_.run.endless_cards.size() - told_;
  Control& pill = *more_->parent()->as_control();
  pill.visible = waiting > 0;
  if (!waiting) return;
  more_->text = fill("+%d more", int64_t(waiting));
  pill.position = place_of(game_, notes_.size() - 1) + Vec2(NOTE.x - pill.size.x, -pill.size.y - BETWEEN) * GROWN[game_];
}

void EndlessBag::count() {
  const std::vector<MonsterCard>& cards = game_.run.endless_cards;
  if (std::exchange(counted_, cards.size()) == cards.size()) return;
  std::array<int64_t, tiers::ALL.size()> counts{};
  for (const MonsterCard& card : cards) if (tiers::known(card.tier)) counts[size_t(tiers::place(card.tier))]++;
  total_->text = exact(format::grouped(int64_t(cards.size())));
  for (size_t i = 0; i < bars_.size(); i++) {
    bars_[i].count->text = exact(counts[i]);
    bars_[i].fill->size = {ROWS[game_].track * float(counts[i]) / float(std::max<size_t>(1, cards.size())), 8};
  }
}

void EndlessBag::show_today() {
  const int64_t used = endless_loot::DAILY_KILLS - endless_loot::left_today(*game_.profile, game_.purse);
  if (std::exchange(used_shown_, used) == used) return;
  const double share = double(used) / double(endless_loot::DAILY_KILLS);
  BoxStyle fill = used_->style;
  fill.fill = share < 0.75 ? rgb(0x4fb06d) : share < 1 ? rgb(0xe0a030) : rgb(0xd0574a);
  used_->style = fill;
  used_->size = {DAY_TRACK * float(share), 8};
  today_->text = share < 1 ? exact(format::grouped(used) + " / " + format::grouped(endless_loot::DAILY_KILLS)) : Text("Full - resets tomorrow");
}

// ---- what has just dropped ----

void EndlessBag::tell(size_t card, bool slides) {
  const MonsterCard& dropped = game_.run.endless_cards[card];
  const Color tone = rarity_ui::color(dropped.tier);
  BoxStyle style = hud_look::box(colours_.card.alpha(0.97), tone, 1, 12, {colours_.shadow.alpha(0.2), 6, 3});
  style.border_width = Sides(1, 1, 1, 6);
  Panel& note = named("EndlessCardNote", hud_look::panel(*this, {place_of(game_, notes_.size()), NOTE}, style));
  note.scale = Vec2(GROWN[game_], GROWN[game_]);
  note.add<PictureArea>(monster_card::picture(dropped.monster, dropped.tier, 40)).place({16, 5, 38, 52});
  Label& who = game_.heading(note, monster_card::short_name(dropped.monster), {64, 8, 188, 24}, 17, colours_.text);
  who.ellipsis = true;
  const std::string letter(tiers::LETTERS[size_t(std::max(0, tiers::place(dropped.tier)))]);
  game_.label(note, fill("Monster card · Tier %s", letter), {64, 32, 188, 20}, 13, colours_.muted);
  if (slides && game_.sfx) game_.sfx->play("levelup_run");
  if (slides) {
    note.position = note.position + Vec2(SLIDES, 0);
    note.tint = WHITE.alpha(0);
    tween(note).move(note, place_of(game_, notes_.size()), GLIDES, Ease::BACK_OUT).together().fade(note, 1, 0.15);
  }
  notes_.push_back({&note, LIFE});
}

void EndlessBag::place_notes() {
  for (size_t i = 0; i < notes_.size(); i++) {
    Control& card = *notes_[i].card;
    if (card.tint.a >= 1 && card.position != place_of(game_, i)) tween(card).move(card, place_of(game_, i), GLIDES, Ease::QUAD_OUT);
  }
}

// Only the oldest one ages; when it has gone, the next of those who wait comes.
void EndlessBag::age_notes(double seconds) {
  if (notes_.empty()) return;
  Note& oldest = notes_.front();
  oldest.left -= seconds;
  if (oldest.left < FADES) oldest.card->tint = WHITE.alpha(std::max(0.0, oldest.left / FADES));
  if (oldest.left > 0) return;
  oldest.card->remove();
  notes_.erase(notes_.begin());
  if (told_ < game_.run.endless_cards.size()) tell(told_++, false);
  place_notes();
}
