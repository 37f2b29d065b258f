// Where a window is wider than a scene was painted, the scene goes on as in a mirror; where it is higher, with its sky and its ground.
// It stands behind what it continues.
#pragma once
#include "engine/controls/panel.h"
#include "game/look/game_canvas.h"
#include "game/look/sky_and_ground.h"

class MirroredSides : public Control {
 public:
  static constexpr float WIDE = 200;  // on each side

  // `left`: so much of its left edge is mirrored, back and forth, where the eye would know again what stands further in.
  explicit MirroredSides(const PictureArea& painted, float left = WIDE, SkyAndGround::Scene scene = SkyAndGround::CLEARING)
      : painted_(painted), left_(left), further_(add<SkyAndGround>(WIDE, scene)) {}

  // Calls `draw` for each place in which the scene shows what is painted there: a lamp's glow lies over the scene.
  template <class Draw> void wherever_seen(Vec2 painted, const Draw& draw) const {
    draw(painted);
    draw({2 * game_canvas::SIZE.x - painted.x, painted.y});
    if (painted.x > left_) return;
    for (float edge = 0; edge > -WIDE; edge -= 2 * left_) {
      draw({edge - painted.x, painted.y});
      draw({edge - 2 * left_ + painted.x, painted.y});
    }
  }

 protected:
  void enter() override { go_on(); }
  void update(double) override { go_on(); }
  void draw(Canvas& canvas) override;

 private:
  void go_on();

  const PictureArea& painted_;
  const float left_;
  SkyAndGround& further_;
  Picture seen_;
};
