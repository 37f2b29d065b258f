#include "game/gacha/card_ring.h"
#include <cmath>
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/look/card_textures.h"
#include "game/look/light.h"
#include "game/look/pages.h"
#include "game/look/rarity_ui.h"
#include "game/look/warm_glass.h"
#include "game/rules/game_data.h"

namespace {

constexpr double TURNS_AFTER = 3.2, SPEED = 7;  // seconds; how much of the way it goes in one
constexpr float PER_CARD = 90, IS_DRAG = 8;     // of the pointer's way
constexpr double SMALLEST = 0.3, REACH = 0.42, BLUR = 6;
constexpr int ARROWS_Z = 120;

// Cards farther back are out of focus. A spiral of looks, each at a smaller copy so that they leave no gaps: rings would leave a pattern.
Material out_of_focus() {
  return Material::of("pool_depth", "float blur = 0.0; vec2 rect_size = vec2(180.0, 255.0)", R"(
    const int LOOKS = 10;
    vec2 r = vec2(blur, blur * rect_size.x / rect_size.y);
    float halved = log2(max(0.5 * blur / texel.x, 1.0));
    vec4 sum = vec4(0.0);
    for (int i = 0; i < LOOKS; i++) {
      float a = 2.39996 * float(i), far = sqrt((float(i) + 0.5) / float(LOOKS));
      sum += picture(uv + vec2(cos(a), sin(a)) * r * far, halved);
    }
    return vec4(sum.rgb / max(sum.a, 0.001), sum.a / float(LOOKS) * color.a);)")
      .set("rect_size", CardRing::CARD);
}

// The same for those in front, as long as they stand there: without a graphics card nothing of a program is left out.
Material in_focus() {
  static const Material made = Material::of("pool_front", "", "return color;");
  return made;
}

}  // namespace

void CardRing::configure(Pages& game, const Value& pool) {
  clips = true;
  clip_radius = 18;
  pointer = Pointer::STOP;
  cursor = Cursor::HAND;
  focusable = true;
  const Vec2 front = size / 2;
  add<Drawing>([front](Canvas& canvas) {        // whoever stands in front stands in light
    canvas.glow(front, 250, rgb(0xfff0fb, 1), rgb(0xffe3f6, 0));
    soft_spot(canvas, {front.x, front.y + 140}, {200, 20}, rgb(0x5a3a9a, 0.5));
  });
  sunlight(*this, {Vec2(), size}, front, WHITE.alpha(0.9), {22, 330, 0.55f}, Blend::NORMAL);
  const Value heroes = game_data::read_all()["heroes"];
  for (const Value& hero : pool.items()) {
    const std::string file = heroes[hero.text()]["assets"]["cards"]["ur"].text();
    PictureArea& card = named("GachaPool_" + hero.text() + "_ur", add<PictureArea>(card_textures::fit(file, CARD.x)));
    card.size = CARD;
    card.pivot = CARD / 2;
    cards_.push_back(&card);
    behind_.push_back(out_of_focus());
  }
  for (bool right : {false, true}) add_arrow(game, right);
  arrange();
}

void CardRing::add_arrow(Pages& game, bool right) {
  constexpr float SIDE = 44;
  Button& arrow = named(right ? "GachaPoolNext" : "GachaPoolPrevious", game.button(*this, right ? Text("›") : Text("‹"), {right ? size.x - SIDE - 8 : 8, (size.y - SIDE) / 2, SIDE, SIDE}, {}));
  BoxStyle style = BoxStyle::flat(WHITE.alpha(0.95), SIDE / 2);
  style.shadow = rgb(0x4a2f78, 0.35);
  style.shadow_size = 9;
  style.shadow_offset = {0, 3};
  warm_glass::color_button(arrow, style);
  arrow.tip = Text();
  arrow.focusable = false;
  arrow.z = ARROWS_Z;
  arrow.pressed.connect([this, right] { advance(right ? 1 : -1); });
}

double CardRing::around(double offset) const {
  const double count = double(cards_.size());
  return maths::wrap(offset + count / 2, count) - count / 2;
}

void CardRing::arrange() {
  for (size_t i = 0; i < cards_.size(); i++) {
    PictureArea& card = *cards_[i];
    const double offset = around(double(i) - position_), angle = maths::TURN * offset / double(cards_.size()), near = (std::cos(angle) + 1) / 2;
    const double scale = SMALLEST + (1 - SMALLEST) * near * near * near;
    card.scale = Vec2(scale, scale);
    card.position = Vec2(size.x / 2 + REACH * size.x * std::sin(angle), size.y / 2) - card.pivot;
    card.z = int(maths::round(near * 100));
    card.tint = WHITE.mix(rgb(0xcfc2ff), 0.8 * (1 - near)).alpha(0.55 + 0.45 * near);
    const double blur = maths::clamp(std::abs(offset) - 1, 0.0, 1.0);
    card.material = blur > 0 ? behind_[i].set("blur", BLUR * blur / std::max(1.0, CARD.x * scale)) : in_focus();
  }
}

void CardRing::advance(int step) {
  if (cards_.size() < 2) return;
  target_ = std::round(target_) + step;
  rested_ = 0;
}

void CardRing::update(double seconds) {
  if (cards_.size() < 2 || !shown()) return;
  if (std::abs(target_ - position_) > 0.001) {
    position_ += (target_ - position_) * std::min(1.0, SPEED * seconds);
    arrange();
  }
  if (!held_ && (rested_ += seconds) >= TURNS_AFTER) advance();
}

// ---- what the player does ----

int CardRing::card_at(Vec2 place) const {
  int found = -1;
  for (size_t i = 0; i < cards_.size(); i++) {
    const PictureArea& card = *cards_[i];
    if (card.bounds().has(card.local().inverse() * place) && (found < 0 || card.z > cards_[size_t(found)]->z)) found = int(i);
  }
  return found;
}

void CardRing::let_go(bool chooses) {
  if (!std::exchange(held_, false)) return;
  rested_ = 0;
  const int card = !moved_ && chooses ? card_at(pointer_) : -1;
  if (card >= 0) target_ += around(card - target_);
  target_ = std::round(target_);
}

bool CardRing::input(const InputEvent& event) {
  const bool left = event.button == PointerButton::LEFT;
  if (event.kind == InputEvent::KEY_DOWN && (event.key == Key::LEFT || event.key == Key::RIGHT)) {
    advance(event.key == Key::LEFT ? -1 : 1);
    return true;
  }
  if (cards_.size() < 2) return false;
  pointer_ = to_own(event.at);
  if (event.kind == InputEvent::PRESS && left) {
    held_ = true;
    moved_ = false;
    held_at_ = pointer_.x;
    held_target_ = float(target_);
    return true;
  }
  if (event.kind == InputEvent::MOVE && held_) {
    moved_ = moved_ || std::abs(pointer_.x - held_at_) > IS_DRAG;
    if (moved_) target_ = held_target_ - (pointer_.x - held_at_) / PER_CARD;
    return true;
  }
  if (event.kind != InputEvent::RELEASE || !left || !held_) return false;
  let_go(true);
  return true;
}
