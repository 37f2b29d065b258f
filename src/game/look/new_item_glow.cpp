#include "game/look/new_item_glow.h"
#include <cmath>
#include "base/maths.h"
#include "engine/canvas/canvas.h"

namespace {
constexpr Color GOLD{1, 0.77, 0.27}, WIDE_GOLD{1, 0.66, 0.12}, LIGHT{1, 0.96, 0.63}, DOT = rgb(0xe8323f);
constexpr double TAIL = 0.18, LAPS_PER_SECOND = 0.4;  // of the running light, as a share of the rim
constexpr int ARC = 8;                                // pieces of a corner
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
  float r = std::min(8.0f, std::min(size.x, size.y) / 4), in = r + 2;
  const Vec2 corners[] = {{size.x - in, in}, {size.x - in, size.y - in}, {in, size.y - in}, {in, in}};
  rim_.clear();
  if (r <= 0) return;
  for (int corner = 0; corner < 4; corner++) {
    for (int i = 0; i <= ARC; i++) rim_.push_back(corners[corner] + Vec2::at_angle((corner - 1 + double(i) / ARC) * maths::PI / 2, r));
    rim_.push_back(corners[(corner + 1) % 4] + Vec2::at_angle(corner * maths::PI / 2, r));
  }
  rim_.push_back(rim_[0]);
}

void NewItemGlow::update(double seconds) {
  elapsed_ += seconds;
  if (shown()) redraw();
}

void NewItemGlow::draw(Canvas& canvas) {
  if (rim_.size() < 2) return;
  double pulse = 0.35 + 0.35 * (std::sin(elapsed_ * 4) + 1) / 2;
  canvas.lines(rim_, 6, WIDE_GOLD.alpha(pulse * 0.35));
  canvas.lines(rim_, 2, GOLD.alpha(pulse));

  double length = 0, covered = 0;
  for (size_t i = 1; i < rim_.size(); i++) length += rim_[i - 1].distance(rim_[i]);
  double head = maths::fract(elapsed_ * LAPS_PER_SECOND) * length;
  for (size_t i = 1; i < rim_.size(); i++) {
    Vec2 from = rim_[i - 1], way = (rim_[i] - from).unit();
    double piece = from.distance(rim_[i]);
    for (int step = 0; step < std::max(1, int(std::ceil(piece / 3))); step++) {
      double at = std::min(piece, step * 3.0), behind = maths::fract((head - covered - at) / length) / TAIL;
      if (behind < 1) canvas.disc(from + way * at, 1.8f, LIGHT.alpha(1 - behind));
    }
    covered += piece;
  }
  canvas.disc({size.x - 7, 7}, 5.5, WHITE);
  canvas.disc({size.x - 7, 7}, 4, DOT);
}
