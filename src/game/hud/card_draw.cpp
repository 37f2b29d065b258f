#include "game/hud/card_draw.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "engine/tree/tween.h"
#include "game/fight/battle.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/maps/runtime_layout.h"
#include "game/hub/game.h"
#include "game/hud/card_swap_page.h"
#include "game/hud/field_card_face.h"
#include "game/hud/hud_room.h"
#include "game/hud/level_choice.h"
#include "game/hud/run_offers.h"
#include "game/look/light.h"
#include "game/look/motion.h"
#include "game/look/thai_wrap.h"
#include "game/look/warm_glass.h"
#include "game/sound/game_audio.h"

namespace {

// The row stands to the right of the middle, so that wall, hero and whoever strikes them stay in sight.
// On a small window it leaves the clock and the buttons above it free.
struct Row { float middle, top, high; double scale; float gap, button_high, button_shift; int text; };
constexpr hud_room::Two<Row> ROW{{704, 128, 392, Game::UI_SCALE, 12, 36, 0, 14}, {820, 174, 240, 1.15, 5, 68, -80, 18}};
constexpr float WIDE = 226, GAP = 22;
constexpr Color DUSK = rgb(0x2b1238, 0.62);
// Layouts move it out of the field, where it would hide monsters; on a small window it has its own place, between both thumbs.
constexpr hud_room::Two<Rect> CALL{{561, 473, 158, 50}, {693, 556, 88, 158}};
constexpr hud_room::Two<Rect> CALL_WORDS{{56, 16, 98, 26}, {20, 68, 74, 48}}, PRICE{{106, -5, 56, 22}, {29, 46, 56, 22}};
constexpr Rect CALL_GROUND{14, 10, 144, 38};
constexpr Color HONEY = rgb(0xffd166), HONEY_INK = rgb(0x5a3a1a);
constexpr float CALL_MIDDLE = 57;
constexpr hud_room::Two<double> CALL_SCALE{0.66, 1.2};
constexpr double DARKENS = 0.15, CLEARS = 0.12, FLIES = 0.32;  // seconds
constexpr const char* LOG = "assets/ui/imagegen_v0769/hud/wood.png";

Panel& wood_tag(Game& game, Node& parent, Rect at, const Text& amount) {
  Panel& tag = hud_look::panel(parent, at, hud_look::box(rgb(0x3a1236, 0.86), rgb(0xfff5c9, 0.9), 1.5f, 11));
  game.picture(tag, LOG, {5, 3, 16, 16});
  game.heading(tag, amount, {20, 0, at.width - 22, 22}, game.hud.room.small ? 17 : 13, rgb(0xfff5c9)).aligned(Across::CENTRE);
  return tag;
}

// Out of the dusk, each a moment after the one before.
void rise(Item& card, size_t place) {
  constexpr double RISES = 0.24, APART = 0.06, FROM = 40;
  if (!motion::on()) return;
  card.tint = WHITE.alpha(0);
  tween(card).value(1, 0, RISES, [&card](double below) {
    card.shift = Vec2(0, FROM * below);
    card.tint = WHITE.alpha(std::min(1.0, 1 - below));
  }, Ease::BACK_OUT).delay(APART * double(place));
}

}  // namespace

// ---- the draw ----

CardDraw::CardDraw(Game& game, const HudColours& colours) : game_(game), colours_(colours) {
  name = "CardDraw";
  size = Game::CANVAS;
  z = 3;                                               // above what stands along the upper edge
  visible = false;
}

void CardDraw::update(double seconds) {
  const FieldCards& cards = game_.gains.cards;
  const bool on = cards.open && battle::on(game_) && !game_.run.endless && !game_.gains.perks.open, other = on && (shown_ != cards.offers || refreshes_ != cards.refreshes);
  if (other) build();
  const bool seen = on && !steps_.now(game_, on_);
  if (seen && (other || !seen_)) hud_look::settle(*this, {ROW[game_].middle - 430, ROW[game_].top, 860, (ROW[game_].high + ROW[game_].gap + ROW[game_].button_high) * float(ROW[game_].scale)});
  if (!cards.open) shown_.clear();
  seen_ = seen;
  on_ = on;
  there_ = motion::on() ? maths::toward(there_, seen, seconds / (seen ? DARKENS : CLEARS)) : seen;
  visible = there_ > 0;
  tint = WHITE.alpha(there_);
}

void CardDraw::take(size_t card, const Button& button) {
  if (!on_) return;
  if (field_cards::is_full(game_)) return card_swap_page::open(game_, card);
  Control& all = *above<RunOffers>();
  const Control* slot = all.find<Control>("FieldCardSlot_" + std::to_string(game_.gains.cards.slots.size()));
  if (!field_cards::choose(game_, card) || !slot) return;
  const Vec2 corner = all.to_own(button.on_screen().place());
  hud_look::fly_into(field_card_face::add(game_, all, {corner + Vec2(11, 11), {86, 86}}, field_card_data::all().cards[card]), *slot, FLIES);
}

void CardDraw::build() {
  shown_ = game_.gains.cards.offers;
  refreshes_ = game_.gains.cards.refreshes;
  remove_children();
  const Row& look = ROW[game_];
  add<Drawing>([middle = look.middle](Canvas& canvas) { soft_spot(canvas, {middle, 306}, {510, 300}, DUSK); });
  const float row = float(shown_.size()) * (WIDE + GAP) - GAP;
  Control& body = add<Control>();
  body.scale = Vec2(look.scale, look.scale);
  body.place({look.middle - row * float(look.scale) / 2, look.top, row, look.high});
  for (size_t i = 0; i < shown_.size(); i++) {
    const FieldCard& card = field_card_data::all().cards[shown_[i]];
    Button& button = named("CardOffer_" + card.id, hud_look::button(game_, body, Text(), {float(i) * (WIDE + GAP), 0, WIDE, look.high}, [this, which = shown_[i]] {
      take(which, *find<Button>("CardOffer_" + field_card_data::all().cards[which].id));
    }));
    field_card_face::offer(game_, button, card, colours_);
    rise(button, i);
  }
  add_buttons(row);
}

void CardDraw::add_buttons(float row) {
  const FieldCards& cards = game_.gains.cards;
  struct Press { const char* name; Text words, tip; float width; std::function<void()> act; bool disabled = false; int lost = 0; };  // `lost`: in Wood
  const Press all[] = {
      {"RefreshDraw", fill("REFRESH: %d", cards.refreshes), both("Other cards, at no cost", "สุ่มการ์ดชุดใหม่โดยไม่เสียไม้"), 134, [&game = game_] { field_cards::refresh_draw(game); }, cards.refreshes <= 0},
      {"CancelDraw", "CANCEL", both("These cards are gone and their Wood is lost, but you get one more refresh.",
          "การ์ดชุดนี้จะหายไปและไม่คืนไม้ แต่ได้สุ่มใหม่เพิ่ม 1 ครั้ง"), 110, [&game = game_] { field_cards::cancel_draw(game); }, false, cards.price},
      {"HideDraw", "HIDE", both("Choose later: these cards will wait", "เลือกทีหลังได้ การ์ดชุดนี้จะรออยู่"), 100, [&game = game_] { field_cards::hide_draw(game); }},
  };
  const Row& look = ROW[game_];
  Control& body = add<Control>();
  body.scale = Vec2(look.scale, look.scale);
  body.place({look.middle - row * float(look.scale) / 2, look.top + (look.high + look.gap) * float(look.scale), row, look.button_high});
  float x = (row - 376) / 2 + look.button_shift;
  for (const Press& one : all) {
    Button& button = named(one.name, hud_look::button(game_, body, one.words, {x, 0, one.width, look.button_high}, one.act, look.text));
    warm_glass::color_button(button, hud_look::box(colours_.card, colours_.rim, 1, 14, {colours_.shadow.alpha(0.2), 4, 2}));
    for (Look look : ALL_LOOKS) button.set_ink(look, colours_.text);
    button.shrinks = true;
    button.tip = one.tip;
    x += one.width + 16;
    button.disabled = one.disabled;
    if (one.lost) wood_tag(game_, button, {one.width - 46, -9, 62, 22}, exact(-one.lost));
  }
}

// ---- the button ----

ChooseCard::ChooseCard(Game& game) : game_(game) {
  name = "ChooseCard";
  const bool small = game.hud.room.small;
  place(CALL[game]);
  if (small) z = -1;                                   // its light falls behind its neighbours
  if (!small) hud_look::panel(*this, CALL_GROUND, hud_look::box(HONEY, WHITE, 2, 19, {HONEY_INK.alpha(0.35), 5, 2}));
  stage_ = &add<Control>();
  stage_->place({Vec2(), size});
  stage_->scale = Vec2(CALL_SCALE[game], CALL_SCALE[game]);
  stage_->position = small ? Vec2(size.x / 2 - CALL_MIDDLE * float(CALL_SCALE[game]), 0) : Vec2(-8, 2);
  light_ = &stage_->add<Drawing>([this](Canvas& canvas) { draw_light(canvas); });
  for (PictureArea*& card : cards_) {
    card = &game.picture(*stage_, "assets/ui/glass_ink_v085/actions/choose_card.png", {25, 2, 64, 64});
    card->pivot = {32, 60};
  }
  Control& words = small ? *stage_ : *this;
  Label& caption = game.heading(words, "Choose Card", CALL_WORDS[game], small ? 17 : 15, small ? rgb(0xfff5c9) : HONEY_INK).aligned(Across::CENTRE);
  if (small) {
    thai_wrap::fit(caption, 17, 16, 2);
    caption.outline = rgb(0x553a2a);
    caption.outline_width = 3;
  }
  if (!small) runtime_layout::register_layout(game, "choose_card", "Choose a run card", *this);
  price_ = &named("ChooseCardPrice", wood_tag(game, words, PRICE[game], exact(field_card_data::all().cost)));
  button_ = &named("ChooseCardWithWood", add<Button>());
  button_->place(small ? Rect(Vec2(), size) : Rect(0, 0, size.x, CALL_GROUND.bottom()));
  for (Look look : ALL_LOOKS) button_->set_style(look, BoxStyle::none());
  button_->tip = fill("Choose one run card for %d Wood", field_card_data::all().cost);
  button_->pressed.connect([&game] { field_cards::open_draw(game); });
  visible = false;
}

void ChooseCard::update(double seconds) {
  const bool can = field_cards::can_draw(game_) && !game_.gains.cards.open && !game_.gains.perks.open;
  if (can && !visible) {
    hud_look::settle(*this, {Vec2(), size});
    if (game_.sfx) game_.sfx->play("ui_card_appear");
  }
  visible = can;
  price_->visible = !game_.gains.cards.paid && !game_.gains.cards.free_draws;
  if (!can || game_.modal) return;                     // beneath a page it rests
  clock_ += seconds;
  near_ = maths::toward(near_, button_->hovered(), seconds * 6);
  rests_ = maths::toward(rests_, LevelChoice::comes_first(game_), seconds * 2);
  const double lift = 2.6 * std::sin(2.4 * clock_) * (1 - rests_) - 2 * near_;
  for (int i = 0; i < 2; i++) {
    cards_[i]->position = Vec2(i ? 31 : 19, 2 + lift);
    cards_[i]->rotation = (i ? 0.1 : -0.22) * (1 + 0.3 * near_);
  }
  light_->redraw();
}

void ChooseCard::draw_light(Canvas& canvas) const {
  const double strength = (0.85 + 0.15 * std::sin(2.4 * clock_)) * (1 - 0.75 * rests_) + 0.3 * near_;
  soft_dot(canvas, {57, 36}, {74, 74}, rgb(0x6a2340, 0.62));  // a dark ground first: on sand a pale light alone is lost
  soft_dot(canvas, {57, 36}, {52, 52}, rgb(0xffc046, std::min(1.0, strength)));
  for (int i = 0; i < 12; i++) {
    const double angle = maths::TURN * i / 12 + 0.35 * clock_;
    const float far = 56 + 5 * float(std::sin(3 * clock_ + i));
    const Vec2 ray[] = {Vec2(57, 36), Vec2(57, 36) + Vec2::at_angle(angle - 0.09, far), Vec2(57, 36) + Vec2::at_angle(angle + 0.09, far)};
    const Color ink[] = {rgb(0xfff3c4, 0.7 * strength), rgb(0xfff3c4, 0), rgb(0xfff3c4, 0)};
    canvas.polygon(ray, ink);
  }
}
