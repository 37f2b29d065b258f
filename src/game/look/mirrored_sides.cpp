#include "game/look/mirrored_sides.h"
#include "engine/canvas/canvas.h"
#include "game/look/aspect_bars.h"

void MirroredSides::go_on() {
  aspect_bars::leave_to(*this, WIDE, true);
  if (seen_ == *painted_.picture) return;
  seen_ = *painted_.picture;
  further_.follow(seen_);
  redraw();
}

void MirroredSides::draw(Canvas& canvas) {
  if (!seen_) return;
  const Vec2 scene = game_canvas::SIZE, own = seen_.size();
  canvas.picture(seen_, {{scene.x, 0}, scene}, WHITE, Canvas::STRETCH, true);
  const Picture edge = seen_.part({0, 0, left_ * own.x / scene.x, own.y});
  bool mirrored = true;
  for (float x = -left_; x > -WIDE - left_; x -= left_, mirrored = !mirrored) canvas.picture(edge, {x, 0, left_, scene.y}, WHITE, Canvas::STRETCH, mirrored);
}
