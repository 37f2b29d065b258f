#include "game/hud/damage_meter.h"
#include <algorithm>
#include <numeric>
#include "base/maths.h"
#include "base/text.h"
#include "engine/canvas/canvas.h"
#include "game/fight/fight.h"
#include "game/hub/game.h"
#include "game/hud/edge_look.h"
#include "game/hud/health_bar.h"
#include "game/hud/hud_room.h"
#include "game/look/warm_glass.h"

namespace {

constexpr const char* FOLDED = "damage_meter_folded";  // the game remembers it from run to run
constexpr Color PHYSICAL = rgb(0xe8735a), MAGICAL = rgb(0x4f9fe8);
constexpr float WIDTH = 236, HEADER = 30, LEFT = 12, INSIDE = WIDTH - 2 * LEFT;
constexpr float SPLIT = 63;
// On a small window the two kinds are told by their colours alone, and fewer rows have room: right below stand the tags of the level's offers.
constexpr hud_room::Two<float> FOLDED_HEIGHT{96, 80}, ROW_TOP{94, 75}, ROW_STEP{24, 21}, BELOW_ROWS{8, 4};
constexpr hud_room::Two<size_t> MOST_ROWS{5, 3};
constexpr Vec2 TAB{44, 16};
constexpr hud_room::Two<float> TAB_LEFT{(WIDTH - TAB.x) / 2, WIDTH - TAB.x - 16};  // there the offers of a level begin right below
constexpr float OFFERS = 457;                          // what these take of the HUD's height, with all that stands below them
constexpr double BETWEEN_LOOKS = 0.25;

size_t most_rows(const Game& game) {
  if (!game.hud.room.small) return MOST_ROWS[game];
  const float high = (game.hud.room.size.y - OFFERS - DamageMeter::SMALL_PLACE.y) / DamageMeter::SMALL_SCALE - ROW_TOP[game] - BELOW_ROWS[game];
  return std::min(MOST_ROWS[game], size_t(std::max(0.0f, high / ROW_STEP[game])));
}

BoxStyle ground() {
  const bool dark = warm_glass::DARK;
  BoxStyle style = BoxStyle::flat(dark ? rgb(0x1d2328, 0.9) : rgb(0xedf2f2, 0.92), 14);
  style.border = dark ? rgb(0x4b5761) : WHITE.alpha(0.92);
  style.border_width = 2;
  style.shadow = BLACK.alpha(0.24);
  style.shadow_size = 8;
  style.shadow_offset = {0, 3};
  return style;
}

Color split_ink(Color color) { return warm_glass::DARK ? color.lighter(0.25) : color.darker(0.25); }

// Where one folds: a small tab on the lower edge, with an arrow that says which way.
void draw_tab(Canvas& canvas, bool folded) {
  BoxStyle style = ground();
  style.radius = Corners(0, 0, 9, 9);
  style.border_width = {0, 2, 2, 2};
  style.shadow = CLEAR;
  canvas.box(style, {Vec2(), TAB});
  const float down = folded ? 3 : -3;
  const Vec2 tip = TAB / 2 + Vec2(0, 1), arrow[] = {tip + Vec2(-6, -down), tip + Vec2(0, down), tip + Vec2(6, -down)};
  canvas.lines(arrow, 2.5f, edge_look::tones().muted);
}

}  // namespace

std::string DamageMeter::percent(double amount, double total) {
  if (total <= 0 || amount <= 0) return "0%";
  const double share = amount / total * 100;
  return share < 1 ? "<1%" : format::fill("%d%%", maths::round(share));
}

std::string DamageMeter::brief(double amount) {
  if (amount >= 1e6) return format::compact(amount);
  if (amount < 1e4) return format::grouped(maths::round(amount));
  const int64_t tenths = maths::round(amount / 100);
  return std::to_string(tenths / 10) + (tenths % 10 ? "." + std::to_string(tenths % 10) : "") + "k";
}

DamageMeter::DamageMeter(Game& game) : game_(game) {
  name = "DamageMeter";
  size = {WIDTH, HEADER};
  pointer = Pointer::STOP;
  const edge_look::Tones& tones = edge_look::tones();
  auto line = [&](Rect at, int text_size, Color ink, Across across = Across::LEFT) { return &game.label(*this, Text(), at, text_size, ink).aligned(across); };
  title_ = &game.heading(*this, "Damage", {LEFT, 36, 74, 22}, 14, tones.text).aligned(Across::LEFT);
  rate_ = line({84, 37, 140, 22}, 12, tones.muted, Across::RIGHT);
  physical_ = line({LEFT, 73, 104, 20}, 11, split_ink(PHYSICAL));
  magical_ = line({120, 73, 104, 20}, 11, split_ink(MAGICAL), Across::RIGHT);
  for (size_t i = 0; i < ROWS; i++) {
    const float y = ROW_TOP[game] + ROW_STEP[game] * float(i);
    rows_[i].name = line({LEFT, y, 112, 20}, 12, tones.text);
    rows_[i].name->clipped = true;
    rows_[i].amount = line({112, y, 70, 20}, 12, tones.text, Across::RIGHT);
    rows_[i].share = line({186, y, 38, 20}, 12, tones.muted, Across::RIGHT);
  }
  tab_ = &add<Control>();
  tab_->pointer = Pointer::PASS;
  tab_->drawn.connect([this](Canvas& canvas) { draw_tab(canvas, game_.marks[FOLDED].flag()); });
  health = &add<HealthBar>(game, Vec2(WIDTH, HEADER));
  refresh();
}

void DamageMeter::update(double seconds) {
  wait_ = std::max(0.0, wait_ - seconds);
  if (wait_ > 0) return;
  const Fight& fight = game_.fight;
  double total = std::accumulate(fight.dealt.begin(), fight.dealt.end(), 0.0);
  total = std::accumulate(fight.dealt_magical.begin(), fight.dealt_magical.end(), total);
  if (total == total_) return;
  wait_ = BETWEEN_LOOKS;
  refresh();
}

std::vector<DamageMeter::Dealt> DamageMeter::dealt() const {
  const Fight& fight = game_.fight;
  auto skill = [this](size_t which) { return english(game_.active_loadout["skills"][which]["display_name"].text()); };
  const Text names[SOURCES] = {"Normal attack", skill(0), skill(1), skill(2), "Gravity Grenade", "Passive & other"};
  std::vector<Dealt> all;
  for (size_t i = 0; i < SOURCES; i++) if (fight.dealt[i] + fight.dealt_magical[i] > 0) all.push_back({names[i], fight.dealt[i], fight.dealt_magical[i]});
  std::stable_sort(all.begin(), all.end(), [](const Dealt& a, const Dealt& b) { return a.all() > b.all(); });
  return all;
}

void DamageMeter::refresh() {
  const std::vector<Dealt> all = dealt();
  double physical = 0, magical = 0;
  for (const Dealt& one : all) {
    physical += one.physical;
    magical += one.magical;
  }
  total_ = physical + magical;
  const bool any = total_ > 0;
  const size_t listed = game_.marks[FOLDED].flag() ? 0 : std::min(most_rows(game_), all.size());
  magical_part_ = any ? magical / total_ : 0;
  for (Item* item : std::initializer_list<Item*>{title_, rate_, physical_, magical_, tab_}) item->visible = any;
  if (game_.hud.room.small) physical_->visible = magical_->visible = false;
  for (size_t i = 0; i < ROWS; i++) {
    Row& row = rows_[i];
    for (Label* label : {row.name, row.amount, row.share}) label->visible = i < listed;
    row.part = i < listed ? all[i].all() / total_ : 0;
    if (i >= listed) continue;
    row.name->text = all[i].name;
    row.amount->text = exact(brief(all[i].all()));
    row.share->text = exact(percent(all[i].all(), total_));
    row.color = all[i].magical > all[i].physical ? MAGICAL : PHYSICAL;
  }
  if (any) {
    rate_->text = ::fill(exact("%s  ·  DPS %s"), brief(total_), brief(total_ / std::max(1.0, game_.run.elapsed)));
    write_split(*physical_, "Physical", physical);
    write_split(*magical_, "Magical", magical);
  }
  const float open = listed ? ROW_TOP[game_] + ROW_STEP[game_] * float(listed) + BELOW_ROWS[game_] : FOLDED_HEIGHT[game_];
  size.y = any ? open : HEADER;
  tab_->place({{TAB_LEFT[game_], size.y - 2}, TAB});
  tab_->redraw();
  redraw();
}

// With its share while there is room for it.
void DamageMeter::write_split(Label& label, const Text& caption, double amount) {
  const std::string share = percent(amount, total_);
  const Text full = ::fill(exact("%s %s · %s"), caption, brief(amount), share);
  for (int text_size : {11, 10}) {
    if (text_width(full, label.font(), text_size) > label.size.x) continue;
    label.text_size = text_size;
    label.text = full;
    return;
  }
  label.text_size = 11;
  label.text = ::fill(exact("%s %s"), caption, share);
}

void DamageMeter::fold() {
  game_.marks.set(FOLDED, !game_.marks[FOLDED].flag());
  refresh();
}

bool DamageMeter::input(const InputEvent& event) {
  if (event.kind != InputEvent::PRESS || event.button != PointerButton::LEFT) return false;
  fold();
  return true;
}

void DamageMeter::draw(Canvas& canvas) {
  canvas.box(ground(), {Vec2(), size});
  if (total_ <= 0) return;
  canvas.box(BoxStyle::flat(magical_part_ > 0 ? MAGICAL : PHYSICAL, 4), {LEFT, SPLIT, INSIDE, 8});
  BoxStyle physical = BoxStyle::flat(PHYSICAL);
  physical.radius = Corners(4, 0, 0, 4);
  if (magical_part_ > 0 && magical_part_ < 1) canvas.box(physical, {LEFT, SPLIT, float(INSIDE * (1 - magical_part_)), 8});
  for (size_t i = 0; i < ROWS; i++) {
    if (rows_[i].part <= 0) continue;
    const float y = ROW_TOP[game_] + ROW_STEP[game_] * float(i + 1) - 4;
    canvas.box(BoxStyle::flat(warm_glass::DARK ? WHITE.alpha(0.14) : BLACK.alpha(0.09), 2), {LEFT, y, INSIDE, 4});
    canvas.box(BoxStyle::flat(rows_[i].color, 2), {LEFT, y, std::max(4.0f, float(INSIDE * rows_[i].part)), 4});
  }
}
