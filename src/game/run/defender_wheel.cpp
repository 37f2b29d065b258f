/*
 * Lays cards along a wide arc and slides them with a tween. fill() makes one slot for each hero
 * and arranges them at once; turn() and turn_to() set facing_ and emit `faced` immediately, while
 * position_ follows frame by frame through arrange(). places_ runs parallel to heroes_ and points
 * at children of cards_, so fill() replaces all three together.
 */
#include "game/run/defender_wheel.h"
#include "base/maths.h"
#include "game/hub/game.h"
#include "game/look/card_textures.h"
#include "game/look/icon_visual.h"
#include "game/look/light.h"
#include "game/look/rarity_ui.h"
#include "game/look/warm_glass.h"
#include "game/rules/player_profile.h"
#include "game/run/defender_card.h"
#include "game/sound/game_audio.h"

namespace {

constexpr Vec2 CARD{118, 176};
constexpr Rect FRAME{5, 7, 108, 164};                   // of the card within its picture: claws and wings stand out
constexpr float ARC = 2200, ARC_TOP = 70, STANDS_LOWER = 77;
constexpr double BETWEEN = 4.3, ROOM_IN_MIDDLE = 1;     // degrees
constexpr double GROWS = 0.75;                          // the card in the middle
constexpr double SEEN = 4.6, FADES_FROM = 2.75;         // cards beside the middle
constexpr float RAYS = 360, BELOW = 100;                // how far the light in the middle reaches, and how far beneath the row
constexpr float ROOM_ABOVE = 40;                        // for the light around the card in the middle
constexpr double TURN_SECONDS = 0.28;
constexpr Color STANDS_BACK{0.84, 0.86, 0.92};          // but in colour: grey is for those not owned

void add_shadow(Control& slot) {
  BoxStyle shadow = BoxStyle::flat(CLEAR, 7);
  shadow.filled = false;
  shadow.shadow = rgb(0x2c3f46, 0.42);
  shadow.shadow_size = 8;
  shadow.shadow_offset = {0, 3};
  slot.add<Drawing>([shadow](Canvas& canvas) { canvas.box(shadow, FRAME); });
}

// The drawing is handed back so that arrange() can fade it through its tint instead of drawing it
// anew.
Item& add_light(Control& slot, Color tone) {
  BoxStyle rim = BoxStyle::flat(warm_glass::GILT, 7);
  rim.shadow = rgb(0xffc65a, 0.95);
  rim.shadow_size = 12;
  return slot.add<Drawing>([=](Canvas& canvas) {
    soft_spot(canvas, CARD / 2, {100, 134}, tone.lighter(0.35).alpha(0.9));
    canvas.box(rim, FRAME.grown(1));
  });
}

}  // namespace

DefenderWheel::DefenderWheel(Game& game, Rect at) : game_(game) {
  name = "DefenderWheel";
  place(at);
  // Its light runs out over the whole page; the cards are cut off at its edge.
  const Vec2 heart{size.x / 2, 170}, foot{size.x / 2, 332};
  sun_ = &add<Item>();
  sun_->add<Drawing>([=](Canvas& canvas) {
    soft_spot(canvas, heart, {454, 168}, warm_glass::DARK ? rgb(0xffd98a, 0.3) : rgb(0xfff1c8));
    soft_spot(canvas, foot, {190, 30}, rgb(0x4a2f4f, 0.5));
  });
  // In the wheel's own coordinates. For a wheel at y = 92 and 388 high it starts at -91 and is 580
  // high; the heart is then given relative to that corner.
  const Rect page{0, 1 - at.y, size.x, at.y + size.y + BELOW};
  sunlight(*sun_, page, heart - page.place(), WHITE.alpha(warm_glass::DARK ? 0.25 : 0.9), {.count = 20, .reach = RAYS}, Blend::NORMAL);
  Control& row = add<Control>();
  // The clipped row starts higher and cards_ is moved down by as much, so slots still use the
  // wheel's coordinates. The middle card's top is at 323 - 308 = 15, and without this room its
  // light would be cut.
  row.place({0, -ROOM_ABOVE, size.x, size.y + ROOM_ABOVE});
  row.clips = true;
  cards_ = &row.add<Item>();
  cards_->position.y = ROOM_ABOVE;
}

void DefenderWheel::fill(std::vector<std::string> heroes, const std::string& facing) {
  // A running tween would go on arranging slots that are about to be removed.
  if (turning_) turning_->stop();
  cards_->remove_children();
  places_.clear();
  heroes_ = std::move(heroes);
  for (size_t i = 0; i < heroes_.size(); i++) places_.push_back(add_card(int(i)));
  const auto found = std::find(heroes_.begin(), heroes_.end(), facing);
  facing_ = found == heroes_.end() ? 0 : int(found - heroes_.begin());
  arrange(facing_);
  if (!heroes_.empty()) faced.emit(facing_);
}

DefenderWheel::Place DefenderWheel::add_card(int which) {
  const std::string& hero = heroes_[size_t(which)];
  const Value& assets = game_.content["heroes"][hero]["assets"];
  const bool owned = game_.profile->state["owned_heroes"].lists(hero);
  const std::string tier = owned ? game_.profile->current_card_tier(hero) : "common";
  // The picture of the tier, else the hero's general card.
  const std::string& file = assets["cards"][tier].text(assets["card"].text());

  Control& slot = named("DefenderSlot_" + std::to_string(which), cards_->add<Control>());
  slot.size = CARD;
  slot.pivot = {CARD.x / 2, CARD.y};
  add_shadow(slot);
  Item& light = named("DefenderGlow_" + hero, add_light(slot, rarity_ui::color(tier)));
  // Fitted to the width of the card at its largest, 118 * 1.75 = 206.5, so it need not be blown up
  // in the middle.
  PictureArea& card = named((owned ? "DefenderCard_" : "DefenderLocked_") + hero, rarity_ui::card(slot, card_textures::fit(file, CARD.x * (1 + GROWS)), tier, {Vec2(), CARD}));
  card.fit = Canvas::STRETCH;
  if (owned) {
    // Presses and drags of an owned card are handled there; a locked one, below, only turns the
    // wheel to itself.
    card.attach<DefenderCard>(game_, hero);
    return {&slot, &light, &card, true};
  }
  card.material = materials::grey(0.75);
  card.pointer = Pointer::STOP;
  card.cursor = Cursor::HAND;
  card.on_input([this, which](const InputEvent& event) {
    const bool pressed = event.kind == InputEvent::PRESS && event.button == PointerButton::LEFT;
    if (pressed) turn_to(which);
    return pressed;
  });
  icon_visual::shadow(game_.picture(slot, "assets/ui/imagegen_v0769/base/lock.png", {41, 100, 36, 36}));
  return {&slot, &light, &card, false};
}

// ---- turning ----

bool DefenderWheel::input(const InputEvent& event) {
  if (event.kind != InputEvent::WHEEL || event.wheel == 0) return false;
  turn(event.wheel > 0 ? -1 : 1);
  return true;
}

void DefenderWheel::turn(int step) {
  // Counts from facing_, not position_, so quick steps add up during a turn. With 7 cards, one
  // step on from 6 leads to 0.
  if (!heroes_.empty()) turn_to(int(maths::wrap(int64_t(facing_ + step), int64_t(heroes_.size()))));
}

void DefenderWheel::turn_to(int which) {
  if (which < 0 || size_t(which) >= heroes_.size()) return;
  if (which != facing_ && game_.sfx) game_.sfx->play("ui_hero_switch");
  facing_ = which;
  // The cards move beneath a resting pointer; with this note DefenderCard does not take that for
  // interest in its lore.
  pointer_rests_ = tree().pointer();
  if (turning_) turning_->stop();
  turning_ = tween(*this);
  // The goal may lie outside the row: with 10 cards, from 9 to 0 runs from 9 to 10, and the next
  // step wraps it back to 0.
  turning_->value(position_, position_ + offset(which), TURN_SECONDS, [this](double position) { arrange(position); }, Ease::CUBIC_OUT);
  turning_->call([this] { position_ = maths::wrap(position_, double(heroes_.size())); });
  faced.emit(which);
}

bool DefenderWheel::turned_under_pointer() {
  constexpr float TREMBLES = 6;                         // pixels
  if (pointer_rests_ && pointer_rests_->distance(tree().pointer()) > TREMBLES) pointer_rests_.reset();
  return pointer_rests_.has_value();
}

// Shifting by half the row before and after the wrap gives the shorter way: with 10 cards at
// position 9, card 0 gets wrap(-4, 10) - 5 = 1.
double DefenderWheel::offset(int which) const {
  const double all = double(heroes_.size());
  return all <= 1 ? 0 : maths::wrap(which - position_ + all / 2, all) - all / 2;
}

void DefenderWheel::arrange(double position) {
  position_ = position;
  double sunny = 0;
  for (int i = 0; i < int(places_.size()); i++) {
    const Place& place = places_[size_t(i)];
    const double beside = offset(i), far = std::abs(beside), near = maths::clamp(1 - far, 0.0, 1.0);
    // A neighbour stands at 4.3 + 1 = 5.3 degrees, some 203 pixels aside; the next at 9.6 degrees,
    // only about 164 further, which leaves room for the large card.
    const double angle = (BETWEEN * beside + ROOM_IN_MIDDLE * maths::clamp(beside, -1.0, 1.0)) / 360 * maths::TURN;
    const Vec2 foot{size.x / 2 + ARC * std::sin(angle), ARC_TOP + ARC * (1 - std::cos(angle)) + CARD.y + STANDS_LOWER * near};
    Control& slot = *place.slot;
    slot.position = foot - slot.pivot;
    slot.rotation = angle;
    slot.scale = Vec2(1, 1) * (1 + GROWS * near);
    slot.visible = far < SEEN;
    // From 10 in the middle down to 5 at the edge of sight, so nearer cards cover farther ones and
    // the page's arrows, at 20, stay above.
    slot.z = 10 - int(std::round(far));
    // Full up to 2.75 cards from the middle and gone at 3.75, before SEEN hides the slot.
    slot.tint = WHITE.alpha(maths::clamp(1 + FADES_FROM - far, 0.0, 1.0));  // the row ends softly
    place.light->tint = WHITE.alpha(place.owned ? near : 0);
    if (place.owned) place.card->tint = STANDS_BACK.mix(WHITE, near);
    if (place.owned) sunny += near;
  }
  // Half way between two owned cards their shares add up to 1, so the sun does not flicker while
  // turning; facing a locked card it sinks to 0.35.
  sun_->tint = WHITE.alpha(std::min(1.0, 0.35 + sunny));
}
