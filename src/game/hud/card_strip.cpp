#include "game/hud/card_strip.h"
#include <algorithm>
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/fight/battle.h"
#include "game/fight/gains/run_gains.h"
#include "game/fight/maps/mission_layout.h"
#include "game/fight/maps/runtime_layout.h"
#include "game/hub/game.h"
#include "game/hud/field_card_face.h"
#include "game/look/light.h"
#include "game/look/ui_fonts.h"
#include "game/sound/game_audio.h"

namespace {

constexpr float SIDE = 56, GAP = 7, EDGE = 7, HIGH = 70;
constexpr float WIDEST = 511;
constexpr double LEAVES = 0.8;
constexpr const char* LAYOUT = "card_strip";
constexpr Color GOLD = rgb(0xffcc52), LIGHT = rgb(0xfff7db);

constexpr Rect EMPTY{12, SIDE - 9, SIDE - 24, 5};     // all that is seen of a slot without a card: monsters walk behind it

Rect slot_at(size_t place) { return {EDGE + (SIDE + GAP) * float(place), EDGE, SIDE, SIDE}; }

}  // namespace

CardStrip::CardStrip(Game& game, const HudColours& colours) : game_(game), colours_(colours) {
  name = "FieldCardStrip";
  position = LOWER_RIGHT[game];
  runtime_layout::register_layout(game, LAYOUT, "Run cards (expandable)", *this);
  build();
}

void CardStrip::update(double) {
  const FieldCards& cards = game_.gains.cards;
  visible = battle::on(game_);
  if (shown_ != cards.slots || capacity_ != cards.capacity || drawing_ != cards.open) build();
  for (Count& count : counts_) {
    const int seen = cards.seen[count.card];
    if (std::exchange(count.shown, seen) == seen) continue;
    count.label->text = fill(exact("%d/%d"), seen, field_card_data::all().cards[count.card].kills);
    const bool small = game_.hud.room.small;
    hud_look::fit(*count.label, small ? 19 : 12, small ? 16 : 7);
  }
}

void CardStrip::build() {
  const FieldCards& cards = game_.gains.cards;
  const std::vector<size_t> before = std::exchange(shown_, cards.slots);
  capacity_ = cards.capacity;
  drawing_ = cards.open;
  counts_.clear();
  const float scrolled = more_ ? more_->offset().x : 0;
  if (body_) body_->remove();                          // whatever is leaving stays
  const float all = float(capacity_) * (SIDE + GAP) - GAP + 2 * EDGE, wide = std::min(all, WIDEST);
  position += size - Vec2(wide, HIGH);                 // its lower right corner stays
  size = {wide, HIGH};
  const Value own = mission_layout::saved(game_, LAYOUT);
  if (!own.empty()) runtime_layout::put(game_, *this, own);
  body_ = &hud_look::panel(*this, {0, 0, wide, HIGH}, BoxStyle());
  const size_t lit = std::min(shown_.size() + drawing_, size_t(capacity_));  // the glass lies under cards alone
  const BoxStyle glass = hud_look::box(colours_.dark ? rgb(0x1d2328, 0.5) : WHITE.alpha(0.3), WHITE.alpha(colours_.dark ? 0.25 : 0.7), 1, 16);
  if (lit) hud_look::panel(*body_, {0, 0, std::min(wide, slot_at(lit - 1).right() + EDGE), HIGH}, glass);
  Control* slots = body_;
  if (all > wide) {
    Scroll& more = named("FieldCardScroll", body_->add<Scroll>(false, true));
    more.place({0, 0, wide, HIGH});
    more.bar = Scroll::NEVER;
    slots = &more.content();
    slots->size = {all, HIGH};
    more.set_offset({scrolled, 0});
    more_ = more;
  }
  for (size_t i = 0; i < size_t(capacity_); i++) add_slot(*slots, i);
  if (more_ && shown_.size() > before.size()) more_->show(*slots->find<Control>("FieldCardSlot_" + std::to_string(shown_.size() - 1)));
  bool heard = false;
  for (size_t i = 0; i < before.size(); i++) {
    if (std::find(cards.kept.begin(), cards.kept.end(), before[i]) == cards.kept.end() || std::find(shown_.begin(), shown_.end(), before[i]) != shown_.end()) continue;
    add<CardLeaves>(game_, slot_at(i).moved({-scrolled, 0}), before[i]);
    if (!std::exchange(heard, true) && game_.sfx) game_.sfx->play("ui_card_stored");
  }
}

void CardStrip::add_slot(Node& body, size_t index) {
  const Rect at = slot_at(index);
  if (index >= shown_.size()) {
    const bool next = drawing_ && index == shown_.size();  // where the drawn card will go
    const Color dim = colours_.dark ? rgb(0x1d2328, 0.35) : WHITE.alpha(0.22);
    Panel& slot = hud_look::panel(body, at, next ? hud_look::box(dim, rgb(0xffd45e), 3, 10, {rgb(0xffb52e, 0.8), 12}) : BoxStyle());
    slot.name = "FieldCardSlot_" + std::to_string(index);
    if (!next) hud_look::panel(slot, EMPTY, hud_look::box(dim, WHITE.alpha(0.55), 1, 2.5));
    return;
  }
  const FieldCard& card = field_card_data::all().cards[shown_[index]];
  Panel& face = field_card_face::add(game_, body, at, card);
  face.name = "FieldCardSlot_" + std::to_string(index);
  field_card_face::attach_tip(game_, face, card);
  if (!card.kills) return;
  Label& count = named("StackCount", game_.label(face, Text(), {4, 34, 48, 18}, 12)).aligned(Across::CENTRE);
  ui_fonts::item_count(count);
  counts_.push_back({&count, card.place, -1});
}

// ---- a card leaves ----

CardLeaves::CardLeaves(Game& game, Rect slot, size_t card) {
  name = "CardLeaves";
  place(slot);
  z = 20;
  Panel& ghost = field_card_face::add(game, *this, Rect(Vec2(), slot.size()).grown(-3), field_card_data::all().cards[card]);
  ghost.pivot = ghost.size / 2;
  ghost_ = &ghost;
}

void CardLeaves::update(double seconds) {
  age_ += seconds;
  const double t = age_ / LEAVES;
  if (t >= 1) return remove();
  const double shine = 1 + 0.9 * (1 - maths::smoothstep(0, 0.45, t));
  ghost_->tint = Color(shine, shine, 0.9 * shine, 1 - maths::smoothstep(0.12, 0.7, t));
  const double grown = 1 + 0.1 * maths::smoothstep(0, 0.6, t);
  ghost_->scale = Vec2(grown, grown);
  ghost_->shift = {0, -6 * maths::smoothstep(0.1, 0.8, t)};
  redraw();
}

void CardLeaves::draw(Canvas& canvas) {
  const double t = age_ / LEAVES, fade = 1 - maths::smoothstep(0.35, 1, t);
  const Vec2 middle = size / 2;
  soft_dot(canvas, middle, Vec2(1, 1) * size.x * maths::mix(0.6, 1.0, maths::smoothstep(0, 0.5, t)), GOLD.alpha(0.8 * fade));
  const float half = size.x * 0.32f * float(1 - 0.5 * t), top = middle.y - size.y * float(maths::mix(0.4, 1.3, maths::smoothstep(0, 0.6, t)));
  const Vec2 beam[] = {{middle.x - half, middle.y + size.y * 0.42f}, {middle.x + half, middle.y + size.y * 0.42f}, {middle.x + half * 0.4f, top}, {middle.x - half * 0.4f, top}};
  const Color ink[] = {LIGHT.alpha(0.55 * fade), LIGHT.alpha(0.55 * fade), LIGHT.alpha(0), LIGHT.alpha(0)};
  canvas.polygon(beam, ink);
  const double u = maths::smoothstep(0, 0.7, t);
  canvas.ring(middle, size.x * float(maths::mix(0.3, 0.75, u)), float(maths::mix(3.0, 0.8, u)), GOLD.alpha(0.9 * (1 - u)));
  for (int i = 0; i < 12; i++) {
    const double life = (age_ - 0.12 * maths::sine_hash(i * 7.1)) / (0.85 * LEAVES);
    if (life <= 0 || life >= 1) continue;
    const Vec2 at = middle + Vec2::at_angle(maths::TURN * i / 12 + 0.5 * maths::sine_hash(i * 3.3), (34 + 36 * maths::sine_hash(i * 5.7)) * life) - Vec2(0, 14 * life);
    star(canvas, at, 2 * (2.5 + 2.5 * maths::sine_hash(i)) * (1 - 0.6 * life), GOLD.mix(LIGHT, 0.5).alpha(1 - life));
  }
}
