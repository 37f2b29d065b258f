#include "game/hud/buff_bar.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "engine/controls/label.h"
#include "engine/controls/panel.h"
#include "engine/controls/scroll.h"
#include "engine/text/markup.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/maps/runtime_layout.h"
#include "game/hud/hud_room.h"
#include "game/look/by_day.h"
#include "game/look/glass_tooltips.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"

namespace {

constexpr hud_room::Two<Rect> ROW{{362, 534, 484, 36}, {262, 492, 480, 36}};
constexpr float SIDE = 36, GAP = 7, ROW_HIGH = 47;      // with the seconds below an icon
constexpr hud_room::Two<int> IN_A_ROW{6, 11};          // what is pressed stands beside them: more stand above
constexpr Color TIME = rgb(0x64bd78);
constexpr double TOP = -maths::TURN / 4;

double share_left(const Buff& buff) { return maths::clamp(buff.left / std::max(0.001, buff.seconds), 0.0, 1.0); }

// ---- its hover card ----

constexpr float RING = 84, WORDS = 290, MARGIN = 14, HIGHEST = 360, WHEEL = 40;
constexpr double BETWEEN_READS = 0.25;

bool digit(char c) { return c >= '0' && c <= '9'; }

// Every number of a text in amber.
std::string with_numbers(const std::string& words) {
  std::string all;
  for (size_t i = 0; i < words.size();) {
    const size_t first = (words[i] == '+' || words[i] == '-') && i + 1 < words.size() ? i + 1 : i;
    if (!digit(words[first])) {
      all += markup::escape(words.substr(i++, 1));
      continue;
    }
    size_t end = first;
    while (end < words.size() && (digit(words[end]) || (end + 1 < words.size() && digit(words[end + 1]) && (words[end] == ',' || words[end] == '.')))) end++;
    if (end < words.size() && words[end] == '%') end++;
    all += "[color=#c9861c]" + words.substr(i, end - i) + "[/color]";
    i = end;
  }
  return all;
}

class Card : public Control {
 public:
  Card(Game& game, const Buff& buff, int most_shots) : game_(game), buff_(buff), most_shots_(most_shots), picture_(pictures::load(buffs::icon(game, buff))) {
    name = "BuffTooltip";
    marks.set(glass_tooltips::ABOVE_POINTER, true);      // the skills stand below
    sheet_.fill = WHITE.alpha(0.97);
    sheet_.border = WHITE;
    sheet_.border_width = 2;
    warm_glass::cast_shadow(sheet_, warm_glass::Height::CARD);
    const float left = MARGIN + RING + 14;
    Label& title = game.heading(*this, buffs::title(game, buff), {left, MARGIN, 0, 26}, 20);
    head_ = &game.label(*this, Text(), {left + text_width(title.text, title.font(), 20) + 10, MARGIN + 4, 120, 22}, 15, Game::INK_MUTED);
    scroll_ = &add<Scroll>();
    body_ = &scroll_->content().add<RichLabel>(Text(), 15);
    body_->ink = Game::INK;
    body_->fits_content = true;
    follow(buff);
  }

  void follow(const Buff& now) {
    buff_ = now;
    redraw();
    if (now.seconds > 0) head_->text = fill("%.1fs left", std::max(0.0, now.left));
    else if (now.shots > 0) head_->text = fill("%d left", now.shots);
    else if (now.count > 1) head_->text = exact("x" + std::to_string(now.count));
  }
  void scroll(float steps) { scroll_->set_offset(scroll_->offset() - Vec2(0, steps * WHEEL)); }

 protected:
  void update(double seconds) override {
    since_read_ += seconds;
    if (since_read_ < BETWEEN_READS) return;
    since_read_ = 0;
    read();
  }
  void enter() override { read(); }
  void draw(Canvas& canvas) override {
    const Vec2 middle{MARGIN + RING / 2, MARGIN + RING / 2};
    const float r = RING / 2;
    const double share = buff_.seconds > 0 ? share_left(buff_) : buff_.shots > 0 ? double(buff_.shots) / std::max(1, most_shots_) : 1;
    canvas.box(sheet_, {Vec2(), size});
    canvas.disc(middle, r - 1, rgb(0xeceff0));
    if (share > 0) canvas.arc(middle, r - 5, TOP, TOP + maths::TURN * share, 9, rgb(0xe9b949));
    canvas.disc(middle, r - 11, WHITE);
    const float side = 2 * (r - 18);
    canvas.picture(picture_, {middle - Vec2(side, side) / 2, Vec2(side, side)}, WHITE, Canvas::CONTAIN);
  }

 private:
  void read() {
    std::string words = buffs::description(game_, buff_);
    if (words == shown_) return;
    shown_ = std::move(words);
    body_->text = exact(with_numbers(shown_));
    const float whole = body_->height_at(WORDS), high = tree().finger_reads() ? whole : std::min(whole, HIGHEST), left = MARGIN + RING + 14;
    body_->size = {WORDS, whole};
    scroll_->content().size = {WORDS, whole};
    scroll_->place({left, MARGIN + 30, WORDS + 8, high});
    least = {left + WORDS + 8 + MARGIN, std::max(RING, high + 30) + 2 * MARGIN};
  }

  Game& game_;
  Buff buff_;
  int most_shots_;
  Picture picture_;
  BoxStyle sheet_ = BoxStyle::flat(WHITE, 18);
  Label* head_;
  Scroll* scroll_;
  RichLabel* body_;
  std::string shown_;
  double since_read_ = 0;
};

}  // namespace

class BuffBar::Icon : public Control {
 public:
  Icon(Game& game, const Buff& buff) : buff(buff), game_(game) {
    size = {SIDE, SIDE};
    pointer = Pointer::STOP;
    marks.set(glass_tooltips::AT_ONCE, true);
    game.picture(*this, buffs::icon(game, buff), {4, 4, 28, 28});
    // How long below, how often above, on the side that no neighbour covers: so their numbers never read as one.
    time_ = &named("BuffTime", game.heading(*this, Text(), {-4, 22, 44, 16}, game.hud.room.small ? 15 : 12, WHITE)).aligned(Across::CENTRE);
    count_ = &game.heading(*this, Text(), {5, -3, 28, 16}, game.hud.room.small ? 15 : 12, WHITE);
    for (Label* label : {time_, count_}) {
      ui_fonts::item_count(*label);
    }
    show(buff);
  }

  void show(const Buff& now) {
    buff = now;
    most_shots_ = std::max(most_shots_, now.shots);
    const int64_t seconds = now.seconds > 0 ? maths::ceil(now.left) : -1;
    if (std::exchange(seconds_, seconds) != seconds) time_->text = seconds < 0 ? Text() : exact(std::to_string(seconds) + "s");
    const int count = now.shots > 0 ? now.shots : now.count > 1 ? now.count : 0;
    if (std::exchange(shown_, count) != count) count_->text = count ? exact(count) : Text();
    const double share = now.seconds > 0 ? maths::snap(share_left(now), 0.01) : 1;
    if (std::exchange(share_, share) != share) redraw();
    if (card_) card_->follow(now);
  }

  Buff buff;

 protected:
  std::string tip_text(Vec2) const override { return buffs::title(game_, buff).shown(); }
  Own<Control> build_tip() override {
    const ByDay light;                                 // cards at the pointer are bright in every theme
    Own<Card> card = make<Card>(game_, buff, most_shots_);
    card_ = *card;
    return card;
  }
  bool input(const InputEvent& event) override {
    if (event.kind != InputEvent::WHEEL || !card_) return false;
    card_->scroll(event.wheel);
    return true;
  }
  void draw(Canvas& canvas) override {
    const Vec2 middle{SIDE / 2, SIDE / 2};
    canvas.disc(middle, 16, warm_glass::PANEL.alpha(0.9));
    if (share_ <= 0) return;
    const bool timed = buff.seconds > 0;
    canvas.arc(middle, 14, TOP, TOP + maths::TURN * share_, 2, timed ? TIME : WHITE);
  }

 private:
  Game& game_;
  Label *time_, *count_;
  Handle<Card> card_;
  int64_t seconds_ = -1;
  int shown_ = 0, most_shots_ = 0;
  double share_ = -1;
};

BuffBar::BuffBar(Game& game) : game_(game) {
  name = "RunBuffBar";
  place(ROW[game]);
  if (game.hud.room.small) scale = Vec2(1.3, 1.3);
  else runtime_layout::register_layout(game, "buff_bar", "Active effects", *this);
}

void BuffBar::update(double) {
  buffs::list(game_, now_);
  follow_list();
  // The buttons below open cards lie where the upper rows stand, the bonuses of many kills over all of them.
  const bool cards = game_.gains.cards.open, bonuses = game_.gains.perks.open;
  for (Icon* icon : icons_) icon->visible = game_.hud.room.small || !(bonuses || (cards && icon->position.y < 0));
}

void BuffBar::follow_list() {
  bool same = now_.size() == icons_.size();
  for (size_t i = 0; same && i < now_.size(); i++) same = now_[i].same_as(icons_[i]->buff);
  if (same) {
    for (size_t i = 0; i < now_.size(); i++) icons_[i]->show(now_[i]);
    return;
  }
  std::vector<Icon*> before = std::exchange(icons_, {});
  for (const Buff& buff : now_) {
    const auto known = std::find_if(before.begin(), before.end(), [&buff](Icon* icon) { return icon && icon->buff.same_as(buff); });
    icons_.push_back(known == before.end() ? &add<Icon>(game_, buff) : std::exchange(*known, nullptr));
    icons_.back()->show(buff);
  }
  for (Icon* icon : before) if (icon) icon->remove();
  arrange();
}

// The first row, below, is full before another begins: what comes and goes moves its neighbours least.
void BuffBar::arrange() {
  const int count = int(icons_.size()), in_a_row = IN_A_ROW[game_];
  for (int i = 0; i < count; i++) {
    const int row = i / in_a_row, beside = std::min(in_a_row, count - row * in_a_row);
    const float first = game_.hud.room.small ? 0 : (size.x + GAP - (SIDE + GAP) * float(beside)) / 2;
    icons_[size_t(i)]->position = {first + (SIDE + GAP) * float(i % in_a_row), -ROW_HIGH * float(row)};
  }
}
