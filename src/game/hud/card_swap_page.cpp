#include "game/hud/card_swap_page.h"
#include <algorithm>
#include "engine/controls/scroll.h"
#include "game/fight/gains/run_gains.h"
#include "game/hub/game.h"
#include "game/hud/field_card_face.h"
#include "game/look/means.h"
#include "game/look/ornaments.h"
#include "game/look/rarity_ui.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"

namespace card_swap_page {
namespace {

constexpr float WIDTH = 700, HIGH = 506;
constexpr Vec2 SIDE{300, 150};

const FieldCard& card(size_t place) { return field_card_data::all().cards[place]; }

class Page : public Control {
 public:
  Page(Game& game, size_t offered) : game_(game), offered_(offered) {
    cover_parent();
    game.label(*this, "Slots are full. The replaced card and its bonus will be removed.", {28, 62, WIDTH - 56, 24}, 15, Game::INK_MUTED);
    game.heading(*this, fill(exact("%s%s"), both("New card: ", "การ์ดใหม่: "), english(card(offered).name)), {28, 86, WIDTH - 56, 28}, 18, field_card_face::tone(card(offered), warm_glass::DARK));
    add_slots();
    lose_ = &side("SwapLose", 28, warm_glass::DARK ? rgb(0x3b2422) : rgb(0xfbe8e5));
    get_ = &side("SwapGain", WIDTH - 28 - SIDE.x, warm_glass::DARK ? rgb(0x1b3527) : rgb(0xe3f4e9));
    game.heading(*this, exact("→"), {328, 330, 44, 40}, 30, Game::INK_MUTED).aligned(Across::CENTRE);
    confirm_ = &named("SwapConfirm", hud_look::button(game, *this, Text(), {WIDTH - 28 - 300, 446, 300, 46}, [this] { confirm(); }, 18));
    confirm_->focusable = true;                        // this is a page, and the keyboard is its own
    warm_glass::gold_button(*confirm_);
    as(Means::CANCEL, game.button(*this, "Back / keep cards", {28, 446, 300, 46}, [&game] { game.close_modal(); }, 17));
    show(field_cards::NONE);
  }

 protected:
  void update(double) override {
    if (!game_.gains.cards.open) return at_frame_end(*this, [&game = game_] { game.close_modal(); });  // the last boss has fallen: the new card waits
    look_at_slots();
  }

 private:
  struct Slot { size_t card; Button* button; Drawing* tick; };

  void look_at_slots() {                               // the pointer comes to one: what would it be like?
    size_t over = field_cards::NONE;
    for (const Slot& slot : slots_) if (slot.button->hovered()) over = slot.card;
    if (std::exchange(over_, over) != over) show(over == field_cards::NONE ? picked_ : over);
  }

  void add_slots() {
    Scroll& scroll = add<Scroll>(false, true);
    scroll.place({28, 122, WIDTH - 56, 138});
    float x = 0;
    for (size_t one : game_.gains.cards.slots) {
      Button& button = named("Replace_" + card(one).id, hud_look::button(game_, scroll.content(), Text(), {x, 2, 118, 124}, [this, one] { pick(one); }));
      button.focusable = true;
      field_card_face::add(game_, button, {21, 8, 76, 76}, card(one));
      Label& name = game_.label(button, english(card(one).name), {4, 90, 110, 28}, 12).aligned(Across::CENTRE);
      name.ellipsis = true;
      slots_.push_back({one, &button, &chosen_tick(button, {104, 14})});
      x += 128;
    }
    scroll.content().size = {x, 130};
  }

  RichLabel& side(const char* side_name, float x, Color ground) {
    BoxStyle style = BoxStyle::flat(ground, 12);
    Panel& box = named(side_name, add<Panel>(style));
    box.place({x, 274, SIDE.x, SIDE.y});
    return game_.rich_label(box, Text(), {14, 12, SIDE.x - 28, SIDE.y - 20}, 15);
  }

  std::string describe(const FieldCard& one) const {
    const std::string tier = format::fill("[font_size=12][bgcolor=#%s][color=#ffffff]\u00a0%s\u00a0[/color][/bgcolor][/font_size]",
        rarity_ui::color(one.tier).darker(0.12).hex(), capitals(english(one.tier)).shown());
    return format::fill("[b]%s[/b] %s\n[b]%s[/b]", rarity_ui::text(one.tier, english(one.name)), tier, field_card_face::bonus_lines(field_card_data::bonus(one), ui_fonts::bold(), 15, SIDE.x - 28));
  }
  // How far a set is now, and then; with what it brings, if that completes it.
  std::string set_line(size_t set, int change) const {
    const CardSet& all = field_card_data::all().sets[set];
    const int now = field_cards::held_of(game_, set), then = std::max(0, now + change), whole = int(all.cards.size());
    const std::string line = fill(both("Set %s %d/%d → %d/%d", "เซ็ต %s %d/%d → %d/%d"), english(all.name), now, whole, then, whole).shown();
    return change > 0 && then == whole ? line + "\n[b]" + field_card_face::set_bonus(all, false).shown() + "[/b]" : line;
  }
  static std::string head(const Text& words, uint32_t day, uint32_t night) {
    return format::fill("[color=#%s][b]%s[/b][/color]\n", rgb(warm_glass::DARK ? night : day).hex(), words.shown());
  }

  void show(size_t other) {
    shown_ = other;
    const FieldCard& gained = card(offered_);
    const bool any = other != field_cards::NONE, same_set = any && card(other).set == gained.set;
    std::string lost = head(both("YOU LOSE", "จะเสีย"), 0xc24a3f, 0xff8a7e);
    if (!any) lost += both("Tap the card you want to swap out", "แตะการ์ดที่จะเปลี่ยนออก").shown();
    else lost += describe(card(other));
    if (any && card(other).kills) lost += "\n" + fill(both("Stack %d/%d kills", "สะสม %d/%d ตัว"), game_.gains.cards.seen[other], card(other).kills).shown();
    if (any) lost += "\n" + set_line(card(other).set, same_set ? 0 : -1);
    lose_->text = exact(lost);
    get_->text = exact(head(both("YOU GET", "จะได้"), 0x2b8a4f, 0x6fdc98) + describe(gained) + "\n" + set_line(gained.set, same_set ? 0 : 1));
    confirm_->disabled = picked_ == field_cards::NONE;
    confirm_->text = any ? fill(both("Replace %s", "เปลี่ยน %s"), english(card(other).name)) : both("Replace this card", "เปลี่ยนใบนี้");
    for (const Slot& slot : slots_) dress(slot);
  }

  // Honey is for the chosen one: a card that the pointer happens to rest on is only a little brighter.
  void dress(const Slot& slot) {
    const bool picked = slot.card == picked_;
    slot.tick->visible = picked;
    warm_glass::apply_button(*slot.button, 16, picked);
    if (picked) return;
    BoxStyle near = slot.button->style(Look::NORMAL);
    near.fill = near.fill.lighter(0.1).alpha(1);
    slot.button->set_style(Look::HOVER, near);
  }

  void pick(size_t one) {
    picked_ = one;
    show(one);
  }

  // By the keyboard it can be pressed while the pointer rests on another card, whose name it bears then: that one is chosen first.
  void confirm() {
    if (shown_ != picked_) return pick(shown_);
    if (picked_ != field_cards::NONE && field_cards::choose(game_, offered_, picked_)) game_.close_modal();
  }

  Game& game_;
  const size_t offered_;
  size_t picked_ = field_cards::NONE, shown_ = field_cards::NONE, over_ = field_cards::NONE;
  std::vector<Slot> slots_;
  RichLabel *lose_, *get_;
  Button* confirm_;
};

}  // namespace

void open(Game& game, size_t offered) { game.open_modal("CHOOSE A CARD TO REPLACE", HIGH, WIDTH, false).add<Page>(game, offered); }

}  // namespace card_swap_page
