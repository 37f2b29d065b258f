#include "game/look/new_item_glow.h"
#include <cmath>
#include "base/maths.h"
#include "engine/canvas/canvas.h"

namespace {
constexpr Color GOLD{1, 0.77, 0.27}, WIDE_GOLD{1, 0.66, 0.12}, LIGHT{1, 0.96, 0.63}, DOT = rgb(0xe8323f);
constexpr double TAIL = 0.18, LAPS_PER_SECOND = 0.4;  // of the running light, as a share of the rim
}  // namespace

void NewItemGlow::enter() {
  name = NAME;
  z = 10;
  cover_parent();
  resized.connect([this] { build_rim(); });
  build_rim();
}

void NewItemGlow::show(bool unread) {
  visible = updating = unread;
  redraw();
}

void NewItemGlow::build_rim() {
  constexpr float APART = 3;
  rim_ = geometry::rounded_outline(Rect(Vec2(), size).grown(-2), std::min(8.0f, std::min(size.x, size.y) / 4));
  places_ = geometry::evenly(rim_, int(geometry::length(rim_) / APART));
}

void NewItemGlow::update(double seconds) {
  elapsed_ += seconds;
  if (beat_.due() && shown()) redraw();
}

void NewItemGlow::draw(Canvas& canvas) {
  double pulse = 0.35 + 0.35 * (std::sin(elapsed_ * 4) + 1) / 2, head = elapsed_ * LAPS_PER_SECOND;
  canvas.lines(rim_, 6, WIDE_GOLD.alpha(pulse * 0.35));
  canvas.lines(rim_, 2, GOLD.alpha(pulse));
  for (size_t i = 0; i < places_.size(); i++) {
    double behind = maths::fract(head - double(i) / double(places_.size())) / TAIL;
    if (behind < 1) canvas.disc(places_[i], 1.8f, LIGHT.alpha(1 - behind));
  }
  canvas.disc({size.x - 7, 7}, 5.5, WHITE);
  canvas.disc({size.x - 7, 7}, 4, DOT);
}
