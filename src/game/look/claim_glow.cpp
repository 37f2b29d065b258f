#include "game/look/claim_glow.h"
#include <cmath>
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/look/ui_theme.h"

namespace {

constexpr float RADIUS = 13;
constexpr Color HALO{1, 0.88, 0.43}, SPARKLE{1, 0.95, 0.65, 0.9};
constexpr double BREATH = 3.2, LAPS_PER_SECOND = 0.15;

// A point that runs clockwise around a rectangle, from its upper left corner.
Vec2 around(Vec2 size, double share) {
  float d = float(share) * 2 * (size.x + size.y);
  if (d < size.x) return {d, 0};
  if (d < size.x + size.y) return {size.x, d - size.x};
  if (d < 2 * size.x + size.y) return {2 * size.x + size.y - d, size.y};
  return {0, 2 * (size.x + size.y) - d};
}

// The plain style in green; only its room for the text stays.
BoxStyle ripe_style(Look look, const BoxStyle& plain) {
  const Color fill = look == Look::NORMAL ? ui_theme::CLAIM : ui_theme::CLAIM_HOVER;
  BoxStyle green = warm_glass::surface(warm_glass::ripe(fill, 0.7f), WHITE.alpha(0.95), RADIUS);
  green.sheen = 0.5f;
  green.shadow = ui_theme::SUCCESS_RIM.darker(0.35).alpha(0.5);
  green.shadow_size = 8;
  green.shadow_offset = {0, 3};
  green.border_width = 2;
  green.margin = plain.margin;
  if (look == Look::FOCUS) green.filled = green.glass = false;  // it is drawn over the others
  return green;
}

}  // namespace

void ClaimGlow::enter() {
  cover_parent();
  button_ = static_cast<Button*>(parent());
}

void ClaimGlow::leave() {
  if (button_ && last_enabled_ == true) dress(false);
}

void ClaimGlow::dress(bool on) {
  for (Look look : ALL_LOOKS) {
    if (look == Look::DISABLED) continue;
    auto& original = originals_[size_t(look)];
    Color& ink = inks_[size_t(look)];
    if (!original) {
      original = button_->style(look);
      ink = button_->ink(look);
    }
    button_->set_style(look, on ? ripe_style(look, *original) : *original);
    button_->set_ink(look, on ? ui_theme::SUCCESS_INK : ink);
  }
}

void ClaimGlow::update(double seconds) {
  if (!button_) return;
  bool on = !button_->disabled;
  if (last_enabled_ != on) {
    if (on || last_enabled_) dress(on);
    last_enabled_ = on;
    redraw();
  }
  if (!on || !shown()) return;
  age_ += seconds;
  if (beat_.due()) redraw();
}

void ClaimGlow::draw(Canvas& canvas) {
  if (last_enabled_ != true) return;
  double pulse = 0.65 + 0.35 * std::sin(age_ * BREATH);
  for (int i = 4; i > 0; i--) {
    BoxStyle ring;
    ring.filled = false;
    ring.border = HALO.alpha(0.08 * pulse * (5 - i));
    ring.border_width = 2;
    ring.radius = RADIUS + float(i);
    canvas.box(ring, Rect(Vec2(), size).grown(i * 1.8));
  }
  for (int i = 0; i < 3; i++) {
    Vec2 at = around(size, maths::fract(age_ * LAPS_PER_SECOND + i / 3.0));
    canvas.line(at - Vec2(4, 0), at + Vec2(4, 0), 1.5, SPARKLE);
    canvas.line(at - Vec2(0, 4), at + Vec2(0, 4), 1.5, SPARKLE);
  }
}

void claim_glow::attach(Button& button) {
  if (!button.child(ClaimGlow::NAME)) named(ClaimGlow::NAME, button.add<ClaimGlow>());
}
