/*
 * Shows a face-down card whose back the player drags off, then turns it face up with light that
 * depends on its tier. Dragging sets an offset and the lift that follows from it; update eases
 * both back after release, and place_top carries them over to the child controls. Drag, key and
 * page all open it through reveal, which flies the back away and ends in turn_up; reveal_instant
 * goes there directly. enter builds the child controls, so it has to run before a card is opened.
 */
#include "game/gacha/reveal_card.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "engine/tree/tween.h"
#include "game/goods/card_light.h"
#include "game/look/rarity_ui.h"
#include "game/rules/tiers.h"

namespace {

constexpr int REST_Z = 2, HELD_Z = 10;          // its light lies one below it, so beneath all other cards
constexpr double FULL = 0.8, ENOUGH = 0.6;      // pulled so far, in heights of the card, lift is 1; and from which lift on letting go opens
constexpr double FLIES = 0.12, FLASHES = 0.15;  // seconds
constexpr double HIDDEN = 0.25;                 // so long a precious face stays white: what plays over the page is to tell first who it is
constexpr double WIDE = 16.0 / 9;               // of the clips of light

float corner(const Control& card) { return std::round(card.size.x * 0.085f); }

// All colours in turn, each for a moment: the light of a closed card does not tell which of the three it is.
Material back_glow(Vec2 card, float around, float radius) {
  // The area is the card plus `around` on each side, and p is measured from its middle. `around`
  // must therefore equal the margin by which add_lights grows the area, or the light would miss
  // the card's edge. The glow has faded out at d = 14 * 2.7 = 37.8, within that margin of 62.
  return Material::of("card_back_glow", "vec2 card = vec2(120.0, 180.0); float around = 60.0; float radius = 10.0; float now = 0.0", R"(
    vec2 p = (uv - 0.5) * (card + 2.0 * around);
    float d = beyond_box(p, card, radius), beat = 0.88 + 0.12 * sin(3.0 * now);
    vec3 hues = clamp(abs(fract(2.0 * now + vec3(0.0, 0.6667, 0.3333)) * 6.0 - 3.0) - 1.0, 0.0, 1.0) * 0.55 + 0.45;
    vec3 sky = vec3(0.424, 0.784, 1.0), violet = vec3(0.718, 0.486, 1.0), gold = vec3(1.0, 0.812, 0.353);
    float t = mod(now, 4.0), next = smoothstep(0.4, 1.0, fract(t));
    vec3 ink = t < 1.0 ? mix(sky, violet, next) : t < 2.0 ? mix(violet, gold, next) : t < 3.0 ? mix(gold, hues, next) : mix(hues, sky, next);
    float light = (1.0 - pow(1.0 - 0.052 * beat, clamp(14.0 - d / 2.7, 0.0, 13.0))) * step(0.0, d);
    light = max(light, 0.75 * beat * clamp(1.6 - abs(d - 2.2), 0.0, 1.0));
    // Twelve stars circle it; only the nearest can be seen from here.
    float far = 0.48 * length(card), a = atan(p.y, p.x) - 0.14 * now, i = floor(a / 0.5235988 + 0.5), at = i * 0.5235988 + 0.14 * now;
    vec2 s = abs(p - (far + 5.0 * sin(2.0 * now + i)) * vec2(cos(at), sin(at)));
    float star = clamp(1.5 * (1.0 - (sqrt(s.x) + sqrt(s.y)) / sqrt(6.0 + 2.5 * sin(3.0 * now + i * 2.0))), 0.0, 1.0);
    return vec4(mix(ink, vec3(1.0), star * 0.8), color.a * max(light, star * 0.95));)")
      .set("card", card).set("around", around).set("radius", radius);
}

// The colours under a back that is being pulled.
Color squeeze_ink(double clock, double offset) {
  constexpr Color LIGHTS[] = {rgb(0xffcf5a), rgb(0xb77cff), rgb(0x6cc8ff), rgb(0xff7ad9)};
  // From 0 to 4 each colour blends into the next and the last into the first: 3.25 is LIGHTS[3]
  // with a quarter of LIGHTS[0]. From 4 to 5 it runs through the hues.
  const double t = maths::wrap(1.3 * clock + offset + 0.6 * std::sin(2.7 * clock + 3.1 * offset), 5);
  const size_t which = size_t(t);
  if (which >= 4) return Color::hsv(0.8 * clock + offset, 0.5, 1);
  return LIGHTS[which].mix(LIGHTS[(which + 1) % 4], t - double(which));
}

// Painted from the outside in, so the four faint rings add up towards the card's edge. The beams
// come last, over the fill; more lift makes them longer and brighter.
void draw_squeeze(Canvas& canvas, Vec2 size, float radius, double clock, double lift) {
  constexpr int BEAMS = 10, RINGS = 4;
  const Rect card(Vec2(), size);
  const double flicker = 0.85 + 0.15 * std::sin(37 * clock) * std::sin(23 * clock + 1.3);
  for (int k = RINGS; k > 0; k--) canvas.box(BoxStyle::flat(squeeze_ink(clock, 0.5 * k).alpha(0.05 * (0.4 + lift) * flicker), radius + 12), card.grown(5 * k));
  canvas.box(BoxStyle::flat(squeeze_ink(clock, 0).alpha(0.9), radius), card);
  canvas.box(BoxStyle::flat(WHITE.alpha(0.3 * flicker), radius), card.grown(-0.12 * size.x));
  for (int i = 0; i < BEAMS; i++) {
    const double angle = maths::TURN * i / BEAMS + 0.9 * clock + 0.3 * std::sin(5 * clock + i), half = 0.07 + 0.05 * std::sin(9 * clock + i);
    const double reach = size.length() * (0.45 + 0.35 * lift) * (0.75 + 0.25 * std::sin(13 * clock + 2.1 * i));
    const Color ink = squeeze_ink(clock, 0.71 * i).alpha((0.12 + 0.18 * lift) * flicker);
    const Vec2 beam[] = {card.middle(), card.middle() + Vec2::at_angle(angle - half, reach), card.middle() + Vec2::at_angle(angle + half, reach)};
    const Color inks[] = {ink, ink.alpha(0), ink.alpha(0)};
    canvas.polygon(beam, inks);
  }
}

Picture back_of(const std::string& tier) {
  return pictures::load(tiers::place(tier) < tiers::place("rare") ? "assets/gems/v080/card_back.png" : "assets/gems/v080/card_back_rare.png");
}

}  // namespace

RevealCard::RevealCard(Rect at, std::string tier_id, Picture face, std::string of_hero) : tier(std::move(tier_id)), hero(std::move(of_hero)), front(std::move(face)) {
  place(at);
  pivot = at.size() / 2;
  pointer = Pointer::STOP;
  cursor = Cursor::HAND;
  focusable = true;
  z = REST_Z;
}

bool RevealCard::precious() const { return tiers::place(tier) >= tiers::place("sr"); }

void RevealCard::enter() {
  if (art_) return;
  if (precious()) add_lights();
  // A precious card has a second back underneath, so pulling does not give its face away; a plain
  // one lets the face be seen. The parts are added from the bottom up: this, squeeze light, back,
  // flash.
  bottom_ = &named("BottomCard", add<PictureArea>(precious() ? back_of(tier) : front, Canvas::STRETCH));  // it shines through the light
  if (precious()) {
    squeeze_ = &named("SqueezeLight", add<Drawing>([this](Canvas& canvas) { draw_squeeze(canvas, size, corner(*this), clock_, lift_); }));
    squeeze_->visible = false;
  }
  art_ = &add<PictureArea>(back_of(tier), Canvas::STRETCH);
  flash_ = &named("OpenFlash", add<Panel>(BoxStyle::flat(Color(1, 0.96, 0.84), corner(*this))));
  for (Control* part : {static_cast<Control*>(bottom_), static_cast<Control*>(art_), static_cast<Control*>(flash_)}) {
    part->place({Vec2(), size});
    part->pivot = size / 2;
  }
  bottom_->visible = flash_->visible = false;
}

void RevealCard::add_lights() {
  constexpr float AROUND = 62;
  glow_ = &named("BackGlow", add<ColorArea>(WHITE));
  glow_->place(Rect(Vec2(), size).grown(AROUND));
  glow_->material = back_glow(size, AROUND, corner(*this));
  glow_->visible = false;
  flicker_ = &add<Flipbook>(flipbook::FLICKER, Flipbook::BACK_AND_FORTH);
  for (Control* light : {static_cast<Control*>(glow_), static_cast<Control*>(flicker_)}) light->z = -1;
}

// ---- what the player does ----

bool RevealCard::input(const InputEvent& event) {
  // This also ends a drag that has just opened the card: its later moves and its release are no
  // longer used.
  if (!closed()) return false;
  const bool left = event.button == PointerButton::LEFT;
  if (event.kind == InputEvent::KEY_DOWN && (event.key == Key::ENTER || event.key == Key::SPACE)) {
    if (!event.repeated) reveal();
    return true;
  }
  if (event.kind == InputEvent::PRESS && left) {
    holding_ = true;
    held_at_ = event.at;
    z = HELD_Z;
    return true;
  }
  if (!holding_) return false;
  if (event.kind == InputEvent::MOVE) {
    pull(to_own(event.at) - to_own(held_at_));
    if (lift_ >= 1) pull_away();
    return true;
  }
  if (event.kind != InputEvent::RELEASE || !left) return false;
  holding_ = false;
  // 0.6 of a full pull is 0.48 heights, or 86.4 units on a card 180 high. A tap sets the lift to
  // 0.2 / 0.8 = 0.25, and update lets it sink again.
  if (lift_ >= ENOUGH) pull_away();
  else if (lift_ < 0.05) pull({0, -0.2f * size.y});  // a tap lifts it a little: so that is how it opens
  return true;
}

// Only a drag comes through here: opening by key or by the page does not emit `pulled`. It goes
// out while the back still flies, before `revealed`.
void RevealCard::pull_away() {
  reveal();
  pulled.emit();
}

void RevealCard::pull(Vec2 offset) {
  offset_ = offset;
  // On a card 180 high, a pull of 72 gives 72 / 144 = 0.5.
  lift_ = std::min(1.0, offset.length() / (FULL * size.y));
}

// ---- how it moves ----

void RevealCard::update(double seconds) {
  clock_ += seconds;
  if (glow_) glow_->visible = ready_to_open && !opened_;
  if (glow_ && glow_->visible && beat_.due()) glow_->material.set("now", std::fmod(clock_, 3600));  // also while all else on the table lies still
  // During the flight the tween in reveal moves the back; easing it home here would work against
  // that.
  if (opened_ || revealing_ || lift_ <= 0) return;
  if (!holding_) {
    // At 60 frames a second this takes off about 23% each frame. The cap keeps a very long frame
    // from throwing the back past its place.
    pull(offset_ * (1 - std::min(1.0, 14 * seconds)));
    // Shrinking by a share never quite reaches zero, so the rest is dropped here. place_top still
    // runs once with lift 0, which hides the light beneath.
    if (lift_ < 0.01) {
      pull({});
      z = REST_Z;
    }
  }
  place_top();
}

void RevealCard::place_top() {
  const bool lifted = lift_ > 0 && !opened_;
  bottom_->visible = lifted;
  if (squeeze_) {
    squeeze_->visible = lifted;
    squeeze_->redraw();
  }
  if (flicker_ && lifted != flicker_->playing()) {
    const Vec2 reach = Vec2(WIDE, 1) * (2 * size.y);
    flicker_->place({size / 2 - reach / 2, reach});
    if (lifted) flicker_->play();
    else flicker_->stop();
  }
  if (flicker_) flicker_->tint = WHITE.alpha(0.45 + 0.55 * lift_);
  // The shake grows with the square of the lift: 0.55 at half, 2.2 at full.
  const Vec2 shake = holding_ ? Vec2(std::sin(55 * clock_), std::cos(47 * clock_)) * (2.2 * lift_ * lift_) : Vec2();
  art_->position = offset_ + shake;
  art_->rotation = 0.12 * std::clamp(offset_.x / size.x, -1.0f, 1.0f);
}

void RevealCard::reveal() {
  if (!closed()) return;
  holding_ = false;
  revealing_ = true;
  z = HELD_Z;
  // The back flies on the way it was pulled, or straight up if it has hardly moved, until it is
  // 1.1 heights from its place.
  const Vec2 from = offset_, way = from.length() > 1 ? from.unit() : Vec2(0, -1), to = way * (1.1 * size.y);
  tween(*this).value(0, 1, FLIES, [this, from, to](double done) {
    // reveal_instant may have opened the card in the meantime; going on would push the face out of
    // place.
    if (opened_) return;
    offset_ = from.mix(to, done);
    lift_ = 1;
    place_top();
  }, Ease::QUAD_OUT).call([this] {
    if (opened_) return;
    const double hidden = precious() ? HIDDEN : 0;
    // The flash must cover the card before turn_up puts the face in, or a precious face would show
    // before its `hidden` seconds are over.
    flash_->visible = true;
    flash_->tint = WHITE;
    tween(*flash_).wait(hidden).fade(*flash_, 0, FLASHES).call([this] { flash_->visible = false; });
    turn_up(hidden);
  });
}

void RevealCard::reveal_in_turn(const std::vector<RevealCard*>& cards, double apart) {
  double at = 0;
  for (RevealCard* card : cards) {
    // Open cards take no turn: if the second and fourth of five are open, the others start at 0, 1
    // and 2 times `apart`.
    if (card->opened()) continue;
    if (at > 0) after(*card, at, [card] { card->reveal(); });
    else card->reveal();
    at += apart;
  }
}

void RevealCard::reveal_instant() { if (!opened_) turn_up(0); }

// Three steps of light: none for plain cards, a halo in the colour of SR and SSR, a wider one for UR.
void RevealCard::add_halo() {
  const bool ur = tier == "ur";
  if (tier != "ssr") flicker_->dye(card_glow(tier));
  BoxStyle light = BoxStyle::flat(CLEAR, corner(*this));
  // Only the shadow is drawn. On a card 120 wide it is 31.2 for UR and 21.6 for the others.
  light.filled = false;
  light.shadow = card_glow(tier).alpha(0.85);
  light.shadow_size = size.x * (ur ? 0.26f : 0.18f);
  Panel& halo = add<Panel>(light);
  halo.place(Rect(Vec2(), size).grown(-2));
  halo.z = -1;
}

// The face is where the back was. Its own light, which tells how rare it is, waits for `hidden` seconds.
void RevealCard::turn_up(double hidden) {
  holding_ = revealing_ = false;
  // Set before place_top, which reads opened_ to hide the squeeze light and stop the clip.
  // ready_to_open is set as well because reveal_instant does not wait for it.
  ready_to_open = opened_ = true;
  pull({});
  place_top();
  z = REST_Z;
  focusable = false;
  cursor = Cursor::ARROW;
  art_->picture = front;
  if (glow_) glow_->visible = false;
  if (flicker_) {
    const Vec2 reach = Vec2(WIDE, 1) * (1.5 * size.y);
    flicker_->place({size / 2 - reach / 2, reach});
    flicker_->tint = WHITE.alpha(0.6);
    flicker_->play();
  }
  if (precious() && hidden > 0) after(*this, hidden, [this] { add_halo(); });
  else if (precious()) add_halo();
  if (tier == "ur") rarity_ui::run_through_hues(*art_);
  // Comes last, so listeners find the card open and its face in place. Both ways into turn_up
  // check opened_ first, which keeps this to one time.
  revealed.emit();
}
