#include "game/look/mirrored_sides.h"
#include "engine/canvas/canvas.h"
#include "game/look/aspect_bars.h"
#include "game/look/game_canvas.h"

void MirroredSides::go_on() {
  aspect_bars::leave_to(*this, WIDE);
  if (seen_ == *painted_.picture) return;
  seen_ = *painted_.picture;
  redraw();
}

void MirroredSides::wherever_seen(Vec2 painted, const std::function<void(Vec2)>& draw) const {
  draw(painted);
  draw({2 * game_canvas::SIZE.x - painted.x, painted.y});
  if (painted.x > left_) return;
  for (float edge = 0; edge > -WIDE; edge -= 2 * left_) {
    draw({edge - painted.x, painted.y});
    draw({edge - 2 * left_ + painted.x, painted.y});
  }
}

void MirroredSides::draw(Canvas& canvas) {
  if (!seen_) return;
  const Vec2 scene = game_canvas::SIZE, own = seen_.size();
  canvas.picture(seen_, {{scene.x, 0}, scene}, WHITE, Canvas::STRETCH, true);
  const Picture edge = seen_.part({0, 0, left_ * own.x / scene.x, own.y});
  bool mirrored = true;
  for (float x = -left_; x > -WIDE - left_; x -= left_, mirrored = !mirrored) canvas.picture(edge, {x, 0, left_, scene.y}, WHITE, Canvas::STRETCH, mirrored);
}
