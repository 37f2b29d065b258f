// Where a window is wider than a scene was painted, the scene goes on as in a mirror. It stands behind what it continues, and is
// as high as the canvas.
#pragma once
#include <functional>
#include "engine/controls/panel.h"

class MirroredSides : public Control {
 public:
  static constexpr float WIDE = 200;  // on each side

  // `left`: so much of its left edge is mirrored, back and forth, where the eye would know again what stands further in.
  explicit MirroredSides(const PictureArea& painted, float left = WIDE) : painted_(painted), left_(left) {}

  // Calls `draw` for each place in which the scene shows what is painted there: a lamp's glow lies over the scene.
  void wherever_seen(Vec2 painted, const std::function<void(Vec2)>& draw) const;

 protected:
  void enter() override { go_on(); }
  void update(double) override { go_on(); }
  void draw(Canvas& canvas) override;

 private:
  void go_on();

  const PictureArea& painted_;
  const float left_;
  Picture seen_;
};
