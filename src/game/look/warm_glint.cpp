/*
 * Fades a thin line of light in and out over a button as the pointer enters and leaves. The two
 * signals only set the goal and restart the clock; update() moves the brightness there, and draw()
 * paints it.
 */
#include "game/look/warm_glint.h"
#include "engine/tree/tween.h"

namespace {
constexpr double FADE = 0.14;  // seconds
constexpr Color LIGHT{1, 0.98, 0.88, 0.82};
}  // namespace

void WarmGlint::attached() {
  auto fade = [this](double to) {
    // The fade starts from the present brightness, so a pointer that leaves at 0.5 dims from 0.5
    // without a jump.
    from_ = amount_;
    to_ = to;
    clock_ = 0;
  };
  control().pointer_entered.connect(*this, [fade] { fade(1); });
  control().pointer_left.connect(*this, [fade] { fade(0); });
}

void WarmGlint::update(double seconds) {
  if (clock_ >= FADE) return;
  clock_ += seconds;
  amount_ = from_ + (to_ - from_) * eased(Ease::QUAD_OUT, std::min(clock_ / FADE, 1.0));
  control().redraw();
}

void WarmGlint::draw(Canvas& canvas) {
  const Button& button = static_cast<const Button&>(control());
  if (!visible || button.disabled || amount_ < 0.01) return;
  BoxStyle style = button.style(button.look() == Look::HOVER_PRESSED ? Look::HOVER_PRESSED : Look::HOVER);
  if (!style.drawn || style.fill.a < 0.1f) return;
  float from = std::min(style.radius.top_left, button.size.y / 2), to = button.size.x - std::min(style.radius.top_right, button.size.y / 2);
  if (to > from) canvas.line({from, 2}, {to, 2}, 1.25, LIGHT.faded(amount_));
}
